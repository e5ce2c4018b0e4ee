/*
 * Tells what a market's quotes are doing at this moment, as one state and a note for the user. A
 * fixed list of rules is asked from top to bottom, and the first answer wins, so the order decides
 * what the user sees when several reasons hold at once. Settings, selection and account come
 * first, then halts and losses, then passing trouble with the exchange, the index gap and fast
 * moves. Nothing is stored here: each read works the state out again from the world's clock,
 * settings and parts.
 */
import type { PerpsQuoteState } from "#model/engine/perps";
import { createDailyStops } from "../../bot/dailyStops";
import { hashFraction, hashText } from "../../world/randomSource";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { createPerpsAccount } from "./perpsAccount";
import { pickPerpsMarkets } from "./perpsBoard";
import { averageMarkout, findPerpsHalt } from "./perpsFigures";
import type { PerpsMarket } from "./perpsMarkets";
import { indexGapBps, moveBps } from "./perpsPrices";

/**
 * When no rule applies the state is "quoting" without a note; "off" and "halted" come without one
 * too.
 */
export interface QuoteState {
  state: PerpsQuoteState;
  /** Why, in words for the user */
  note: string | null;
}

/** Quotes leave the book this long before the trading key ends. */
const KEY_MARGIN_MS = 15 * MINUTE_MS;
const ERROR_SPAN_MS = 20_000;
const ERROR_SHARE = 0.015;
/**
 * The shortest step, used for cooldowns up to 400 s; beyond that the cooldown is divided by
 * MAX_LOOKS.
 */
const LOOK_BACK_STEP_MS = 2_000;
/** A long cooldown is scanned in longer steps. */
const MAX_LOOKS = 200;

/**
 * Null means that the rule has no objection and the next one is asked.
 */
type Rule = (world: World, market: PerpsMarket) => QuoteState | null;

/** The first that applies names the market's state. */
const rules: Rule[] = [
  ({ config }) => (config.perpsEnabled ? null : { state: "off", note: null }),
  (world, market) =>
    pickPerpsMarkets(world).includes(market)
      ? null
      : { state: "idle", note: "Not selected: only its position is left." },
  (world) => {
    if (world.part(createPerpsAccount).keyLeftMs() === 0)
      return { state: "idle", note: "Waits for a linked account." };
    return world.config.accountMode === "live"
      ? null
      : { state: "idle", note: "In Paper, quotes are only planned." };
  },
  (world) => (findPerpsHalt(world) ? { state: "halted", note: null } : null),
  (world, { symbol }) => {
    const { perpsMarkoutKillBps: killBps, perpsMarkoutMinFills: minFills } = world.config;
    const { avgBps, n } = averageMarkout(world, symbol);
    // The average must lie below the negative limit: with a limit of 5 bps, -6 stops the market
    // and exactly -5 does not. A limit of 0 turns the check off, and too few fills or no average
    // count as fine.
    const isPickedOff = killBps > 0 && n >= minFills && avgBps !== null && avgBps < -killBps;
    // The stop is asked on every read that gets this far, also when the fills look fine, and its
    // answer decides, not `isPickedOff` itself.
    return world.part(createDailyStops).holds("perpsMarkoutKillBps", isPickedOff, symbol)
      ? {
          state: "killed",
          note: `Fills lost ${killBps} bps or more within a minute: off until midnight UTC.`,
        }
      : null;
  },
  ({ seed, now }, { symbol }) => {
    // The inputs change only once in 20 s, so reads within one span agree and the state doesn't
    // flicker.
    const isFailing =
      hashFraction(hashText(seed, symbol), Math.floor(now() / ERROR_SPAN_MS), 7) < ERROR_SHARE;
    return isFailing
      ? { state: "error", note: "The practice exchange did not confirm a quote. Trying again." }
      : null;
  },
  (world, market) => {
    const gapBps = Math.abs(indexGapBps(world, market, world.now()));
    const mostBps = world.config.perpsMaxIndexDevBps;
    // A limit of 0 or less turns the rule off; a gap equal to the limit still passes.
    if (mostBps <= 0 || gapBps <= mostBps) return null;
    return { state: "blocked", note: `The book is ${gapBps.toFixed(0)} bps from the index price.` };
  },
  (world, market) => {
    if (world.part(createPerpsAccount).keyLeftMs() < KEY_MARGIN_MS) {
      return { state: "pulled", note: "The trading key is about to end." };
    }
    const pulledAt = findFastMove(world, market);
    if (pulledAt === null) return null;
    // With a cooldown of 60 s and a fast move 12.5 s ago, 47.5 s are left, shown as 48. The note
    // never goes below 1 s, even at the very end.
    const leftSec = Math.ceil(world.config.perpsPullCooldownSec - (world.now() - pulledAt) / 1000);
    return { state: "pulled", note: `The price moved fast. Back in ${Math.max(1, leftSec)} s.` };
  },
];

export function readQuoteState(world: World, market: PerpsMarket): QuoteState {
  for (const rule of rules) {
    const found = rule(world, market);
    if (found) return found;
  }
  return { state: "quoting", note: null };
}

/** The last moment, within the cooldown, at which the price had moved too fast. */
function findFastMove(world: World, market: PerpsMarket): number | null {
  const { perpsVolPullBps: mostBps, perpsVolWindowSec, perpsPullCooldownSec } = world.config;
  if (mostBps <= 0) return null;
  const now = world.now();
  const cooldownMs = perpsPullCooldownSec * 1000;
  const stepMs = Math.max(LOOK_BACK_STEP_MS, cooldownMs / MAX_LOOKS);
  // Going back from now finds the latest fast moment first. While the price still moves too fast
  // that moment is now, so the cooldown starts over with each read.
  for (let at = now; at >= now - cooldownMs; at -= stepMs) {
    if (Math.abs(moveBps(world, market, at - perpsVolWindowSec * 1000, at)) > mostBps) return at;
  }
  return null;
}
