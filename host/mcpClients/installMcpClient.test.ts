/*
 * Runs the installer, the uninstaller and the list of clients against real files in a temporary
 * folder that takes the place of the home folder. Before each test the clock is fixed, `homedir`
 * is pointed at the new folder and the variables that could move a client's files are stubbed, so
 * that paths and backup names can be predicted. A test then calls the functions in turn and checks
 * both what they return and what is on the disk. State passes from call to call through the files
 * alone, so the order of the calls within a test matters.
 */
import {
  chmodSync,
  lstatSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { homedir, tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { installMcpClient, uninstallMcpClient } from "./installMcpClient";
import { listMcpClients } from "./listMcpClients";

// The rest of the module stays real, because `tmpdir` is needed to make the folder that the mocked
// `homedir` then returns.
vi.mock("node:os", async (load) => ({ ...(await load<object>()), homedir: vi.fn() }));

const relay = { command: "/opt/engine", args: ["--mcp"], env: { TAVREK_WENDREL_USERDATA: "/data" } };
const agent = { id: "trader7x", name: "Mein Händler 2", accountFolder: "/data" };
/**
 * The umlaut and the blanks of the name turn into dashes, and the end is the first six characters
 * of the id. The folder "/data" adds no account part.
 */
const server = "tavrek-wendrel-mein-h-ndler-2-trader";
const now = new Date("2026-03-05T14:07:09.532Z");
/**
 * Follows from `now`: the colons become dashes and the fraction .532 is dropped.
 */
const backupOf = (file: string) => `${file}.2026-03-05T14-07-09.bak`;

let home: string;
let cursor: string;

beforeEach(() => {
  // Only `Date` is faked, so real timers keep running while the backup names stay fixed.
  vi.useFakeTimers({ now, toFake: ["Date"] });
  home = mkdtempSync(join(tmpdir(), "clients-"));
  vi.mocked(homedir).mockReturnValue(home);
  for (const name of ["APPDATA", "LOCALAPPDATA", "XDG_CONFIG_HOME", "CODEX_HOME"]) vi.stubEnv(name, "");
  cursor = join(home, ".cursor", "mcp.json");
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
  rmSync(home, { recursive: true });
});

function write(file: string, content: string | Buffer): string {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, content);
  return file;
}

const rowOf = (id: string) => listMcpClients(relay, agent).find((row) => row.id === id);

it("adds an agent to a client and removes it again, with a backup of each old file", () => {
  // The new home has no .cursor folder, hence not detected. Installing is possible all the same,
  // since that depends on the relay and the client's format, not on the folder.
  expect(rowOf("cursor")).toMatchObject({ detected: false, installed: false, canInstall: true });
  expect(installMcpClient("cursor", relay, agent)).toEqual({
    ok: true,
    files: [cursor],
    backups: [],
    message: `Added "${server}" to Cursor. Restart Cursor to pick it up.`,
  });
  expect(JSON.parse(readFileSync(cursor, "utf8"))).toEqual({
    mcpServers: { [server]: { ...relay, args: ["--mcp", "--agent", "trader7x"] } },
  });
  expect(rowOf("cursor")).toMatchObject({ detected: true, installed: true, configPaths: [cursor] });

  // Kept before the removal, because the backup has to equal the file as it was just before that
  // edit.
  const written = readFileSync(cursor, "utf8");
  expect(uninstallMcpClient("cursor", agent)).toMatchObject({ ok: true, backups: [backupOf(cursor)] });
  expect(readFileSync(backupOf(cursor), "utf8")).toBe(written);
  // With no entry left, no file is written, and that counts as success rather than failure.
  expect(uninstallMcpClient("cursor", agent)).toMatchObject({ ok: true, message: "Nothing to remove." });
});

it("keeps the accounts of one computer apart in a client's file", () => {
  // Each relay carries the folder of its own account, because an entry is recognised by comparing
  // that folder with the agent's, not by its name alone.
  const seats = ["/data", "/data/accounts/My Bot", "/data/accounts/my-bot"].map((accountFolder) => ({
    agent: { id: "default", name: "Default", accountFolder },
    relay: { ...relay, env: { TAVREK_WENDREL_USERDATA: accountFolder } },
  }));
  type Seat = (typeof seats)[number];
  const [main, bot, twin] = seats as [Seat, Seat, Seat];
  const added = () =>
    seats.map(
      ({ relay, agent }) => listMcpClients(relay, agent).find(({ id }) => id === "cursor")?.installed,
    );
  const foldersByServer = () =>
    Object.values<Seat["relay"]>(JSON.parse(readFileSync(cursor, "utf8")).mcpServers).map(
      ({ env }) => env.TAVREK_WENDREL_USERDATA,
    );

  // Earlier versions wrote every account under the name of the default one.
  write(cursor, JSON.stringify({ mcpServers: { "tavrek-wendrel": bot.relay } }));
  // The shared name is looked up for all three, but the folder in the entry is that of `bot`, so
  // only `bot` counts as installed.
  expect(added()).toEqual([false, true, false]);
  expect(uninstallMcpClient("cursor", main.agent).message).toBe("Nothing to remove.");

  // The main account goes first and takes over the shared name, which replaces the old entry of
  // `bot`. The next two add entries under names of their own, which gives the order main, bot,
  // twin.
  for (const { relay, agent } of seats) installMcpClient("cursor", relay, agent);
  expect(added()).toEqual([true, true, true]);
  expect(foldersByServer()).toEqual([main, bot, twin].map(({ agent }) => agent.accountFolder));
  // Adding an account twice must not leave two entries, or the single removal that follows would
  // still find `bot` installed.
  installMcpClient("cursor", bot.relay, bot.agent);
  uninstallMcpClient("cursor", bot.agent);
  expect(added()).toEqual([true, false, true]);
});

it("names an account's server so that clients take the names of its tools", () => {
  const names = ["Bot", "My second account"].map((account) => {
    const [row] = listMcpClients(relay, { ...agent, accountFolder: `/data/accounts/${account}` });
    return row?.serverName ?? "";
  });
  expect(new Set(names).size).toBe(2);
  for (const name of names) {
    expect(name.startsWith(server)).toBe(true);
    // The server's name has 36 characters, and two dashes with a mark of four make 42. That leaves
    // five for the account's name, so a long one is cut to reach 47 at most.
    expect(name.length).toBeLessThanOrEqual(47);
  }
});

it("says whether it added or updated the Codex entry", () => {
  expect(installMcpClient("codex", relay, agent).message).toMatch(/^Added/);
  // The second call finds the entry that the first one wrote, which is what turns the word into
  // "Updated".
  expect(installMcpClient("codex", relay, agent).message).toMatch(/^Updated/);
  expect(rowOf("codex")).toMatchObject({ installed: true, snippetKind: "toml" });
});

it("keeps the mode of a file and the link that leads to it, and drops a byte-order mark", ({ skip }) => {
  skip(process.platform === "win32", "it has no modes, and links only for administrators");
  const real = write(join(home, "dotfiles", "mcp.json"), '\ufeff{"theme": "dark"}');
  chmodSync(real, 0o600);
  mkdirSync(dirname(cursor));
  // A relative target is resolved from the folder of the link, so an edit has to follow it from
  // there.
  symlinkSync("../dotfiles/mcp.json", cursor);
  installMcpClient("cursor", relay, agent);
  expect(lstatSync(cursor).isSymbolicLink()).toBe(true);
  // `JSON.parse` throws on a leading byte-order mark, so parsing the raw text also proves that the
  // mark is gone.
  expect(JSON.parse(readFileSync(real, "utf8"))).toMatchObject({ theme: "dark", mcpServers: {} });
  // The mask takes away the bits for the file type and leaves the permissions. The backup must be
  // as private as the file it copies.
  for (const file of [real, backupOf(cursor)]) expect(statSync(file).mode & 0o777).toBe(0o600);
  // The backup lies beside the link, and no temporary file stays beside the real one.
  expect(readdirSync(dirname(real))).toEqual(["mcp.json"]);
});

it("leaves alone what it can't read as text, rather than take it for missing", () => {
  // The single byte f6 is not valid UTF-8. Decoding it and writing it back would replace the
  // letter for good.
  const latin1 = Buffer.from('{"name": "J\xf6rg"}', "latin1");
  write(cursor, latin1);
  const codex = join(home, ".codex", "config.toml");
  // A folder in the place of the file makes reading fail for another reason than a missing file.
  mkdirSync(codex, { recursive: true });
  for (const [client, file] of [
    ["cursor", cursor],
    ["codex", codex],
  ] as const) {
    const refusal = {
      ok: false,
      files: [],
      message: `The app couldn't write ${file}. Nothing else was changed.`,
    };
    expect(installMcpClient(client, relay, agent)).toMatchObject(refusal);
    expect(uninstallMcpClient(client, agent)).toMatchObject(refusal);
  }
  expect(readFileSync(cursor)).toEqual(latin1);
});

it("asks for the client, or for copy and paste, where there is no file to write", () => {
  expect(installMcpClient("claude-desktop", relay, agent).message).toMatch(/^Claude Desktop doesn't seem/);
  expect(installMcpClient("vscode", relay, agent).message).toBe("This client is set up by copy/paste.");
  expect(installMcpClient("cursor", null, agent).message).toBe("The backend binary could not be located.");
  // None of the refusals may leave a file or even an empty folder behind.
  expect(readdirSync(home)).toEqual([]);
});

it("edits every file of Claude Desktop on Windows before it writes any, and tells what a failure left", () => {
  vi.spyOn(process, "platform", "get").mockReturnValue("win32");
  vi.stubEnv("APPDATA", join(home, "Roaming"));
  vi.stubEnv("LOCALAPPDATA", join(home, "Local"));
  const name = "claude_desktop_config.json";
  const web = write(join(home, "Roaming", "Claude", name), "{}");
  // A lone brace is broken JSON, so the edit of this second file fails after the first one's new
  // text is worked out but before it is written.
  const store = write(join(home, "Local/Packages/claude_x1/LocalCache/Roaming/Claude", name), "{");

  expect(installMcpClient("claude-desktop", relay, agent)).toMatchObject({
    ok: false,
    files: [],
    backups: [],
  });
  expect(readFileSync(web, "utf8")).toBe("{}");

  writeFileSync(store, "{}");
  // A folder under the backup's name makes the second file fail only in the writing phase, when
  // the first is already done. The result must then list the first file and its backup beside the
  // failure.
  mkdirSync(backupOf(store));
  expect(installMcpClient("claude-desktop", relay, agent)).toEqual({
    ok: false,
    files: [web],
    backups: [backupOf(web)],
    message: expect.stringContaining(store),
  });

  rmSync(backupOf(store), { recursive: true });
  expect(installMcpClient("claude-desktop", relay, agent)).toMatchObject({ ok: true, files: [web, store] });
});
