import type { Tone } from "../hud/tones";

export type Room = "research" | "desk" | "vault" | "forge" | "optimizer" | "backtest" | "bridge";

export type Gesture = "type" | "look" | "hammer" | "cheer";

/** What a view stages for one event. */
export interface RoomBeat {
  room: Room;
  /** Short enough for a speech bubble. */
  text: string;
  /** The line of the feed. */
  log: string;
  tone: Tone;
  /** A backtest's verdict; null when there was nothing to score. */
  pass?: boolean | null;
  /** A backtest's equity curve. */
  series?: number[];
  /** The title over a backtest. */
  holo?: string;
  stamp?: string;
  /** The worked item goes to the trading desk, not the shelf. */
  deploy?: boolean;
  /** An order leaves the desk. */
  capsule?: boolean;
  /** A line for the board of bets. */
  board?: { text: string; color: string };
  alarm?: boolean;
  /** A view that shows the agent's tool calls may leave this one out of its feed. */
  agentOrder?: boolean;
  anim?: Gesture;
  /** The acting figure hurries. */
  run?: boolean;
  /** An agent's client has connected. */
  connect?: boolean;
}
