import type { ScriptBacktestReport, ScriptBacktestRequest, ScriptReplay } from "#model/engine/scripts";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { type PracticeCoin, pickCoins } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import type { MarketDirectory } from "../../markets/marketDirectory";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { SIMULATED_CAVEAT } from "../backtests/backtestCrypto";
import { describeSignalCaveats, drawPastSignals } from "../backtests/backtestSignals";
import { holdToEnd, listOpenings } from "../backtests/replayWindows";
import { pnlOf, type ReplayedTrade, summarizeTrades } from "../backtests/summarizeTrades";
import { readPastWindow } from "../crypto/pastWindow";
import { WindowReading } from "../crypto/windowReading";
import { checkScript } from "./checkScript";
import { listUsedKeys, readContext } from "./contextFields";
import { describePosition, describeSignal } from "./hookRecords";
import { RunningScript, ScriptError } from "./python/runningScript";
import { followSignal, readConsent, readOrder, type ScriptOrder } from "./scriptAnswers";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { fitOrder } from "./scriptRails";
import { createScriptStore } from "./scriptStore";

/** What a hook is asked about a market at some moment of the past. It changes nothing, so it may end anywhere. */
interface Question {
  at: number;
  market: Market;
  asset: string;
  describe(): object;
  readOrder(answer: unknown): ScriptOrder | null;
  readAskCents(side: ContractSide): number;
}

const DEFAULT_DAYS = 30;

/** When `decide` is asked about each window, in minutes before its close */
export const MOMENTS = [14, 12, 10, 8, 7, 6, 5, 4, 3, 2, 1.5, 1, 0.5, 0.25];
const OPENINGS_PER_BATCH = 4;
/** After two minutes nobody waits for the answer any more. */
const LONGEST_MS = 90_000;

export const unplayedHooks = ["decide_market", "manage", "supervise"];

/** Lets the script trade in the past, as it would have in shadow. */
export async function backtestScript(
  world: World,
  { id = "", sinceDays = DEFAULT_DAYS }: Partial<ScriptBacktestRequest>,
): Promise<ScriptBacktestReport> {
  const { code, assets } = world.part(createScriptStore).get(id);
  const { scriptHookTimeoutSec } = world.config;
  const openings = listOpenings(world, SCRIPT_INTERVAL, sinceDays);
  const caveats = [SIMULATED_CAVEAT];
  let trades: readonly ReplayedTrade[] = [];
  let windowsScanned = 0;
  let signalResult: ScriptReplay | null = null;
  let scriptLogs: string[] = [];
  let scriptError = checkScript(code, scriptHookTimeoutSec).errors[0] ?? null;

  if (scriptError === null) {
    const running = new RunningScript(code, scriptHookTimeoutSec, openings[0]);
    const coins = running.hooks.includes("decide") ? pickCoins(assets) : [];
    const keys = listUsedKeys(code);
    const replay = startReplay(world, running);
    const end = performance.now() + LONGEST_MS;
    try {
      while (coins.length > 0 && openings.length > 0 && performance.now() < end) {
        await new Promise(setImmediate);
        const batch = openings.splice(0, OPENINGS_PER_BATCH);
        const past = { ...world, markets: rememberCoinPrices(world.markets) };
        const questions = batch.flatMap((opensAt) => listQuestions(past, coins, opensAt, keys));
        await replay.play("decide", questions);
        windowsScanned += batch.length * coins.length;
      }
      const [next] = coins.length > 0 ? openings : [];
      if (next)
        caveats.push(
          `The script is slow: it was replayed up to ${new Date(next).toISOString().slice(0, 10)}.`,
        );
      if (running.hooks.includes("decide_signal"))
        signalResult = await replaySignals(world, running, sinceDays);
    } catch (error) {
      if (!(error instanceof ScriptError)) throw error;
      scriptError = error.message;
    }
    if (coins.length > 0) caveats.push(`decide() is asked at ${MOMENTS.length} moments of each window.`);
    const unplayed = running.hooks.filter((hook) => unplayedHooks.includes(hook)).map((hook) => `${hook}()`);
    caveats.push(`Not replayed: ${["the daily loss stop", ...unplayed].join(", ")}.`);
    caveats.push(...describeRefusals(replay.refusals));
    trades = replay.trades;
    scriptLogs = running.takeLines();
  }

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

/** What `decide` is asked about the windows that opened then, in the order of time */
function listQuestions(
  { markets, config }: World,
  coins: readonly PracticeCoin[],
  opensAt: number,
  keys: readonly string[],
): Question[] {
  const windows = coins.map((coin) => ({
    coin,
    market: readPastWindow(markets, coin, SCRIPT_INTERVAL, opensAt),
  }));
  return MOMENTS.flatMap((minutes) =>
    windows.map(({ coin, market }) => {
      const at = market.closesAt - minutes * MINUTE_MS;
      const reading = new WindowReading(markets, config, coin, market, at);
      return {
        ...{ at, market, asset: coin },
        describe: () => readContext(reading, keys, null),
        readOrder: (answer) => readOrder("decide", answer),
        readAskCents: (side) => reading.quote(side === "yes" ? "up" : "down").askCents,
      };
    }),
  );
}

/** Each price is read by several coins, sides and indicators, and takes much longer to work out than to remember. */
function rememberCoinPrices(markets: MarketDirectory): MarketDirectory {
  const known: Partial<Record<PracticeCoin, Map<number, number>>> = {};
  return {
    ...markets,
    coinPriceUsd(coin, at) {
      known[coin] ??= new Map();
      let priceUsd = known[coin].get(at);
      if (priceUsd === undefined) {
        priceUsd = markets.coinPriceUsd(coin, at);
        known[coin].set(at, priceUsd);
      }
      return priceUsd;
    },
  };
}

async function replaySignals(world: World, running: RunningScript, sinceDays: number): Promise<ScriptReplay> {
  const { signals, step } = await drawPastSignals(world, sinceDays);
  const questions = signals.map((signal): Question => {
    const { at, market, priceCents } = signal;
    return {
      ...{ at, market, asset: market.category },
      describe: () => describeSignal(signal),
      readOrder: (answer) => (readConsent(answer) ? followSignal(signal) : null),
      readAskCents: () => priceCents,
    };
  });
  const replay = startReplay(world, running);
  await replay.play("decide_signal", questions);
  const caveats = [...describeSignalCaveats(step), ...describeRefusals(replay.refusals)];
  return pickReplay(summarizeTrades(replay.trades), signals.length, caveats);
}

/** Lets the script answer in the order of time, and holds to their end what its orders within the limits buy. */
function startReplay(world: World, running: RunningScript) {
  const { markets, config } = world;
  const trades: ReplayedTrade[] = [];
  const refusals = new Set<string>();
  let open: { market: Market; side: ContractSide; trade: ReplayedTrade }[] = [];

  function tell(hook: string, at: number, { market, side, trade }: (typeof open)[number]): void {
    if (!running.hooks.includes(hook)) return;
    const { contracts, priceCents: entryCents } = trade;
    const pnlUsd = at < trade.closedAt ? null : pnlOf(trade);
    running.ask(
      hook,
      JSON.stringify([describePosition(world, market, at, { side, contracts, entryCents, pnlUsd })]),
    );
  }

  function consider(hook: string, { at, market, asset, ...question }: Question): void {
    running.now = at;
    const over = open.filter(({ trade }) => trade.closedAt <= at);
    open = open.filter(({ trade }) => trade.closedAt > at);
    for (const bet of over) tell("on_settle", at, bet);
    if (open.some((bet) => bet.market === market)) return;
    const order = question.readOrder(running.ask(hook, JSON.stringify([question.describe()])));
    if (!order) return;
    const priceCents = question.readAskCents(order.side);
    const fitted = fitOrder(config, order, priceCents, open.length);
    if (!fitted) return;
    const { contracts, refusal } = fitted;
    if (refusal !== null) {
      refusals.add(refusal);
      return;
    }
    const trade = holdToEnd(markets, market, { asset, side: order.side, contracts, priceCents });
    const bet = { market, side: order.side, trade };
    trades.push(trade);
    open.push(bet);
    tell("on_fill", at, bet);
  }

  return {
    trades,
    refusals,
    async play(hook: string, questions: readonly Question[]): Promise<void> {
      const steps = running.each(questions, (question) => consider(hook, question));
      while (!steps.next().done) await new Promise(setImmediate);
    },
  };
}

function describeRefusals(refusals: ReadonlySet<string>): string[] {
  return refusals.size === 0 ? [] : [`Orders were refused: ${[...refusals].join("; ")}.`];
}

function pickReplay(
  { n, winRate, netEvCentsPerContract, totalPnlUsd, tStat }: Omit<ScriptReplay, "windowsScanned" | "caveats">,
  windowsScanned: number,
  caveats: string[],
): ScriptReplay {
  return { n, windowsScanned, winRate, netEvCentsPerContract, totalPnlUsd, tStat, caveats };
}
