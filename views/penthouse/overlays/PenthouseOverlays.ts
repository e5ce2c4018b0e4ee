import { seatLabel } from "#model/agents/seats/seatRecord";
import { drawBox } from "../../kit/hud/drawBox";
import { drawNameTags, type NameTag, nameTagBox } from "../../kit/hud/drawNameTags";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import type { SessionHud } from "../../kit/hud/SessionHud";
import type { ScreenBox } from "../../kit/hud/screenBox";
import type { Tone } from "../../kit/hud/tones";
import type { ScreenPoint, Stage } from "../../kit/stage/Stage";
import { inView } from "../../kit/walk/inView";
import type { OfficeWalk } from "../camera/OfficeWalk";
import type { PenthouseCamera } from "../camera/PenthouseCamera";
import type { DeskStation } from "../desks/DeskStation";
import type { DeskStations } from "../desks/DeskStations";
import type { DeskMode } from "../rules/agentDesk";
import { BUBBLE_LIFE_S, type DeskBubble, deskBubbleBox, drawDeskBubble, type Output } from "./drawDeskBubble";
import { LabelStack } from "./LabelStack";

interface OverlaySources {
  stage: Stage;
  camera: PenthouseCamera;
  stations: DeskStations;
  hud: SessionHud;
}

const MODE_MARKS: Record<DeskMode, string> = { off: "💤", live: "● LIVE", paper: "PAPER" };
/** On foot, farther desks have no labels. */
const LABEL_REACH = 14;
const EXIT_HINT_REACH = 2;
const BUBBLE_ABOVE_ANCHOR = 26;

/** The 2D layers: name tags, the bubbles of tool calls, the hints on foot and the session's HUD. */
export class PenthouseOverlays {
  readonly #sources: OverlaySources;
  /** By desk, the oldest first. */
  readonly #bubbles = new Map<string, DeskBubble>();
  readonly #labels = new LabelStack<DeskStation | DeskBubble>();

  constructor(sources: OverlaySources) {
    this.#sources = sources;
  }

  /** Replaces the desk's bubble. */
  say(deskId: string, text: string, tone: Tone): void {
    this.#bubbles.delete(deskId);
    this.#bubbles.set(deskId, { text, tone, age: 0 });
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
    this.#drawNameTags();
    this.#drawBubbles();
    const hint = camera.modes.isWalking && walkHint(camera.walk);
    if (hint) drawHintPill(stage, hint);
    hud.draw(stage);
  }

  /** From the last desk to the first: the inner row keeps its tags in place, and the row behind it gives way. */
  #drawNameTags(): void {
    const { stage, camera, stations } = this.#sources;
    const tags: NameTag[] = [];
    for (const station of stations.list.toReversed()) {
      const { id, who, mode } = station.desk;
      const anchor = id !== camera.closeUpId && this.#anchorOf(station);
      if (!anchor) continue;
      const tag = {
        x: anchor.x,
        y: anchor.y,
        label: `${seatLabel(who)} · ${MODE_MARKS[mode]}`,
        color: who.color,
        dim: mode === "off",
      };
      tag.y = this.#place(station, nameTagBox(stage.context, tag, stage.uiScale)).y1;
      tags.push(tag);
    }
    drawNameTags(stage.context, tags, stage.uiScale);
  }

  #drawBubbles(): void {
    const { stage, stations } = this.#sources;
    for (const [deskId, bubble] of this.#bubbles) {
      const station = stations.get(deskId);
      const anchor = station && this.#anchorOf(station);
      if (!anchor) continue;
      const box = deskBubbleBox(stage, bubble.text, anchor.x, anchor.y - BUBBLE_ABOVE_ANCHOR * stage.uiScale);
      drawDeskBubble(stage, bubble, this.#place(bubble, box), anchor.x);
    }
  }

  #place(owner: DeskStation | DeskBubble, box: ScreenBox): ScreenBox {
    return this.#labels.place(owner, box, 3 * this.#sources.stage.uiScale);
  }

  /** Null for a desk that can't be seen. */
  #anchorOf({ character: { tagPoint } }: DeskStation): ScreenPoint | null {
    const { stage, camera } = this.#sources;
    if (camera.modes.isWalking && !inView(camera.active, tagPoint, LABEL_REACH)) return null;
    const anchor = stage.project(tagPoint);
    return anchor.ok ? anchor : null;
  }
}

function walkHint({ isLeaning, nearStation, walker }: OfficeWalk): string | null {
  if (isLeaning) return "E or step away · stand up";
  if (nearStation) return `E · lean in at ${nearStation.desk.who.name}'s desk`;
  return walker.exitDist < EXIT_HINT_REACH ? "walk into the elevator to leave" : null;
}

function drawHintPill({ context, width, height, uiScale: u }: Output, text: string): void {
  context.save();
  context.font = fontSpec(600, 14 * u, FONT_DISPLAY, true);
  const pillWidth = context.measureText(text).width + 28 * u;
  const top = height - 70 * u;
  context.fillStyle = "rgba(10,6,22,0.78)";
  context.strokeStyle = "rgba(167,139,250,0.6)";
  context.lineWidth = 1.2 * u;
  drawBox(context, (width - pillWidth) / 2, top, pillWidth, 30 * u, 15 * u, true);
  context.fillStyle = "#EDE9FE";
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.fillText(text, width / 2, top + 15.5 * u);
  context.restore();
}
