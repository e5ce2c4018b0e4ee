import type { SessionHud } from "../../kit/hud/SessionHud";
import { outputPixelRatio } from "../../kit/shell/outputSize";
import type { Stage } from "../../kit/stage/Stage";
import {
  GATE_X,
  LOSSES_PADDOCK,
  laneOffset,
  PRICE_LANES,
  R0,
  TW,
  WINNERS_CIRCLE,
  XF,
} from "../course/courseGeometry";
import type { RaceCourse } from "../course/RaceCourse";
import type { Race } from "../rules/Race";
import type { Racer } from "../rules/Racer";
import { drawLaneLabel, drawSignBadge, drawTallyPlaque } from "./courseSigns";
import { drawRaceLegend } from "./drawRaceLegend";
import { drawRacerLabels, type RaceLabel } from "./drawRacerLabels";
import { beginOverlay, type Overlay } from "./overlay";
import { RaceFloats } from "./RaceFloats";

interface SceneParts {
  stage: Stage;
  race: Race;
  course: Pick<RaceCourse, "flash" | "stalls">;
  hud: SessionHud;
}

const FLASH_FADE_PER_S = 4;

const laneLabels = PRICE_LANES.map((price) => ({
  text: `${price}¢`,
  x: -6.1,
  y: 0,
  z: R0 + laneOffset(price),
}));
const signs = {
  finish: { text: "FINISH", color: "#FDE68A", x: XF, y: 3.2, z: -4.3 },
  gate: { text: "STARTING GATE", color: "#86EFAC", x: GATE_X, y: 3.05, z: R0 + TW + 0.65 },
  wins: { text: "WINNER'S CIRCLE", color: "#FCD34D", ...WINNERS_CIRCLE, z: WINNERS_CIRCLE.z + 2.5 },
  losses: { text: "LOSSES", color: "#F87171", ...LOSSES_PADDOCK, z: LOSSES_PADDOCK.z + 3.5 },
};

/** All that is painted over the 3D picture, the session's HUD included, and which of it gives way to which. */
export class RaceOverlays {
  readonly floats = new RaceFloats();
  /** The photo finish's flash. Set to 1, it fades by itself. */
  flash = 0;
  readonly #parts: SceneParts;

  constructor(parts: SceneParts) {
    this.#parts = parts;
  }

  update(dt: number): void {
    this.floats.update(dt);
    this.flash = Math.max(0, this.flash - FLASH_FADE_PER_S * dt);
  }

  draw(followed: Racer | null): void {
    const { stage, hud } = this.#parts;
    const overlay = beginOverlay(stage, outputPixelRatio());
    drawFlashOverlay(overlay, this.flash);
    // First, because its shade would dim whatever lay under it.
    hud.draw(overlay);
    overlay.occupied.push(...hud.boxes(overlay));
    drawRaceLegend(overlay);
    this.#drawSigns(overlay);
    this.floats.layout(overlay, stage);
    drawRacerLabels(overlay, [...this.#runnerLabels(), ...this.#racerLabels(followed)]);
    this.floats.draw(overlay);
  }

  #drawSigns(overlay: Overlay): void {
    const { stage, course, race } = this.#parts;
    const { wins, winPnl, losses, lossPnl } = race.tally;
    const gateGlow = course.stalls.reduce((most, { load, open }) => Math.max(most, load, open), 0);
    overlay.context.save();
    overlay.context.textAlign = "center";
    overlay.context.textBaseline = "middle";
    // At the full scale of a small picture's lettering, the plaques would cover the track.
    const compact = { ...overlay, uiScale: Math.max(stage.uiScale, 0.83 * overlay.uiScale) };
    drawTallyPlaque(compact, stage.project(signs.wins), signs.wins, wins, winPnl);
    drawTallyPlaque(compact, stage.project(signs.losses), signs.losses, losses, lossPnl);
    drawSignBadge(overlay, stage.project(signs.finish), signs.finish, course.flash);
    drawSignBadge(overlay, stage.project(signs.gate), signs.gate, gateGlow);
    for (const lane of laneLabels) drawLaneLabel(overlay, stage.project(lane), lane.text);
    overlay.context.restore();
  }

  #runnerLabels(): RaceLabel[] {
    const { stage, race } = this.#parts;
    return race.runners.map(({ pose, label, isWhale, labelOpacity }) => ({
      at: stage.project({ x: pose.x, y: 1.1, z: pose.z }),
      text: label,
      color: isWhale ? "#D8B4FE" : "#F9A8D4",
      alpha: labelOpacity,
      size: isWhale ? 1.2 : 1.05,
    }));
  }

  /** The followed racer first, then the largest stakes. */
  #racerLabels(followed: Racer | null): RaceLabel[] {
    const { stage, race } = this.#parts;
    return race.racers
      .filter(({ isOnTrack }) => isOnTrack)
      .sort((a, b) => Number(b === followed) - Number(a === followed) || b.size - a.size)
      .map((racer) => ({
        at: stage.project({ x: racer.pose.x, y: 1.15 * racer.size, z: racer.pose.z }),
        text: racer.caption,
        color: racer.pose.cap,
        alpha: racer.state === "break" ? Math.min(1, 2 * racer.stateAge) : 0.92,
        size: racer === followed ? 1.3 : 0.95,
      }));
  }
}

function drawFlashOverlay({ context, width, height }: Overlay, amount: number): void {
  if (amount <= 0.01) return;
  context.save();
  context.globalAlpha = 0.55 * amount ** 2;
  context.fillStyle = "#FFFDF5";
  context.fillRect(0, 0, width, height);
  context.restore();
}
