import { findIdleReason } from "#model/engine/idleReason";
import type { Complete } from "#model/engine/maybe";
import type { ScriptRecord, ScriptStats, ScriptStatus, ShadowOrder } from "#model/engine/scripts";
import { tallyResults } from "../../bot/tallyResults";
import { amountOf, roundCents, takerFeeUsd } from "../../money/dollars";
import type { World } from "../../world/world";
import { auditScript } from "./auditScript";
import { createScriptEngine } from "./scriptEngine";
import { findObstacle } from "./scriptRails";
import { createScriptStore, type StoredOrder, type StoredScript } from "./scriptStore";
import { describePlan } from "./tradingPlan";

export function describeScript(world: World, script: StoredScript): ScriptRecord {
  return {
    ...script,
    status: describeStatus(world, script),
    audit: auditScript(script.code),
    stats: addUpPositions(world, script),
    shadowStats: addUpOrders(listShadowOrders(world, script.id)),
  };
}

/** Newest first */
export function listShadowOrders(world: World, scriptId: string): Complete<ShadowOrder>[] {
  const orders = world.part(createScriptStore).orders(scriptId);
  return orders.map((order) => describeOrder(world, order));
}

function describeStatus(world: World, script: StoredScript): ScriptStatus {
  if (!script.enabled) {
    return script.lastError
      ? { state: "error", detail: script.lastError }
      : { state: "off", detail: "Switched off." };
  }
  const idleReason = findIdleReason("scripts", world.config, null);
  const obstacle = findObstacle(world, script) ?? (idleReason && `Every order is refused: ${idleReason}.`);
  if (obstacle) return { state: "blocked", detail: obstacle };
  const engine = world.part(createScriptEngine);
  const plan = engine.planOf(script);
  if (!plan) return { state: "blocked", detail: describePlan(null) };
  if (engine.isStarting(script))
    return { state: "starting", detail: "Waits for its first look at the windows." };
  const coins = script.assets === null ? "all coins" : script.assets.join(", ");
  const placing =
    world.config.accountMode === "live" ? "Places orders" : "In Paper, only practises its orders";
  const purpose = script.dryRun ? "Records what it would buy" : placing;
  return {
    state: "running",
    detail: `${purpose} on ${coins}. ${describePlan(plan)}`,
  };
}

function describeOrder({ markets }: World, order: StoredOrder): Complete<ShadowOrder> {
  const { id, at, asset, ticker, contracts, entryCents, refused, note, reason, side, conditionId } = order;
  const market = markets.find(conditionId);
  const outcome = market && !refused ? markets.outcome(market) : null;
  const won = outcome === side;
  const paidUsd = roundCents(amountOf(contracts, entryCents) + takerFeeUsd(contracts, entryCents));
  return {
    ...{ id, at, asset, ticker, contracts, entryCents, refused, note, reason },
    side: side === "yes" ? "up" : "down",
    resolved: outcome !== null,
    won: outcome !== null && won,
    pnlUsd: outcome === null ? null : roundCents((won ? contracts : 0) - paidUsd),
  };
}

function addUpOrders(orders: readonly Complete<ShadowOrder>[]): ScriptStats {
  const counted = orders.filter(({ refused }) => !refused);
  const results = counted.map(({ resolved, won, pnlUsd }) => {
    return { outcomeCorrect: resolved ? (won ? 1 : 0) : null, pnlUsd } as const;
  });
  return { n: counted.length, ...tallyResults(results) };
}

function addUpPositions({ positions }: World, { name }: StoredScript): ScriptStats {
  const { bought, wins, losses, decidedPnlUsd } = positions.tally(
    ({ source, isSimulated }) => source === `script:${name}` && !isSimulated,
  );
  return { n: bought, wins, losses, pnlUsd: decidedPnlUsd };
}
