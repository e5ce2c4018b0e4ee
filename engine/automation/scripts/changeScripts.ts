import type { ScriptDraft, ScriptRecord, ScriptSaveResult } from "#model/engine/scripts";
import { practiceCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { checkScript } from "./checkScript";
import { createScriptEngine } from "./scriptEngine";
import { describeScript } from "./scriptRecord";
import { createScriptStore } from "./scriptStore";

const UNNAMED = "Unnamed script";
const LONGEST_NAME = 100;
/** Added to the name under which the positions of a deleted script are listed */
const DELETED = " (deleted)";

/** Stores the code whatever it is; code with errors, or that trips the audit, is taken out of action. */
export function saveScript(world: World, draft: Partial<ScriptDraft>): ScriptSaveResult {
  const store = world.part(createScriptStore);
  const code = String(draft.code ?? "");
  const { ok, errors, warnings, audit } = checkScript(world, code);
  const old = draft.id ? store.get(draft.id) : null;
  const { name: ownName, description } = readHeader(code);
  const name = nameOnce(draft.name || ownName || old?.name || UNNAMED);

  function nameOnce(wanted: string): string {
    // Positions are told apart by the script's name.
    const taken = store.list().flatMap((script) => (script.id === old?.id ? [] : script.name));
    const short = wanted.slice(0, LONGEST_NAME);
    let unique = short;
    for (let number = 2; taken.includes(unique) || unique.endsWith(DELETED); number += 1)
      unique = `${short} ${number}`;
    return unique;
  }

  const script = old
    ? store.change(old.id, { code, name, description, lastError: null })
    : store.add({ code, name, description, enabled: false, dryRun: true, assets: null, lastError: null });
  if (old && old.name !== name) world.positions.renameSource(`script:${old.name}`, `script:${name}`);
  const disarmed = script.enabled && ok && audit?.ok === false;
  const isStopped = disarmed || (script.enabled && !ok);
  const saved = isStopped ? world.part(createScriptEngine).setEnabled(script.id, false) : script;
  return { script: describeScript(world, saved), errors, warnings, audit, disarmed };
}

/** Its positions stay, out of reach of a later script of that name. */
export function deleteScript(world: World, id: string): { ok: boolean } {
  const store = world.part(createScriptStore);
  const name = store.find(id)?.name;
  if (name) world.positions.renameSource(`script:${name}`, `script:${name}${DELETED}`);
  return { ok: store.remove(id) };
}

/** A script that can't run is not switched on. */
export function setScriptEnabled(world: World, id: string, enabled: boolean): { script: ScriptRecord } {
  const store = world.part(createScriptStore);
  const { code, name } = store.get(id);
  if (enabled) {
    const [error] = checkScript(world, code).errors;
    if (error) throw new Error(`${name} can't run yet: ${error}`);
    const most = world.config.scriptMaxEnabled;
    const others = store.list().filter((script) => script.enabled && script.id !== id);
    if (others.length >= most) throw new Error(`At most ${most} scripts can run at a time.`);
  }
  return { script: describeScript(world, world.part(createScriptEngine).setEnabled(id, enabled)) };
}

export function setScriptAssets(world: World, id: string, assets: string[] | null): { script: ScriptRecord } {
  const known = practiceCoins.filter((coin) => assets?.includes(coin));
  const script = world.part(createScriptStore).change(id, { assets: assets === null ? null : known });
  return { script: describeScript(world, script) };
}

export function setScriptDryRun(world: World, id: string, dryRun: boolean): { script: ScriptRecord } {
  const script = world.part(createScriptStore).change(id, { dryRun });
  return { script: describeScript(world, script) };
}

/** What the first lines of the code say; empty where they say nothing. */
export function readHeader(code: string): { name: string; description: string } {
  const read = (key: string) => new RegExp(`^#\\s*${key}:[ \\t]*(.+)$`, "m").exec(code)?.[1]?.trim() ?? "";
  return { name: read("name"), description: read("description") };
}
