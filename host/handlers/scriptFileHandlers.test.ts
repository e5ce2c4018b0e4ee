/*
 * Runs the script file requests against real files in a temporary folder, with Electron's dialogs
 * and shell replaced by mocks. Before each test both dialogs are set to choose the same file, so
 * what is written or read there can be compared with the answer. Tests override the reply of a
 * dialog or of the engine where they need another outcome.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { dialog, shell } from "electron";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { FakeHost } from "../testing/fakeHost";
import { scriptFileHandlers } from "./scriptFileHandlers";

vi.mock("electron", () => ({
  app: { getPath: (name: string) => `/${name}` },
  dialog: { showSaveDialog: vi.fn(), showOpenDialog: vi.fn() },
  shell: { showItemInFolder: vi.fn() },
}));

const showSaveDialog = vi.mocked(dialog.showSaveDialog);
let host: FakeHost;
let file: string;

beforeEach(() => {
  host = new FakeHost({ scripts: scriptFileHandlers });
  // Only the folder is created; the file comes into being when a test or the handler writes it.
  file = join(mkdtempSync(join(tmpdir(), "scripts-")), "chosen.py");
  // The mocks outlive a single test, so their recorded calls are cleared for the checks that list
  // or exclude them.
  vi.clearAllMocks();
  showSaveDialog.mockResolvedValue({ canceled: false, filePath: file });
  vi.mocked(dialog.showOpenDialog).mockResolvedValue({ canceled: false, filePaths: [file] });
});
afterEach(() => rmSync(join(file, ".."), { recursive: true }));

it("writes a script where the user wants it, under a name that every system takes", async () => {
  expect(await host.ask("scripts.exportFile", "my strat/two", "x = 'é'\n")).toMatchObject({ data: file });
  expect(readFileSync(file, "utf8")).toBe("x = 'é'\n");
  expect(shell.showItemInFolder).toHaveBeenCalledWith(file);

  showSaveDialog.mockResolvedValue({ canceled: true, filePath: "" });
  expect(await host.ask("scripts.exportFile", "", "")).toEqual({ ok: false, message: "canceled" });
  // The options come first because the fake host has no window; with one, the window would be the
  // first argument.
  const offered = showSaveDialog.mock.calls.map(([options]) => options);
  expect(offered).toMatchObject([
    { defaultPath: join("/documents", "my-strat-two.py") },
    { defaultPath: join("/documents", "strategy.py") },
  ]);
});

it("reads a script of up to 128 K characters, however many bytes they take", async () => {
  // 131,072 characters of two bytes each make 262,144 bytes and still pass; one more character is
  // refused.
  const longest = "é".repeat(131_072);
  writeFileSync(file, longest);
  expect(await host.ask("scripts.importFile")).toMatchObject({ ok: true, data: longest });
  writeFileSync(file, `${longest}x`);
  expect(await host.ask("scripts.importFile")).toEqual({ ok: false, message: "Script exceeds 128KB" });
  // In Latin-1 the "é" is a single byte, which isn't valid UTF-8 before a line break, so decoding
  // throws.
  writeFileSync(file, "# é\n", "latin1");
  expect(await host.ask("scripts.importFile")).toMatchObject({
    ok: false,
    message: expect.stringContaining("utf-8"),
  });
  rmSync(file);
  expect(await host.ask("scripts.importFile")).toMatchObject({
    ok: false,
    message: expect.stringContaining("ENOENT"),
  });
});

it("asks where to save the context pack only once there is one", async () => {
  host.isRunning = false;
  expect(await host.ask("scripts.exportPack")).toEqual({ ok: false, message: "Engine not running" });
  host.isRunning = true;
  host.reply = { text: "" };
  expect(await host.ask("scripts.exportPack")).toMatchObject({ message: "Context pack generation failed" });
  // Covers both failures above: neither a stopped engine nor an empty text may open the dialog.
  expect(showSaveDialog).not.toHaveBeenCalled();
  host.reply = { text: "pack" };
  expect(await host.ask("scripts.exportPack")).toMatchObject({ ok: true, data: file });
  expect(readFileSync(file, "utf8")).toBe("pack");
});
