/*
 * Paints the row of item slots at the bottom of the canvas, with a caption and a buzz meter above
 * it. Everything is read afresh from the hotbar's state on each call, and nothing is written back.
 * Each slot is drawn at the origin of a context moved to its place, so its painters need no
 * position of their own. Lengths are in layout units and become pixels when multiplied by `u`.
 */
import { clamp } from "#model/values/clamp";
import { drawBox } from "../../kit/hud/drawBox";
import { GARNISH_COLOURS } from "../games/cocktails";
import type { HotbarState } from "../hands/HotbarState";
import {
  buzzLevelName,
  cigaretteLeft,
  HOTBAR_ITEMS,
  type HotbarItemId,
  isDrink,
  REVOLVER_ROUNDS,
} from "../hands/hotbarItems";
import { drawPixelIcon, type IconPalette } from "./hotbarIcons";
import { HUD_COLORS } from "./hudColors";
import type { HudLayout } from "./hudLayout";
import { drawOutlinedText } from "./pixelPainters";

type Context = CanvasRenderingContext2D;

const SLOT = 50;
const GAP = 6;
/**
 * The last slot has no gap after it: six slots give 6 × 56 − 6 = 330 units.
 */
const WIDTH = HOTBAR_ITEMS.length * (SLOT + GAP) - GAP;
const ICON_CELL = 2.4;
const CAPTION_S = 2.2;
/** The pixel font's own height is 8 pixels. Any smaller, in a small window, and a B reads as a D. */
const TEXT_SIZE = 10;
const TRACK_COLOR = "rgba(255, 255, 255, 0.16)";
const LEVEL_COLORS = { cig: "#ff8a3c", beer: "#f5b942", vodka: "#a9d6ee" };

export function hotbarLeft({ W, u }: HudLayout): number {
  return W / 2 - (WIDTH / 2) * u;
}

export function drawHotbar(
  context: Context,
  layout: HudLayout,
  hotbar: HotbarState,
  isLocked: boolean,
): void {
  const { W, H, u } = layout;
  const top = H - (16 + SLOT) * u;
  for (const [slot, { id }] of HOTBAR_ITEMS.entries()) {
    context.save();
    const left = hotbarLeft(layout) + slot * (SLOT + GAP) * u;
    // Whole pixels keep the icons' squares sharp. The selected slot stands 6 units higher than the
    // others.
    context.translate(Math.round(left), Math.round(top - (slot === hotbar.slot ? 6 * u : 0)));
    drawSlot(context, hotbar, slot, id, u);
    context.restore();
  }
  // Opaque until `picked` reaches 1.2, then fading to nothing at 2.2: at 1.7 the opacity is 0.5.
  const captionOpacity = clamp(CAPTION_S - hotbar.picked, 0, 1);
  context.save();
  // Comes before the caption's alpha is set, so the meter doesn't fade with it. While the caption
  // shows, the meter moves up from 18 to 56 units above the slots to make room.
  if (hotbar.buzz > 0.01) drawBuzz(context, hotbar.buzz, W / 2, top - (captionOpacity > 0 ? 56 : 18) * u, u);
  context.globalAlpha = captionOpacity;
  if (captionOpacity > 0) drawCaption(context, hotbar, isLocked, W / 2, top - 36 * u, u);
  context.restore();
}

/** At the context's origin. */
function drawSlot(context: Context, hotbar: HotbarState, slot: number, id: HotbarItemId, u: number): void {
  const isSelected = slot === hotbar.slot;
  // The alpha holds for the whole slot, its icon, number and meter included, until `drawHotbar`
  // restores the context.
  context.globalAlpha = isDrink(id) && hotbar.level[id] <= 0 ? 0.35 : 1;
  context.fillStyle = isSelected ? "rgba(84, 56, 30, 0.92)" : "rgba(44, 34, 68, 0.86)";
  context.strokeStyle = isSelected ? HUD_COLORS.amber : "rgba(255, 255, 255, 0.28)";
  context.lineWidth = (isSelected ? 2.2 : 1.2) * u;
  drawBox(context, 0, 0, SLOT * u, SLOT * u, 4 * u, true);
  const palette = id === "cocktail" ? cocktailPalette(hotbar) : undefined;
  // The icon is 16 × 2.4 = 38.4 units wide, which leaves 5.8 on either side.
  drawPixelIcon(context, id, ((SLOT - 16 * ICON_CELL) / 2) * u, 4 * u, ICON_CELL * u, palette);
  const numberColor = isSelected ? HUD_COLORS.gold : HUD_COLORS.dimCream;
  drawOutlinedText(context, `${slot + 1}`, 4 * u, 9 * u, TEXT_SIZE * u, numberColor, {
    u: u / 2,
    pixel: true,
  });

  if (id === "gun") drawAmmo(context, hotbar.ammo, u);
  const level = levelOf(hotbar, id);
  if (level) drawMeter(context, 6 * u, (SLOT - 6) * u, (SLOT - 12) * u, 3 * u, level.share, level.color);
}

function cocktailPalette({ cocktail }: HotbarState): IconPalette {
  // Without a cocktail, `l` is undefined and overrides the icon's own color, so the glass looks
  // empty. The garnish falls back to the olive.
  return { l: cocktail?.color, o: GARNISH_COLOURS[cocktail?.garnish ?? "olive"] };
}

/**
 * Null means no meter at all, while a share of 0, as for an unlit cigarette, still shows the empty
 * track. The gun gets null, which leaves the slot's foot to its rounds.
 */
function levelOf({ level, cocktail, lit, cig }: HotbarState, id: HotbarItemId) {
  if (id === "cig") return { share: lit ? cigaretteLeft(cig) : 0, color: LEVEL_COLORS.cig };
  if (id === "beer" || id === "vodka") return { share: level[id], color: LEVEL_COLORS[id] };
  return id === "cocktail" && cocktail ? { share: level.cocktail, color: cocktail.color } : null;
}

function drawAmmo(context: Context, ammo: number, u: number): void {
  for (let round = 0; round < REVOLVER_ROUNDS; round++) {
    context.fillStyle = round < ammo ? HUD_COLORS.amber : TRACK_COLOR;
    context.fillRect((7 + 6.4 * round) * u, (SLOT - 7) * u, 4 * u, 4 * u);
  }
}

function drawMeter(
  context: Context,
  x: number,
  y: number,
  w: number,
  h: number,
  share: number,
  color: string,
): void {
  context.fillStyle = TRACK_COLOR;
  context.fillRect(x, y, w, h);
  context.fillStyle = color;
  context.fillRect(x, y, w * share, h);
}

function drawCaption(
  context: Context,
  hotbar: HotbarState,
  isLocked: boolean,
  x: number,
  y: number,
  u: number,
): void {
  const style = { u: u / 2, pixel: true, align: "center" } as const;
  drawOutlinedText(context, hotbar.nameOf(hotbar.slot).toUpperCase(), x, y, TEXT_SIZE * u, HUD_COLORS.white, {
    ...style,
    u,
  });
  const hint = hintOf(hotbar, isLocked);
  // Reckons with one `TEXT_SIZE` per character instead of measuring: 20 characters at `u` 1 give
  // 20 × 10 + 16 = 216 pixels.
  const width = hint.length * Math.round(TEXT_SIZE * u) + 16 * u;
  context.fillStyle = HUD_COLORS.pane;
  context.fillRect(x - width / 2, y + 10 * u, width, 16 * u);
  drawOutlinedText(context, hint, x, y + 18.5 * u, TEXT_SIZE * u, HUD_COLORS.cream, style);
}

function hintOf({ item, slot, cocktail }: HotbarState, isLocked: boolean): string {
  if (item === "hand") return "1-6 to pick · Q next";
  if (item === "cocktail" && !cocktail) return "order one at the club bar";
  return `${isLocked ? "click or F" : "F"} · ${HOTBAR_ITEMS[slot]?.hint}`;
}

function drawBuzz(context: Context, buzz: number, centre: number, y: number, u: number): void {
  const width = 0.6 * WIDTH * u;
  const [left, middle] = [centre - width / 2, y + 3 * u];
  // The tests run from the highest threshold down; a buzz of exactly 0.85 is still orange.
  const color = buzz > 0.85 ? "#EF4444" : buzz > 0.6 ? "#FB923C" : HUD_COLORS.amber;
  context.fillStyle = HUD_COLORS.pane;
  context.fillRect(left - u, y - u, width + 2 * u, 7 * u);
  drawMeter(context, left, y, width, 5 * u, buzz, color);
  const style = { u: u / 2, pixel: true };
  drawOutlinedText(context, "BUZZ", left - 6 * u, middle, TEXT_SIZE * u, HUD_COLORS.cream, {
    ...style,
    align: "right",
  });
  drawOutlinedText(
    context,
    buzzLevelName(buzz).toUpperCase(),
    left + width + 6 * u,
    middle,
    TEXT_SIZE * u,
    color,
    style,
  );
}
