/*
 * Builds the record that describes one script: its stored fields, a status in words, the audit of
 * its code and two separate tallies. The status comes from a chain of checks in which the first
 * that applies decides, so their order is part of the meaning. One tally covers positions bought
 * for real, the other what the script would have bought in shadow, and refused orders count in
 * neither.
 */
import { findIdleReason } from "#model/engine/idleReason";
import type { Complete } from "#model/engine/maybe";
import type { ScriptRecord, ScriptStats, ScriptStatus, ShadowOrder } from "#model/engine/scripts";
import { tallyResults } from "../../bot/tallyResults";
import type { World } from "../../world/world";
import { readScript } from "./readScript";
import { createScriptEngine } from "./scriptEngine";
import { findObstacle } from "./scriptRails";
import type { StoredScript } from "./scriptStore";
import { listShadowOrders } from "./shadowOrders";

export function describeScript(world: World, script: StoredScript): ScriptRecord {
  return {
    ...script,
    status: describeStatus(world, script),
    audit: readScript(script.code).audit,
    stats: addUpPositions(world, script),
    shadowStats: addUpOrders(listShadowOrders(world, script.id)),
  };
}

function describeStatus(world: World, script: StoredScript): ScriptStatus {
  if (!script.enabled) {
    return script.lastError
      ? { state: "error", detail: script.lastError }
      : { state: "off", detail: "Switched off." };
  }
  const idleReason = findIdleReason("scripts", world.config, null);
  // The script's own obstacle goes before the general idle reason, which is worded as a refusal of
  // every order. With neither, this is null or empty and the status moves on.
  const obstacle = findObstacle(world, script) ?? (idleReason && `Every order is refused: ${idleReason}.`);
  if (obstacle) return { state: "blocked", detail: obstacle };
  if (world.part(createScriptEngine).isStarting(script))
    return { state: "starting", detail: "Waits for its first look at the markets." };
  const placing =
    world.config.accountMode === "live"
      ? "Places orders."
      : "In Paper, only practises its orders: see “All” in “Bot positions”.";
  return { state: "running", detail: script.dryRun ? "Records what it would buy." : placing };
}

function addUpOrders(orders: readonly Complete<ShadowOrder>[]): ScriptStats {
  const counted = orders.filter(({ refused }) => !refused);
  // An unresolved order gets null, which keeps it apart from a loss, 0. It still counts in `n`, so
  // `n` can exceed wins and losses together.
  const results = counted.map(({ resolved, won, pnlUsd }) => {
    return { outcomeCorrect: resolved ? (won ? 1 : 0) : null, pnlUsd } as const;
  });
  return { n: counted.length, ...tallyResults(results) };
}

function addUpPositions({ positions }: World, { name }: StoredScript): ScriptStats {
  // Positions are matched by the script's present name, in the form that the trader gives them as
  // their source, and not by id.
  const { bought, wins, losses, pnlUsd } = positions.tally(
    ({ source, isSimulated }) => source === `script:${name}` && !isSimulated,
  );
  return { n: bought, wins, losses, pnlUsd };
}
