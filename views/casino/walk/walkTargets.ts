import { SOLID_WALLS } from "../plan/casinoWalkSpace";
import { type FloorPoint, floorDistance, isWithin } from "../plan/floorPoint";
import { PLAY_SPOTS, type PlaySpot } from "../plan/playSpots";
import { segmentCrossesWalls } from "../plan/sightLines";
import { TALK_REACH } from "../talk/talkPartners";

/** Forward is (−sin yaw, −cos yaw). */
interface Viewer extends FloorPoint {
  yaw: number;
}

/** What E would do. */
export type WalkTarget<Person> = { kind: "play"; spot: PlaySpot } | { kind: "talk"; person: Person };

const TALK = { reach: TALK_REACH, minCosine: 0.86 };
const PLAY = { reach: 1.9, minCosine: 0.62 };
/** A table wins over the dealer who stands at it. */
const PLAY_PREFERENCE = 0.4;
const COUNTER_REACH = 1.15;
const OUT_OF_REACH = Number.POSITIVE_INFINITY;

/** The nearest and most squarely faced of the play spots and of the people who can be talked to. */
export function findTarget<Person extends FloorPoint>(
  viewer: Viewer,
  people: Iterable<Person>,
): WalkTarget<Person> | null {
  let spot: PlaySpot | null = null;
  let playScore = OUT_OF_REACH;
  for (const candidate of PLAY_SPOTS) {
    if (!isWithin(PLAY.reach, viewer, candidate)) continue;
    const score = scoreOf(viewer, candidate, candidate.lx, candidate.lz, PLAY.minCosine);
    if (score >= playScore) continue;
    spot = candidate;
    playScore = score;
  }
  let person: Person | null = null;
  let talkScore = spot && !yieldsToStaff(spot, playScore) ? playScore - PLAY_PREFERENCE : OUT_OF_REACH;
  for (const candidate of people) {
    if (!isWithin(TALK.reach, viewer, candidate)) continue;
    const { x, z } = candidate;
    const score = scoreOf(viewer, candidate, x, z, TALK.minCosine);
    if (score >= talkScore || segmentCrossesWalls(viewer.x, viewer.z, x, z, SOLID_WALLS)) continue;
    person = candidate;
    talkScore = score;
  }
  if (person) return { kind: "talk", person };
  return spot && { kind: "play", spot };
}

/** Whoever serves at a counter is always farther away than its spot, and so is talked to from a step aside. */
function yieldsToStaff({ kind }: PlaySpot, score: number): boolean {
  return (kind === "cashier" || kind === "bar") && score > COUNTER_REACH;
}

/** Lower is better. */
function scoreOf(viewer: Viewer, place: FloorPoint, lookX: number, lookZ: number, minCosine: number): number {
  const dx = lookX - viewer.x;
  const dz = lookZ - viewer.z;
  const cosine = -(dx * Math.sin(viewer.yaw) + dz * Math.cos(viewer.yaw)) / Math.sqrt(dx * dx + dz * dz);
  return cosine >= minCosine ? floorDistance(viewer, place) * (2 - cosine) : OUT_OF_REACH;
}
