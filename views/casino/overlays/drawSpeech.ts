/*
 * Finds the head of each bubble's speaker, drops those out of sight, spreads the rest apart and
 * paints them. The captain's head is worked out from the podium, as that speaker has no avatar to
 * ask.
 */
import { Vector3 } from "three";
import type { FloorBubble } from "../FloorBubbles";
import { drawBubbles, type SpeechBubble } from "../hud/floorLabels";
import { HALL_ANCHORS } from "../plan/furniture";
import type { WalkMode } from "../walk/WalkMode";
import { spreadLabels } from "./spreadLabels";
import type { Viewpoint } from "./Viewpoint";

const WALK_REACH = 14;
const PIT_BOSS_HEAD = { height: 2.05, perHop: 0.1 };
/** At a seat, all below this share of the picture's height belongs to the game. */
const SEATED_SHARE = 0.45;
const CLOSE_SCALE = 1.12;
/**
 * The positive step sends labels downwards. At a scale of 1, bubbles at 100 and 110 with the same
 * x end at 100 and 136, and 36 clears the 34 within which they count as near.
 */
const SPACING = { across: 150, along: 34, step: 36 };

const head = new Vector3();

export function drawSpeech(
  viewpoint: Viewpoint,
  bubbles: readonly FloorBubble[],
  { doors, seating }: Pick<WalkMode, "doors" | "seating">,
  pelkoHop: number,
): void {
  const { context, width, height, uiScale } = viewpoint.stage;
  const { podium } = HALL_ANCHORS;
  const shown: SpeechBubble[] = [];
  for (const { who, text, tone, age, life, big } of bubbles) {
    if (who === "captain")
      head.set(podium.x, PIT_BOSS_HEAD.height + PIT_BOSS_HEAD.perHop * pelkoHop, podium.z);
    else who.headWorld(head);
    const point = doors.sameRoom(head) ? viewpoint.project(head, WALK_REACH) : null;
    // Seated at a height of 720, bubbles below 324 are dropped.
    if (!point || (seating.seat && point.y > SEATED_SHARE * height)) continue;
    shown.push({ x: point.x, y: point.y, text, tone, age, life, big });
  }
  spreadLabels(shown, SPACING, uiScale);
  drawBubbles(context, shown, uiScale * (viewpoint.isClose ? CLOSE_SCALE : 1), width);
}
