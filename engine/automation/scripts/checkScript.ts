import type { ScriptValidation } from "#model/engine/scripts";
import type { World } from "../../world/world";
import { RunningScript, ScriptError } from "./python/runningScript";
import { readScript } from "./readScript";

/** Reads the code and opens it, as the engine does before it runs a script. */
export function checkScript({ config, now }: Pick<World, "config" | "now">, code: string): ScriptValidation {
  const { errors: known, warnings, audit } = readScript(code);
  const errors = [...known];
  try {
    if (errors.length === 0) new RunningScript(code, config.scriptHookTimeoutSec, now());
  } catch (error) {
    if (!(error instanceof ScriptError)) throw error;
    errors.push(error.message);
  }
  return { ok: errors.length === 0, errors, warnings, audit };
}
