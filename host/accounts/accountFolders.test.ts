/*
 * Runs AccountFolders against real folders on disk, under a temporary root that is made anew for
 * each test. The cases cover listing, refused names, and an account that is deleted and created
 * again. Several instances share one base folder, each standing for a process with its own
 * account, so whatever they agree on is read from disk.
 */
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { FileSettingsStore } from "../settings/fileSettingsStore";
import { AccountFolders } from "./accountFolders";

let root: string;
let base: string;
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), "accounts-"));
  // One level below the root, because the settings vault appears beside the data folder; removing
  // the root then clears both.
  base = join(root, "data");
  mkdirSync(base);
});
afterEach(() => rmSync(root, { recursive: true }));

const defaultRow = { name: "Default", current: true, isDefault: true };

it("lists the accounts that were created or started, and marks the own one", () => {
  const folders = new AccountFolders(base, "");
  expect(folders.list()).toEqual([defaultRow]);

  expect(folders.create(" My  Bot!! ")).toEqual({ ok: true, name: "My Bot" });
  // A named account needs no create(): opening its own folder is enough to have it listed.
  expect(new AccountFolders(base, "Other").openOwnFolder()).toBe(join(base, "accounts", "Other"));
  // A plain file among the account folders must not show up as an account.
  writeFileSync(join(base, "accounts", "notes.txt"), "");

  const rows = new AccountFolders(base, "Other").list();
  expect(rows).toHaveLength(3);
  // The order of the named accounts is left open; the length check above rules out extra rows.
  expect(rows).toEqual(
    expect.arrayContaining([
      { ...defaultRow, current: false },
      { name: "My Bot", current: false, isDefault: false },
      { name: "Other", current: true, isDefault: false },
    ]),
  );
});

it("refuses names that can't be accounts, and says why", () => {
  const folders = new AccountFolders(base, "");
  folders.create("Bot");
  // Names are cleaned before they are judged: "nul." loses its dot and is refused as "nul", while
  // "!!!" has nothing left.
  expect(["!!!", " Default ", "Bot", "CON", "nul.", "Lpt1"].map((name) => folders.create(name))).toEqual([
    { ok: false, message: "Enter a name (letters, numbers, spaces, - or _)." },
    { ok: false, message: '"Default" is reserved.' },
    { ok: false, message: 'An account named "Bot" already exists.' },
    { ok: false, message: '"CON" is reserved.' },
    { ok: false, message: '"nul" is reserved.' },
    { ok: false, message: '"Lpt1" is reserved.' },
  ]);
  // Only the whole name counts as a device, so one that merely begins with "con" passes.
  expect(folders.create("Console")).toMatchObject({ ok: true });
  expect(() => new AccountFolders(base, "aux").openOwnFolder()).toThrow("reserved");
  // With a file as the base no folder can be made below it, and create() answers with the error
  // instead of throwing.
  writeFileSync(join(base, "file"), "");
  expect(new AccountFolders(join(base, "file"), "").create("Bot")).toMatchObject({ ok: false });
});

it("gives a new account none of the settings of a deleted one", () => {
  const folders = new AccountFolders(base, "");
  const folder = join(base, "accounts", "Bot");
  folders.create("Bot");
  new FileSettingsStore({ dataFolder: folder }).patchConfig({ accountMode: "live", enableTrading: true });
  rmSync(folder, { recursive: true });

  expect(folders.create("Bot")).toMatchObject({ ok: true });
  const { config } = new FileSettingsStore({ dataFolder: folder }).getState();
  expect(config).toMatchObject({ accountMode: "paper", enableTrading: false });
  const vault = readdirSync(join(root, ".tavrek-wendrel-vault", "Bot"));
  // The single entry shows that the old settings were renamed, not copied or erased.
  expect(vault).toEqual([expect.stringContaining("settings.json.before-")]);
});
