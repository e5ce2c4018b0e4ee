import { describeTooSmall } from "#model/engine/idleReason";
import type { ScriptBacktestReport, ScriptBacktestRequest, ScriptReplay } from "#model/engine/scripts";
import { pickCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { SIMULATED_CAVEAT } from "../backtests/backtestCrypto";
import { describeSignalCaveats, replaySignals } from "../backtests/backtestSignals";
import { replayWindows } from "../backtests/replayWindows";
import { type ReplayedTrade, summarizeTrades } from "../backtests/summarizeTrades";
import { checkScript, findBlockingLine, listHooks } from "./checkScript";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { createScriptStore } from "./scriptStore";
import { chooseSide, readTradingPlan, sizeEntry, type TradingPlan } from "./tradingPlan";

const DEFAULT_DAYS = 30;
const LOGGED_TRADES = 12;

const PLAYED_CAVEAT =
  "The practice engine doesn't run Python: it replayed the prices and minutes that the code compares.";

const LIMITS_CAVEAT = "“Max entry”, “Max open/script” and the daily loss stop are not replayed.";

const NOTHING_TO_REPLAY_CAVEAT =
  "The practice engine doesn't run Python, and found no order with prices or minutes to replay in this script.";

export async function backtestScript(
  world: World,
  { id = "", sinceDays = DEFAULT_DAYS }: Partial<ScriptBacktestRequest>,
): Promise<ScriptBacktestReport> {
  const { code, assets } = world.part(createScriptStore).get(id);
  const plan = readTradingPlan(code);
  const hooks = listHooks(code).map(({ name }) => name);
  const scriptError = findScriptError(world, code);
  const canRun = scriptError === null;
  const isReplayable = hooks.some((name) => plan.hooks.includes(name));
  const coins = pickCoins(assets);
  const contracts = sizeEntry(plan, (plan.fromCents + plan.toCents) / 2, world.config.scriptMaxContracts);
  const { windowsScanned, trades } = await replayWindows(world, {
    config: world.config,
    interval: SCRIPT_INTERVAL,
    coins: canRun && plan.hooks.includes("decide") ? coins : [],
    sinceDays,
    contracts,
    lastMinutes: plan.lastMinutes,
    decide(reading) {
      const side = contracts > 0 ? chooseSide(plan, reading) : null;
      return side ? [side] : [];
    },
  });
  const { byAsset, maxDrawdownUsd, nClusters, ...summary } = summarizeTrades(trades);
  return {
    scriptError,
    ...pickReplay(summary, windowsScanned, [
      SIMULATED_CAVEAT,
      ...(isReplayable ? [PLAYED_CAVEAT, LIMITS_CAVEAT] : [NOTHING_TO_REPLAY_CAVEAT]),
      ...(contracts > 0 ? [] : [`Every order is refused: ${describeTooSmall("“Max size”")}.`]),
    ]),
    nClusters,
    maxDrawdownUsd,
    byAsset,
    signalResult:
      canRun && hooks.includes("decide_signal") ? await replayFollowing(world, plan, sinceDays) : null,
    scriptLogs: /\blog\(/.test(code) ? trades.slice(-LOGGED_TRADES).map(describeTrade) : [],
  };
}

function findScriptError({ config }: World, code: string): string | null {
  const [error] = checkScript(code).errors;
  if (error) return error;
  const line = findBlockingLine(code);
  return line ? `line ${line}: the hook took longer than ${config.scriptHookTimeoutSec} s` : null;
}

async function replayFollowing(world: World, plan: TradingPlan, sinceDays: number): Promise<ScriptReplay> {
  const { signalsScanned, step, trades } = await replaySignals(world, sinceDays, ({ priceCents }) =>
    plan.hooks.includes("decide_signal") && priceCents >= plan.fromCents && priceCents <= plan.toCents
      ? sizeEntry(plan, priceCents, world.config.scriptMaxContracts)
      : 0,
  );
  return pickReplay(summarizeTrades(trades), signalsScanned, describeSignalCaveats(step));
}

function pickReplay(
  { n, winRate, netEvCentsPerContract, totalPnlUsd, tStat }: Omit<ScriptReplay, "windowsScanned" | "caveats">,
  windowsScanned: number,
  caveats: string[],
): ScriptReplay {
  return { n, windowsScanned, winRate, netEvCentsPerContract, totalPnlUsd, tStat, caveats };
}

function describeTrade({ asset, priceCents, isWon, closedAt }: ReplayedTrade): string {
  const at = new Date(closedAt).toISOString().slice(5, 16).replace("T", " ");
  return `${at} ${asset} at ${priceCents}¢: ${isWon ? "won" : "lost"}`;
}
