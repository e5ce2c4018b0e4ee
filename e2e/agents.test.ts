/*
 * Takes the agents page from the first wizard to the approval of live orders, with an app of its
 * own for each test. The steps are pressed in the page as a user would, while the results are also
 * checked behind it: in the stored config, in the client's file on disk and in the engine's record
 * of activity. The scenario given to `start` sets up what the app meets, such as the orders that
 * wait for approval.
 */
import { existsSync, mkdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { Page } from "playwright-core";
import { expect, vi } from "vitest";
import { acceptDisclaimer, passOnboarding } from "./harness/passOnboarding";
import { test } from "./harness/test";

const scenario = { seed: 7, pastDays: 0 };
const readAgents = (page: Page) => page.evaluate(async () => (await window.tavrek.config.get()).mcpAgents);
/**
 * A confirmation can open on top of another dialog, as Rotate does over Connect, so the last
 * dialog in the document is the one to press in.
 */
const pressInDialog = (page: Page, name: string | RegExp) =>
  page.getByRole("dialog").last().getByRole("button", { name, exact: true }).click();

test("a first start leads through the wizard to an agent at work", async ({ start, open }) => {
  const page = await open(await start({ scenario }));
  await acceptDisclaimer(page);
  for (const name of ["Set up Autopilot", "Start on paper", /^Ollama/, "Continue"])
    await pressInDialog(page, name);
  // The wizard's next Continue is pressed only after the connection is confirmed, which is why the
  // buttons are split into two loops.
  await page.getByText("Ollama is connected.").waitFor();
  for (const name of ["Continue", "Continue", "Continue", "Turn on Autopilot (paper)", "Done"]) {
    await pressInDialog(page, name);
  }
  await page.getByRole("heading", { level: 1, name: "AI Agents" }).waitFor();
  // The wizard's end alone would not show that the agent works; a call under its name in the list
  // does.
  await page.locator(".tavrek-flow-calls li", { hasText: "Autopilot" }).first().waitFor();
});

test("a client's entry is written after a warning, and removed again", async ({ start, open }) => {
  const app = await start({ scenario });
  const file = join(app.home, ".cursor", "mcp.json");
  // Only Cursor gets its folder in the app's home, and the entry file itself is not created, so
  // the check below can tell whether anything was written before the warning was answered.
  mkdirSync(join(app.home, ".cursor"));
  const page = await open(app);
  await passOnboarding(page);

  await page.getByRole("button", { name: "Claude Desktop", exact: true }).click();
  await page.getByRole("button", { name: "Add to Claude Desktop" }).click();
  await page.getByText("Claude Desktop doesn't seem to be installed").waitFor();

  await page.getByRole("button", { name: "Cursor", exact: true }).click();
  await page.getByRole("button", { name: "Add to Cursor" }).click();
  await page.getByRole("heading", { name: "No client can connect to this engine" }).waitFor();
  // The warning has to come before the write: nothing may be on disk until "Add anyway" is
  // pressed.
  expect(existsSync(file)).toBe(false);
  await pressInDialog(page, "Add anyway");
  await page.getByText("Waiting for Cursor's first call…").waitFor();
  expect(JSON.parse(readFileSync(file, "utf8")).mcpServers["tavrek-wendrel"].args).toContain("--mcp");

  await page.getByRole("button", { name: "Remove", exact: true }).click();
  await page.getByRole("button", { name: "Add to Cursor", exact: true }).waitFor();
  // Reading the file would throw if it were gone, so this also shows that removal takes out the
  // entry and keeps the file.
  expect(readFileSync(file, "utf8")).not.toContain("tavrek-wendrel");
});

test("an agent is created, shared, imported and deleted; no token is claimed from a stopped engine", async ({
  start,
  open,
}) => {
  const page = await open(await start({ scenario: { ...scenario, rhythm: false } }));
  await passOnboarding(page);
  const card = (name: string) => page.getByRole("article", { name, exact: true });

  await page.getByRole("button", { name: "New agent" }).click();
  await pressInDialog(page, /Sports Value/);
  await pressInDialog(page, "Continue");
  await page.getByLabel("Max shares in one market").fill("7");
  await pressInDialog(page, "Create agent");
  await card("Sports Value").getByText("≤ 7 shares/market").waitFor();

  await card("Sports Value").getByRole("button", { name: "Export" }).click();
  const shared = JSON.parse(await page.getByLabel("Agent file").inputValue());
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Import" }).click();
  // The shared file is altered to claim the id of the default agent, live mode and a disabled
  // state, to see which of these an import takes over.
  const meddled = { ...shared.agent, name: "Twin", id: "default", mode: "live", enabled: false };
  await page.getByLabel("Agent file").fill(JSON.stringify({ ...shared, agent: meddled }));
  await pressInDialog(page, "Review");
  await pressInDialog(page, "Create agent");
  await card("Twin").waitFor();
  const [, original, twin] = await readAgents(page);
  // The file said live and disabled, yet the twin must be on paper and enabled. Its rules, with
  // the limit of 7 shares, and its guide must equal the original's.
  expect(twin).toMatchObject({
    mode: "paper",
    enabled: true,
    rules: original?.rules,
    guide: original?.guide,
  });

  // With the engine stopped, rotating the token must end in the message that none was made, not in
  // a claim of success.
  await page.evaluate(() => window.tavrek.backend.stop());
  await card("Twin").getByRole("button", { name: "Connect" }).click();
  await pressInDialog(page, "New token for Twin");
  await pressInDialog(page, "Rotate");
  await page.getByText(/no new token was made/).waitFor();
  await page.keyboard.press("Escape");

  await card("Twin").getByRole("button", { name: "Delete" }).click();
  await pressInDialog(page, "Delete");
  await card("Twin").waitFor({ state: "detached" });
  // Default is still there, so deleting the twin did not reach the agent whose id its file had
  // claimed.
  expect((await readAgents(page)).map(({ name }) => name)).toEqual(["Default", "Sports Value"]);
});

test("one waiting order is approved and one rejected", async ({ start, open }) => {
  // Each "approval" trigger stands for one order, which gives the two that the button below
  // counts.
  const app = await start({ scenario: { seed: 7, rhythm: false, triggers: ["approval", "approval"] } });
  const page = await open(app);
  await passOnboarding(page);
  // The agents, the account and the trade mode are all set to live, so the orders that wait are
  // live ones. The list is passed to `evaluate` as an argument because code that runs in the page
  // cannot see variables of the test.
  const mcpAgents = (await readAgents(page)).map((agent) => ({ ...agent, mode: "live" as const }));
  await page.evaluate(
    (mcpAgents) => window.tavrek.config.update({ accountMode: "live", mcpTradeMode: "live", mcpAgents }),
    mcpAgents,
  );

  await page.getByRole("button", { name: "Live orders waiting for you (2)" }).click();
  // Their toasts would lie on the buttons.
  await expect.poll(() => page.getByText("AI agent wants a LIVE order").count()).toBe(0);
  const approve = page.getByRole("button", { name: "Approve & send" });
  const approveOne = async () => {
    // The double click must approve one order only, although the next one may move under the
    // pointer. `approveOne` may run several times, and the count keeps a repeat from approving the
    // second order when the first is already gone.
    if ((await approve.count()) > 1) await approve.first().dblclick();
    await page.getByRole("heading", { name: "waiting for you (1)" }).waitFor({ timeout: 8000 });
  };
  // A notice that comes late lies on the button, too.
  await vi.waitFor(approveOne, 30_000);
  // Waits for a Reject button that is enabled, so the press is not spent on one that is still
  // locked.
  await page.getByRole("button", { name: "Reject", disabled: false }).click();
  await page.getByText("Nothing waiting.").waitFor();
  const { orders } = await page.evaluate(() => window.tavrek.mcp.activity(2));
  const decided = orders.map(({ status, ok }) => `${status} ${ok}`);
  // Sorted because the order of the two records is not part of the check. The approved order ends
  // with `ok` true, the rejected one with false.
  expect(decided.sort()).toEqual(["approved true", "rejected false"]);
});
