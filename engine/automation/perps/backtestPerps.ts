/*
 * Answers a backtest request by replaying quotes over trades that are drawn once for each market,
 * so that runs differ by their settings and not by their luck. The request is first filled with
 * defaults and checked; then each setting is laid over the current configuration and replayed
 * market by market, and the replays are added up into the totals of the run. An unknown market or
 * an empty choice comes back as a message with ok: false, not as an exception.
 */
import type { AppConfig } from "#model/config/appConfig";
import type {
  PerpsBacktestMarket,
  PerpsBacktestRequest,
  PerpsBacktestResult,
  PerpsBacktestRun,
} from "#model/engine/backtests";
import type { Complete } from "#model/engine/maybe";
import { roundCents, sumUsd } from "../../money/dollars";
import type { World } from "../../world/world";
import { estimateRewardUsd, pickPerpsMarkets } from "./perpsBoard";
import { findPerpsMarket } from "./perpsMarkets";
import { type MarketReplay, replayQuotes } from "./replayQuotes";
import { drawPastTape } from "./tradeTape";

type Setting = Pick<PerpsBacktestRun, "name" | "config">;

const MAX_DAYS = 30;
const MAX_RUNS = 36;
/** By fee tier; the last one is paid to the maker. */
const makerFeesBps = [1.25, 1, 0.8, 0.5, 0.2, 0, -0.5];

/** Replays the market maker's quotes over invented trades, once for each setting. */
export async function backtestPerps(
  world: World,
  request: Partial<PerpsBacktestRequest>,
): Promise<PerpsBacktestResult> {
  const startedAt = performance.now();
  const { days: askedDays = 3, feeTier = 0, queueShare = 0.5, latencyMs = 250, markets: symbols } = request;
  // Held between 1 and 30: a request for 0 days replays one, a request for 90 replays thirty.
  const days = Math.min(MAX_DAYS, Math.max(1, askedDays));
  const unknown = symbols?.find((symbol) => !findPerpsMarket(symbol));
  if (unknown) return { ok: false, message: `The practice exchange has no market called ${unknown}.` };
  const chosen = symbols?.map(findPerpsMarket).filter((market) => market !== undefined);
  // The set drops a market that was asked for twice, which would otherwise count double in the
  // totals. An empty list of symbols stays empty instead of falling back on the settings' pick,
  // and so ends in the message below.
  const markets = [...new Set(chosen ?? pickPerpsMarkets(world))];
  if (markets.length === 0) return { ok: false, message: "Choose a market first: the settings pick none." };

  const makerFeeBps = makerFeesBps[feeTier] ?? 0;
  // Filled before the first run, because every setting has to meet the same trades to be
  // comparable.
  const tapes = new Map<string, Awaited<ReturnType<typeof drawPastTape>>>();
  for (const market of markets) tapes.set(market.symbol, await drawPastTape(world, market, days));

  const runs: PerpsBacktestRun[] = [];
  for (const setting of listSettings(request)) {
    // The replays of a run are synchronous, so this gives other waiting work a turn before each
    // one.
    await new Promise(setImmediate);
    const config = { ...world.config, ...setting.config };
    const replays = markets.map((market) =>
      replayQuotes(config, market, tapes.get(market.symbol) ?? [], {
        days,
        makerFeeBps,
        queueShare,
        latencyMs,
        // What others quote changes by the hour, around this score.
        estRewardPerDayUsd: estimateRewardUsd(config, market.competingScore),
      }),
    );
    // The spread passes on only the setting's own changes, not the merged configuration that was
    // replayed.
    runs.push({ ...setting, totals: addUp(replays, days), markets: replays.map(({ market }) => market) });
  }
  return {
    ok: true,
    runs,
    markets: markets.map(({ symbol }) => symbol),
    days,
    makerFeeBps,
    queueShare,
    latencyMs,
    elapsedSec: Math.round((performance.now() - startedAt) / 100) / 10,
    assumptions: [
      "Simulated: the practice engine invents these trades, so results say nothing about the exchange.",
      "A trade beyond a quote's price fills it whole; one at its price fills your queue share.",
      "Quotes never move the market, and positions are valued at the mid.",
      "Rewards assume that you reach the 1 % maker share.",
    ],
  };
}

function listSettings({ grid, variants }: Partial<PerpsBacktestRequest>): Setting[] {
  // A grid takes precedence: variants are read only without one, and then they follow the current
  // settings as the first run.
  if (!grid) return [{ name: "Current settings", config: {} }, ...(variants ?? []).map(nameOnce)];
  const { perpsQuoteBps, perpsSizeUsd, perpsSkewBps } = grid;
  const combinations = perpsQuoteBps.flatMap((quoteBps) =>
    perpsSizeUsd.flatMap((sizeUsd) =>
      perpsSkewBps.map((skewBps): Setting => {
        const config: Partial<AppConfig> = {
          perpsQuoteBps: quoteBps,
          perpsSizeUsd: sizeUsd,
          perpsSkewBps: skewBps,
        };
        return { name: `${quoteBps} bps · $${sizeUsd} · skew ${skewBps}`, config };
      }),
    ),
  );
  // Skew varies fastest and quote distance slowest, so the cut falls on the last distances. Of 4 x
  // 3 x 4 = 48 combinations, the first 36 cover three distances fully and the fourth not at all.
  return combinations.slice(0, MAX_RUNS).map(nameOnce);
}

/** The page tells runs apart by their names, and lists may hold a value twice. */
function nameOnce(setting: Setting, index: number, all: readonly Setting[]): Setting {
  // Counts in the untouched list, where repeats still share one name, so the third "A" becomes "A
  // (3)".
  const earlier = all.slice(0, index).filter(({ name }) => name === setting.name).length;
  return earlier === 0 ? setting : { ...setting, name: `${setting.name} (${earlier + 1})` };
}

function addUp(replays: readonly MarketReplay[], days: number): PerpsBacktestRun["totals"] {
  const sum = (figure: (replay: MarketReplay) => number) => sumUsd(replays, figure);
  const fills = sum(({ market }) => market.fills);
  // Weighted by fills, so that a market with few of them hardly moves the average: 30 fills at 2
  // bps and 10 at -2 give (60 - 20) / 40 = 1. Without any fills the average is null, which also
  // avoids dividing by 0.
  const weighMarkout = ({ fills: count, avgMarkoutBps }: Complete<PerpsBacktestMarket>) =>
    count * (avgMarkoutBps ?? 0);
  const netPnlUsd = sum((replay) => replay.netPnlUsd);
  const volumeUsd = sum((replay) => replay.volumeUsd);
  return {
    netPerDayUsd: roundCents(netPnlUsd / days),
    estRewardPerDayUsd: sum(({ market }) => market.estRewardPerDayUsd ?? 0),
    volumePerDayUsd: roundCents(volumeUsd / days),
    volumeUsd,
    netPnlUsd,
    fills,
    avgMarkoutBps: fills === 0 ? null : sum(({ market }) => weighMarkout(market)) / fills,
    feesUsd: sum(({ feesUsd }) => feesUsd),
    fundingUsd: sum(({ fundingUsd }) => fundingUsd),
  };
}
