/*
 * Lays out the bar above the pages: the interface mode switch, the trading headline, buttons to
 * start the engine and stop the agents, warnings, engine chips, the Paper/Live pill and the
 * account figures. Apart from `onNav`, which goes on to the mode pill, the parts get nothing from
 * `TopBar`; those defined here read the store themselves. They derive their wording and colours
 * from `tradingSummary`, so headline, chips and stop button follow the same config.
 */
import type { UiMode } from "#model/state/appState";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import { missingMark } from "#ui/kit/formatters";
import { Pill, PillButton } from "#ui/kit/Pill";
import { Isolated } from "../crash/Isolated";
import type { PageId } from "../pages/pageIds";
import { BossFightButton } from "../play/BossFightButton";
import { useEngineRestart } from "../services/useEngineRestart";
import { useApp } from "../store/useApp";
import { useUiMode } from "../store/useUiMode";
import { AccountFigures } from "./AccountFigures";
import { AccountWarnings } from "./AccountWarnings";
import { ModePill } from "./ModePill";
import { agentsStatusText, engineChips, summarizeTrading, tradingHeadline } from "./tradingSummary";
import { useStopAgents } from "./useStopAgents";
import "./topBar.css";

const uiModes: SegmentOption<UiMode>[] = [
  { value: "simple", label: "Simple", title: "Just Home, Strategies, Positions, Wallet and Settings" },
  { value: "advanced", label: "Advanced", title: "Every page and engine the app has" },
];

const agentTones = { live: "win", paper: "warn", off: "dim" } as const;

/**
 * "held" is an engine that is switched on while the account is in Paper. It has its own state so
 * that the user sees both that the switch is on and why nothing is sent.
 */
const engineStates = {
  live: { tone: "win", title: "engine live — switch it on its own page" },
  held: {
    tone: "warn",
    title:
      "engine is switched on, but the app is in Paper, so it sends nothing. Go live in Settings → Paper | Live.",
  },
  off: { tone: "dim", title: "engine off — switch it on its own page" },
} as const;

/** Says above every page what can spend real money right now, and how to stop it. */
export function TopBar({ onNav }: { onNav?: (page: PageId) => void }) {
  // The control has no state of its own: a choice goes out through `tavrek.state.setUiMode`, and
  // the value shown comes from this hook.
  const uiMode = useUiMode();
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-topbar tavrek-chrome">
      <SegmentedControl
        value={uiMode}
        options={uiModes}
        onChange={(mode) => void tavrek.state.setUiMode(mode)}
      />
      <Isolated>
        <Headline />
      </Isolated>
      <StartEngineButton />
      <Isolated>
        <StopAgentsButton />
      </Isolated>
      <Isolated>
        <AccountWarnings />
      </Isolated>
      <Isolated>
        <EngineChips />
      </Isolated>
      <div className="tavrek-yield">
        <Isolated>
          <BossFightButton />
        </Isolated>
      </div>
      <ModePill onNav={onNav} />
      <Isolated>
        <AccountFigures />
      </Isolated>
    </GlassPanel>
  );
}

function Headline() {
  // Null until there is a config; the headline then shows the missing mark instead of claiming
  // that everything is paused.
  const config = useApp(({ config }) => config);
  // A config error takes the headline's place, because a summary of settings that were not applied
  // could mislead about what is trading. The backend status stays beside it.
  const { status, configError } = useApp(({ backend }) => backend);
  const isRunning = status === "running";
  const trading = config ? tradingHeadline(summarizeTrading(config)) : missingMark;
  return (
    <div className="tavrek-headline">
      {configError ? <span className="tavrek-loss">Settings not applied</span> : trading}{" "}
      <small className={isRunning ? "is-wide-only" : "tavrek-warn"}>
        <span className="is-wide-only">· </span>Backend {isRunning ? "online" : status}
      </small>
    </div>
  );
}

/** Notes all over the application send the user here while the engine is down. */
function StartEngineButton() {
  const { isDown, isRestarting, restart } = useEngineRestart();
  // Takes no room in the bar unless the engine is down; during a restart a button still on show is
  // disabled, so it can't be pressed twice.
  if (!isDown) return null;
  return (
    <GlassButton isSmall disabled={isRestarting} onClick={restart}>
      Start engine
    </GlassButton>
  );
}

function StopAgentsButton() {
  const config = useApp(({ config }) => config);
  // The dialog is rendered outside the condition on live agents. Inside it, the dialog would be
  // unmounted together with the button as soon as the config stops counting the agents as live.
  const { ask, isStopping, dialog } = useStopAgents();
  return (
    <>
      {summarizeTrading(config).agents === "live" && (
        <GlassButton
          variant="danger"
          isSmall
          title={agentsStatusText(config)}
          disabled={isStopping}
          onClick={ask}
        >
          Stop agents
        </GlassButton>
      )}
      {dialog}
    </>
  );
}

/** Each engine by itself, where the window is wide enough. */
function EngineChips() {
  // A separate call from the one in `StopAgentsButton`, with its own open state: each button opens
  // the dialog rendered beside it, never both.
  const stopAgents = useStopAgents();
  const config = useApp(({ config }) => config);
  // Without a config the summary says Paper and "off", so the Agents button is disabled and each
  // engine reads "off".
  const { isPaper, agents } = summarizeTrading(config);
  const stateWhenOn = isPaper ? "held" : "live";
  return (
    <div className="tavrek-engine-chips">
      {engineChips.map(({ key, label, isOn }) => {
        // `isOn` looks only at the engine's own setting; the account mode comes in through
        // `stateWhenOn`. Perps switched on in Paper is therefore "held", and turns "live" with the
        // account, without a change to its own switch.
        const { tone, title } = engineStates[config && isOn(config) ? stateWhenOn : "off"];
        return (
          <Pill key={key} tone={tone} title={`${label} ${title}`}>
            {label}
          </Pill>
        );
      })}
      <PillButton
        tone={agentTones[agents]}
        title={agentsStatusText(config)}
        disabled={agents !== "live"}
        onClick={stopAgents.ask}
      >
        Agents
      </PillButton>
      {stopAgents.dialog}
    </div>
  );
}
