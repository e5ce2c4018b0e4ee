/*
 * Puts a name tag with chips above the head of each avatar in view. The tags are gathered first,
 * because spreading them apart needs the whole set, and drawn last.
 */
import { Vector3 } from "three";
import { drawNameTags, type NameTag } from "../../kit/hud/drawNameTags";
import type { FloorBubbles } from "../FloorBubbles";
import { spreadLabels } from "../overlays/spreadLabels";
import type { Viewpoint } from "../overlays/Viewpoint";
import type { FloorAgents } from "./FloorAgents";
import type { GuestPlay } from "./GuestPlay";

interface TagSources {
  agents: Pick<FloorAgents, "aboard">;
  guests: Pick<GuestPlay, "tagFor">;
}

const ABOVE_HEAD = 0.32;
const WALK_REACH = 11;
const CLOSE_SCALE = 1.1;
const SPACING = { across: 130, along: 20, step: -21 };

/**
 * Scratch vector, overwritten for each avatar, so it has to be projected before the next one.
 */
const anchor = new Vector3();

/** Each avatar's name and chips. */
export function drawAgentTags(
  viewpoint: Viewpoint,
  { agents, guests }: TagSources,
  speech: Pick<FloorBubbles, "isSpeaking">,
): void {
  const { context, uiScale } = viewpoint.stage;
  const tags: NameTag[] = [];
  for (const { who, avatar } of agents.aboard) {
    // Relies on `headWorld` returning the vector it was given.
    avatar.headWorld(anchor).y += ABOVE_HEAD;
    const point = viewpoint.project(anchor, WALK_REACH);
    if (!point || !avatar.tag) continue;
    const { label, color } = avatar.tag;
    tags.push({
      x: point.x,
      y: point.y,
      label: guests.tagFor(who.id, label),
      color,
      dim: speech.isSpeaking(avatar),
    });
  }
  // Moves the tags in place, so it must come before drawing.
  spreadLabels(tags, SPACING, uiScale);
  drawNameTags(context, tags, uiScale * (viewpoint.isClose ? CLOSE_SCALE : 1));
}
