/*
 * Walks a script's syntax tree and writes its text out again, changing `dict` calls, dicts with
 * `**` in them and f-strings. `write` picks the rewrite for a node, and the rewrites go back
 * through `writeParts` to `write`, so that nested ones change as well. Positions come from the
 * tree but the text from `code`: that fits because `parsePython` swaps `5.` for `.5`, which is
 * just as long.
 */
import type { SyntaxNode } from "@lezer/common";
import { parsePython } from "../parsePython";

type Write = (part: SyntaxNode) => string;

/** Rewrites what MicroPython doesn't know, each part on the line where it was. */
export function adaptSyntax(code: string): string {
  const read: Write = ({ from, to }) => code.slice(from, to);

  const write: Write = (node) => {
    const { name, firstChild } = node;
    if (name === "CallExpression" && firstChild && read(firstChild) === "dict") return `_${writeParts(node)}`;
    if (name === "DictionaryExpression" && node.getChild("**")) return joinDicts(node);
    if (name === "ContinuedString" && node.getChild("FormatString")) return joinTexts(node);
    if (name === "FormatString") return formatText(node);
    return writeParts(node);
  };

  /** What stands between the parts stays as it is. */
  function writeParts(node: SyntaxNode, writePart = write, from = node.from, to = node.to): string {
    let text = "";
    let written = from;
    for (let part = node.firstChild; part && part.to <= to; part = part.nextSibling) {
      // With a narrower `from` and `to`, as for the value in an f-string's field, parts outside
      // them are passed over.
      if (part.from < from) continue;
      text += code.slice(written, part.from) + writePart(part);
      written = part.to;
    }
    return text + code.slice(written, to);
  }

  /** `{a: b, **c}` becomes `_dict({a: b, },c)`. */
  function joinDicts(dict: SyntaxNode): string {
    // Whether the current entry is a `**c`, after which no brace is open. `{**c, "a": 0}` becomes
    // `_dict({},c,{ "a": 0})`.
    let isOther = false;
    return writeParts(dict, (part) => {
      const wasOther = isOther;
      if (part.name === "**" || part.name === ",") isOther = part.name === "**";
      if (part.name === "{") return "_dict({";
      if (part.name === "**") return "},";
      if (part.name === "," && wasOther) return ",{";
      if (part.name === "}") return wasOther ? ")" : "})";
      return write(part);
    });
  }

  /** `"a" f"{b}"` becomes `("a" +"{}".format((b)))`. */
  function joinTexts(texts: SyntaxNode): string {
    // Without the `+`, Python would merge the neighbouring texts first, and `.format` would then
    // fill braces in the plain ones, too.
    const isNext = ({ name, from }: SyntaxNode) => name.endsWith("String") && from > texts.from;
    return `(${writeParts(texts, (part) => (isNext(part) ? "+" : "") + write(part))})`;
  }

  /** `f"a {b:.2f}"` becomes `"a {:.2f}".format((b))`. MicroPython does so, too, but not within another one. */
  function formatText(text: SyntaxNode): string {
    const values: string[] = [];
    const writeField: Write = (field) => {
      if (field.name !== "FormatReplacement") return read(field);
      const conversion = field.getChild("FormatConversion");
      const spec = field.getChild("FormatSpec");
      const next = conversion ?? spec ?? field.lastChild ?? field;
      const equals = field.getChild("FormatSelfDoc");
      // The parentheses keep a value such as `1, 2` a single argument.
      const value = `(${writeParts(field, write, field.from + 1, (equals ?? next).from)})`;
      const format = spec ? read(spec) : "";
      const isTime = /^:%[a-z]/i.test(format);
      // Only aligned, a number would lose digits: 64123.55 would be 64123.6.
      const isAligned = !conversion && /^:.?[<>^](\d+|{[^{}]+})$/.test(format);
      // Pushed before the fields within the spec are written, as `format` counts them in that
      // order: `{x:0{a}d}` gives `{:0{}d}` with `(x), (a)`.
      if (isTime) values.push(`${value}.strftime(${JSON.stringify(format.slice(1))})`);
      else values.push(isAligned ? `str${value}` : value);
      // `{a = }` becomes `a = {!r}`.
      return [
        equals ? code.slice(field.from + 1, next.from) : "",
        "{",
        conversion ? read(conversion) : equals && !spec ? "!r" : "",
        spec && !isTime ? writeParts(spec, writeField) : "",
        "}",
      ].join("");
    };
    // Only the `f` goes from the prefix: `rf` becomes `r`.
    const pattern = writeParts(text, writeField).replace(/^\w+/, (prefix) => prefix.replace(/f/i, ""));
    return `${pattern}.format(${values.join(", ")})`;
  }

  return write(parsePython(code).topNode);
}
