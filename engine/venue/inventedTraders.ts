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

/** Not a valid address, so that no money can be sent to it. */
export function inventWallet(random: RandomSource): string {
  const digits = Array.from({ length: 12 }, () => random.whole(0, 15).toString(16));
  return `sim-${digits.join("")}`;
}

export function isInventedWallet(wallet: string): boolean {
  return /^sim-[0-9a-f]{12}$/.test(wallet);
}

/** Some traders show no name. */
export function inventTraderName(random: RandomSource): string {
  if (random.chance(0.25)) return "";
  return `${random.pick(firstWords)}-${random.pick(lastWords)}${random.chance(0.4) ? random.whole(2, 99) : ""}`;
}
