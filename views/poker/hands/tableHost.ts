import type { Tone } from "../../kit/hud/tones";
import type { SayOptions } from "../cast/SpeechBubbles";
import type { MemberId, SpeakerId } from "../cast/tableMembers";
import type { ScoreBoardView } from "../seats/scoreBoards";

export type Pose =
  "idle" | "talk" | "bang" | "cower" | "nod" | "gloat" | "whistle" | "vote" | "cheer" | "wild";

export interface TableFigure {
  readonly pose: Pose;
  /** Seconds of talking left. */
  talking: number;
  set(pose: Pose): void;
  climbTable(seconds: number): void;
}

export interface TableRoom {
  /** Of the line that glows round the felt. */
  feltColor: string;
  /** 1 flashes that line, and fades. */
  feltPulse: number;
  /** About 1 for a fist on the table, and fades. */
  tableShake: number;
  /** Null takes the bet back. */
  setBet(seat: number, side: boolean | null): void;
  dealerTap(hops?: number): void;
  setMood(color: string): void;
  /** Adds a line to the hand history. */
  feed(line: string): void;
  setScore(view: ScoreBoardView): void;
}

/** All that the hand engine knows of the scene. */
export interface TableHost {
  members: Record<MemberId, TableFigure>;
  room: TableRoom;
  /** Whether the line was taken. */
  say(who: SpeakerId, text: string, options: SayOptions): boolean;
  /** Takes all bubbles down. */
  clearSpeech(): void;
  log(text: string, tone: Tone): void;
  speaking(who: SpeakerId | null): void;
  /** Pays chips into the pot. */
  coins(count: number): void;
  showdown(hasWon: boolean, amountText: string, marketLabel: string): void;
}

export const TABLE_COLORS = { resting: "#FFB547", called: "#4ADE80", folded: "#F87171" } as const;
