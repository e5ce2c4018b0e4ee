import { Vector3 } from "three";
import { type NameTag, nameTagBox } from "../../kit/hud/drawNameTags";
import { drawLeader } from "../../kit/hud/LabelStack";
import type { FloorActivity } from "../FloorActivity";
import type { FloorBubbles } from "../FloorBubbles";
import type { Viewpoint } from "./Viewpoint";

const ABOVE_HEAD = 0.32;
const WALK_REACH = 11;

const anchor = new Vector3();

/** Each avatar's name and chips, for drawing at the scale `u`. Draws the leaders of those that give way. */
export function placeAgentTags(
  viewpoint: Viewpoint,
  { agents, guests }: Pick<FloorActivity, "agents" | "guests">,
  speech: Pick<FloorBubbles, "isSpeaking">,
  u: number,
): NameTag[] {
  const { stage } = viewpoint;
  const tags: NameTag[] = [];
  for (const { who, avatar } of agents.aboard) {
    avatar.headWorld(anchor).y += ABOVE_HEAD;
    const point = viewpoint.project(anchor, WALK_REACH);
    if (!point || !avatar.tag || !avatar.group.visible) continue;
    const { x, y } = point;
    const { label, color } = avatar.tag;
    const tag = { x, y, label: guests.tagFor(who.id, label), color, dim: speech.isSpeaking(avatar) };
    // A speaker's tag lies behind the bubble.
    if (tag.dim) tag.y -= viewpoint.labels.sink(avatar);
    else viewpoint.makeWay(avatar, tag, nameTagBox(stage.context, tag, u));
    drawLeader(stage, x, tag.y, y, color);
    tags.push(tag);
  }
  return tags;
}
