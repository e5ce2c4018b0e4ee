/*
 * Leads a user through the quick setup of Autopilot and compares the stored configuration before
 * and after. Both tests reach the section through openSection, take a snapshot with readConfig and
 * then work inside the dialog. The first goes on to a run, stops it and starts it again; the
 * second is held up at the connection step and leaves.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { readConfig } from "./harness/controls";
import { passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

async function openSection(page: Page) {
  await passOnboarding(page);
  await page.getByRole("navigation").getByRole("button", { name: "AI Agents" }).click();
  // A locator is looked up anew at each use, so it stays valid while the section redraws.
  return page.locator("section", { has: page.getByRole("heading", { name: "Autopilot", exact: true }) });
}

test("the quick start leads to a run at work, which the switch stops and starts again", async ({
  start,
  open,
}) => {
  // The first run of this moment works for 21 seconds; others are over before a slow machine has stopped them.
  const scenario = { seed: 7, startTime: "2026-03-04T12:41:00Z", pastDays: 0 };
  const page = await open(await start({ scenario }));
  const section = await openSection(page);
  const dialog = page.getByRole("dialog");
  const press = (name: string | RegExp) => dialog.getByRole("button", { name }).click();
  const before = await readConfig(page);

  await section.getByRole("button", { name: "Quick setup" }).click();
  await press(/^OpenAI/);
  await press("Continue");
  await dialog.getByText("Don't paste a real key.").waitFor();
  // The keys go to whatever has the focus, so the step must be on screen first and must have
  // focused its field.
  await page.keyboard.type("made-up");
  await page.keyboard.press("Enter");
  await dialog.getByText("OpenAI is connected.").waitFor();
  await dialog.getByLabel("Model").selectOption("gpt-5-mini");
  await press("Continue");
  // The dialog suggests this text; it is kept to compare with what gets stored at the end.
  const mission = await dialog.getByLabel("The mission").inputValue();
  await press("Continue");
  await press(/^Standard/);
  // The second click lands on "Turn on", which has taken the button's place.
  await dialog.getByRole("button", { name: "Continue" }).dblclick();
  await dialog.getByText("OpenAI · gpt-5-mini").waitFor();
  // Nothing may be stored before the last button, not even after the double click above.
  expect(await readConfig(page)).toEqual(before);

  await press("Turn on Autopilot (paper)");
  await dialog.getByText(/^Running now: step [1-9]/).waitFor();
  // Spreading the snapshot makes the check strict both ways: the listed keys must have these
  // values, and a change to another key fails the test.
  expect(await readConfig(page)).toEqual({
    ...before,
    aiProvider: "openai",
    aiModel: "gpt-5-mini",
    autopilotMission: mission,
    autopilotIntervalMin: 120,
    autopilotMaxRunsPerDay: 6,
    autopilotDailyTokenBudget: 1_000_000,
    autopilotMaxSteps: 12,
    mcpTradeMode: "paper",
    autopilotEnabled: true,
  });
  await press("Done");

  await section.getByRole("switch").click();
  await section.getByRole("cell", { name: "stopped" }).waitFor();
  await section.getByText(/^Not scheduled/).waitFor();

  // Switching on again asks first, naming the interval and the model that the setup stored.
  await section.getByRole("switch").click();
  await dialog.getByText(/^Every 120 minutes the app will call gpt-5-mini/).waitFor();
  await press("Turn on Autopilot");
  await section.getByText(/^Running — step/).waitFor();
});

test("a slow check and a stopped engine let nobody past the connection, and leaving writes nothing", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { methods: { aiCheckProvider: { delayMs: 4000 } } } }));
  const section = await openSection(page);
  const dialog = page.getByRole("dialog");
  const next = dialog.getByRole("button", { name: "Continue" });
  const before = await readConfig(page);

  await section.getByRole("button", { name: "Quick setup" }).click();
  await dialog.getByRole("button", { name: /^Ollama/ }).click();
  // In one look, from before the check begins: it may end between two.
  const whileChecking = dialog.filter({ hasText: "Checking…" });
  // Not awaited yet, since the check begins with the click below; awaiting it here would block
  // that click.
  const isHeldBack = whileChecking.getByRole("button", { name: "Continue", disabled: true }).waitFor();
  await next.click();
  await isHeldBack;
  await dialog.getByText("Ollama is connected.").waitFor();

  await page.evaluate(() => window.tavrek.backend.stop());
  await dialog.getByRole("button", { name: "Check again" }).click();
  await dialog.getByText("Ollama isn't ready yet.").waitFor();
  // The earlier success must not count any more once a new check has failed.
  expect(await next.isDisabled()).toBe(true);

  await page.keyboard.press("Escape");
  // Closing the dialog has to give the focus back to the button that opened it.
  await expect.poll(() => page.locator(":focus").textContent()).toBe("Quick setup");
  await section.getByText("Autopilot is not available").waitFor();
  expect(await readConfig(page)).toEqual(before);
});
