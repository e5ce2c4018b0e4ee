import type { ScriptAudit } from "#model/engine/scripts";
import { auditScript } from "./auditScript";
import { contextFields, listUsedKeys } from "./contextFields";
import { findSyntaxProblem, lineAt } from "./findSyntaxProblem";
import { type HookDefinition, listHooks } from "./listHooks";
import { adaptSyntax } from "./python/adaptSyntax";
import { runWithin } from "./python/runWithin";
import { describeSignature, scriptHooks } from "./scriptHooks";

/** What the code of a script says before anything of it has run */
interface ScriptReading {
  /** Why it can't run */
  errors: string[];
  warnings: string[];
  audit: ScriptAudit | null;
  hooks: HookDefinition[];
  /** Keys of `ctx` */
  usedKeys: string[];
  /** As the interpreter takes it */
  runnable: string;
}

const LONGEST_MS = 1000;
const REMEMBERED = 500;
const CONTEXT_KEY = /\bctx(?:\.get\(\s*|\[\s*)["'](\w+)["']/g;

const unreadable: ScriptReading = {
  errors: ["the code is too long or too tangled to be checked"],
  warnings: [],
  audit: null,
  hooks: [],
  usedKeys: [],
  runnable: "",
};

const known = new Map<string, ScriptReading>();

/** Reads each code once, since some takes longer than anybody waits. */
export function readScript(code: string): ScriptReading {
  // The machine may have stalled the first time.
  const reading = known.get(code) ?? readWithin(code) ?? readWithin(code) ?? unreadable;
  known.delete(code);
  known.set(code, reading);
  for (const oldest of known.keys()) if (known.size > REMEMBERED) known.delete(oldest);
  return reading;
}

function readWithin(code: string): ScriptReading | null {
  let reading: ScriptReading | null = null;
  try {
    runWithin(LONGEST_MS, () => {
      reading = read(code);
    });
  } catch (error) {
    // Nested too deeply
    if (!(error instanceof RangeError)) throw error;
  }
  return reading;
}

function read(code: string): ScriptReading {
  const problem = findSyntaxProblem(code);
  const hooks = listHooks(code);
  return {
    errors: problem ? [`line ${problem.line}: ${problem.message}`] : listWrongHooks(hooks),
    warnings: listWarnings(code),
    audit: auditScript(code),
    hooks,
    usedKeys: listUsedKeys(code),
    runnable: adaptSyntax(code),
  };
}

function listWrongHooks(hooks: readonly HookDefinition[]): string[] {
  return hooks.flatMap(({ name, line, params }) => {
    const hook = scriptHooks.find((wanted) => wanted.name === name);
    return !hook || params.length === hook.params.length
      ? []
      : [`line ${line}: write ${describeSignature(hook)}`];
  });
}

/** The first thing that would keep a hook from returning in time, as the code shows it. */
function findBlockingLine(code: string): number | null {
  const blocking = /^[^#\n]*(time\.sleep\(|\bwhile\s+True\s*:(?![\s\S]*\b(break|return)\b))/m.exec(code);
  return blocking ? lineAt(code, blocking.index) : null;
}

function listWarnings(code: string): string[] {
  const names = [...contextFields.map(({ name }) => name), "portfolio"];
  const warnings = [...code.matchAll(CONTEXT_KEY)].flatMap(({ 1: key = "", index }) =>
    names.includes(key) ? [] : [`line ${lineAt(code, index)}: ctx has no "${key}"`],
  );
  const blockingLine = findBlockingLine(code);
  if (blockingLine)
    warnings.push(`line ${blockingLine}: this can hold a hook up until the engine ends the script`);
  return warnings;
}
