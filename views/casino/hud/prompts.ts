/*
 * Paints the prompt that offers an action on the E key, either talking to a persona or using a
 * spot. The two exported painters just choose the texts and the color; one shared painter measures
 * them and lays out the frame.
 */
import { drawText, textWidth } from "#ui/kit/canvas/text";
import { type PlaySpot, SPOT_COLOURS, SPOT_SUBTITLES, type SpotKind } from "../plan/playSpots";
import type { DialoguePersona } from "../talk/DialoguePersona";
import { HUD_COLORS } from "./hudColors";
import type { HudLayout } from "./hudLayout";
import { hudFont } from "./hudText";
import { drawKeyCap, drawOutlinedText, drawPixelFrame } from "./pixelPainters";

type Context = CanvasRenderingContext2D;

/** Where there is no game to play. */
const SPOT_LABELS: Partial<Record<SpotKind, string>> = {
  cashier: "Visit the cashier",
  sportsbook: "Bet at the sportsbook",
  bar: "Order a cocktail",
};

const PRACTICE_SPORTSBOOK_SUBTITLE = "simulated practice odds · play-chip tickets";

export function drawTalkPrompt(
  context: Context,
  layout: HudLayout,
  { persona, color }: { persona: DialoguePersona; color: string },
): void {
  drawUsePrompt(context, layout, `Talk to ${persona.name}`, persona.title, color);
}

export function drawSpotPrompt(
  context: Context,
  layout: HudLayout,
  { kind, name }: PlaySpot,
  isPractice = false,
): void {
  // Practice changes the caption of the sportsbook alone.
  const sub = kind === "sportsbook" && isPractice ? PRACTICE_SPORTSBOOK_SUBTITLE : SPOT_SUBTITLES[kind];
  // Kinds without a label of their own are offered as a game, by the name of the spot.
  drawUsePrompt(context, layout, SPOT_LABELS[kind] ?? `Play ${name}`, sub, SPOT_COLOURS[kind]);
}

function drawUsePrompt(
  context: Context,
  { W, H, u }: HudLayout,
  label: string,
  sub: string,
  color: string,
): void {
  // The outlined label leaves its settings in the context, so the whole prompt is wrapped.
  context.save();
  const labelWidth = textWidth(context, label, hudFont(17 * u, 700));
  const subFont = hudFont(11 * u);
  // The wider row decides. With `u` 1, a label of 100 and a caption of 150 give max(156, 178) + 16
  // = 194.
  const width = Math.max(labelWidth + 56 * u, textWidth(context, sub, subFont) + 28 * u) + 16 * u;
  const [left, top] = [(W - width) / 2, 0.6 * H];
  drawPixelFrame(context, left, top, width, 60 * u, u, color);
  // The label follows the returned width of the cap, with a gap of 10 units.
  const capWidth = drawKeyCap(context, left + 14 * u, top + 22 * u, "E", u);
  drawOutlinedText(context, label, left + 24 * u + capWidth, top + 23 * u, 17 * u, HUD_COLORS.white, { u });
  drawText(context, sub, left + 14 * u, top + 44 * u, { font: subFont, color: HUD_COLORS.dimCream });
  context.restore();
}
