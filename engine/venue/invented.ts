/*
 * Makes up wallets and trader names from the random source it is given, so a source in the same
 * state yields the same trader.
 */
import type { RandomSource } from "../world/randomSource";

const firstWords = [
  "quiet",
  "lucky",
  "north",
  "velvet",
  "copper",
  "late",
  "salty",
  "paper",
  "amber",
  "sharp",
];
const lastWords = ["heron", "ledger", "comet", "anchor", "fox", "lantern", "tide", "pine", "dice", "otter"];

export function inventWallet(random: RandomSource): string {
  // Each draw gives one hexadecimal digit, 0 to f, and so takes one step of the random source.
  const digits = Array.from({ length: 40 }, () => random.whole(0, 15).toString(16));
  return `0x${digits.join("")}`;
}

/** Some traders show no name. */
export function inventTraderName(random: RandomSource): string {
  if (random.chance(0.25)) return "";
  return `${random.pick(firstWords)}-${random.pick(lastWords)}${random.chance(0.4) ? random.whole(2, 99) : ""}`;
}
