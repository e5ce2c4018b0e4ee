import type { CanvasTexture } from "three";
import { FONT_DISPLAY, fontSpec } from "../../kit/hud/fonts";
import { CLUB_SIGN } from "../plan/clubLayout";
import { centreText, fillDisc } from "./canvasShapes";
import { makePaintedTexture, pixelated } from "./paintedTextures";

export interface NeonLine {
  text: string;
  font: string;
  y: number;
  color: string;
  blur: number;
}

const SPEAKER_CONES = [
  { y: 16, radius: 11 },
  { y: 44, radius: 14 },
];
const NEON_CORE = "#fff1f8";
const SIGN_SERIF = 'italic bold 62px Georgia, "Times New Roman", serif';

export function speakerTexture(): CanvasTexture {
  const texture = makePaintedTexture(32, 64, (context, width, height) => {
    context.fillStyle = "#0d0d10";
    context.fillRect(0, 0, width, height);
    for (const { y, radius } of SPEAKER_CONES) {
      fillDisc(context, width / 2, y, radius, "#26262c");
      fillDisc(context, width / 2, y, 0.45 * radius, "#3a3a44");
    }
  });
  return pixelated(texture);
}

/** On a transparent ground. A line that is too wide in this machine's fonts is narrowed to fit. */
export function neonLinesTexture(lines: readonly NeonLine[], width = 512, height = 160): CanvasTexture {
  return makePaintedTexture(width, height, (context) => {
    centreText(context);
    for (const { text, font, y, color, blur } of lines) {
      Object.assign(context, { font, fillStyle: color, shadowColor: color, shadowBlur: blur });
      context.fillText(text, width / 2, y, width - blur);
      Object.assign(context, { fillStyle: NEON_CORE, shadowBlur: blur / 3 });
      context.fillText(text, width / 2, y, width - blur);
    }
  });
}

export function velvetTailSignTexture(): CanvasTexture {
  return neonLinesTexture([
    { text: CLUB_SIGN.title, font: SIGN_SERIF, y: 66, color: "#ff4fa8", blur: 24 },
    { text: CLUB_SIGN.sub, font: fontSpec(700, 24, FONT_DISPLAY), y: 128, color: "#F2C66D", blur: 14 },
  ]);
}

/** The sleeve of the walker's arm. */
export function pinstripeTexture(): CanvasTexture {
  function paint(context: CanvasRenderingContext2D, width: number, height: number): void {
    context.fillStyle = "#20232c";
    context.fillRect(0, 0, width, height);
    context.fillStyle = "#59607a";
    for (const x of [3, 11]) context.fillRect(x, 0, 1, height);
  }
  const texture = makePaintedTexture(16, 8, paint, true);
  texture.repeat.set(3, 1);
  return pixelated(texture, 1);
}
