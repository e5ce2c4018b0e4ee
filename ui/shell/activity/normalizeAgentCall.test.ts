/*
 * Checks how untyped payloads become activity events: which fields are cleaned, which fall back to
 * null, and which make the whole payload unusable. Tool calls go through normalizeAgentCall, order
 * updates through agentOrderEvent.
 */
import { expect, it } from "vitest";
import { agentOrderEvent } from "./agentOrderEvent";
import { normalizeAgentCall } from "./normalizeAgentCall";

/**
 * Holds the three fields without which the result is null, so that a row need name just what it
 * changes.
 */
const payload = { kind: "call", client: "Desk", outcome: "ok", summary: "Looked at the book" };
const conditionId = `0x${"aB".repeat(32)}`;

// The 61 foxes become 59 and an ellipsis, which shows that the limit of 60 counts code points:
// each fox takes two UTF-16 units. An edge of -3 cents stays because edgeCents has no range,
// unlike the two prices beside it.
it.each([
  [{}, { call: "call", client: "Desk", tool: null, suppressed: 0, agentName: null, durationMs: null }],
  [{ kind: "connect" }, { call: "connect" }],
  [{ client: `  ${"x".repeat(100)}` }, { client: `${"x".repeat(59)}…` }],
  [{ client: "🦊".repeat(61) }, { client: `${"🦊".repeat(59)}…` }],
  [{ summary: " two\n lines " }, { summary: "two lines" }],
  [{ conditionId: ` ${conditionId} ` }, { conditionId }],
  [{ conditionId: `${conditionId}0` }, { conditionId: null }],
  [
    { fairCents: 0, midCents: 100, edgeCents: -3 },
    { fairCents: null, midCents: null, edgeCents: -3 },
  ],
  [
    { fairCents: 1, midCents: 99, edgeCents: "4" },
    { fairCents: 1, midCents: 99, edgeCents: null },
  ],
  [
    { durationMs: -5, suppressed: -1 },
    { durationMs: null, suppressed: 0 },
  ],
  [
    { durationMs: 7.6, suppressed: 2.7 },
    { durationMs: 8, suppressed: 2 },
  ],
  [
    { side: "maybe", mode: "live" },
    { side: null, mode: "live" },
  ],
  [
    { agentId: "manual", agentName: " Fox\u202e " },
    { agentId: null, agentName: "Fox" },
  ],
])("reads %j as %j", (fields, event) => {
  expect(normalizeAgentCall({ ...payload, ...fields })).toMatchObject(event);
});

// The blank summary counts as missing, since it is trimmed to nothing.
it.each([
  null,
  [],
  { ...payload, client: 7 },
  { ...payload, summary: " " },
  { ...payload, outcome: "timeout" },
])("makes nothing of %j", (sent) => expect(normalizeAgentCall(sent)).toBeNull());

it("makes an event of an order update", () => {
  expect(agentOrderEvent({ message: "Sold", mode: "loud", approvalId: 7.9 })).toEqual({
    kind: "agent",
    mode: "action",
    message: "Sold",
    approvalId: 7,
    decision: null,
    isRefused: false,
  });
  expect(agentOrderEvent({ message: "The edge is too small.", status: "blocked" })?.isRefused).toBe(true);
  expect(agentOrderEvent({ mode: "paper" })).toBeNull();
});
