import type { ScriptValidation } from "#model/engine/scripts";
import { auditScript } from "./auditScript";
import { contextFields } from "./contextFields";
import { findSyntaxProblem, lineAt } from "./findSyntaxProblem";
import { listHooks } from "./listHooks";
import { RunningScript, ScriptError } from "./python/runningScript";
import { describeSignature, scriptHooks } from "./scriptHooks";

const CONTEXT_KEY = /\bctx(?:\.get\(\s*|\[\s*)["'](\w+)["']/g;

/** Reads the code and opens it, as the engine does before it runs a script. */
export function checkScript(code: string, timeoutSec: number): ScriptValidation {
  const problem = findSyntaxProblem(code);
  const errors = problem ? [`line ${problem.line}: ${problem.message}`] : findFaults(code, timeoutSec);
  return { ok: errors.length === 0, errors, warnings: listWarnings(code), audit: auditScript(code) };
}

function findFaults(code: string, timeoutSec: number): string[] {
  const wrong = listHooks(code).flatMap(({ name, line, params }) => {
    const hook = scriptHooks.find((known) => known.name === name);
    return !hook || params.length === hook.params.length
      ? []
      : [`line ${line}: write ${describeSignature(hook)}`];
  });
  if (wrong.length > 0) return wrong;
  try {
    const { hooks } = new RunningScript(code, timeoutSec);
    const canAct = scriptHooks.some(({ name, answer }) => answer && hooks.includes(name));
    return canAct ? [] : ["decide(ctx) is missing: the engine would have nothing to ask this script"];
  } catch (error) {
    if (!(error instanceof ScriptError)) throw error;
    return [error.message];
  }
}

/** The first thing that would keep a hook from returning in time, as the code shows it. */
function findBlockingLine(code: string): number | null {
  const blocking = /^[^#\n]*(time\.sleep\(|\bwhile\s+True\s*:(?![\s\S]*\b(break|return)\b))/m.exec(code);
  return blocking ? lineAt(code, blocking.index) : null;
}

function listWarnings(code: string): string[] {
  const known = [...contextFields.map(({ name }) => name), "portfolio"];
  const warnings = [...code.matchAll(CONTEXT_KEY)].flatMap(({ 1: key = "", index }) =>
    known.includes(key) ? [] : [`line ${lineAt(code, index)}: ctx has no "${key}"`],
  );
  const blockingLine = findBlockingLine(code);
  if (blockingLine)
    warnings.push(`line ${blockingLine}: this can hold a hook up until the engine ends the script`);
  return warnings;
}
