// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, within } from "@testing-library/react";
import { afterEach, beforeAll, expect, it } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import type { AutopilotRun, AutopilotStatus } from "#model/engine/autopilot";
import { setGlassQuality } from "#ui/glass/glassState";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AutopilotSection } from "./AutopilotSection";
// Compiled ahead, so that no test waits for it.
import "./AutopilotQuickStart";

beforeAll(() => setGlassQuality("frost"));
// `screen` searches the whole document, so a section left over from an earlier test would give
// `getByRole` two matches and make it throw.
afterEach(cleanup);

/**
 * Renders the section against a fake engine. A null status makes Autopilot unavailable, and the
 * config patch is laid over the test app's own settings.
 */
const open = (status: AutopilotStatus | null, config: ConfigPatch = {}) =>
  renderInApp(<AutopilotSection />, {
    config,
    answers: {
      autopilot: {
        status: async () => status,
        // Refuses each run, which the section has to show as a message rather than as a failure.
        runNow: async () => ({ ok: false, message: "No key is stored." }),
      },
    },
  });
/**
 * The async `act` also waits for promises the click sets off, so dialogs and writes have settled
 * when it returns. `void` drops the boolean that `fireEvent` gives back.
 */
const click = (role: string, name: string) =>
  act(async () => void fireEvent.click(screen.getByRole(role, { name })));
const field = (label: RegExp) => screen.getByLabelText<HTMLInputElement>(label);

/**
 * Goes through focus, change and blur because the fields save on blur; a change alone would write
 * nothing. The field is looked up anew for each event, in case a render has replaced it.
 */
async function enter(label: RegExp, value: string) {
  fireEvent.focus(field(label));
  fireEvent.change(field(label), { target: { value } });
  await act(async () => void fireEvent.blur(field(label)));
}

// Cancelling must leave no patch behind. The last toggle writes `false` with no button pressed in
// between, which proves that switching off does not ask. The token budget is null in the status,
// yet the question has to name a figure.
it("asks before switching on, naming the engine's limits, and never before switching off", async () => {
  const { patches } = await open({
    model: "large",
    limits: { intervalMin: 30, maxRunsPerDay: 4, dailyTokenBudget: null },
  });
  const toggle = () => click("switch", "Run Autopilot on a schedule");
  await toggle();
  screen.getByText(/^Every 30 minutes the app will call large .* up to 4 runs and 1,500,000 tokens a day\.$/);
  await click("button", "Cancel");
  expect(patches).toEqual([]);

  await toggle();
  await click("button", "Turn on Autopilot");
  await toggle();
  expect(patches).toEqual([{ autopilotEnabled: true }, { autopilotEnabled: false }]);
});

// Each row changes one setting and leaves the other at the test app's default: the first expects
// free runs on paper, the second billed runs without orders.
it.each<[ConfigPatch, RegExp]>([
  [{ aiProvider: "ollama" }, /on this computer, which costs nothing.*on paper/],
  [{ mcpTradeMode: "off" }, /you are billed for every run.*places no orders/],
])("says with %j what a run costs and what its orders spend", async (config, text) => {
  await open({}, config);
  await click("switch", "Run Autopilot on a schedule");
  expect(screen.getByRole("dialog").textContent).toMatch(text);
});

// The fake engine reads `status` at call time, so assigning the variable changes its next answer.
// The dialog stays open throughout: it must go from 4 to 96 runs after a config write, and then
// name the engine's model although the stored one is empty.
it("names limits and model as they were set just before the click, not those of an older status", async () => {
  const { host } = await open({});
  const limited = (maxRunsPerDay: number) => ({
    limits: { intervalMin: 60, maxRunsPerDay, dailyTokenBudget: null },
  });
  let status: AutopilotStatus = limited(4);
  host.answers.autopilot = { status: async () => status };
  await click("switch", "Run Autopilot on a schedule");
  screen.getByText(/ up to 4 runs /);
  status = limited(96);
  await act(() => window.tavrek.config.update({ autopilotMaxRunsPerDay: 96 }));
  screen.getByText(/ up to 96 runs /);
  status = { model: "small" };
  await act(() => window.tavrek.config.update({ aiProvider: "ollama", aiModel: "" }));
  screen.getByText(/ will call small /);
});

// An interval of 5 is raised to 15, 15.6 is rounded to 16, and 100 runs are lowered to 96. The
// mission is a space plus 2,100 letters; cut to 2,000 characters, it keeps the space and 1,999
// letters, so it is not trimmed.
it.each([
  [/^Every/, "5", { autopilotIntervalMin: 15 }],
  [/^Every/, "15.6", { autopilotIntervalMin: 16 }],
  [/^Runs per day/, "100", { autopilotMaxRunsPerDay: 96 }],
  [/^Mission/, ` ${"x".repeat(2100)}`, { autopilotMission: ` ${"x".repeat(1999)}` }],
])("writes %s without an engine (case %#)", async (label, typed, patch) => {
  // Without an engine only "Run now" is disabled; the settings must still be written.
  const { patches } = await open(null);
  screen.getByText(/^Autopilot is not available/);
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Run now" }).disabled).toBe(true);
  await enter(label, typed);
  expect(patches).toEqual([patch]);
});

// The first update touches another setting, so the draft has to survive the render it causes. The
// second changes the stored mission, which replaces the draft. No blur is fired, so "Typed" is not
// saved in between.
it("keeps a mission that is being typed until the stored one changes", async () => {
  await open({}, { autopilotMission: "Old" });
  fireEvent.change(field(/^Mission/), { target: { value: "Typed" } });
  await act(() => window.tavrek.config.update({ autopilotMaxSteps: 5 }));
  expect(field(/^Mission/).value).toBe("Typed");
  await act(() => window.tavrek.config.update({ autopilotMission: "From the quick start" }));
  expect(field(/^Mission/).value).toBe("From the quick start");
});

// The last error shows even while Autopilot is off. The blocked reason appears only after the
// config switches it on, though the engine reports it from the start.
it("tells why a run is refused or has failed, and why the next won't start only while it is on", async () => {
  await open({ blockedReason: "No key.", lastError: "Timed out." });
  screen.getByText("Last run failed: Timed out.");
  expect(screen.queryByText(/Next run will not start/)).toBeNull();
  await click("button", "Run now");
  screen.getByText("No key is stored.");
  await act(() => window.tavrek.config.update({ autopilotEnabled: true }));
  screen.getByText("Next run will not start: No key.");
});

it("shows what the engine leaves out as missing, never as zero", async () => {
  const tools = [{ tool: "get_market", brief: "two\n  lines", ok: false }];
  // The cast lets the run leave out fields its type requires, such as the token counts and the
  // start time.
  const run = { id: "1", status: "paused", tools } as unknown as AutopilotRun;
  await open({ today: { runs: 1, tokens: 1200, costUsd: null }, runs: [run] });
  await click("button", "Details");
  screen.getByText("1,200 used today · cost unknown (no published price)");
  expect(screen.getByTitle(/reported no token usage/).textContent).toBe("—");
  expect(screen.getByRole("listitem").textContent).toBe("1. get_market — two lines");
  // Searches the whole page, since a missing value could leak as text from a column that has no
  // check of its own above.
  expect(document.body.textContent).not.toMatch(/undefined|NaN|null|\$0/);
});

it("asks before the quick setup throws a typed mission away", async () => {
  const { host } = await open({}, { aiProvider: "ollama" });
  // A passing check is what lets the connection step continue; a local provider also needs no key.
  host.answers.ai = { checkProvider: async (provider) => ({ ok: true, provider, message: "" }) };
  await click("button", "Quick setup");
  // The setup is loaded lazily, so the dialog has to be awaited. `within` keeps the Continue
  // clicks inside it.
  const setup = within(await screen.findByRole("dialog", { name: "Autopilot quick setup" }));
  for (const _step of ["provider", "connection"]) {
    await act(async () => void fireEvent.click(setup.getByRole("button", { name: "Continue" })));
  }
  const pressEscape = () => act(async () => void fireEvent.keyDown(window, { key: "Escape" }));
  fireEvent.change(field(/^The mission/), { target: { value: "Read the rules." } });
  // Escape and the "later" button must lead to the same question. Keeping on editing has to
  // preserve the text, and only "Discard" closes the dialog.
  await pressEscape();
  await click("button", "Keep editing");
  expect(field(/^The mission/).value).toBe("Read the rules.");
  await click("button", "I'll do this later");
  await click("button", "Discard");
  expect(screen.queryByRole("dialog")).toBeNull();
});
