import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import type { FloorPoint } from "../plan/floorPoint";
import { PLAY_SPOTS, type PlaySpot } from "../plan/playSpots";
import { segmentCrossesWalls } from "../plan/sightLines";

/** Forward is (−sin yaw, −cos yaw). */
interface Viewer extends FloorPoint {
  yaw: number;
}

/** What E would do. */
export type WalkTarget<Person> = { kind: "play"; spot: PlaySpot } | { kind: "talk"; person: Person };

const TALK = { reach: 2.4, minCosine: 0.86 };
const PLAY = { reach: 1.9, minCosine: 0.62 };
/** A table wins over the dealer who stands at it. */
const PLAY_PREFERENCE = 0.4;
const OUT_OF_REACH = Number.POSITIVE_INFINITY;

/** The nearest and most squarely faced of the play spots and of the people who can be talked to. */
export function findTarget<Person extends FloorPoint>(
  viewer: Viewer,
  people: Iterable<Person>,
): WalkTarget<Person> | null {
  let target: WalkTarget<Person> | null = null;
  let best = OUT_OF_REACH;
  for (const spot of PLAY_SPOTS) {
    const score = scoreOf(viewer, spot, spot.lx, spot.lz, PLAY) - PLAY_PREFERENCE;
    if (score >= best) continue;
    target = { kind: "play", spot };
    best = score;
  }
  for (const person of people) {
    const { x, z } = person;
    const score = scoreOf(viewer, person, x, z, TALK);
    if (score >= best || segmentCrossesWalls(viewer.x, viewer.z, x, z, CASINO_WALK_SPACE.walls)) continue;
    target = { kind: "talk", person };
    best = score;
  }
  return target;
}

/** Lower is better. */
function scoreOf(viewer: Viewer, place: FloorPoint, lookX: number, lookZ: number, rule: typeof TALK): number {
  const distance = Math.sqrt((place.x - viewer.x) ** 2 + (place.z - viewer.z) ** 2);
  if (distance > rule.reach) return OUT_OF_REACH;
  const dx = lookX - viewer.x;
  const dz = lookZ - viewer.z;
  const cosine = -(dx * Math.sin(viewer.yaw) + dz * Math.cos(viewer.yaw)) / Math.sqrt(dx * dx + dz * dz);
  return cosine >= rule.minCosine ? distance * (2 - cosine) : OUT_OF_REACH;
}
