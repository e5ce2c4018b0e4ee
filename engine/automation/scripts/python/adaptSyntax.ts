import type { SyntaxNode } from "@lezer/common";
import { parsePython } from "../parsePython";

interface Edit {
  from: number;
  to: number;
  text: string;
}

/** Rewrites what MicroPython doesn't know, each part on the line where it was. */
export function adaptSyntax(code: string): string {
  const edits: Edit[] = [];
  parsePython(code).iterate({
    enter({ name, from, node }) {
      if (name === "CallExpression" && code.slice(from, node.firstChild?.to) === "dict")
        edits.push({ from, to: from, text: "_" });
      if (name === "DictionaryExpression" && node.getChild("**")) edits.push(...joinDicts(node));
      if (name === "FormatReplacement") edits.push(...bracketFormatted(code, node));
    },
  });
  let written = 0;
  const pieces = edits
    .sort((a, b) => a.from - b.from)
    .map(({ from, to, text }) => {
      const piece = code.slice(written, from) + text;
      written = to;
      return piece;
    });
  return pieces.join("") + code.slice(written);
}

/** `{a: b, **c}` becomes `_dict({a: b, },c)`. */
function* joinDicts(dict: SyntaxNode): Iterable<Edit> {
  let isOther = false;
  for (let part = dict.firstChild; part; part = part.nextSibling) {
    const { name, from, to } = part;
    if (name === "{") yield { from, to, text: "_dict({" };
    if (name === "**") yield { from, to, text: "}," };
    if (name === "," && isOther) yield { from, to, text: ",{" };
    if (name === "}") yield { from, to, text: isOther ? ")" : "})" };
    if (name === "**" || name === ",") isOther = name === "**";
  }
}

/**
 * MicroPython takes the colon in `f"{at('a:b')}"` for the end of the expression, unless that is in square brackets. And
 * it formats no times: `f"{now:%H}"` becomes `f"{[(now).strftime('%H')][0]}"`.
 */
function* bracketFormatted(code: string, replacement: SyntaxNode): Iterable<Edit> {
  const spec = replacement.getChild("FormatSpec");
  const [, times] = /^:(%[a-z].*)/is.exec(spec ? code.slice(spec.from, spec.to) : "") ?? [];
  const next = replacement.getChild("FormatConversion") ?? spec ?? replacement.lastChild;
  const [from, to] = [replacement.from + 1, next?.from ?? replacement.to];
  if (!times && !code.slice(from, to).includes(":")) return;
  const quote = /^\w*"/.test(code.slice(replacement.parent?.from)) ? "'" : '"';
  const formatted = times ? `.strftime(${quote}${times}${quote})` : "";
  yield { from, to: from, text: "[(" };
  yield { from: to, to: (times && spec?.to) || to, text: `)${formatted}][0]` };
}
