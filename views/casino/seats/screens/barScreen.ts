/*
 * Paints the bar's screen: the cocktail menu on the left, and on the right the selected drink, the
 * order area and any message. `barScreen` only reads the `BarCounter`; clicks come back as ids,
 * `c:` plus the menu index or `order`, through the hit list that the painters share. While a drink
 * is being mixed, the menu is disabled and a progress bar replaces the order button.
 */
import { fillDisc } from "#ui/kit/canvas/shapes";
import { drawText } from "#ui/kit/canvas/text";
import { drawBox } from "../../../kit/hud/drawBox";
import type { BarCounter } from "../../games/BarCounter";
import { COCKTAILS, type Cocktail, GARNISH_COLOURS, SHAKE_SECONDS } from "../../games/cocktails";
import { drawPixelIcon } from "../../hud/hotbarIcons";
import { HUD_COLORS } from "../../hud/hudColors";
import type { HitRect, Rect } from "../../hud/hudLayout";
import { hudFont, monoFont } from "../../hud/hudText";
import { drawButton, drawGamePanel } from "../../hud/screenPainters";
import { SPOT_COLOURS } from "../../plan/playSpots";
import type { ScreenContent } from "../parts/CanvasScreen";
import { messageInput, paintMessage } from "./messageBanner";

type Context = CanvasRenderingContext2D;

const PANEL_SCALE = 1.3;
const BUTTON_SCALE = { u: 1.7 };
/**
 * The pitch is the distance from one button's top to the next, so a height of 46 leaves gaps of 7
 * px.
 */
const MENU = { width: 320, pitch: 53, height: 46, gap: 32 };
const ICON_CELL = 7;
const KICK_PIPS = 5;
/** From the top of the right part. */
const ORDER = { y: 172, height: 72 };

export function barScreen(bar: BarCounter): ScreenContent {
  return {
    // `mixing.t` makes the progress bar repaint while a drink is shaken; without mixing it is
    // undefined, which counts as unchanged.
    inputs: () => [bar.chips, bar.selected, bar.mixing?.t, messageInput(bar.msg)],
    paint(context, layout) {
      const area = drawGamePanel(
        context,
        { ...layout, u: PANEL_SCALE },
        {
          title: "The Bar",
          sub: `${bar.bartender.name} is pouring · cocktails for play chips · yours land in hotbar slot 6`,
          color: SPOT_COLOURS.bar,
          chips: bar.chips,
          hint: "1-6 or the wheel pick · Enter order",
        },
      );
      const hits: HitRect[] = [];
      // The index becomes part of the button's id, so the order of `COCKTAILS` decides which drink
      // a click means.
      for (const [index, drink] of COCKTAILS.entries()) {
        drawButton(context, BUTTON_SCALE, hits, {
          id: `c:${index}`,
          label: `${drink.name} · ${drink.price}`,
          x: area.x,
          y: area.y + index * MENU.pitch,
          w: MENU.width,
          h: MENU.height,
          small: true,
          color: drink.color,
          hot: drink === bar.selected,
          enabled: !bar.mixing,
        });
      }
      // What remains beside the menu: it starts 352 px further right and is as much narrower.
      const right = { ...area, x: area.x + MENU.width + MENU.gap, w: area.w - MENU.width - MENU.gap };
      paintDrink(context, right, bar.selected);
      paintOrder(context, { ...right, y: right.y + ORDER.y, h: ORDER.height }, bar, hits);
      // Anchored to the bottom of the panel, so it stays clear of the order area above as long as
      // the panel is tall enough.
      paintMessage(context, PANEL_SCALE, { ...right, y: right.y + right.h - 58 }, bar.msg);
      return hits;
    },
  };
}

function paintDrink(context: Context, { x, y }: Rect, drink: Cocktail): void {
  // Leaves 16 icon cells of 7 px plus a margin of 28, so the text starts 140 px from the left.
  const textX = x + 16 * ICON_CELL + 28;
  drawPixelIcon(context, "cocktail", x, y + 20, ICON_CELL, {
    l: drink.color,
    o: GARNISH_COLOURS[drink.garnish],
  });
  drawText(context, drink.name, textX, y + 32, { font: hudFont(38, 800), color: HUD_COLORS.white });
  drawText(context, drink.recipe, textX, y + 76, { font: monoFont(20), color: HUD_COLORS.dimCream });
  drawText(context, `${drink.price} chips`, textX, y + 122, {
    font: hudFont(28, 700),
    color: HUD_COLORS.gold,
  });
  drawText(context, "KICK", textX + 180, y + 122, { font: monoFont(20), color: HUD_COLORS.dimCream });
  // A strength of 0.4 lights three pips. From 0.6 on all five are lit, and at 0.1 none is.
  const kick = Math.round(drink.strength * 10) - 1;
  for (let pip = 0; pip < KICK_PIPS; pip++) {
    fillDisc(context, textX + 254 + pip * 30, y + 121, 10, pip < kick ? drink.color : HUD_COLORS.rim);
  }
}

function paintOrder(context: Context, { x, y, w, h }: Rect, bar: BarCounter, hits: HitRect[]): void {
  if (!bar.mixing) {
    const { price } = bar.selected;
    // Having exactly the price is enough. The button is drawn either way, but when disabled it
    // says why and `CanvasScreen.pick` skips it.
    const enabled = bar.chips >= price;
    const label = enabled ? `Order · ${price} chips` : "Not enough chips";
    const look = { enabled, hot: enabled, color: SPOT_COLOURS.bar, key: "Enter" };
    drawButton(context, BUTTON_SCALE, hits, { id: "order", label, x, y, w, h, ...look });
    return;
  }
  const { drink, t } = bar.mixing;
  drawText(context, `${bar.bartender.name} is shaking your ${drink.name}…`, x, y + 18, {
    font: hudFont(26),
    color: HUD_COLORS.white,
  });
  context.fillStyle = HUD_COLORS.rim;
  drawBox(context, x, y + h - 22, w, 18, 9);
  context.fillStyle = drink.color;
  // Drawn over the full-width track: when `t` is half of `SHAKE_SECONDS`, half the width is
  // filled.
  drawBox(context, x, y + h - 22, (w * t) / SHAKE_SECONDS, 18, 9);
}
