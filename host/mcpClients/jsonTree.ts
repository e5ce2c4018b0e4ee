/** JSON with its keys in their order and its numbers as written: `JSON.parse` moves keys like "1" and rounds. */
export type JsonTree = JsonMembers | JsonTree[] | string;
export type JsonMembers = Map<string, JsonTree>;

const TOKEN = /"(?:[^"\\]+|\\.)*"|[[\]{},:]|[^\s"[\]{},:]+/g;

/** Throws what `JSON.parse` throws for a text that is no JSON. */
export function readJsonTree(text: string): JsonTree {
  JSON.parse(text);
  const tokens = text.matchAll(TOKEN);
  const next = () => tokens.next().value?.[0] ?? "";
  return readValue(next(), next);
}

/** As `JSON.stringify` with an indentation of two spaces. */
export function writeJsonTree(tree: JsonTree, indent = ""): string {
  if (typeof tree === "string") return tree;
  const inner = `${indent}  `;
  const [open, close] = tree instanceof Map ? "{}" : "[]";
  const items =
    tree instanceof Map
      ? Array.from(tree, ([key, value]) => `${JSON.stringify(key)}: ${writeJsonTree(value, inner)}`)
      : tree.map((value) => writeJsonTree(value, inner));
  if (items.length === 0) return `${open}${close}`;
  return `${open}\n${items.map((item) => inner + item).join(",\n")}\n${indent}${close}`;
}

function readValue(token: string, next: () => string): JsonTree {
  if (token === "{") {
    const members: JsonMembers = new Map();
    for (let key = next(); key !== "}"; key = next()) {
      if (key === ",") key = next();
      next();
      members.set(JSON.parse(key), readValue(next(), next));
    }
    return members;
  }
  if (token === "[") {
    const items: JsonTree[] = [];
    for (let item = next(); item !== "]"; item = next()) {
      items.push(readValue(item === "," ? next() : item, next));
    }
    return items;
  }
  return token;
}
