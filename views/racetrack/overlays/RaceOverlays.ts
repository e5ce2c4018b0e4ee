/*
 * Paints the flash, HUD, legend, signs, floats and horse labels over the 3D picture, in an order
 * that decides both what covers what and what has to move. The parts share one `Overlay` for the
 * frame, whose `occupied` list collects the boxes that are taken, so whatever claims its place
 * earlier has precedence. `update` only ages the floats and the flash; places on the screen are
 * projected anew in each `draw`.
 */
import type { SessionHud } from "../../kit/hud/SessionHud";
import { outputPixelRatio } from "../../kit/shell/outputSize";
import type { Stage } from "../../kit/stage/Stage";
import {
  GATE_X,
  LOSSES_PADDOCK,
  laneOffset,
  type Point,
  PRICE_LANES,
  R0,
  TW,
  WINNERS_CIRCLE,
  XF,
} from "../course/courseGeometry";
import { TITLE_SIGN_CORNERS } from "../course/grandstand";
import type { RaceWorld } from "../RaceWorld";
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
  world: Pick<RaceWorld, "course" | "shownRacers">;
  hud: SessionHud;
}

/**
 * A flash of 1 is gone after a quarter of a second.
 */
const FLASH_FADE_PER_S = 4;

/**
 * Built once, as the lanes don't move. Each label's z comes from its price by way of `laneOffset`.
 */
const laneLabels = PRICE_LANES.map((price) => ({
  text: `${price}¢`,
  x: -6.1,
  y: 0,
  z: R0 + laneOffset(price),
}));
/**
 * In the last two, z comes after the spread and so replaces the spot's own: the sign stands off
 * the centre of its place.
 */
const signs = {
  finish: { text: "FINISH", color: "#FDE68A", x: XF, y: 3.2, z: -4.3 },
  gate: { text: "STARTING GATE", color: "#86EFAC", x: GATE_X, y: 3.05, z: R0 + TW + 0.65 },
  wins: { text: "WINNER'S CIRCLE", color: "#FCD34D", ...WINNERS_CIRCLE, z: WINNERS_CIRCLE.z + 2.5 },
  losses: { text: "LOSSES", color: "#F87171", ...LOSSES_PADDOCK, z: LOSSES_PADDOCK.z + 3.5 },
};

/**
 * Scratch points, reused to spare an allocation for each label and sign. A projected `signSpot`
 * holds only until the next projection, so it has to be drawn at once.
 */
const aboveHorse: Point = { x: 0, y: 0, z: 0 };
const signSpot = { x: 0, y: 0, ok: false };

/** All that is painted over the 3D picture, the session's HUD included, and which of it gives way to which. */
export class RaceOverlays {
  readonly floats = new RaceFloats();
  /** The photo finish's flash. Set to 1, it fades by itself. */
  flash = 0;
  readonly #parts: SceneParts;
  /** Each horse keeps its label from frame to frame, by its pose. */
  readonly #labels = new WeakMap<Point, RaceLabel>();

  constructor(parts: SceneParts) {
    this.#parts = parts;
  }

  update(dt: number): void {
    this.floats.update(dt);
    this.flash = Math.max(0, this.flash - FLASH_FADE_PER_S * dt);
  }

  draw(followed: Racer | null): void {
    const { stage } = this.#parts;
    const overlay = beginOverlay(stage, outputPixelRatio());
    // Under all the rest, so that the HUD and the labels stay readable during a flash.
    drawFlashOverlay(overlay, this.flash);
    // First, because its shade would dim whatever lay under it.
    this.#drawHud(overlay);
    drawRaceLegend(overlay);
    this.#drawSigns(overlay);
    // Has to come before the labels, which then find the floats' boxes in `occupied`, and before
    // `floats.draw`, which uses the places chosen here.
    this.floats.layout(overlay, stage);
    drawRacerLabels(overlay, this.#listLabels(followed));
    this.floats.draw(overlay);
  }

  /** Spares the title sign, which stands in the HUD's shade, except where the HUD has lettering over it. */
  #drawHud(overlay: Overlay): void {
    const { stage, hud } = this.#parts;
    const { context, width, height, occupied } = overlay;
    const lettering = hud.boxes(overlay);
    const corners = TITLE_SIGN_CORNERS.map((corner) => stage.project(corner));
    context.save();
    // With a corner that can't be projected there is no usable outline, and the HUD is drawn
    // without a hole.
    if (corners.every(({ ok }) => ok)) {
      // Rectangles wind clockwise. The sign's front winds the other way, and so cuts a hole.
      context.beginPath();
      context.rect(0, 0, width, height);
      // By the nonzero rule the screen counts 1 and the sign takes 1 away, which leaves 0: not
      // painted. Lettering over the sign adds 1 again and is painted. Seen from behind, the sign
      // winds like the rectangles and cuts no hole.
      for (const { x0, y0, x1, y1 } of lettering) context.rect(x0, y0, x1 - x0, y1 - y0);
      for (const [index, { x, y }] of corners.entries()) context[index === 0 ? "moveTo" : "lineTo"](x, y);
      context.clip();
    }
    hud.draw(overlay);
    // Also lifts the clip, which would otherwise cut the hole into everything drawn later.
    context.restore();
    occupied.push(...lettering);
  }

  #drawSigns(overlay: Overlay): void {
    const { stage, race } = this.#parts;
    const { course } = this.#parts.world;
    const { wins, winPnl, losses, lossPnl, isPaper } = race.tally;
    // The gate's sign shines as brightly as its brightest stall, whether loading or open.
    const gateGlow = course.stalls.reduce((most, { load, open }) => Math.max(most, load, open), 0);
    overlay.context.save();
    overlay.context.textAlign = "center";
    overlay.context.textBaseline = "middle";
    // At the full scale of a small picture's lettering, the plaques would cover the track.
    const compact = { ...overlay, uiScale: Math.max(stage.uiScale, 0.83 * overlay.uiScale) };
    // With a `stage.uiScale` of 0.8 and an overlay scale of 1.2, the plaques are drawn at 0.996.
    // The copy still shares the overlay's context and `occupied`.
    drawTallyPlaque(compact, stage.project(signs.wins, signSpot), signs.wins, wins, winPnl, isPaper);
    drawTallyPlaque(compact, stage.project(signs.losses, signSpot), signs.losses, losses, lossPnl, isPaper);
    drawSignBadge(overlay, stage.project(signs.finish, signSpot), signs.finish, course.flash);
    drawSignBadge(overlay, stage.project(signs.gate, signSpot), signs.gate, gateGlow);
    for (const lane of laneLabels) drawLaneLabel(overlay, stage.project(lane, signSpot), lane.text);
    overlay.context.restore();
  }

  /** Runners first, then the followed racer, then the largest stakes. */
  #listLabels(followed: Racer | null): RaceLabel[] {
    const { race, world } = this.#parts;
    // `filter` returns a new array, so sorting it leaves the world's own order alone. The followed
    // racer is taken out here and put in front below, which keeps it from being listed twice.
    const racers = world.shownRacers.filter((racer) => racer.isOnTrack && racer !== followed).sort(byStake);
    if (followed?.isOnTrack) racers.unshift(followed);
    const labels: RaceLabel[] = [];
    for (const runner of race.runners) {
      const label = this.#placeLabel(runner, 1.1);
      label.text = runner.label;
      label.color = runner.isWhale ? "#D8B4FE" : "#F9A8D4";
      label.alpha = runner.labelOpacity;
      label.size = runner.isWhale ? 1.2 : 1.05;
      labels.push(label);
    }
    for (const racer of racers) {
      const label = this.#placeLabel(racer, 1.15 * racer.size);
      label.text = racer.caption;
      label.color = racer.pose.cap;
      // Fades in at the break: a `stateAge` of 0.2 gives 0.4, and from 0.5 on it is 1.
      label.alpha = racer.state === "break" ? Math.min(1, 2 * racer.stateAge) : 0.92;
      label.size = racer === followed ? 1.3 : 0.95;
      labels.push(label);
    }
    return labels;
  }

  #placeLabel({ pose }: { pose: Point }, height: number): RaceLabel {
    // Looked up by the identity of the pose object, so a racer has to keep the same one to keep
    // its label. The callers set text, color, alpha and size again each time.
    let label = this.#labels.get(pose);
    if (!label) {
      label = { at: { x: 0, y: 0, ok: false }, text: "", color: "", alpha: 0, size: 1 };
      this.#labels.set(pose, label);
    }
    aboveHorse.x = pose.x;
    // Measured from the ground and not from `pose.y`, so a label doesn't follow a horse's ups and
    // downs.
    aboveHorse.y = height;
    aboveHorse.z = pose.z;
    this.#parts.stage.project(aboveHorse, label.at);
    return label;
  }
}

function byStake(a: Racer, b: Racer): number {
  return Math.sign(b.size - a.size);
}

function drawFlashOverlay({ context, width, height }: Overlay, amount: number): void {
  if (amount <= 0.01) return;
  context.save();
  // Squared, so the flash drops quickly and then lingers faintly: 0.55 at full strength, about
  // 0.14 at half.
  context.globalAlpha = 0.55 * amount ** 2;
  context.fillStyle = "#FFFDF5";
  context.fillRect(0, 0, width, height);
  context.restore();
}
