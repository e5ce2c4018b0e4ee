/*
 * Replaces Electron's login item call with a map that adds or deletes entries by name, then
 * applies the setting for several accounts in turn. What is left in the map shows whether one
 * account's setting disturbs another's.
 */
import { app } from "electron";
import { afterEach, expect, it, vi } from "vitest";
import { applyStartAtLogin } from "./startAtLogin";

vi.mock("electron", () => ({ app: { setLoginItemSettings: vi.fn() } }));

afterEach(() => void vi.unstubAllGlobals());

it("keeps a login item for each account, which starts that account", () => {
  const items = new Map<string | undefined, string[] | undefined>();
  vi.mocked(app.setLoginItemSettings).mockImplementation(({ name, openAtLogin, args }) => {
    if (openAtLogin) items.set(name, args);
    else items.delete(name);
  });
  const startWith = (argv: string[], isOn: boolean) => {
    // On other platforms the function returns before it reaches Electron, and the account is read
    // from argv.
    vi.stubGlobal("process", { ...process, platform: "win32", argv });
    applyStartAtLogin(isOn);
  };

  startWith([], true);
  startWith(["--account=My Sports"], true);
  // Switching this one off must delete no entry but its own, so the two before it remain.
  startWith(["--account=Alt"], false);
  // Electron quotes them.
  expect([...items.values()]).toEqual([["--autostart"], ["--account=My Sports", "--autostart"]]);
});
