import { hash } from "../world/randomSource";

/** Where a market comes from: enough to make it again, however long ago it closed. */
interface MarketOrigin {
  patternId: number;
  slot: number;
  /** Counts the events that this slot has held since the epoch. */
  round: number;
  leg: number;
}

const FILLER_WORDS = 6;

/** 48 digits that look random, then the origin, masked by the first of them. */
export function writeConditionId(seed: number, origin: MarketOrigin): string {
  const place = (origin.patternId << 14) | (origin.slot << 8) | origin.leg;
  const mask = hash(seed ^ place, origin.round, 1);
  let id = `0x${writeWord(mask)}`;
  for (let word = 2; word <= FILLER_WORDS; word += 1) id += writeWord(hash(seed ^ place, origin.round, word));
  return id + writeWord(place ^ mask) + writeWord(origin.round ^ ~mask);
}

/** Null for an id that no market of this world can have; its other digits are still to be compared. */
export function readConditionId(seed: number, conditionId: string): MarketOrigin | null {
  if (!/^0x[0-9a-f]{64}$/.test(conditionId)) return null;
  const word = (index: number) => Number.parseInt(conditionId.slice(2 + index * 8, 10 + index * 8), 16);
  const mask = word(0);
  const place = (word(FILLER_WORDS) ^ mask) >>> 0;
  const round = (word(FILLER_WORDS + 1) ^ ~mask) >>> 0;
  if (hash(seed ^ place, round, 1) !== mask) return null;
  return { patternId: place >>> 14, slot: (place >>> 8) & 63, leg: place & 255, round };
}

function writeWord(value: number): string {
  return (value >>> 0).toString(16).padStart(8, "0");
}
