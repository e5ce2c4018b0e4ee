/*
 * Checks the wording of the notices for order approvals and standing instructions, with tables
 * that pair an event with its expected text, including events that lack fields.
 */
import { expect, it } from "vitest";
import type { StandingEvent } from "#model/engine/events";
import { approvalRequestNotice, standingInstructionNotice } from "./orderNotices";

// "Buy " takes 4 of the 180 characters allowed, which leaves room for 176 of the 200 x's.
it.each([
  [{ approvalId: 7, message: `Buy ${"x".repeat(200)}` }, `Buy ${"x".repeat(176)} It expires in 10 minutes.`],
  [{ approvalId: 7 }, "Open AI Agents to approve or reject it. It expires in 10 minutes."],
  [{ approvalId: null, message: "Bought" }, undefined],
])("asks for approval of %j", (update, body) => {
  expect(approvalRequestNotice(update)?.body).toBe(body);
});

it.each<[Partial<StandingEvent>, string, string]>([
  [
    { kind: "takeProfit", title: "Rain", priceCents: 61, triggerCents: 60 },
    "Take profit fired at 61¢ — Rain",
    "Trigger 60¢, market at 61¢.",
  ],
  [
    { conditionId: "0x1234567890abcdef" },
    "Instruction fired at — — 0x1234567890",
    "Trigger —¢, market at —.",
  ],
  [
    { kind: "stopLoss", blocked: true },
    "Stop loss did NOT fire — a market",
    "The trigger was hit but nothing was sold. Open Tavrek Wendrel to see why.",
  ],
  [{ kind: "alertAbove", result: "Look!" }, "Alert fired at — — a market", "Look!"],
])("tells of the standing instruction %j", (event, title, body) => {
  // toEqual treats a missing property like an undefined one, so events that aren't blocked pass
  // without `isCritical`.
  expect(standingInstructionNotice(event)).toEqual({ title, body, isCritical: event.blocked });
});
