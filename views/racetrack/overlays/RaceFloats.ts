import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { boxAround, overlapsAny } from "../../kit/hud/screenBox";
import { lerp } from "../../kit/math";
import type { ScreenPoint, Stage } from "../../kit/stage/Stage";
import type { Point } from "../course/courseGeometry";
import type { Overlay } from "./overlay";

interface RaceFloat {
  point: Point;
  /** Where it is drawn in this frame. */
  at: ScreenPoint;
  text: string;
  color: string;
  isBig: boolean;
  /** Seconds. */
  age: number;
  life: number;
  /** How far it has moved up to make room, in pixels. Null until it has been laid out. */
  shift: number | null;
}

const MAX_FLOATS = 8;
const MAX_CLIMBS = 5;
const HEIGHT_ABOVE_POINT = 1.3;
const SHIFT_EASING = 0.35;

/** Short texts that pop up over a spot on the course, rise and fade. */
export class RaceFloats {
  readonly #floats: RaceFloat[] = [];

  add(
    { x, y, z }: Point,
    text: string,
    color: string,
    { isBig = false, life = isBig ? 2.6 : 1.9 }: { isBig?: boolean; life?: number } = {},
  ): void {
    const point = { x, y: y + HEIGHT_ABOVE_POINT, z };
    this.#floats.push({
      point,
      at: { x: 0, y: 0, ok: false },
      text,
      color,
      isBig,
      age: 0,
      life,
      shift: null,
    });
    if (this.#floats.length > MAX_FLOATS) this.#floats.shift();
  }

  update(dt: number): void {
    for (let index = this.#floats.length - 1; index >= 0; index--) {
      const float = this.#floats[index];
      if (!float) continue;
      float.age += dt;
      if (float.age >= float.life) this.#floats.splice(index, 1);
    }
  }

  /** Apart from `draw`, because floats choose their places before the labels but lie over them. */
  layout({ context, uiScale: u, occupied }: Overlay, stage: Pick<Stage, "project">): void {
    for (const float of this.#floats) {
      const at = stage.project(float.point, float.at);
      if (!at.ok) continue;
      context.font = floatFont(float, u);
      const width = context.measureText(float.text).width + 8 * u;
      const height = (float.isBig ? 26 : 19) * u;
      at.y -= (34 * u * float.age) / float.life;

      let shift = 0;
      for (let climbs = 0; climbs < MAX_CLIMBS; climbs++) {
        if (!overlapsAny(boxAround(at.x, at.y - shift, width, height), occupied)) break;
        shift += height + 2 * u;
      }
      float.shift = lerp(float.shift ?? shift, shift, SHIFT_EASING);
      at.y -= float.shift;
      occupied.push(boxAround(at.x, at.y, width, height));
    }
  }

  draw({ context, uiScale: u }: Overlay): void {
    context.save();
    context.textAlign = "center";
    context.textBaseline = "middle";
    context.lineJoin = "round";
    context.lineWidth = 5 * u;
    context.strokeStyle = "rgba(2,6,18,0.92)";
    for (const float of this.#floats) {
      const { at, text, color, age, life } = float;
      if (!at.ok) continue;
      const pop = 1 + 2.2 * Math.max(0, 0.18 - age);
      context.globalAlpha = Math.min(1, age / 0.12) * Math.min(1, (1 - age / life) / 0.35);
      context.font = floatFont(float, u * pop);
      // The outline glows, not the letters, whose glow would fill the outline with their own color.
      context.shadowColor = color;
      context.shadowBlur = 12 * u;
      context.strokeText(text, at.x, at.y);
      context.shadowBlur = 0;
      context.fillStyle = color;
      context.fillText(text, at.x, at.y);
    }
    context.restore();
  }
}

function floatFont({ isBig }: RaceFloat, scale: number): string {
  return fontSpec(700, (isBig ? 22 : 16) * scale, FONT_DISPLAY, true);
}
