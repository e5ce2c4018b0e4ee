import { isDeepStrictEqual } from "node:util";
import type { CryptoSide } from "#model/engine/crypto";
import { readScriptBankroll, readScriptRisk, type ScriptRisk } from "#model/scripts/scriptKnobs";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import { oppositeOf, type WindowReading } from "../crypto/windowReading";
import { anywhere, type Range } from "./limits";
import { type Answer, Figure, readHook } from "./readHook";

/** What a script buys, as far as its code tells. */
export interface TradingPlan {
  cents: Range;
  /** Left until the window closes */
  minutes: Range;
  /** The sides that it buys, each while `favorite` is the likelier one */
  buys: { favorite: CryptoSide; side: CryptoSide }[];
}

/** Share of the bankroll that the presets put into one bet */
const stakeShares: Record<ScriptRisk, number> = { low: 0.01, medium: 0.02, high: 0.04 };

const [up, down, minsLeft] = [new Figure("up", 0.01), new Figure("down", 0.01), new Figure("minutes", 1)];
const windowFields = { upAsk: up, downAsk: down, upProb: up, downProb: down, minsLeft };

/** What the hooks may be called with, as far as it says something of prices and minutes */
const calls = {
  decide: [
    { ...windowFields, favorite: "up", favoritePrice: up, entryCost: up },
    { ...windowFields, favorite: "down", favoritePrice: down, entryCost: down },
  ],
  decide_signal: [{ favorite: "up", price: up }],
} as const;

type Hook = keyof typeof calls;

/**
 * The practice engine runs no Python. It plays the prices and minutes that the code keeps to, if they are the same for
 * all its orders. Null when it finds none, or can't read them.
 */
export function readTradingPlan(code: string, hook: Hook = "decide"): TradingPlan | null {
  const plans = calls[hook].flatMap((fields) =>
    [0, 1].flatMap((choice) =>
      readHook(code, hook, { ...fields }, choice).map((answer) => planAnswer(answer, hook, fields.favorite)),
    ),
  );
  const [first] = plans;
  const isLikeFirst = (plan: TradingPlan | null) => isDeepStrictEqual({ ...plan, buys: first?.buys }, first);
  if (!first || isDeepStrictEqual(first.cents, anywhere.up) || !plans.every(isLikeFirst)) return null;
  return { ...first, buys: plans.flatMap((plan) => plan?.buys ?? []) };
}

/** One order. What isn't at the ask, or goes by the price of the other side, can't be played. */
function planAnswer({ value, reach }: Answer, hook: string, favorite: CryptoSide): TradingPlan | null {
  const order = value instanceof Map ? value : null;
  const side = hook === "decide_signal" ? favorite : order?.get("side");
  const price = order?.get("price") ?? "ask";
  if ((side !== "up" && side !== "down") || (price !== "ask" && !(price instanceof Figure))) return null;
  if (typeof reach === "string" || !isDeepStrictEqual(reach[oppositeOf(side)], anywhere.up)) return null;
  return { cents: reach[side], minutes: reach.minutes, buys: [{ favorite, side }] };
}

/** The side that the plan buys at this moment, or null */
export function chooseSide(plan: TradingPlan, reading: WindowReading): CryptoSide | null {
  const buy = plan.buys.find(
    ({ favorite, side }) => favorite === reading.favorite && isWanted(plan, reading, side),
  );
  return buy?.side ?? null;
}

export function isWanted({ cents, minutes }: TradingPlan, reading: WindowReading, side: CryptoSide): boolean {
  return isWithin(minutes, reading.minsLeft) && isWithin(cents, reading.quote(side).askCents);
}

export function isWithin([from, to]: Range, value: number): boolean {
  return value >= from && value <= to;
}

/** Contracts of a script's order; 0 when the largest size is below the smallest order. */
export function sizeEntry(code: string, askCents: number, mostContracts: number): number {
  if (mostContracts < SMALLEST_ORDER) return 0;
  const bankrollUsd = readScriptBankroll(code);
  const risk = readScriptRisk(code);
  const stakeUsd = bankrollUsd && risk ? bankrollUsd * stakeShares[risk] : 0;
  return Math.min(mostContracts, Math.max(SMALLEST_ORDER, Math.floor((stakeUsd * 100) / askCents)));
}

/** What the practice engine makes of a script, for its status and its backtest */
export function describePlan(plan: TradingPlan | null, hook: Hook = "decide"): string {
  if (!plan) return `Practice engine: finds no prices in ${hook}() that it can play, so it buys nothing.`;
  const cents = plan.cents.map(roundFigure).join(" to ");
  return `Practice engine: buys at ${cents}¢${describeTime(plan.minutes)}; nothing else in the code is played.`;
}

function describeTime(minutes: Range): string {
  if (isDeepStrictEqual(minutes, anywhere.minutes)) return "";
  const [latest, earliest] = minutes.map(roundFigure);
  return latest === 0 ? ` in the last ${earliest} min` : ` with ${latest} to ${earliest} min left`;
}

function roundFigure(value: number): number {
  return Math.round(value * 10) / 10;
}
