/*
 * Paints a small line and, above it, a large glowing title, both centred on a 1024 by 128 texture.
 * The small line goes first because the shadow set for the title would otherwise blur it too.
 */
import type { CanvasTexture } from "three";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { paintedTexture } from "../../kit/stage/paintedTexture";

/** The lettering over the grandstand, on a transparent ground. */
export function paintTitleSign(): CanvasTexture {
  return paintedTexture(1024, 128, (context) => {
    context.textAlign = "center";
    context.textBaseline = "middle";

    context.font = fontSpec(600, 20, FONT_MONO);
    context.fillStyle = "rgba(226,232,240,0.75)";
    context.fillText("NIGHT MEET · EVERY TRADE RACES ITS PRICE", 512, 108);

    // Runs from 200 to 824, so its white middle falls on 512, where the title is centred.
    const gold = context.createLinearGradient(200, 0, 824, 0);
    gold.addColorStop(0, "#FDE68A");
    gold.addColorStop(0.5, "#FFFFFF");
    gold.addColorStop(1, "#FDE68A");
    context.font = fontSpec(700, 64, FONT_DISPLAY);
    context.fillStyle = gold;
    context.shadowColor = "rgba(253,230,138,0.8)";
    context.shadowBlur = 18;
    context.fillText("TAVREK WENDREL  DOWNS", 512, 58);
  });
}
