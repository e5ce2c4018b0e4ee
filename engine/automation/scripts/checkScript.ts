import { parser } from "@lezer/python";
import type { ScriptValidation } from "#model/engine/scripts";
import { auditScript } from "./auditScript";
import { contextFields } from "./contextFields";
import { findSyntaxProblem, lineAt } from "./findSyntaxProblem";
import { scriptHooks } from "./scriptHooks";

interface HookDefinition {
  name: string;
  line: number;
  paramCount: number;
}

const CONTEXT_KEY = /\bctx(?:\.get\(\s*|\[\s*)["'](\w+)["']/g;

/** Reads the code as the engine would before running it. */
export function checkScript(code: string): ScriptValidation {
  const problem = findSyntaxProblem(code);
  const errors = problem ? [`line ${problem.line}: ${problem.message}`] : checkHooks(listHooks(code));
  return { ok: errors.length === 0, errors, warnings: listWarnings(code), audit: auditScript(code) };
}

/** The hooks that the code defines, by name */
export function listHooks(code: string): HookDefinition[] {
  const definitions = parser.parse(code).topNode.getChildren("FunctionDefinition");
  return definitions.flatMap((node) => {
    const nameNode = node.getChild("VariableName");
    const name = nameNode ? code.slice(nameNode.from, nameNode.to) : "";
    if (!scriptHooks.some((hook) => hook.name === name)) return [];
    const paramCount = node.getChild("ParamList")?.getChildren("VariableName").length ?? 0;
    return [{ name, line: lineAt(code, node.from), paramCount }];
  });
}

/** The first thing that would keep a hook from returning in time, as the code shows it. */
export function findBlockingLine(code: string): number | null {
  const blocking = /^[^#\n]*(time\.sleep\(|\bwhile\s+True\s*:(?![\s\S]*\b(break|return)\b))/m.exec(code);
  return blocking ? lineAt(code, blocking.index) : null;
}

function checkHooks(definitions: readonly HookDefinition[]): string[] {
  const errors = definitions.flatMap(({ name, line, paramCount }) => {
    const params = scriptHooks.find((hook) => hook.name === name)?.params ?? [];
    return paramCount === params.length ? [] : [`line ${line}: write ${name}(${params.join(", ")})`];
  });
  const acting = scriptHooks.filter(({ answer }) => answer).map(({ name }) => name);
  if (definitions.some(({ name }) => acting.includes(name))) return errors;
  return [...errors, "decide(ctx) is missing: the engine would have nothing to ask this script"];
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
