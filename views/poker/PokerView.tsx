/*
 * Shows the poker scene in the live view shell, with two buttons that choose who sits at the
 * table. The scoreboard and the app's config yield the number of seated forecasters; that number
 * and the viewer's choice settle the mode, which picks the hint and the pressed button. The scene
 * itself gets the scoreboard and the raw choice through `extra`. A click updates the state and the
 * page storage together, and the stored value is read back on mount.
 */
import { useMemo, useState } from "react";
import { agentsOfConfigOrNull } from "#model/agents/agentsOfConfigOrNull";
import { GlassButton } from "#ui/glass/GlassButton";
import { useApp } from "#ui/shell/store/useApp";
import { pageStorage } from "#ui/state/pageStorage";
import { LiveViewShell } from "../kit/shell/LiveViewShell";
import { useScoreboard } from "../kit/useScoreboard";
import { createPokerScene } from "./PokerScene";
import { ROOM_DARK } from "./PokerWorld";
import { buildForecasterRoster } from "./seats/forecasterRoster";
import { assignSeats, MIN_FORECASTERS, type SeatMode, seatMode } from "./seats/tableSeats";

interface SeatModeButtonsProps {
  mode: SeatMode;
  forecasters: number;
  onChoose: (mode: SeatMode) => void;
}

const SEATS_KEY = "tavrek.council.seats";

const HINTS: Record<SeatMode, string> = {
  personas: "drag to look around · scroll to zoom · click a player to follow them",
  agents: "your forecasters · drag to look around · click a seat to follow it",
};

export function PokerView() {
  // The function is passed, not called, so the storage is read on the first render only. Null
  // means that no valid choice is stored.
  const [choice, setChoice] = useState(loadSeatChoice);
  const scoreboard = useScoreboard();
  const config = useApp((app) => app.config);
  // Date.now() is read only when the scoreboard or the config changes, so the passing of time
  // alone does not recount the forecasters.
  const forecasters = useMemo(
    () => assignSeats(buildForecasterRoster(scoreboard, agentsOfConfigOrNull(config), Date.now())).length,
    [scoreboard, config],
  );
  // The memo keeps the same object until one of its two parts changes; a fresh literal would look
  // like new data to the shell on each render.
  const extra = useMemo(() => ({ scoreboard, councilChoice: choice }), [scoreboard, choice]);
  const mode = seatMode(choice, forecasters);

  const choose = (chosen: SeatMode) => {
    setChoice(chosen);
    pageStorage.write(SEATS_KEY, chosen);
  };

  return (
    <LiveViewShell
      create={createPokerScene}
      hint={HINTS[mode]}
      loading="Shuffling up and dealing…"
      tourLabel="Cinematic"
      tourTitle="Camera cuts to whoever is talking, then to the showdown"
      frameBg={ROOM_DARK}
      extra={extra}
      controls={<SeatModeButtons mode={mode} forecasters={forecasters} onChoose={choose} />}
    />
  );
}

function SeatModeButtons({ mode, forecasters, onChoose }: SeatModeButtonsProps) {
  const hasTooFew = forecasters < MIN_FORECASTERS;
  // The pressed look follows the resolved mode, not the raw choice, so a button is lit even before
  // anyone has chosen.
  const propsFor = (own: SeatMode) =>
    ({
      isSmall: true,
      live: false,
      variant: own === mode ? "active" : "default",
      "aria-pressed": own === mode,
      onClick: () => onChoose(own),
    }) as const;

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a frame into the toolbar
    <div role="group" aria-label="Who plays at the table" className="tavrek-actions">
      <GlassButton {...propsFor("personas")} title="Six trading emotions play the bot's signals">
        Personas
      </GlassButton>
      <GlassButton
        {...propsFor("agents")}
        disabled={hasTooFew}
        title={
          hasTooFew
            ? `Needs ${MIN_FORECASTERS} real forecasters: named agents calling record_forecast (${forecasters} so far)`
            : "Your real forecasters: their fair values, bet against the market"
        }
      >
        Your agents
      </GlassButton>
    </div>
  );
}

function loadSeatChoice(): SeatMode | null {
  const stored = pageStorage.read(SEATS_KEY);
  // Storage can hold any string, so whatever is not one of the two modes counts as no choice.
  return stored === "personas" || stored === "agents" ? stored : null;
}
