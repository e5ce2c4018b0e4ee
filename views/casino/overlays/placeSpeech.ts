import { Vector3 } from "three";
import { drawLeader } from "../../kit/hud/LabelStack";
import { BUBBLE_TONES } from "../../kit/hud/tones";
import type { FloorBubble } from "../FloorBubbles";
import { bubbleBox, type SpeechBubble } from "../hud/floorLabels";
import { HALL_ANCHORS } from "../plan/furniture";
import type { WalkMode } from "../walk/WalkMode";
import type { Viewpoint } from "./Viewpoint";

const WALK_REACH = 14;
const PIT_BOSS_HEAD = { height: 2.05, perHop: 0.1 };
/** At a seat, all below this share of the picture's height belongs to the game. */
const SEATED_SHARE = 0.45;

const head = new Vector3();

/** The bubbles that can be seen, for drawing at the scale `u`. Draws the leaders of those that give way. */
export function placeSpeech(
  viewpoint: Viewpoint,
  bubbles: readonly FloorBubble[],
  { doors, seating }: Pick<WalkMode, "doors" | "seating">,
  pelkoHop: number,
  u: number,
): SpeechBubble[] {
  const { stage } = viewpoint;
  const { podium } = HALL_ANCHORS;
  const shown: SpeechBubble[] = [];
  for (const said of bubbles) {
    const { who, text, tone, age, life, big } = said;
    if (who === "captain")
      head.set(podium.x, PIT_BOSS_HEAD.height + PIT_BOSS_HEAD.perHop * pelkoHop, podium.z);
    else who.headWorld(head);
    const point = doors.sameRoom(head) ? viewpoint.project(head, WALK_REACH) : null;
    if (!point || (seating.seat && point.y > SEATED_SHARE * stage.height)) continue;
    const { x, y } = point;
    const bubble = { x, y, text, tone, age, life, big };
    viewpoint.makeWay(said, bubble, bubbleBox(stage.context, bubble, u, stage.width));
    drawLeader(stage, x, bubble.y, y, BUBBLE_TONES[tone].edge);
    shown.push(bubble);
  }
  return shown;
}
