/*
 * Changes the three switches of a stored script: whether it runs, for which coins, and whether it
 * only practises. Each function returns the script's new record for display. Enabling goes through
 * the script engine, the other two write to the book alone.
 */
import type { ScriptRecord } from "../../../model/engine/scripts";
import { practiceCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { checkScript } from "./checkScript";
import { createScriptBook } from "./scriptBook";
import { createScriptEngine } from "./scriptEngine";
import { describeScript } from "./scriptRecord";

/** A script that can't run is not switched on. */
export function setScriptEnabled(world: World, id: string, enabled: boolean): { script: ScriptRecord } {
  const book = world.part(createScriptBook);
  const { code, name } = book.get(id);
  if (enabled) {
    // Only the first error is reported. Switching off skips these checks, so a script with broken
    // code can still be stopped.
    const [error] = checkScript(code).errors;
    if (error) throw new Error(`${name} can't run yet: ${error}`);
    const most = world.config.scriptMaxEnabled;
    // The script itself isn't counted, so enabling one that is on already can't fail on the limit.
    // With a limit of 3, two others may be on.
    const others = book.list().filter((script) => script.enabled && script.id !== id);
    if (others.length >= most) throw new Error(`At most ${most} scripts can run at a time.`);
  }
  return { script: describeScript(world, world.part(createScriptEngine).setEnabled(id, enabled)) };
}

export function setScriptAssets(world: World, id: string, assets: string[] | null): { script: ScriptRecord } {
  // Filtering the known coins, not the given ones, drops unknown names and repeats and keeps a
  // fixed order.
  const known = practiceCoins.filter((coin) => assets?.includes(coin));
  // Null is stored as null, while an empty list stays an empty list.
  const script = world.part(createScriptBook).change(id, { assets: assets === null ? null : known });
  return { script: describeScript(world, script) };
}

export function setScriptDryRun(world: World, id: string, dryRun: boolean): { script: ScriptRecord } {
  return { script: describeScript(world, world.part(createScriptBook).change(id, { dryRun })) };
}
