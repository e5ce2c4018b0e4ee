import { parsePython } from "../parsePython";

/**
 * MicroPython knows no `{a: b, **c}`, and its `dict(c)` takes no `defaultdict`. They become `_dict({a: b, },c)` and
 * `_dict(c)`, each part on the line where it was.
 */
export function joinDicts(code: string): string {
  const edits: { from: number; to: number; text: string }[] = [];
  parsePython(code).iterate({
    enter({ name, from, node }) {
      if (name === "CallExpression" && code.slice(from, node.firstChild?.to) === "dict")
        edits.push({ from, to: from, text: "_" });
      if (name !== "DictionaryExpression" || !node.getChild("**")) return;
      let isOther = false;
      for (let part = node.firstChild; part; part = part.nextSibling) {
        const { name: token, from, to } = part;
        if (token === "{") edits.push({ from, to, text: "_dict({" });
        if (token === "**") edits.push({ from, to, text: "}," });
        if (token === "," && isOther) edits.push({ from, to, text: ",{" });
        if (token === "}") edits.push({ from, to, text: isOther ? ")" : "})" });
        if (token === "**" || token === ",") isOther = token === "**";
      }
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
