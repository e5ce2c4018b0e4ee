/*
 * Drives the Scripts page through a browser and checks what it shows against what window.tavrek
 * reports or what lies on disk. Each test starts its own application, readies the account through
 * the tray page and only then opens the main page it works on. Scripts are written in the editor,
 * saved through the API or imported from a file, depending on the test. Within a test the steps
 * build on each other, so a script has to be saved before it can be listed, enabled or armed.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished } from "vitest";
import { TRAY_PATH, test } from "./harness/test";
import { prepareAccount, showPage } from "./harness/walkPages";

test("a script is written with completion and lint marks, backtested, shadowed, armed and disarmed", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { seed: 7, pastDays: 2, startTime: "2026-03-04T12:01:00Z" } });
  await prepareAccount(await open(app, TRAY_PATH));
  const page = await open(app);
  const policyViolations: string[] = [];
  // Collects only what is logged from here on. The list is checked at the very end, so a violation
  // in any step between fails the test.
  page.on("console", (message) => {
    if (message.text().includes("Content Security Policy")) policyViolations.push(message.text());
  });
  await page.evaluate(() => window.tavrek.config.update({ scriptPollSec: 1 }));
  const { keyboard } = page;
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const editor = page.getByRole("textbox", { name: "Script code" });
  // Asks the application instead of reading the editor, so the expectations concern what was
  // really saved. It gives undefined when no script has the name, and the expectations then fail.
  const stored = () =>
    page.evaluate(async () =>
      (await window.tavrek.scripts.list()).scripts.find(({ name }) => name === "My Strategy"),
    );
  const complete = (option: RegExp) => page.getByRole("option", { name: option }).click();

  await showPage(page, "Scripts");
  await button("New script").click();
  await page.getByRole("heading", { name: "My Strategy" }).waitFor();
  await editor.click();
  // Selects the code that a new script starts with, so that the typed letters replace it.
  await keyboard.press("ControlOrMeta+a");
  await keyboard.type("dec");
  await complete(/^decide ?crypto/);
  // Goes to the start of the document and then to the end of its first line, so the newline typed
  // next opens a line right below the def line.
  await keyboard.press("ControlOrMeta+Home");
  await keyboard.press("End");
  await keyboard.type('\nask = ctx["upA');
  await complete(/^upAsk/);
  // Moves past the closing quote and bracket, which this test never types.
  await keyboard.press("End");
  await keyboard.type('\nif 0.01 <= ask <= 0.97 and ctx["minsLeft"] < 60: return {"side": "up"}\nbroken = =');
  await page.locator(".cm-line:has(.cm-lintRange-error)", { hasText: "broken = =" }).waitFor();
  // Selects back from the cursor and deletes the faulty text. The error mark has to go before the
  // script is saved.
  await keyboard.press("Shift+Home");
  await keyboard.press("Backspace");
  await page.locator(".cm-lint-marker-error").waitFor({ state: "detached" });

  await button("Save").click();
  await page.getByText("Script saved.").waitFor();
  // None of the typed lines had an indent, so the four spaces must come from the editor. The same
  // holds for the end of ctx["upAsk"], of which only ctx["upA was typed.
  expect((await stored())?.code).toMatch(/^def decide\(ctx\):\n {4}ask = ctx\["upAsk"\]\n {4}if 0\.01/);

  await button("7d").click();
  await button("Run backtest").click();
  await page.getByRole("list", { name: "Results by asset" }).waitFor();

  await page.getByRole("switch", { name: "Enabled" }).click();
  const listed = page.getByRole("button", { name: /^My Strategy/ });
  await listed.getByText("RUNNING").waitFor();
  await page.getByRole("tab", { name: /^Shadow/ }).click();
  await page.getByRole("cell", { name: "open", exact: true }).first().waitFor();

  // Opens a dialog and nothing more: dryRun has to stay true until the button in the dialog is
  // clicked.
  await button("Shadow").click();
  await page
    .getByRole("dialog")
    .getByText(/Its shadow record so far/)
    .waitFor();
  expect((await stored())?.dryRun).toBe(true);
  await button("Arm for real orders").click();
  // Arming alone isn't enough. The script is blocked until “Scripts live” is switched on as well,
  // and then runs without being enabled again.
  await listed.getByText("BLOCKED").waitFor();
  await page.getByText("Scripts live", { exact: true }).click();
  await listed.getByText("RUNNING").waitFor();
  expect((await stored())?.dryRun).toBe(false);

  // Looks inside the main area only, as the top bar has a button for the account mode that can
  // bear the same name. Going back to shadow takes this one click, with no dialog.
  await page.getByRole("main").getByRole("button", { name: "Live", exact: true }).click();
  await listed.getByText("shadow").waitFor();
  expect((await stored())?.dryRun).toBe(true);
  expect(policyViolations).toEqual([]);
});

test("an armed script isn't started by an engine that refuses to switch “Scripts live” off", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { seed: 7, pastDays: 0 } });
  await prepareAccount(await open(app, TRAY_PATH));
  const page = await open(app);
  await page.evaluate(async () => {
    const { config, scripts } = window.tavrek;
    await config.update({ accountMode: "live", scriptsLiveEnabled: true });
    // No name is passed along: the list entry looked up below takes its name from the first line
    // of the code.
    const { script } = await scripts.save({ code: "# name: Armed\ndef decide(ctx):\n    return None\n" });
    await scripts.setDryRun(script.id, false);
  });
  await showPage(page, "Scripts");
  await page.getByRole("button", { name: /^Armed/ }).click();
  const enabled = page.getByRole("switch", { name: "Enabled" });
  // Shows that the switch can be used before the engine starts to refuse, so its staying off later
  // is due to the refusal.
  await expect.poll(() => enabled.isEnabled()).toBe(true);

  // Set only now, because the settings above still had to be taken. From here on setConfig is
  // answered with an error.
  app.setScenario({ methods: { setConfig: { error: "database is locked" } } });
  await page.getByRole("switch", { name: "Scripts live" }).click();
  await page.getByRole("alert").waitFor();
  // The click goes through, but the page holds the change back while the refused setting is
  // pending, so the switch stays unchecked.
  await enabled.click();
  await page.getByText("Waiting for the engine to take the settings. Nothing was sent.").waitFor();
  expect(await enabled.isChecked()).toBe(false);
});

test("a file is imported by a typed path, its edits survive leaving the page, and the pack is exported", async ({
  start,
  open,
}) => {
  const app = await start({ scenario: { seed: 7, pastDays: 0 } });
  await prepareAccount(await open(app, TRAY_PATH));
  const page = await open(app);
  const folder = mkdtempSync(join(tmpdir(), "tavrek-scripts-"));
  // Registered as soon as the folder exists, so it is removed even when a later step fails.
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const button = (name: string) => page.getByRole("button", { name, exact: true }).first();
  // Typing goes to whatever has the focus, which clear() leaves in the field. The newline is
  // pressed as Enter and confirms the path, for the import as for the export.
  const typePath = async (name: string) => {
    await page.getByLabel("File", { exact: true }).clear();
    await page.keyboard.type(`${join(folder, name)}\n`);
  };

  // Starts with a byte order mark and ends its lines with CRLF. The heading "Mine" appears only if
  // the name is found in spite of the mark.
  writeFileSync(join(folder, "mine.py"), "\ufeff# name: Mine\r\ndef decide(ctx):\r\n    return None\r\n");
  await showPage(page, "Scripts");
  await page.getByRole("heading", { level: 1, name: "Scripts" }).waitFor();
  await button("Import").click();
  await typePath("mine.py");
  await page.getByRole("heading", { name: "Mine", exact: true }).waitFor();
  await page.getByRole("textbox", { name: "Script code" }).pressSequentially("# unsaved ");

  await showPage(page, "Backtest");
  await page.getByRole("heading", { level: 1, name: "Backtest" }).waitFor();
  await showPage(page, "Scripts");
  // The dot after the name marks a script with unsaved edits. The text typed before leaving must
  // still be in the editor.
  await page.getByRole("button", { name: /^Mine •/ }).click();
  await page.locator(".cm-line", { hasText: "# unsaved" }).waitFor();

  await button("AI Context Pack").click();
  await button("Export .txt").click();
  await typePath("pack.txt");
  await page.getByText("Saved — the file window should pop up.").waitFor();
  expect(readFileSync(join(folder, "pack.txt"), "utf8")).toContain("decide(ctx)");
});
