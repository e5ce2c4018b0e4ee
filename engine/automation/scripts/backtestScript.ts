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
import { chooseSide, describePlan, isWithin, readTradingPlan, sizeEntry } from "./tradingPlan";

const DEFAULT_DAYS = 30;
const LOGGED_TRADES = 12;

const LIMITS_CAVEAT = "“Max entry”, “Max open/script” and the daily loss stop are not replayed.";

export async function backtestScript(
  world: World,
  { id = "", sinceDays = DEFAULT_DAYS }: Partial<ScriptBacktestRequest>,
): Promise<ScriptBacktestReport> {
  const { code, assets } = world.part(createScriptStore).get(id);
  const { config } = world;
  const scriptError = findScriptError(world, code);
  const plan = scriptError ? null : readTradingPlan(code);
  const middleCents = plan ? (plan.cents[0] + plan.cents[1]) / 2 : 50;
  const contracts = sizeEntry(code, middleCents, config.scriptMaxContracts);
  const { windowsScanned, trades } = await replayWindows(world, {
    config,
    interval: SCRIPT_INTERVAL,
    coins: plan ? pickCoins(assets) : [],
    sinceDays,
    contracts,
    lastMinutes: plan?.minutes[1] ?? 0,
    decide(reading) {
      const side = plan && contracts > 0 ? chooseSide(plan, reading) : null;
      return side ? [side] : [];
    },
  });
  const { byAsset, maxDrawdownUsd, nClusters, ...summary } = summarizeTrades(trades);
  return {
    scriptError,
    ...pickReplay(summary, windowsScanned, [
      SIMULATED_CAVEAT,
      describePlan(plan),
      ...(plan ? [LIMITS_CAVEAT] : []),
      ...(contracts > 0 ? [] : [`Every order is refused: ${describeTooSmall("“Max size”")}.`]),
    ]),
    nClusters,
    maxDrawdownUsd,
    byAsset,
    signalResult:
      !scriptError && listHooks(code).some(({ name }) => name === "decide_signal")
        ? await replayFollowing(world, code, sinceDays)
        : null,
    scriptLogs: /\blog\(/.test(code) ? trades.slice(-LOGGED_TRADES).map(describeTrade) : [],
  };
}

function findScriptError({ config }: World, code: string): string | null {
  const [error] = checkScript(code).errors;
  if (error) return error;
  const line = findBlockingLine(code);
  return line ? `line ${line}: the hook took longer than ${config.scriptHookTimeoutSec} s` : null;
}

async function replayFollowing(world: World, code: string, sinceDays: number): Promise<ScriptReplay> {
  const plan = readTradingPlan(code, "decide_signal");
  const { signalsScanned, step, trades } = await replaySignals(world, sinceDays, ({ priceCents }) =>
    plan && isWithin(plan.cents, priceCents)
      ? sizeEntry(code, priceCents, world.config.scriptMaxContracts)
      : 0,
  );
  return pickReplay(summarizeTrades(trades), signalsScanned, [
    ...describeSignalCaveats(step),
    describePlan(plan, "decide_signal"),
  ]);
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
