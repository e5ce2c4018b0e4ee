/*
 * Lists the places where the user can play or order, each with a point to stand on and a point to
 * look at, and gives each kind its colour, subtitle and pitch. Blackjack and slot spots are
 * computed from the furniture, while most others are typed in beside it and have to be moved by
 * hand. The three tables are records over all kinds, so a new kind won't compile until it has an
 * entry in each.
 */
import type { FloorPoint } from "./floorPoint";
import { BLACKJACK_TABLES, HALL_ANCHORS, SLOT_MACHINES, slotStandPoint } from "./furniture";
import { CAGE_COUNTER_Z } from "./rooms";

export type SpotKind = "blackjack" | "roulette" | "slots" | "sportsbook" | "cashier" | "bar";

/** A place where the user, standing at (`x`, `z`) and looking at (`lx`, `lz`), can play or order. */
export interface PlaySpot extends FloorPoint {
  /**
   * Not a waypoint id: the spot `sl0` belongs to the machine whose waypoint is `sl.0`.
   */
  id: string;
  kind: SpotKind;
  lx: number;
  lz: number;
  /** The number of the table, machine or window. */
  table: number;
  /**
   * Not unique, as both cashier windows and all four bar spots share theirs. It counts tables and
   * machines from 1, while `table` counts from 0.
   */
  name: string;
}

const { bar, videoWall, windowA, windowB } = HALL_ANCHORS;

/**
 * The blackjack table at z -0.9 has its user at z 1, looking at z -0.6, on the table's centre line
 * between the two inner seats. `bar0` and `bar1` look at the club's two bartenders, whose places
 * are repeated here as numbers.
 */
export const PLAY_SPOTS: readonly PlaySpot[] = [
  ...BLACKJACK_TABLES.map(({ x, z }, table) =>
    spot(
      `bj${table}`,
      "blackjack",
      table,
      `Blackjack · table ${table + 1}`,
      { x, z: z + 1.9 },
      { x, z: z + 0.3 },
    ),
  ),
  spot("rl", "roulette", 0, "Roulette", { x: 1.75, z: 1.05 }, { x: 1.9, z: -0.5 }),
  ...SLOT_MACHINES.map((machine, table) =>
    spot(`sl${table}`, "slots", table, `Slot machine ${table + 1}`, slotStandPoint(machine), machine),
  ),
  spot("sbA", "sportsbook", 0, "Sportsbook window", { x: -12.25, z: -8.6 }, windowA),
  spot("sbB", "sportsbook", 1, "Sportsbook window", { x: -12.25, z: -6.8 }, windowB),
  spot("sbW", "sportsbook", 2, "Sportsbook board", { x: -9.3, z: -7.15 }, videoWall),
  spot("cgA", "cashier", 0, "Cashier", { x: 7.6, z: -5.85 }, { x: 7.6, z: CAGE_COUNTER_Z }),
  spot("cgB", "cashier", 1, "Cashier", { x: 10.4, z: -5.85 }, { x: 10.4, z: CAGE_COUNTER_Z }),
  spot("bar0", "bar", 0, "The bar", { x: 8.68, z: 15.6 }, { x: 10.35, z: 15.6 }),
  spot("bar1", "bar", 1, "The bar", { x: 8.68, z: 19.2 }, { x: 10.35, z: 19.2 }),
  spot("hb0", "bar", 0, "The bar", { x: 8.65, z: -1.2 }, bar),
  spot("hb1", "bar", 1, "The bar", { x: 10.6, z: 0.75 }, bar),
];

export const SPOT_COLOURS: Readonly<Record<SpotKind, string>> = {
  blackjack: "#F59E0B",
  roulette: "#38BDF8",
  slots: "#2DD4BF",
  sportsbook: "#A855F7",
  cashier: "#4ADE80",
  bar: "#FF5FAE",
};

export const SPOT_SUBTITLES: Readonly<Record<SpotKind, string>> = {
  blackjack: "play chips · pays 3:2",
  roulette: "play chips · single zero",
  slots: "play chips · 94% RTP",
  sportsbook: "real Polymarket odds · play-chip tickets",
  cashier: "your stack · refills",
  bar: "cocktails for play chips · they go in your hotbar",
};

/** The walker's pitch on sitting down. */
export const SPOT_PITCH: Readonly<Record<SpotKind, number>> = {
  blackjack: -0.62,
  roulette: -0.6,
  slots: -0.72,
  sportsbook: 0,
  cashier: -0.05,
  bar: -0.36,
};

/** The other bar spots are at the club's counter. */
export function isAtRoundBar({ id }: PlaySpot): boolean {
  // The id has to decide, because both bars share the kind `bar` and the numbers 0 and 1.
  return id === "hb0" || id === "hb1";
}

function spot(
  id: string,
  kind: SpotKind,
  table: number,
  name: string,
  stand: FloorPoint,
  look: FloorPoint,
): PlaySpot {
  // Only `x` and `z` are taken from the points, so a whole machine can be passed as the one to
  // look at without its other fields ending up in the spot.
  return { id, kind, table, name, x: stand.x, z: stand.z, lx: look.x, lz: look.z };
}
