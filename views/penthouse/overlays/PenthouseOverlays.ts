import { seatLabel } from "#model/agents/seats/seatRecord";
import { clamp } from "#model/values/clamp";
import { drawBox } from "../../kit/hud/drawBox";
import { drawNameTags, type NameTag, nameTagBox } from "../../kit/hud/drawNameTags";
import { drawTopShade } from "../../kit/hud/drawTopShade";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { drawLeader, LabelStack } from "../../kit/hud/LabelStack";
import type { SessionHud } from "../../kit/hud/SessionHud";
import { boxAround, overlapsAny, type ScreenBox } from "../../kit/hud/screenBox";
import type { Tone } from "../../kit/hud/tones";
import type { ScreenPoint, Stage } from "../../kit/stage/Stage";
import { inView } from "../../kit/walk/inView";
import type { OfficeWalk } from "../camera/OfficeWalk";
import type { PenthouseCamera } from "../camera/PenthouseCamera";
import type { DeskStation } from "../desks/DeskStation";
import type { DeskStations } from "../desks/DeskStations";
import type { DeskMode } from "../rules/agentDesk";
import {
  BUBBLE_LIFE_S,
  BUBBLE_POP_S,
  type DeskBubble,
  deskBubbleBox,
  drawDeskBubble,
  type Output,
} from "./drawDeskBubble";

interface OverlaySources {
  stage: Stage;
  camera: PenthouseCamera;
  stations: DeskStations;
  hud: SessionHud;
}

interface PlacedBubble {
  bubble: DeskBubble;
  box: ScreenBox;
  anchorX: number;
}

const MODE_MARKS: Record<DeskMode, string> = { off: "💤", live: "● LIVE", paper: "PAPER" };
/** On foot, farther desks have no labels. */
const LABEL_REACH = 14;
const EXIT_HINT_REACH = 2;
/** In pixels at a scale of 1. */
const BUBBLE_ABOVE_ANCHOR = 26;
const CLOSE_UP_BUBBLE_Y = 44;

/** The 2D layers: name tags, the bubbles of tool calls, the hints on foot and the session's HUD. */
export class PenthouseOverlays {
  readonly #sources: OverlaySources;
  /** By desk, the oldest first. */
  readonly #bubbles = new Map<string, DeskBubble>();
  readonly #labels = new LabelStack();

  constructor(sources: OverlaySources) {
    this.#sources = sources;
  }

  /** Replaces the desk's bubble. It doesn't pop in anew, or a run of quick calls would never be seen. */
  say(deskId: string, text: string, tone: Tone): void {
    const age = Math.min(this.#bubbles.get(deskId)?.age ?? 0, BUBBLE_POP_S);
    this.#bubbles.delete(deskId);
    this.#bubbles.set(deskId, { text, tone, age });
  }

  update(dt: number): void {
    this.#labels.beginFrame(dt);
    this.#bubbles.forEach((bubble, deskId) => {
      bubble.age += dt;
      if (bubble.age >= BUBBLE_LIFE_S) this.#bubbles.delete(deskId);
    });
  }

  draw(): void {
    const { stage, camera, hud } = this.#sources;
    drawTopShade(stage.context, { W: stage.width, H: stage.height });
    const hudBoxes = stage.isPortrait ? [] : hud.boxes(stage);
    const tags = this.#placeNameTags(hudBoxes);
    const bubbles = this.#placeBubbles(hudBoxes);
    drawNameTags(stage.context, tags, stage.uiScale);
    for (const { bubble, box, anchorX } of bubbles) drawDeskBubble(stage, bubble, box, anchorX);
    if (camera.modes.isWalking) this.#drawHint(hudBoxes);
    hud.draw(stage, { isShaded: true, portrait: stage.isPortrait });
  }

  /** From the last desk to the first: the inner row keeps its tags in place, and the row behind it gives way. */
  #placeNameTags(hudBoxes: readonly ScreenBox[]): NameTag[] {
    const { stage, camera, stations } = this.#sources;
    const tags: NameTag[] = [];
    for (const station of stations.list.toReversed()) {
      const { id, who, mode } = station.desk;
      const anchor = id !== camera.closeUpId && this.#anchorOf(station);
      if (!anchor) continue;
      const label = `${seatLabel(who)} · ${MODE_MARKS[mode]}`;
      const tag = { x: anchor.x, y: anchor.y, label, color: who.color, dim: mode === "off" };
      const wanted = slideIntoPicture(nameTagBox(stage.context, tag, stage.uiScale), stage.width);
      const box = this.#place(station, wanted);
      if (overlapsAny(box, hudBoxes)) continue;
      drawLeader(stage, anchor.x, box.y1, wanted.y1, who.color);
      tag.x = (box.x0 + box.x1) / 2;
      tag.y = box.y1;
      tags.push(tag);
    }
    return tags;
  }

  /** Behind the HUD neither could be read; the feed has the call too. */
  #placeBubbles(hudBoxes: readonly ScreenBox[]): PlacedBubble[] {
    const { stage, camera, stations } = this.#sources;
    const placed: PlacedBubble[] = [];
    for (const [deskId, bubble] of this.#bubbles) {
      const station = stations.get(deskId);
      const anchor = station && this.#anchorOf(station);
      if (!anchor) continue;
      const y = anchor.y - BUBBLE_ABOVE_ANCHOR * stage.uiScale;
      // A close-up may cut the top monitor off, and must still show the call that it came for.
      const isCloseUp = deskId === camera.closeUpId;
      const wanted = deskBubbleBox(
        stage,
        bubble.text,
        anchor.x,
        isCloseUp ? Math.max(y, CLOSE_UP_BUBBLE_Y * stage.uiScale) : y,
      );
      const box = this.#place(bubble, wanted);
      if (!isCloseUp && overlapsAny(box, hudBoxes)) continue;
      drawLeader(stage, anchor.x, box.y1, wanted.y1, station.color);
      placed.push({ bubble, box, anchorX: anchor.x });
    }
    return placed;
  }

  /** Rises above a long line of the feed. */
  #drawHint(hudBoxes: readonly ScreenBox[]): void {
    const { stage, camera } = this.#sources;
    const hint = walkHint(camera.walk);
    if (!hint) return;
    this.#labels.reserve(hudBoxes);
    drawHintPill(stage, hint, this.#place(camera.walk, hintPillBox(stage, hint)));
  }

  #place(owner: object, box: ScreenBox): ScreenBox {
    return this.#labels.place(owner, box, 3 * this.#sources.stage.uiScale);
  }

  /** Over the monitors, which a label on the sitter's head would cover. Null for a desk that can't be seen. */
  #anchorOf({ top }: DeskStation): ScreenPoint | null {
    const { stage, camera } = this.#sources;
    if (camera.modes.isWalking && !inView(camera.active, top, LABEL_REACH)) return null;
    const anchor = stage.project(top);
    return anchor.ok ? anchor : null;
  }
}

/** The tag of a desk at the picture's edge stays whole; it leaves the picture with its desk. */
function slideIntoPicture(box: ScreenBox, width: number): ScreenBox {
  const half = (box.x1 - box.x0) / 2;
  const shift = clamp(-box.x0, 0, half) - clamp(box.x1 - width, 0, half);
  return shift === 0 ? box : { ...box, x0: box.x0 + shift, x1: box.x1 + shift };
}

function walkHint({ isLeaning, nearStation, walker }: OfficeWalk): string | null {
  if (isLeaning) return "E or step away · stand up";
  if (nearStation) return `E · lean in at ${nearStation.desk.who.name}'s desk`;
  return walker.exitDist < EXIT_HINT_REACH ? "walk into the elevator to leave" : null;
}

function hintFont(u: number): string {
  return fontSpec(600, 14 * u, FONT_DISPLAY, true);
}

function hintPillBox({ context, width, height, uiScale: u }: Output, text: string): ScreenBox {
  context.font = hintFont(u);
  return boxAround(width / 2, height - 55 * u, context.measureText(text).width + 28 * u, 30 * u);
}

function drawHintPill({ context, uiScale: u }: Output, text: string, { x0, y0, x1, y1 }: ScreenBox): void {
  context.save();
  context.font = hintFont(u);
  context.fillStyle = "rgba(10,6,22,0.78)";
  context.strokeStyle = "rgba(167,139,250,0.6)";
  context.lineWidth = 1.2 * u;
  drawBox(context, x0, y0, x1 - x0, y1 - y0, 15 * u, true);
  context.fillStyle = "#EDE9FE";
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.fillText(text, (x0 + x1) / 2, (y0 + y1) / 2 + 0.5 * u);
  context.restore();
}
