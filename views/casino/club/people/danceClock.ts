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

const switchesAmong = (moves: readonly DanceMove[]) => moves.filter((move) => move === "switch").length;
const SWITCHES_A_CYCLE = switchesAmong(DANCE_MOVES);
const SWITCHES_BEFORE = DANCE_MOVES.map((_, place) => switchesAmong(DANCE_MOVES.slice(0, place)));

/** How often the crew has changed lanes before the move of that index. */
export function switchesBefore(index: number): number {
  return SWITCHES_A_CYCLE * Math.floor(index / DANCE_MOVES.length) + cycled(SWITCHES_BEFORE, index);
}

function laneSway(move: DanceMove, beat: number): number {
  if (move === "shuffle") return 0.5 * Math.sin((Math.PI * beat) / 4);
  return move === "kickline" ? 0.22 * Math.sin((Math.PI * beat) / 2) : 0;
}

/** A switch moves everyone one lane east; whoever has the last lane passes behind the others to the first. */
export function crewSpot(member: number, { move, beat, index }: DanceBeat): FloorPose {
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
