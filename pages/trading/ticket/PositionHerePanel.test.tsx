// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { SellPreviewRequest, WorkingOrder } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { button, wait } from "#ui/kit/testing/userActions";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppContext } from "#ui/shell/store/appContexts";
import { TradingApp } from "../testing/tradingApp";
import { PositionHerePanel } from "./PositionHerePanel";

const holding = { conditionId: "fed", side: "yes", size: 80, sources: {} } as WalletPosition;
/**
 * Of 10 contracts 4 are filled, which leaves 6. The touch of 45.5¢ rounds up to 46¢ for a buy, and
 * 6 × 46¢ gives the $2.76 that the preview below answers.
 */
const resting = {
  orderId: "1",
  conditionId: "fed",
  action: "buy",
  side: "yes",
  size: 10,
  filledSize: 4,
  remainingSize: 6,
  priceCents: 42,
  bestTouchCents: 45.5,
  origin: "manual",
} as WorkingOrder;

/**
 * Plays the engine's terminal calls. Its book takes at most 50 contracts, at 50¢ each on average
 * and 45¢ at worst, so a sale of 80 or of 70 is quoted alike: 50 fillable for $25.
 */
const host = {
  portfolio: vi.fn(),
  orders: vi.fn(),
  sellPreview: vi.fn(async ({ size = 80, maxSlippageCents }: SellPreviewRequest) => {
    const fillableSize = Math.min(size, 50);
    return {
      size,
      fillableSize,
      maxSlippageCents,
      proceedsUsd: fillableSize / 2,
      worstFillCents: 45,
      warnings: [],
      blockers: [],
    };
  }),
  sellPosition: vi.fn(),
  preview: vi.fn(async () => ({ costUsd: 2.76, warnings: [], blockers: [] })),
  reprice: vi.fn(),
};

/**
 * Set anew before each test. It re-renders one and the same root, so a second call changes the
 * props of a mounted tree instead of starting afresh.
 */
let show: (conditionId: string, refreshKey?: number) => void;

beforeEach(() => {
  // Must come before the render, so that timers which the panel starts are fake ones as well.
  vi.useFakeTimers();
  // Forgets recorded calls but keeps implementations, so sellPreview and preview go on answering.
  // The answers of portfolio and orders are set again below, since tests replace them.
  vi.clearAllMocks();
  Object.assign(window, { tavrek: { terminal: host } });
  host.portfolio.mockResolvedValue({ walletReadable: true, positions: [holding] });
  host.orders.mockResolvedValue({ orders: [] });
  const app = new TradingApp({ accountMode: "live" });
  const { rerender } = render(null);
  show = (conditionId, refreshKey = 0) =>
    rerender(
      <ToastProvider>
        <AppContext value={app}>
          <PositionHerePanel conditionId={conditionId} refreshKey={refreshKey} onOpenTrack={() => {}} />
        </AppContext>
      </ToastProvider>,
    );
});
afterEach(() => {
  // Unmounts while the timers are still fake, so that effects clean up against the same clock they
  // started on.
  cleanup();
  vi.useRealTimers();
});

it("sells what the book takes, once, at the proceeds that were shown", async () => {
  host.sellPosition.mockResolvedValue({ ok: true, message: "Sold.", filledSize: 50, killedSize: 0 });
  show("fed");
  await wait();
  fireEvent.click(button("Sell · real money"));
  await wait();
  // Of the 70 asked for, the book takes 50, and that smaller number must reach both the button and
  // the request.
  fireEvent.change(screen.getByLabelText("Size (contracts)"), { target: { value: "70" } });
  fireEvent.click(button("10¢"));
  // The label still comes from the earlier quote, which no longer matches the edited form, so
  // nothing may be sent until the new quote is in.
  expect(button("Sell 50").disabled).toBe(true);
  await wait();
  const sell = button("Sell 50");
  // Both clicks fall within one act, with no pause between them, yet a single sale may go out.
  act(() => {
    sell.click();
    sell.click();
  });
  await wait();
  // Size, dollars and limit repeat the quote on screen: 50 contracts, 50 / 2 = $25, and the worst
  // fill of 45¢.
  expect(host.sellPosition.mock.calls).toEqual([
    [
      { conditionId: "fed", side: "yes", size: 50, maxSlippageCents: 10, confirmUsd: 25, limitCents: 45 },
      false,
    ],
  ]);
  expect(button("Sell · real money")).toBeTruthy();
});

it("takes no unread orders for none, and keeps those that it has read", async () => {
  const unread = { orders: [], note: "The exchange is silent." };
  host.orders.mockResolvedValue(unread);
  show("fed");
  await wait();
  // getByText throws when nothing matches, so the call is itself the check.
  screen.getByText(/^Could not read your resting orders/);
  host.orders.mockResolvedValue({ orders: [resting] });
  await wait(12_000);
  // The third reading fails after a good one: the order read before has to stay, without the
  // warning that a failed first reading brings.
  host.orders.mockResolvedValue(unread);
  await wait(12_000);
  expect(screen.queryByText(/^Could not read/)).toBeNull();
  button("Reprice to fill");
});

it("sells everything for an empty size only", async () => {
  show("fed");
  await wait();
  fireEvent.click(button("Sell · real money"));
  await wait();
  expect(button("Sell 50").disabled).toBe(false);
  // Neither value may be taken for an empty field, which stands for the whole holding of 80.
  for (const value of ["0", "-5"]) {
    fireEvent.change(screen.getByLabelText("Size (contracts)"), { target: { value } });
    await wait();
    expect(button("Sell").disabled).toBe(true);
  }
  // The one call priced the empty size on opening. The two unusable sizes never asked for a price.
  expect(host.sellPreview).toHaveBeenCalledTimes(1);
});

it("offers nothing to send when a sale can't be priced", async () => {
  // Fails the next call alone; later ones would be priced as usual.
  host.sellPreview.mockRejectedValueOnce(new Error("backend exited"));
  show("fed");
  await wait();
  fireEvent.click(button("Sell · real money"));
  await wait();
  expect(screen.getByText(/This sell could not be priced/)).toBeTruthy();
  // Without a quote the label has no number of contracts to name.
  expect(button("Sell").disabled).toBe(true);
});

it("lets no other order slide under the pointer once one has left the book", async () => {
  const other = { ...resting, orderId: "2" };
  // The first reading lists both orders, and those after it just the second.
  host.orders.mockResolvedValueOnce({ orders: [resting, other] });
  host.orders.mockResolvedValue({ orders: [other] });
  show("fed");
  await wait();
  const areDisabled = () =>
    screen.getAllByRole<HTMLButtonElement>("button", { name: "Cancel" }).map(({ disabled }) => disabled);
  // Puts the pointer over the list, which is when its rows have to hold their places.
  fireEvent.pointerMove(screen.getAllByText("Cancel")[0] as Element);
  await wait(12_000);
  // The order that left keeps its row with a dead button, and the other's button stays second. Had
  // the row gone, a click meant for the first order would cancel the second.
  expect(areDisabled()).toEqual([true, false]);
});

it("reprices what is left of an order at the cost that was shown, and keeps what became of it beside it", async () => {
  // The second order has nothing remaining, and the single reprice recorded at the end is for
  // order 1.
  host.orders.mockResolvedValue({ orders: [resting, { ...resting, orderId: "2", remainingSize: 0 }] });
  host.reprice.mockResolvedValue({ step: "cancel", reply: { ok: false, message: "Gone." } });
  show("fed");
  await wait();
  fireEvent.click(button("Reprice to fill"));
  await wait();
  expect(screen.getByText("Cancel and re-send 6 YES as a marketable buy at 46¢ for $2.76.")).toBeTruthy();
  fireEvent.click(button("Confirm reprice"));
  await wait();
  expect(screen.getByText("Nothing was repriced — the cancel failed: Gone.")).toBeTruthy();
  // The request repeats what the text promised: the 6 remaining contracts, not the original 10, at
  // 46¢ for $2.76. Fields beyond these are not compared.
  expect(host.reprice.mock.calls).toEqual([
    ["1", expect.objectContaining({ size: 6, priceCents: 46, confirmUsd: 2.76 })],
  ]);
});

// The holding is on YES, so the outcome "yes" wins and "no" loses. With a null outcome, redeemable
// decides between a holding that pays and one whose result is still open.
it.each([
  ["won", { resolvedOutcome: "yes" }, /in your favour.* is redeemed, not sold/],
  ["lost", { resolvedOutcome: "no" }, /nothing to sell/],
  ["was paid like the other side", { resolvedOutcome: null, redeemable: true }, /pays is redeemed, not sold/],
  ["awaits its result", { resolvedOutcome: null, redeemable: false }, /not known yet/],
])("says what becomes of a holding that %s", async (_, result, text) => {
  const positions = [{ ...holding, settled: true, ...result }];
  host.portfolio.mockResolvedValue({ walletReadable: true, positions });
  show("fed");
  await wait();
  screen.getByText(text);
});

// The first reading leaves 6 contracts and later ones 2. The open confirmation must follow to 2
// and still be ready to send.
it("reprices what is left by now when the order fills further while the user reads", async () => {
  host.orders.mockResolvedValueOnce({ orders: [resting] });
  host.orders.mockResolvedValue({ orders: [{ ...resting, remainingSize: 2 }] });
  show("fed");
  await wait();
  fireEvent.click(button("Reprice to fill"));
  await wait();
  await wait(12_000);
  screen.getByText(/^Cancel and re-send 2 YES/);
  expect(button("Confirm reprice").disabled).toBe(false);
});

it("drops answers that belong to another market or come too late", async () => {
  // Collects one resolver for each portfolio call, in order of the calls, so the test picks which
  // request is answered and when. A null size answers with no positions at all.
  const answers: ((size: number | null) => void)[] = [];
  host.portfolio.mockImplementation(
    () =>
      new Promise((resolve) => {
        answers.push((size) =>
          resolve({
            walletReadable: true,
            positions: size ? [{ ...holding, conditionId: "btc", size }] : [],
          }),
        );
      }),
  );
  show("fed");
  await wait();
  show("btc");
  expect(screen.queryByText("80 contracts")).toBeNull();
  show("btc", 1);
  // Answers the request made for "btc" before its refresh. It is the right market and nothing
  // newer has been answered, so it may be shown.
  answers[1]?.(7);
  await wait();
  expect(screen.getByText("7 contracts")).toBeTruthy();

  await wait(3000);
  // The refreshed reading finds no position, which must remove the 7 contracts shown before.
  answers[2]?.(null);
  await wait();
  expect(screen.queryByText("7 contracts")).toBeNull();
  answers[1]?.(7);
  await wait();
  expect(screen.queryByText("7 contracts")).toBeNull();
});
