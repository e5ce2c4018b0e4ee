import type { AppConfig } from "#model/config/appConfig";
import { describeTooSmall } from "#model/engine/idleReason";
import { createDailyStops } from "../../bot/dailyStops";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import type { ScriptOrder } from "./scriptAnswers";
import type { StoredScript } from "./scriptStore";

/** Why an enabled script buys nothing, or null */
export function findObstacle(world: World, script: StoredScript): string | null {
  const { config, positions } = world;
  const pause = findPause(world, script);
  if (pause || script.dryRun || config.accountMode !== "live") return pause;
  const limitUsd = config.scriptDailyLossUsd;
  const hasLost = limitUsd > 0 && positions.todayPnlUsd("script") <= -limitUsd;
  return world.part(createDailyStops).holds("scriptDailyLossUsd", hasLost)
    ? `Today's loss has reached the daily loss stop of $${limitUsd}, so scripts buy nothing until midnight UTC.`
    : null;
}

/** Why it doesn't run at all, or null */
export function findPause({ config, wallet }: World, { dryRun }: StoredScript): string | null {
  if (dryRun) return null;
  if (!config.scriptsLiveEnabled) return "Armed, but “Scripts live” is off: it buys and sells nothing.";
  const isWithoutWallet = config.accountMode === "live" && !wallet.isConnected();
  return isWithoutWallet ? "Armed, but no wallet is connected: it buys and sells nothing." : null;
}

/**
 * What the limits make of an order, or null while the ask is above what the script pays. They hold in shadow and in backtests
 * too, so that their records match what it could have traded.
 */
export function fitOrder(
  { scriptMaxContracts, scriptMaxEntryCents, scriptMaxOpen }: AppConfig,
  { mostCents, contracts: wanted }: Pick<ScriptOrder, "mostCents" | "contracts">,
  askCents: number,
  openCount: number,
): { contracts: number; refusal: string | null } | null {
  if (mostCents !== null && askCents > mostCents) return null;
  const contracts = Math.min(wanted, scriptMaxContracts);
  const refusals = [
    scriptMaxContracts < SMALLEST_ORDER && describeTooSmall("“Max size”"),
    contracts < SMALLEST_ORDER && describeTooSmall("the order"),
    askCents > scriptMaxEntryCents && `above the highest entry of ${scriptMaxEntryCents}¢`,
    openCount >= scriptMaxOpen && `${scriptMaxOpen} positions are open already`,
  ];
  return { contracts, refusal: refusals.find((refusal) => refusal !== false) || null };
}
