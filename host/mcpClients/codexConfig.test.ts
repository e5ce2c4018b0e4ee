/*
 * Runs the edits of a Codex config on whole texts: merging, removing and finding one server must
 * agree with each other and leave the rest of the file as it was. Texts in which the server's
 * table can't be replaced by working through lines have to be refused.
 */
import { expect, it } from "vitest";
import { findCodexServer, mergeCodexServerBlock, removeCodexServerBlock } from "./codexConfig";

const spec = { command: "C:\\engine.exe", args: ["--mcp", "--agent"], env: { DATA: "/data" } };
const block = `[mcp_servers.tavrek-wendrel]
command = "C:\\\\engine.exe"
args = ["--mcp", "--agent"]
env = { DATA = "/data" }
tool_timeout_sec = 600
startup_timeout_sec = 30
`;

const merge = (text: string) => mergeCodexServerBlock(text, "tavrek-wendrel", spec);
const remove = (text: string) => removeCodexServerBlock(text, "tavrek-wendrel");

/**
 * Quoted name, trailing comment and indented sub-table: headers are parsed as TOML, so all of
 * these belong to the server.
 */
const ownTables = `[mcp_servers."tavrek-wendrel"] # mine
command = "old"
  [mcp_servers.tavrek-wendrel.env]
  DATA = "/old"
`;
/**
 * The name only begins like the server's, and the line `["x"],` only begins like a header; neither
 * may be taken for the real thing.
 */
const other = '[mcp_servers.tavrek-wendrel-2]\nargs = [\n  ["x"],\n]\n';

// After its name, a row holds the text, the text after merging and the text after removing, which
// is null where the server has no table.
it.each([
  ["an empty file", "", block, null],
  ["a file without the server", 'model = "o"\n\n\n', `model = "o"\n\n${block}`, null],
  ["a file of nothing but the server", ownTables, block, ""],
  [
    "its old tables between others",
    `a = 1\n\n${ownTables}\n\n${other}`,
    `a = 1\n\n${block}\n${other}`,
    `a = 1\n\n${other}`,
  ],
  [
    "comments on what follows",
    `${ownTables}\n# Off:\n# [x]\n${other}`,
    `${block}\n# Off:\n# [x]\n${other}`,
    `# Off:\n# [x]\n${other}`,
  ],
  [
    "Windows line ends",
    'a = """x\r\n\r\n\r\n\r\n"""\r\n',
    `a = """x\n\n\n\n"""\n\n${block}`.replaceAll("\n", "\r\n"),
    null,
  ],
])("edits %s", (_name, text, merged, removed) => {
  expect(merge(text)).toBe(merged);
  // A second merge finds its own block and puts it back in the same place.
  expect(merge(merged)).toBe(merged);
  expect(remove(text)).toBe(removed);
  expect(findCodexServer(text, "tavrek-wendrel") !== undefined).toBe(removed !== null);
});

it.each([
  ['mcp_servers.tavrek-wendrel.command = "x"', "already defines"],
  ["[mcp_servers]\ntavrek-wendrel = { command = 'x' }", "already defines"],
  ["mcp_servers = {}", "already defines"],
  ['a = """\n[mcp_servers.tavrek-wendrel]\n"""', "already defines"],
  ["a = ", "is not valid TOML"],
])("refuses to touch %j", (text, reason) => {
  expect(() => merge(text)).toThrow(reason);
});

it("says so where a file with its server can't be read", () => {
  // The table has to be there: without one, the search ends before the text is parsed as a whole.
  expect(() => findCodexServer(`${block}a = `, "tavrek-wendrel")).toThrow("is not valid TOML");
});
