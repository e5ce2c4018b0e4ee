/*
 * Collects small text edits while walking the syntax tree, then puts them into the code by
 * position. Nested dicts need no recursion here, since `iterate` visits them as well.
 */
import type { SyntaxNode } from "@lezer/common";
import { parsePython } from "../parsePython";

/**
 * MicroPython's dicts forget the order of their keys, and know no `{**other}`. So `{a: b, **c}` becomes
 * `_dict([(a, b), (_all, c)])`, each part on the line where it was.
 */
export function orderDicts(code: string): string {
  const edits: { from: number; to: number; text: string }[] = [];
  parsePython(code).iterate({
    enter({ name, node }) {
      // Takes in comprehensions, too: `{k: v for k in x}` becomes `_dict([(k, v) for k in x])`.
      if (!name.startsWith("Dictionary")) return;
      const parts = listParts(node);
      for (const [index, { name: token, from, to }] of parts.entries()) {
        const start = parts[index - 1]?.from ?? from;
        const end = parts[index + 1]?.to ?? to;
        if (token === "{") edits.push({ from, to, text: "_dict([" });
        if (token === "}") edits.push({ from, to, text: "])" });
        if (token === ":") edits.push({ from: start, to: start, text: "(" }, { from, to, text: "," });
        if (token === "**") edits.push({ from, to, text: "(_all, " });
        if (token === ":" || token === "**") edits.push({ from: end, to: end, text: ")" });
      }
    },
  });
  let written = 0;
  // The sort is stable, so insertions at the same position stay in the order in which they were
  // pushed.
  const pieces = edits
    .sort((a, b) => a.from - b.from)
    .map(({ from, to, text }) => {
      const piece = code.slice(written, from) + text;
      written = to;
      return piece;
    });
  return pieces.join("") + code.slice(written);
}

/**
 * Without comments, the neighbours of a `:` are its key and its value.
 */
function listParts(node: SyntaxNode): SyntaxNode[] {
  const parts: SyntaxNode[] = [];
  for (let part = node.firstChild; part; part = part.nextSibling)
    if (part.name !== "Comment") parts.push(part);
  return parts;
}
