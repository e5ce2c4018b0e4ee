// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it, vi } from "vitest";
import type { AgentOrderRecord } from "#model/engine/mcp";
import { setGlassQuality } from "#ui/glass/glassState";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { AgentActivityPanel } from "./AgentActivityPanel";
import { useSettleOrder } from "./useSettleOrder";

type SettleReply = { ok: boolean; message: string };

beforeAll(() => setGlassQuality("frost"));
// Unmounts the rendered panel, so that screen queries in the next test don't find its rows as
// well.
afterEach(cleanup);

/**
 * Base row that each test overrides in part. It has no status and no agentId, and its amounts
 * agree: 12.5 shares at 42¢ are $5.25.
 */
const order: AgentOrderRecord = {
  id: 1,
  at: "2026-03-05T10:00:00Z",
  mode: "live",
  action: "buy",
  side: "yes",
  size: 12.5,
  priceCents: 42,
  conditionId: "0x123456789abcdef",
  title: "Will it rain?",
  committedUsd: 5.25,
  ok: false,
  message: "Noted.",
};

/**
 * Joins the panel to the real useSettleOrder hook, so a click runs through to the bridge call, the
 * toast and the reload.
 */
function Activity({ orders, onReload }: { orders: AgentOrderRecord[]; onReload: () => void }) {
  const onSettle = useSettleOrder(onReload);
  const log = { last: { orders, pending: [] }, error: null, loading: false };
  return <AgentActivityPanel {...log} audit={[]} onSettle={onSettle} />;
}

/**
 * Renders one row per change. Ids follow the position, so four changes give orders 1 to 4.
 * settleUnknown has no answer until the test sets one.
 */
async function show(...changes: Partial<AgentOrderRecord>[]) {
  const settleUnknown = vi.fn<(id: number) => Promise<SettleReply>>();
  const onReload = vi.fn();
  const orders = changes.map((change, index) => ({ ...order, id: index + 1, ...change }));
  await renderInApp(<Activity orders={orders} onReload={onReload} />, {
    answers: { mcp: { settleUnknown } },
  });
  return { settleUnknown, onReload };
}
/**
 * The pattern fits both "Check with Polymarket" and "Checking…", so a button stays in the result
 * while it is busy.
 */
const settleButtons = () => screen.getAllByRole<HTMLButtonElement>("button", { name: /^Check/ });

// The rows cover an approved order without a tag, an agentId without a name, which reads as a
// deleted agent, and an order with neither, whose null message leaves just the tag.
it.each<[Partial<AgentOrderRecord>, string, string, string]>([
  [
    { ok: true, status: "approved", agentId: "a", agentName: "Sam", client: "cli" },
    "Sam via cli",
    "Noted.",
    "tavrek-win",
  ],
  [{ status: "pending", agentId: "a" }, "deleted agent", "[PENDING] Noted.", "tavrek-accent"],
  [{ status: "refused", message: null }, "agent", "[REFUSED]", "tavrek-warn"],
])("tells who ordered and how it went: %j", async (change, author, result, tone) => {
  await show(change);
  expect(screen.getByText("BUY 12.50 YES @ 42¢")).toBeTruthy();
  expect(screen.getByText(author)).toBeTruthy();
  expect(screen.getByText(result).className).toBe(tone);
});

it.each<[string, SettleReply | Error, string]>([
  ["booked", { ok: true, message: "It was filled." }, "is-success"],
  ["refused", { ok: false, message: "Still unknown." }, "is-warn"],
  ["failed", new Error("The pipe broke."), "is-error"],
])("checks one unknown live order at a time, and reloads when the check is %s", async (_, answer, tone) => {
  // Only the third and fourth rows get a button: the first is unknown but on paper, and the second
  // is live but refused.
  const { settleUnknown, onReload } = await show(
    { status: "unknown", mode: "paper" },
    { status: "refused" },
    { status: "unknown" },
    { status: "unknown" },
  );
  settleUnknown.mockImplementation(() =>
    answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer),
  );
  // The second button therefore belongs to order 4.
  fireEvent.click(settleButtons()[1] as HTMLElement);
  // Checked before the answer arrives: both buttons are locked, but only the clicked one changes
  // its label.
  expect(settleButtons().map(({ textContent, disabled }) => [textContent, disabled])).toEqual([
    ["Check with Polymarket", true],
    ["Checking…", true],
  ]);
  expect(settleUnknown.mock.calls).toEqual([[4]]);

  // An empty async act lets the settled promise and the state updates that follow it finish before
  // the toast is looked up.
  await act(async () => undefined);
  expect(screen.getByText(answer.message).closest(`.${tone}`)).toBeTruthy();
  // Expected for the rejected call too, not just for a booked order.
  expect(onReload).toHaveBeenCalledOnce();
  expect(settleButtons().some(({ disabled }) => disabled)).toBe(false);
});
