/*
 * Runs a stored script against past windows and past signals and reports how its trades would have
 * done. `decide` is played over the windows first, then `decide_signal` over the signals in the
 * time that is left, both in the same running script. Results gather in one shared object while
 * the script runs, so a script that fails halfway still gets a report of what it did until then.
 * Time limits are real time, whereas windows and signals lie in the world's past.
 */
import type { Complete } from "#model/engine/maybe";
import type { ScriptBacktestReport, ScriptBacktestRequest, ScriptReplay } from "#model/engine/scripts";
import type { Signal } from "../../bot/signals";
import { type PracticeCoin, pickCoins } from "../../markets/coinPrices";
import type { MarketDirectory } from "../../markets/marketDirectory";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { describeSignalCaveats, drawPastSignals } from "../backtests/backtestSignals";
import { describeData } from "../backtests/recordedPast";
import { listOpenings } from "../backtests/replayWindows";
import { type ReplayedTrade, summarizeTrades } from "../backtests/summarizeTrades";
import { readPastWindow } from "../crypto/pastWindow";
import { WindowReading } from "../crypto/windowReading";
import { readContext } from "./contextFields";
import { describeSignal } from "./hookRecords";
import { RunningScript, ScriptError } from "./python/runningScript";
import { readScript } from "./readScript";
import { followSignal, readOrder } from "./scriptAnswers";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { type Question, startReplay } from "./startReplay";

const DEFAULT_DAYS = 30;

/** When `decide` is asked about each window, in minutes before its close */
export const MOMENTS = [14, 12, 10, 8, 7, 6, 5, 4, 3, 2, 1.5, 1, 0.5, 0.25];
/** After two minutes nobody waits for the answer any more. */
const LONGEST_MS = 90_000;
/** Of that, if the script follows signals too: these are far fewer than the moments of the windows. */
const WINDOWS_SHARE = 0.9;

/**
 * A script may define these hooks, but the report only names them as not replayed.
 */
export const unplayedHooks = ["decide_market", "manage", "supervise"];

/** Lets the script trade in the past, as it would have in shadow. */
export async function backtestScript(
  world: World,
  { id = "", sinceDays = DEFAULT_DAYS }: Partial<ScriptBacktestRequest>,
): Promise<ScriptBacktestReport> {
  // Handed to `playScript`, which fills it in place; a return value would be lost when the script
  // throws.
  const played: PlayedScript = {
    ...{ trades: [], windowsScanned: 0, signalResult: null, scriptLogs: [] },
    caveats: describeData(world, sinceDays),
  };
  let scriptError: string | null = null;
  try {
    await playScript(world, world.part(createScriptStore).get(id), sinceDays, played);
  } catch (error) {
    // A script's own failure belongs in the report. Anything else goes on to the caller.
    if (!(error instanceof ScriptError)) throw error;
    scriptError = error.message;
  }
  const { trades, windowsScanned, caveats, signalResult, scriptLogs } = played;
  // These figures cover the trades of `decide` alone; those that follow signals are summed up
  // apart in `signalResult`.
  const { byAsset, maxDrawdownUsd, nClusters, ...summary } = summarizeTrades(trades);
  return {
    scriptError,
    ...pickReplay(summary, windowsScanned, caveats),
    nClusters,
    maxDrawdownUsd,
    byAsset,
    signalResult,
    scriptLogs,
  };
}

interface PlayedScript extends Pick<Complete<ScriptBacktestReport>, "windowsScanned" | "caveats"> {
  trades: readonly ReplayedTrade[];
  /**
   * Stays null if the script has no `decide_signal` or fails before the signals are done.
   */
  signalResult: ScriptReplay | null;
  scriptLogs: string[];
}

/** Notes in `played` how far the script came, also when it fails. */
async function playScript(
  world: World,
  { code, assets }: StoredScript,
  sinceDays: number,
  played: PlayedScript,
): Promise<void> {
  const endsAt = performance.now() + LONGEST_MS;
  // A function, so that each stage sees the time left when it starts and not when the replay
  // began.
  const leftMs = () => endsAt - performance.now();
  const openings = listOpenings(world, SCRIPT_INTERVAL, sinceDays);
  const running = new RunningScript(code, world.config.scriptHookTimeoutSec, openings[0]);
  const { hooks } = running;
  // Without `decide` there are no coins, which skips the windows and makes `windowsScanned` 0.
  const coins = hooks.includes("decide") ? pickCoins(assets) : [];
  const followsSignals = hooks.includes("decide_signal");
  const replay = startReplay(world, running);
  const { caveats } = played;
  try {
    if (coins.length > 0) {
      // A copy of the world, so that the remembered prices serve this replay only and go away with
      // it.
      const past = { ...world, markets: rememberCoinPrices(world.markets) };
      const { usedKeys } = readScript(code);
      const listQuestionsOf = (opensAt: number) => listQuestions(past, coins, opensAt, usedKeys);
      // With signals to follow, the windows get 90% of what is left, at most 81 of the 90 s. Time
      // that they don't use goes to the signals.
      await replay.play("decide", openings, listQuestionsOf, leftMs() * (followsSignals ? WINDOWS_SHARE : 1));
      caveats.push(
        ...describeShare("windows", replay.played * coins.length, openings.length * coins.length),
        `decide() is asked at ${MOMENTS.length} moments of each window.`,
      );
    }
    if (followsSignals) played.signalResult = await replaySignals(world, running, sinceDays, leftMs);
  } finally {
    // Runs after a failure too; this is where the trades, counts and logs so far reach `played`.
    // It must stay behind both stages, so that the log holds the lines of both.
    const unplayed = hooks.filter((hook) => unplayedHooks.includes(hook)).map((hook) => `${hook}()`);
    caveats.push(`Not replayed: ${["the daily loss stop", ...unplayed].join(", ")}.`);
    caveats.push(...describeRefusals(replay.refusals));
    // Counts each coin's window: 100 openings played with 3 coins are 300.
    played.windowsScanned = replay.played * coins.length;
    played.trades = replay.trades;
    played.scriptLogs = running.takeLines();
  }
}

/** What `decide` is asked about the windows that opened then, in the order of time */
function listQuestions(
  { markets, config }: World,
  coins: readonly PracticeCoin[],
  opensAt: number,
  keys: readonly string[],
): Question[] {
  // Read once per opening and shared by all moments.
  const windows = coins.map((coin) => ({
    coin,
    market: readPastWindow(markets, coin, SCRIPT_INTERVAL, opensAt),
  }));
  // Moments on the outside and coins on the inside keep the questions in the order of time, as
  // long as MOMENTS runs from the longest to the shortest. Two coins give 28 questions per
  // opening.
  return MOMENTS.flatMap((minutes) =>
    windows.map(({ coin, market }) => {
      const at = market.closesAt - minutes * MINUTE_MS;
      const reading = new WindowReading(markets, config, coin, market, at);
      return {
        ...{ at, market, asset: coin },
        // Worked out when called, so a question that is never put costs no reading of the context.
        describe: () => readContext(reading, keys, null),
        readOrder: (answer) => readOrder("decide", answer),
      };
    }),
  );
}

/** Of each coin; far more than those that one window shares with the next */
const MOST_PRICES = 10_000;

/** Each price is read by several coins, sides and indicators, and takes much longer to work out than to remember. */
function rememberCoinPrices(markets: MarketDirectory): MarketDirectory {
  // One map per coin, from the moment in milliseconds to the price. This relies on a past price
  // staying the same.
  const known: Partial<Record<PracticeCoin, Map<number, number>>> = {};
  return {
    ...markets,
    coinPriceUsd(coin, at) {
      known[coin] ??= new Map();
      let priceUsd = known[coin].get(at);
      if (priceUsd === undefined) {
        priceUsd = markets.coinPriceUsd(coin, at);
        // Dropping the whole map is enough to cap the memory: questions move forward in time, so
        // old prices are rarely needed again.
        if (known[coin].size === MOST_PRICES) known[coin].clear();
        known[coin].set(at, priceUsd);
      }
      return priceUsd;
    },
  };
}

async function replaySignals(
  world: World,
  running: RunningScript,
  sinceDays: number,
  leftMs: () => number,
): Promise<ScriptReplay> {
  // The time this takes counts too, since `leftMs` is called only afterwards.
  const { signals, step } = await drawPastSignals(world, sinceDays);
  // A replay of its own keeps these trades and refusals apart from those of `decide`, though the
  // script keeps running.
  const replay = startReplay(world, running);
  // A signal is one question at its own moment, and the answer is read as a reply to that signal,
  // not as a free order.
  const listQuestionsOf = (signal: Signal): Question[] => [
    {
      ...{ at: signal.at, market: signal.market, asset: signal.market.category },
      describe: () => describeSignal(signal),
      readOrder: (answer) => followSignal(answer, signal),
    },
  ];
  await replay.play("decide_signal", signals, listQuestionsOf, leftMs());
  const caveats = [
    ...describeSignalCaveats(step),
    ...describeShare("signals", replay.played, signals.length),
    ...describeRefusals(replay.refusals),
  ];
  return pickReplay(summarizeTrades(replay.trades), replay.played, caveats);
}

/**
 * An empty list when everything was played, so that callers can spread it without a check.
 */
function describeShare(what: string, played: number, count: number): string[] {
  return played === count ? [] : [`The script is slow, so only ${played} of ${count} ${what} were replayed.`];
}

function describeRefusals(refusals: ReadonlySet<string>): string[] {
  return refusals.size === 0 ? [] : [`Orders were refused: ${[...refusals].join("; ")}.`];
}

/**
 * Picks the fields by name because callers pass whole summaries; the extra ones, such as
 * `byAsset`, would otherwise end up in the signal result.
 */
function pickReplay(
  { n, winRate, netEvCentsPerContract, totalPnlUsd, tStat }: Omit<ScriptReplay, "windowsScanned" | "caveats">,
  windowsScanned: number,
  caveats: string[],
): ScriptReplay {
  return { n, windowsScanned, winRate, netEvCentsPerContract, totalPnlUsd, tStat, caveats };
}
