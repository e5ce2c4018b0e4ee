/*
 * Turns a draft into a stored script plus a report on its code. The draft's id decides between
 * changing a record and adding one, and the engine comes last because it switches a script off by
 * the id of a record that must already be in the book.
 */
import type { ScriptDraft, ScriptSaveResult } from "../../../model/engine/scripts";
import type { World } from "../../world/world";
import { checkScript } from "./checkScript";
import { createScriptBook } from "./scriptBook";
import { createScriptEngine } from "./scriptEngine";
import { describeScript } from "./scriptRecord";

const UNNAMED = "Unnamed script";

/** Stores the code whatever it is; code with errors, or that trips the audit, is taken out of action. */
export function saveScript(world: World, draft: Partial<ScriptDraft>): ScriptSaveResult {
  const book = world.part(createScriptBook);
  const code = String(draft.code ?? "");
  const { ok, errors, warnings, audit } = checkScript(code);
  const old = draft.id ? book.get(draft.id) : null;
  const name = nameOnce(draft.name || readHeader(code, "name") || old?.name || UNNAMED);
  const description = readHeader(code, "description");

  function nameOnce(wanted: string): string {
    // Positions are told apart by the script's name.
    const taken = book.list().flatMap((script) => (script.id === old?.id ? [] : script.name));
    let unique = wanted;
    // With "A" and "A 2" taken, a third "A" becomes "A 3"; the script's own name isn't in the
    // list, so saving it again adds no number.
    for (let number = 2; taken.includes(unique); number += 1) unique = `${wanted} ${number}`;
    return unique;
  }

  const script = old
    ? book.change(old.id, { code, name, description, lastError: null })
    : book.add({ code, name, description, enabled: false, dryRun: true, assets: null, lastError: null });
  // Code with errors stops an enabled script too, but isn't reported as disarmed.
  const disarmed = script.enabled && ok && audit?.ok === false;
  const isStopped = disarmed || (script.enabled && !ok);
  const saved = isStopped ? world.part(createScriptEngine).setEnabled(script.id, false) : script;
  return { script: describeScript(world, saved), errors, warnings, audit, disarmed };
}

function readHeader(code: string, key: string): string {
  return new RegExp(`^#\\s*${key}:[ \\t]*(.+)$`, "m").exec(code)?.[1]?.trim() ?? "";
}
