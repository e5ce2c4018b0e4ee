import { type Rng, randomInt } from "../../../kit/random";

export type SlotSymbol = "seven" | "diamond" | "bar" | "bell" | "lemon" | "cherry";

export interface SlotSpin {
  /** For each reel, an index into `REEL_STRIP`. */
  stops: number[];
  line: SlotSymbol[];
  /** The multiple of the stake that comes back, the stake included. */
  pays: number;
}

// biome-ignore format: a strip
export const REEL_STRIP: readonly SlotSymbol[] = [
  "cherry", "bell", "lemon", "bar", "cherry", "seven", "lemon", "bell", "cherry", "bar", "lemon",
  "diamond", "cherry", "bell", "lemon", "bar", "cherry", "seven", "lemon", "bell", "bar", "diamond",
];

/** For three of a kind, the best first. */
export const SLOT_PAYS: Readonly<Record<SlotSymbol, number>> = {
  seven: 200,
  diamond: 100,
  bar: 25,
  bell: 15,
  lemon: 10,
  cherry: 10,
};

export const TWO_CHERRY_PAY = 2;

export const SLOT_SYMBOL_NAMES: Readonly<Record<SlotSymbol, string>> = {
  seven: "7",
  diamond: "DIAMOND",
  bar: "BAR",
  bell: "BELL",
  lemon: "LEMON",
  cherry: "CHERRY",
};

function reelLine(stops: readonly number[]): SlotSymbol[] {
  return stops.map((stop) => REEL_STRIP[stop] as SlotSymbol);
}

export function slotPays(line: readonly SlotSymbol[]): number {
  const [first] = line;
  if (first && line.every((symbol) => symbol === first)) return SLOT_PAYS[first];
  return line.filter((symbol) => symbol === "cherry").length === 2 ? TWO_CHERRY_PAY : 0;
}

export function rollSlotReels(rng: Rng): SlotSpin {
  const stops = Array.from({ length: 3 }, () => randomInt(rng, REEL_STRIP.length));
  const line = reelLine(stops);
  return { stops, line, pays: slotPays(line) };
}
