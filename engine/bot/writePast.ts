import { defaultConfig } from "#model/config/appConfig";
import type { PositionSource } from "#model/engine/ledger";
import { takerFeeUsd } from "../money/dollars";
import type { MoneyAccount } from "../money/ledger";
import { RandomSource } from "../world/randomSource";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import type { RunRecord } from "./botRuns";
import { draftPosition } from "./draftPosition";
import { findSkipReason } from "./entryGates";
import { originOf } from "./positionOrders";
import { fillPosition, type PositionDraft, type PositionRecord, settlePosition } from "./positionRecord";
import { drawSignal, lastSignalId, type Signal } from "./signals";
import { sizePosition } from "./sizePosition";

type PastFill = Parameters<MoneyAccount["importPast"]>[0][number];
type TimeSpan = World["past"];

interface PastTrade {
  position: PositionDraft;
  /** Null when no money moved. */
  fill: PastFill | null;
}

const TRADES_PER_RUN = [7, 15] as const;
/**
 * The last minutes are as busy as the first ones will be, because the newest signals are what people see. Their trades
 * are simulated, as those of an account in Paper: real ones would end the balance's curve in a cliff.
 */
const LAST_TRADES = 16;
const LAST_MS = 15 * MINUTE_MS;
/** Positions that are still open when the engine starts for the first time. */
const OPEN_POSITIONS = 7;
/** Sized as for a small balance, so that a month of chance leaves the account in one piece. */
const SIZING_BALANCE_USD = 300;

const sources: [share: number, source: PositionSource][] = [
  [0.08, "copy"],
  [0.05, "external"],
  // None of the scripts in the list: they would come with live trades that nobody armed them for.
  [0.04, "script:Sample"],
];

/** What became of an order; the rest were filled. */
const failures: [share: number, status: PositionRecord["status"]][] = [
  [0.09, "dry_run"],
  [0.04, "canceled"],
  [0.03, "expired"],
  [0.03, "error"],
];

/** Lives through the days before the first start, so that no chart and no table begins empty. */
export function writePast(world: World): void {
  const { to } = world.past;
  const random = new RandomSource(world.seed ^ 0x5a57);
  const runs = drawRuns(random, world.past);
  const moments = runs.flatMap((run) => drawMoments(random, run, random.whole(...TRADES_PER_RUN)));
  moments.push(...drawMoments(random, { from: to - LAST_MS, to }, LAST_TRADES));
  const tradedIds = new Set<number>();
  const settled = moments.flatMap((moment) => {
    const isSuitable = (signal: Signal) =>
      signal.market.closesAt < to && !tradedIds.has(signal.id) && isTraded(signal);
    const signal = findSignal(world, moment, isSuitable);
    if (!signal) return [];
    tradedIds.add(signal.id);
    return [enterPast(world, random, signal, moment >= to - LAST_MS ? "dry_run" : undefined)];
  });
  const open = Array.from({ length: OPEN_POSITIONS }, () => {
    const moment = to - random.between(1, 20) * HOUR_MS;
    const signal = findSignal(world, moment, ({ market }) => market.closesAt > to + HOUR_MS);
    return signal ? [enterPast(world, random, { ...signal, edgePts: signal.edgePts + 5 }, "filled")] : [];
  }).flat();

  const trades = [...settled, ...open];
  world.positions.importPast(trades.map(({ position }) => position));
  world.ledger.account("wallet").importPast(trades.flatMap(({ fill }) => fill ?? []));
  world.saved.section("runs", { runs: [] as RunRecord[] }).save({ runs: describeRuns(world, runs) });
}

function enterPast(
  world: World,
  random: RandomSource,
  signal: Signal,
  certainStatus?: PositionRecord["status"],
): PastTrade {
  const { market, side, priceCents, edgePts, confidence } = signal;
  const source = random.share(sources) ?? signal.source;
  const status = certainStatus ?? random.share(failures) ?? "filled";
  const isOwnSignal = source === signal.source;
  const isExternal = source === "external";
  const contracts = sizePosition(defaultConfig, edgePts, priceCents, SIZING_BALANCE_USD);
  const at = signal.at + random.between(4000, 12_000);
  const sent: PositionDraft = {
    ...draftPosition(
      {
        source,
        market,
        side,
        contracts,
        limitCents: priceCents,
        signalId: isOwnSignal ? signal.id : null,
        edgePts: isExternal ? null : edgePts,
        confidence: isExternal ? null : confidence,
      },
      new Date(at).toISOString(),
    ),
    status,
  };
  if (status !== "filled" && status !== "dry_run") return { position: sent, fill: null };

  const feeUsd = status === "filled" ? takerFeeUsd(contracts, priceCents) : 0;
  const fill: PastFill = {
    at,
    orderId: null,
    origin: isExternal ? "manual" : originOf(source),
    conditionId: market.conditionId,
    side,
    action: "buy",
    size: contracts,
    priceCents,
    feeUsd,
  };
  const filled = fillPosition(sent, contracts, priceCents, feeUsd);
  const isOpen = market.closesAt > world.past.to;
  return {
    position: isOpen ? filled : settlePosition(filled, market, world.markets),
    fill: status === "filled" ? fill : null,
  };
}

/** The first signal from this moment on that suits; some moments have none. */
function findSignal(world: World, moment: number, suits: (signal: Signal) => boolean): Signal | null {
  const firstId = lastSignalId(world.seed, moment);
  for (let id = firstId; id < firstId + 12; id += 1) {
    const signal = drawSignal(world.seed, id, world.markets);
    if (signal && signal.at < world.past.to && suits(signal)) return signal;
  }
  return null;
}

function isTraded(signal: Signal): boolean {
  return findSkipReason(signal, defaultConfig) === null;
}

/** One a day. No time lies between them, so that their results add up to the account's. */
function drawRuns(random: RandomSource, { from, to }: TimeSpan): TimeSpan[] {
  const count = Math.ceil((to - from) / DAY_MS);
  const starts = Array.from({ length: count }, (_, day) =>
    day === 0 ? from : from + (day + random.between(-0.3, 0.3)) * DAY_MS,
  );
  return starts.map((start, index) => ({ from: start, to: starts[index + 1] ?? to }));
}

/** `count` moments, spread over the time span in order. */
function drawMoments(random: RandomSource, { from, to }: TimeSpan, count: number): number[] {
  const stepMs = (to - from) / count;
  return Array.from({ length: count }, (_, index) => from + (index + random.fraction()) * stepMs);
}

function describeRuns(world: World, runs: TimeSpan[]): RunRecord[] {
  const totals = world.ledger.account("wallet").totalsAt(runs.flatMap(({ from, to }) => [from, to]));
  return runs.map(({ from, to }, index) => ({
    id: index + 1,
    startedAt: from,
    lastSeenAt: to,
    startTotalUsd: totals[index * 2] ?? 0,
    endTotalUsd: totals[index * 2 + 1] ?? 0,
  }));
}
