/*
 * Runs the scenario triggers against whole test worlds on a manual clock. One test follows a win,
 * a loss and an approval through events, account figures and wallet holdings; the other covers
 * waiting for Live and running each entry once.
 */
import { expect, test } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { AppConfig } from "#model/config/appConfig";
import { startTestWorld } from "./testing/startTestWorld";
import { createTriggerRunner } from "./triggers";
import { MINUTE_MS } from "./world/time";

const live: Partial<AppConfig> = {
  accountMode: "live",
  mcpTradeMode: "live",
  mcpAgents: [defaultAgent("live")],
};

test.each([1, 2, 3, 4, 5, 6])(
  "a win, a loss and an approval happen at once, in all books (seed %i)",
  async (seed) => {
    const { world, advance, call, events } = startTestWorld({
      seed,
      pastDays: 0,
      rhythm: false,
      config: live,
    });
    const before = await call("account", {});
    createTriggerRunner(world)(["win", "loss", "approval"]);
    advance(1000);

    // The updates are expected in the order of the triggers, the win first.
    const [won, lost] = events("position:update");
    expect([won?.outcomeCorrect, lost?.outcomeCorrect]).toEqual([1, 0]);
    expect(won?.pnlUsd).toBeGreaterThan(55);
    const account = await call("account", {});
    expect(account).toMatchObject({ wins: 1, losses: 1, openCount: 0 });
    // Cash may differ only by the two results, so stakes and payouts have to cancel out to the
    // cent.
    expect(account.cashUsd - before.cashUsd).toBeCloseTo((won?.pnlUsd ?? 0) + (lost?.pnlUsd ?? 0), 2);

    const [pending = expect.fail("an order to approve")] =
      (await call("mcpStatus", {})).pendingApprovals ?? [];
    expect(events("mcp:order")).toMatchObject([{ approvalId: pending.id }]);
    // The seed also varies the wait before the approval, from 1.5 minutes to 9, and the order must
    // still be open to a decision.
    advance(seed * 1.5 * MINUTE_MS);
    expect(await call("mcpDecide", { id: pending.id, approve: true })).toMatchObject({ ok: true });
    expect(world.ledger.account("wallet").holdings()).toMatchObject([{ size: pending.size }]);
  },
);

test("a trigger waits for Live and says so; each entry runs once", () => {
  const { world, logs, events } = startTestWorld({ pastDays: 0, rhythm: false });
  const run = createTriggerRunner(world);
  run(["approval"]);
  run(["approval"]);
  // Two runs, but a single message: waiting is reported once.
  expect(logs.map(({ msg }) => msg)).toEqual([expect.stringContaining("in Paper")]);
  world.applyConfig({ ...world.config, ...live });
  run(["approval"]);
  run(["approval"]);
  expect(events("mcp:order")).toHaveLength(1);
  // The first entry has run already, so only the second adds an order, which makes two in all.
  run(["approval", "approval"]);
  expect(events("mcp:order").map(({ status }) => status)).toEqual(["pending", "pending"]);
});
