/*
 * Runs vaultSettingsPath on real temporary folders, since the function creates the vault folder as
 * well as naming it. Home and local folders are passed in, so the user's own vault stays
 * untouched.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, statSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { vaultSettingsPath } from "./vaultSettingsPath";

test("every account has a vault of its own outside its data folder", () => {
  const root = mkdtempSync(join(tmpdir(), "tavrek-vault-"));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const home = join(root, "home");
  const localAppData = join(root, "local");
  const cases: [string, string, string?][] = [
    ["home/.config/tavrek", "home/.tavrek-wendrel-vault/default/settings.json"],
    ["home/.config/tavrek/Accounts/My Bot", "home/.tavrek-wendrel-vault/My Bot/settings.json"],
    ["home/.config/tavrek", "local/Tavrek Wendrel Vault/default/settings.json", localAppData],
    ["trial/tavrek/accounts/Bot", "trial/.tavrek-wendrel-vault/Bot/settings.json"],
    ["home/trial/tavrek", "home/trial/.tavrek-wendrel-vault/default/settings.json"],
  ];
  // A local folder, when given, wins over home; otherwise a parent outside the usual places, such
  // as home/trial, holds the vault itself.
  for (const [dataFolder, expected, local] of cases) {
    const path = vaultSettingsPath(join(root, dataFolder), { home, localAppData: local });
    expect(path).toBe(join(root, expected));
    // A null path would pass here, as dirname("") is ".", but the line above has already failed on
    // it.
    expect(existsSync(dirname(path ?? ""))).toBe(true);
  }
  writeFileSync(join(root, "file"), "");
  // No folder can be made beneath a plain file, so mkdirSync throws and the result is null.
  expect(vaultSettingsPath(join(root, "file", "tavrek"), { home })).toBeNull();
});

test.skipIf(process.platform === "win32")("a vault that other users could read is closed to them", () => {
  const home = mkdtempSync(join(tmpdir(), "tavrek-vault-"));
  onTestFinished(() => rmSync(home, { recursive: true }));
  const vault = join(home, ".tavrek-wendrel-vault");
  // A recursive mkdirSync leaves an existing folder's mode alone, so only the chmodSync can turn
  // 0o755 into 0o700.
  mkdirSync(vault, { mode: 0o755 });
  vaultSettingsPath(join(home, ".config", "tavrek"), { home });
  expect([vault, join(vault, "default")].map((folder) => statSync(folder).mode & 0o077)).toEqual([0, 0]);
});
