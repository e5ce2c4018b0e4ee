import { cycled } from "../../../kit/cycled";
import { lerp, smoothstep } from "../../../kit/math";
import { FACING, type FloorPose } from "../../plan/floorPoint";

const DANCE_BPM = 120;
export const BEATS_PER_MOVE = 8;

const DANCE_MOVES = [
  "bounce",
  "wave",
  "runningman",
  "switch",
  "floss",
  "kickline",
  "jumpclap",
  "spin",
  "shuffle",
  "switch",
  "bodyroll",
  "dab",
] as const;

export type DanceMove = (typeof DANCE_MOVES)[number];

export interface DanceBeat {
  move: DanceMove;
  /** Within the move, from 0 up to 8. */
  beat: number;
  /** How many moves went before. */
  index: number;
}

/** Where the crew's three lanes cross the back stage, west to east. */
export const CREW_LANES = [-1.9, 0.5, 2.9] as const;
export const CREW_LINE_Z = 26.55;

export function beatsAt(time: number): number {
  return (time * DANCE_BPM) / 60;
}

export function danceBeat(time: number): DanceBeat {
  const beats = beatsAt(time);
  const index = Math.floor(beats / BEATS_PER_MOVE);
  return { move: cycled(DANCE_MOVES, index), beat: beats - BEATS_PER_MOVE * index, index };
}

/** How often the crew has changed lanes before the move of that index. */
export function switchesBefore(index: number): number {
  const { length } = DANCE_MOVES;
  return DANCE_MOVES.reduce(
    (count, move, place) => (move === "switch" ? count + Math.ceil((index - place) / length) : count),
    0,
  );
}

function laneSway(move: DanceMove, beat: number): number {
  if (move === "shuffle") return 0.5 * Math.sin((Math.PI * beat) / 4);
  return move === "kickline" ? 0.22 * Math.sin((Math.PI * beat) / 2) : 0;
}

/** A switch moves everyone one lane east; whoever has the last lane passes behind the others to the first. */
export function crewSpot(member: number, time: number): FloorPose {
  const { move, beat, index } = danceBeat(time);
  const lane = member + switchesBefore(index);
  const fromX = cycled(CREW_LANES, lane);
  if (move !== "switch") return { x: fromX + laneSway(move, beat), z: CREW_LINE_Z, yaw: FACING.back };

  const toX = cycled(CREW_LANES, lane + 1);
  const progress = smoothstep(beat / BEATS_PER_MOVE);
  const x = lerp(fromX, toX, progress);
  const arc = Math.sin(Math.PI * progress);
  return toX < fromX
    ? { x, z: CREW_LINE_Z + 0.7 * arc, yaw: FACING.back + 1.2 * arc }
    : { x, z: CREW_LINE_Z - 0.25 * arc, yaw: FACING.back };
}
