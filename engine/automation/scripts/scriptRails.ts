import type { AppConfig } from "#model/config/appConfig";
import { describeTooSmall } from "#model/engine/idleReason";
import { createDailyStops } from "../../bot/dailyStops";
import { isUnsettled } from "../../bot/positionRecord";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import type { WindowReading } from "../crypto/windowReading";
import { createScriptStore, type StoredScript } from "./scriptStore";

/** Why an enabled script does nothing, or null */
export function findObstacle(world: World, { dryRun }: StoredScript): string | null {
  const { config, positions, wallet } = world;
  if (dryRun) return null;
  if (!config.scriptsLiveEnabled) return "Armed, but “Scripts live” is off.";
  if (config.accountMode !== "live") return null;
  if (!wallet.isConnected()) return "Armed, but no wallet is connected.";
  const limitUsd = config.scriptDailyLossUsd;
  const hasLost = limitUsd > 0 && positions.todayPnlUsd("script") <= -limitUsd;
  return world.part(createDailyStops).holds("scriptDailyLossUsd", hasLost)
    ? `Scripts lost $${limitUsd} today, so they wait for midnight UTC.`
    : null;
}

/**
 * Why this entry is not allowed. The limits hold in shadow too, so that its record matches what it could have traded.
 * `positionId` is the entry's own, once it has one.
 */
export function findRailRefusal(
  world: World,
  script: StoredScript,
  reading: WindowReading,
  askCents: number,
  positionId?: number,
): string | null {
  const openCount = script.dryRun
    ? countSince(world, script, reading.market.opensAt)
    : world.positions
        .listCurrent(`script:${script.name}`)
        .filter((position) => isUnsettled(position) && position.id !== positionId).length;
  return refuseEntry(world.config, askCents, openCount);
}

export function refuseEntry(config: AppConfig, askCents: number, openCount: number): string | null {
  const { scriptMaxContracts, scriptMaxEntryCents, scriptMaxOpen } = config;
  if (scriptMaxContracts < SMALLEST_ORDER) return describeTooSmall("“Max size”");
  if (askCents > scriptMaxEntryCents) return `above the highest entry of ${scriptMaxEntryCents}¢`;
  return openCount >= scriptMaxOpen ? `${scriptMaxOpen} positions are open already` : null;
}

/** All windows run at the same time, so what was entered since this one opened is still open. */
function countSince(world: World, { id }: StoredScript, opensAt: number): number {
  const orders = world.part(createScriptStore).orders(id);
  return orders.filter(({ refused, at }) => !refused && Date.parse(at) >= opensAt).length;
}
