/*
 * Paints the cashier's screen: the player's statistics on the left, the agents' chip stacks beside
 * them and a refill button at the top right. It reads everything from the `CashierDesk` and
 * changes nothing; a click on the button is reported as the id `refill`. The button is enabled
 * only when `isBroke` holds for the desk's chips.
 */
import { fillDisc } from "#ui/kit/canvas/shapes";
import { drawText } from "#ui/kit/canvas/text";
import type { AgentStack, CashierDesk } from "../../games/CashierDesk";
import { type CasinoSave, isBroke, REFILL_BELOW, STARTING_CHIPS } from "../../games/casinoSave";
import { MESSAGE_COLORS } from "../../games/session";
import { countOpenTickets } from "../../games/sportsbook/tickets";
import { formatChips, signedChips } from "../../hud/chipTexts";
import { HUD_COLORS } from "../../hud/hudColors";
import type { HitRect, Rect } from "../../hud/hudLayout";
import { ellipsizeText, hudFont, monoFont } from "../../hud/hudText";
import { drawButton, drawGamePanel } from "../../hud/screenPainters";
import { SPOT_COLOURS } from "../../plan/playSpots";
import type { ScreenContent } from "../parts/CanvasScreen";
import { messageInput, paintMessage } from "./messageBanner";

type Context = CanvasRenderingContext2D;

/** As large as the panel's sub line allows. */
const PANEL_SCALE = 1.22;
const COLUMN = { width: 310, gap: 44, linePitch: 42, textSize: 22 };
const BUTTON = { width: 244, height: 88, scale: 1.7 };
/**
 * Agents after the seventh are left out without a notice.
 */
const MAX_AGENTS = 7;

export function cashierScreen(desk: CashierDesk): ScreenContent {
  const color = SPOT_COLOURS.cashier;
  return {
    // The stacks are joined into one string because inputs are compared by identity: the array
    // that `map` makes is new on every call and would cause constant repaints.
    inputs: () => [
      desk.chips,
      countOpenTickets(desk.save.tickets),
      messageInput(desk.msg),
      desk
        .agentStacks()
        .map(({ name, chips }) => name + chips)
        .join(),
    ],
    paint(context, layout) {
      const area = drawGamePanel(
        context,
        { ...layout, u: PANEL_SCALE },
        {
          title: "Cashier",
          sub: "play chips only — they buy nothing and are worth nothing, in this browser profile alone",
          color,
          chips: desk.chips,
          hint: `R refill (under ${REFILL_BELOW})`,
        },
      );
      paintStatistics(context, area, desk.save);
      // Only x is shifted; the width still is that of the whole panel, which does no harm as
      // `paintAgents` reads just x and y.
      paintAgents(context, { ...area, x: area.x + COLUMN.width + COLUMN.gap }, desk.agentStacks());

      const hits: HitRect[] = [];
      // Decides the label, the highlight and whether the button can be picked, so the three can't
      // disagree.
      const canRefill = isBroke(desk.chips);
      const { width, height, scale } = BUTTON;
      drawButton(context, { u: scale }, hits, {
        id: "refill",
        label: canRefill ? `Get ${formatChips(STARTING_CHIPS)} chips` : `Refills under ${REFILL_BELOW}`,
        x: area.x + area.w - width,
        y: area.y + 6,
        w: width,
        h: height,
        enabled: canRefill,
        hot: canRefill,
        color,
        key: "R",
      });
      // The banner's width leaves out the button's column on the right.
      paintMessage(
        context,
        PANEL_SCALE,
        // Below the figures.
        { x: area.x, y: area.y + area.h - 30 * PANEL_SCALE, w: area.w - width },
        desk.msg,
      );
      return hits;
    },
  };
}

function paintStatistics(context: Context, area: Rect, { stats, refills, tickets }: CasinoSave): void {
  // Positive when more chips came back than were staked; a net of exactly 0 takes the winning
  // color.
  const net = stats.returned - stats.staked;
  const lines: [label: string, value: string, color?: string][] = [
    ["rounds played", formatChips(stats.rounds)],
    ["rounds won", formatChips(stats.won)],
    ["chips staked", formatChips(stats.staked)],
    ["chips back", formatChips(stats.returned)],
    ["net", signedChips(net), net >= 0 ? MESSAGE_COLORS.win : MESSAGE_COLORS.loss],
    ["refills", formatChips(refills)],
    ["open tickets", formatChips(countOpenTickets(tickets))],
  ];
  // Rows that name no color fall back to white; only the net brings its own.
  for (const [index, [label, value, color = HUD_COLORS.white]] of lines.entries()) {
    const y = area.y + 24 + index * COLUMN.linePitch;
    drawText(context, label, area.x, y, { font: hudFont(COLUMN.textSize), color: HUD_COLORS.dimCream });
    // Right-aligned at the column's edge, so the figures line up whatever their length.
    drawText(context, value, area.x + COLUMN.width, y, {
      font: hudFont(COLUMN.textSize + 2, 700),
      color,
      align: "right",
    });
  }
}

function paintAgents(context: Context, { x, y }: Rect, stacks: readonly AgentStack[]): void {
  // The first line sits below the heading at 62 px, and the seventh ends up at 272 px, close to
  // the last line of the statistics at 276.
  const lineY = (index: number) => y + 62 + index * 35;
  drawText(context, "YOUR AGENTS' STACKS", x, y + 24, { font: monoFont(18), color: HUD_COLORS.dimGold });
  const font = hudFont(COLUMN.textSize);
  // The loop below then has nothing to draw, so this line stands alone under the heading.
  if (stacks.length === 0)
    drawText(context, "none on the floor yet", x, lineY(0), { font, color: HUD_COLORS.dimCream });
  for (const [index, { name, color, chips }] of stacks.slice(0, MAX_AGENTS).entries()) {
    fillDisc(context, x + 7, lineY(index), 7, color);
    // Set before `ellipsizeText`, which is passed no font and so depends on that of the context.
    context.font = font;
    // Allows 190 px for the name. Starting at 24, it ends by 214 and leaves 96 px for the
    // right-aligned chips.
    const shortName = ellipsizeText(context, name, COLUMN.width - 120);
    drawText(context, shortName, x + 24, lineY(index), { font, color: HUD_COLORS.white });
    drawText(context, formatChips(chips), x + COLUMN.width, lineY(index), {
      font: hudFont(COLUMN.textSize, 700),
      color: HUD_COLORS.gold,
      align: "right",
    });
  }
}
