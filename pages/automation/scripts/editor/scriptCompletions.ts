/*
 * Works out completions from the text between the start of the line and the cursor. An open
 * quotation mark after a known record name leads to that record's keys, and a lone first word
 * leads to the hook templates. Each result covers just the typed word, which CodeMirror then uses
 * to filter the options.
 */
import type { Completion, CompletionContext, CompletionResult } from "@codemirror/autocomplete";
import type { ScriptContextField } from "#model/engine/scripts";
import { recordKeys } from "#model/scripts/recordKeys";

export type CompletionField = Pick<ScriptContextField, "name" | "doc">;

/**
 * The editor's comparison treats equal matches alike, so this order is the one shown.
 */
const hookTemplates = [
  hook("decide", "ctx", "crypto Up/Down window entries"),
  hook("decide_market", "market", "general Polymarket markets"),
  hook("manage", "position, ctx", "dynamic exits on open positions"),
  hook("decide_signal", "signal", "filter whale / momentum signals"),
  hook("supervise", "app", "change whitelisted config"),
  hook("on_start", "state", "once when the script loads", "pass"),
  hook("on_fill", "position, state", "an entry order filled", "pass"),
  hook("on_settle", "position, state", "a position exited or settled", "pass"),
];

/** `ctx["mins` or `market.get('yes` */
const KEY_ACCESS = /(ctx|market|position|signal|app|state)\s*(?:\[|\.get\()\s*["'](\w*)$/;
const FIRST_WORD = /^\s*([A-Za-z_]\w*)$/;
const WORD = /^\w*$/;

/** Offers a record's keys inside its quotation marks, and the hooks at the start of a line. */
export function completeScript(
  { state, pos }: CompletionContext,
  fields: readonly CompletionField[] = [],
): CompletionResult | null {
  const before = state.sliceDoc(state.doc.lineAt(pos).from, pos);
  // For `ctx["mi` the record is "ctx" and the prefix "mi", so with the cursor at 7 the replaced
  // text starts at 5.
  const [, record, prefix = ""] = KEY_ACCESS.exec(before) ?? [];
  if (record) {
    const keys = listKeys(record, fields);
    const options = keys?.map((key) => ({ ...key, type: "property", detail: record }));
    return options ? { from: pos - prefix.length, options, validFor: WORD } : null;
  }
  const [, word] = FIRST_WORD.exec(before) ?? [];
  // While the word grows by word characters, `validFor` lets CodeMirror filter this list again
  // without a new call.
  return word ? { from: pos - word.length, options: hookTemplates, validFor: WORD } : null;
}

function listKeys(record: string, fields: readonly CompletionField[]): Completion[] | undefined {
  const known: Partial<Record<string, readonly string[]>> = recordKeys;
  if (record !== "ctx") return known[record]?.map((label) => ({ label }));
  // Fields with an empty name are left out, as they would give a blank option.
  const documented = fields.flatMap(({ name, doc }) => (name ? { label: name, info: doc } : []));
  return [...documented, { label: "portfolio" }];
}

/**
 * `apply` replaces the typed word with a whole stub, so "decide" becomes `def decide(ctx):` with
 * `return None` indented beneath it.
 */
function hook(label: string, params: string, detail: string, body = "return None"): Completion {
  return { label, detail, type: "function", apply: `def ${label}(${params}):\n    ${body}\n` };
}
