import type { Room } from "../../kit/beats/roomBeat";

/** Metres. The back wall runs along `z0` and the left wall along `x0`; the club lies beyond `z1`. */
export const HALL_BOUNDS = { x0: -14, x1: 14, z0: -10, z1: 10 } as const;

export const HALL_CEILING_HEIGHT = 4.2;
/** Of the back and left walls in the overview. */
export const ROOM_WALL_HEIGHT = 2.8;
/** Of the two sides that face the overview's camera. */
export const KERB_HEIGHT = 0.32;
export const RAIL_HEIGHT = 0.62;

export const HIGH_LIMIT_FRONT_Z = -4.6;
export const HIGH_LIMIT_DOOR = { x: 0.5, width: 1.5 } as const;
export const CAGE_COUNTER_Z = -6.6;

/** Where the exchange's teller floats outside the hall. */
export const OVERVIEW_FAR_POINT = { x: 3, y: 1.6, z: -21.5 } as const;

export interface CasinoRoom {
  id: Room;
  name: string;
  icon: string;
  accent: string;
  floor: string;
  x0: number;
  x1: number;
  z0: number;
  z1: number;
  cx: number;
  cz: number;
  /** Where its label stands in the overview. */
  sign: { x: number; y: number; z: number };
}

const ABOVE_BACK_WALL = { y: 4.4, z: -10.2 };
/** Over the aisle: any nearer, it would hide the tables and the wheel. */
const BEFORE_PIT = { y: 0.2, z: 3.9 };
const BEYOND_KERB = { y: -0.6, z: 11.8 };
/** On the side away from the feed, and above the full screen's buttons. */
const BESIDE_LOUNGE = { x: 17.2, y: 0.3, z: 5 };
/** As a letter, in the label's white: the emoji is black, like the label. */
const SPADE = "♠\uFE0E";

// biome-ignore format: a table
const roomRows = [
  { id: "research", name: "SPORTSBOOK", icon: "📺", accent: "#A855F7", floor: "#211a3e", x0: -14, x1: -5, z0: -10, z1: -4.4, sign: ABOVE_BACK_WALL },
  { id: "desk", name: "HIGH-LIMIT", icon: SPADE, accent: "#EC4899", floor: "#3a1022", x0: -3.5, x1: 4.5, z0: -10, z1: -4.6, sign: ABOVE_BACK_WALL },
  { id: "vault", name: "CASHIER CAGE", icon: "💰", accent: "#22C55E", floor: "#12301f", x0: 6, x1: 14, z0: -10, z1: -4.4, sign: ABOVE_BACK_WALL },
  { id: "forge", name: "BLACKJACK", icon: "🃏", accent: "#F59E0B", floor: "#38200f", x0: -6.2, x1: 0.4, z0: -2.9, z1: 1.6, sign: BEFORE_PIT },
  { id: "optimizer", name: "ROULETTE", icon: "🎡", accent: "#38BDF8", floor: "#2a1630", x0: 0.4, x1: 6, z0: -2.9, z1: 1.6, sign: BEFORE_PIT },
  { id: "backtest", name: "SLOTS", icon: "🎰", accent: "#2DD4BF", floor: "#102c30", x0: -14, x1: -5, z0: 4.2, z1: 10, sign: BEYOND_KERB },
  { id: "bridge", name: "VIP LOUNGE", icon: "🍸", accent: "#FBBF24", floor: "#2a2030", x0: 6, x1: 14, z0: 3.9, z1: 10, sign: BESIDE_LOUNGE },
] as const;

export const ROOMS: readonly CasinoRoom[] = roomRows.map((room) => {
  const cx = (room.x0 + room.x1) / 2;
  return { ...room, cx, cz: (room.z0 + room.z1) / 2, sign: { x: cx, ...room.sign } };
});

export const ROOM_BY_ID = Object.fromEntries(ROOMS.map((room) => [room.id, room])) as Record<
  Room,
  CasinoRoom
>;

/** Null in a corridor or outside. A shared border belongs to the earlier room. */
export function roomAt(x: number, z: number): Room | null {
  return ROOMS.find(({ x0, x1, z0, z1 }) => x >= x0 && x <= x1 && z >= z0 && z <= z1)?.id ?? null;
}
