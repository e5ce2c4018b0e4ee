import type { Maybe } from "#model/engine/maybe";
import { clamp } from "#model/values/clamp";
import { laneOffset, lapLength } from "../course/courseGeometry";
import { COAT_COLORS, type RacerPose } from "../herd/racerPose";

/** A horse without a price runs as if it had this one. */
const FALLBACK_PRICE_CENTS = 40;

export function laneOf(priceCents: number | null): number {
  return laneOffset(priceCents ?? FALLBACK_PRICE_CENTS);
}

/** In units a second: a favourite laps in 15 s, a longshot in 28. */
export function racerPace(priceCents: number | null, offset: number): number {
  return lapLength(offset) / (15 + (1 - (priceCents ?? FALLBACK_PRICE_CENTS) / 100) * 13);
}

/** Grows with the root of the stake, from 1.12 at nothing to 1.54 at about $42. */
export function stakeScale(usd: Maybe<number>): number {
  const share = clamp((0.045 * Math.sqrt(Math.max(0, usd ?? 0))) / 0.29, 0, 1);
  return 1.12 + 0.42 * share;
}

/** The same key always gets the same coat and the same step. */
export function newPose(silks: string, cap: string, key: string, scale: number): RacerPose {
  const hash = hashKey(key);
  const coat = COAT_COLORS[hash % COAT_COLORS.length] ?? COAT_COLORS[0];
  return { x: 0, y: 0, z: 0, yaw: 0, scale, phase: (hash % 628) / 100, stride: 0, coat, silks, cap, glow: 0 };
}

/** 32-bit FNV-1a. */
function hashKey(key: string): number {
  let hash = 2166136261;
  for (let index = 0; index < key.length; index++) hash = Math.imul(hash ^ key.charCodeAt(index), 16777619);
  return hash >>> 0;
}
