/*
 * Compares the exact text that merging and removing return, including indentation and line ends,
 * and the reasons given for refusing a text. No file is involved.
 */
import { expect, it } from "vitest";
import { mergeJsonServerEntry, removeJsonServerEntry } from "./jsonConfig";

/**
 * The keys stand in another order than in `entry`, which shows that the output has a fixed order
 * of its own.
 */
const spec = { env: { DATA: "/data" }, command: "/opt/engine", args: ["--mcp"] };
const entry = `{
      "command": "/opt/engine",
      "args": [
        "--mcp"
      ],
      "env": {
        "DATA": "/data"
      }
    }`;

const merge = (text: string) => mergeJsonServerEntry(text, "tavrek-wendrel", spec, "Cursor");
const remove = (text: string) => removeJsonServerEntry(text, "tavrek-wendrel", "Cursor");

it("replaces the entry in its place and keeps all else, down to the order of keys and the digits", () => {
  // Each oddity is one that a plain parse and stringify would lose, or a careless tokenizer
  // misread: digits beyond the precision of a number, 1.0, keys like "9" that an object moves to
  // the front, and brackets inside a string.
  const text = `{"b": 12345678901234567890, "9": 1.0, "mcpServers": {"x": {"args": ["a\\"]}", []]},
    "tavrek-wendrel": {"command": "old", "note": 1}, "1": {}}, "a\\u00e9": [null, true]}`;
  const merged = merge(text);
  expect(merged).toBe(`{
  "b": 12345678901234567890,
  "9": 1.0,
  "mcpServers": {
    "x": {
      "args": [
        "a\\"]}",
        []
      ]
    },
    "tavrek-wendrel": ${entry},
    "1": {}
  },
  "aé": [
    null,
    true
  ]
}
`);
  // Merging the same entry again must change nothing, so repeated installs don't alter the file.
  expect(merge(merged)).toBe(merged);
});

it.each(["", " \n", "{}"])("adds the list of servers to %j", (text) => {
  expect(merge(text)).toBe(`{\n  "mcpServers": {\n    "tavrek-wendrel": ${entry}\n  }\n}\n`);
});

it("removes only the entry, keeps the line ends, and says when there is nothing to remove", () => {
  // A single CRLF in the input is enough for the whole output to use it.
  const text = '{"theme":"dark",\r\n"mcpServers":{"tavrek-wendrel":{},"x":1}}';
  expect(remove(text)).toBe('{\r\n  "theme": "dark",\r\n  "mcpServers": {\r\n    "x": 1\r\n  }\r\n}\r\n');
  expect(remove('{"mcpServers":{"x":1}}')).toBeNull();
  expect(remove("")).toBeNull();
});

it.each([
  ["{ // notes\n}", "Your Cursor config file is not valid JSON"],
  ["[]", "is not in the shape Cursor uses"],
  ["null", "is not in the shape Cursor uses"],
  ['{"mcpServers": null}', 'The "mcpServers" section of your Cursor config is not a list of servers'],
  ['{"mcpServers": []}', 'The "mcpServers" section of your Cursor config is not a list of servers'],
])("refuses %j", (text, reason) => {
  // Both directions must throw, since a null from `remove` would pass a broken file off as one
  // without the entry.
  expect(() => merge(text)).toThrow(reason);
  expect(() => remove(text)).toThrow(reason);
});
