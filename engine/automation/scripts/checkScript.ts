import type { ScriptValidation } from "#model/engine/scripts";
import { RunningScript, ScriptError } from "./python/runningScript";
import { readScript } from "./readScript";
import { scriptHooks } from "./scriptHooks";

/** Reads the code and opens it, as the engine does before it runs a script. */
export function checkScript(code: string, timeoutSec: number): ScriptValidation {
  const { errors: found, warnings, audit } = readScript(code);
  const errors = found.length > 0 ? found : tryToOpen(code, timeoutSec);
  return { ok: errors.length === 0, errors, warnings, audit };
}

function tryToOpen(code: string, timeoutSec: number): string[] {
  try {
    const { hooks } = new RunningScript(code, timeoutSec);
    const canAct = scriptHooks.some(({ name, answer }) => answer && hooks.includes(name));
    return canAct ? [] : ["decide(ctx) is missing: the engine would have nothing to ask this script"];
  } catch (error) {
    if (!(error instanceof ScriptError)) throw error;
    return [error.message];
  }
}
