/*
 * Shows a game message until it is four seconds old, with one test of age behind both the painting
 * and the repaint input.
 */
import type { GameMessage } from "../../games/session";
import type { Rect } from "../../hud/hudLayout";
import { drawMessageBanner } from "../../hud/screenPainters";

const FADE_IN_S = 0.25;
const LIFE_S = 4;

export function paintMessage(
  context: CanvasRenderingContext2D,
  u: number,
  place: Omit<Rect, "h">,
  message: GameMessage | null,
): void {
  if (isShown(message)) drawMessageBanner(context, { u }, place, message.text, message.color, message.age);
}

/** For a screen's `inputs`: it changes while the banner fades in, and when it goes. */
export function messageInput(message: GameMessage | null): string | null {
  // The age is capped at 0.25, so the string then stays constant and causes no repaints until it
  // becomes null.
  return isShown(message) ? `${message.text} ${Math.min(message.age, FADE_IN_S)}` : null;
}

function isShown(message: GameMessage | null): message is GameMessage {
  return message !== null && message.age < LIFE_S;
}
