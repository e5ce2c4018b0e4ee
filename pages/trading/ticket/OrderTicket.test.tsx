// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { withDefaultConfig } from "#model/config/appConfig";
import type { BookLevel, MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderPreview, OrderRequest, PlaceResult } from "#model/engine/terminalOrders";
import { button, wait } from "#ui/kit/testing/userActions";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import { AppContext } from "#ui/shell/store/appContexts";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { MarketPage } from "../market/MarketPage";
import { TradingApp } from "../testing/tradingApp";

/**
 * Rejects as a call that got no answer does. Tape and micro always get it, and a test can hand it
 * to the market to stop its quotes.
 */
const noAnswer = async () => Promise.reject(new Error("RPC timed out"));
const levelAt = (priceCents: number) => ({ priceCents, size: 9, notionalUsd: 9, cumulative: 9 }) as BookLevel;
/**
 * The bid of 42.5 is far from the quoted 61, so a price picked from the book can't be mistaken for
 * a suggested one.
 */
const book = { available: true, bids: [levelAt(42.5)], asks: [levelAt(62)] };
const terminal = {
  market: vi.fn(),
  book: async () => book,
  tape: noAnswer,
  micro: noAnswer,
  history: async () => ({ points: [{ t: 0, p: 40 }] }),
  paperPortfolio: vi.fn(noAnswer),
  preview: vi.fn<(order: OrderRequest) => Promise<Partial<OrderPreview>>>(),
  paperPlace: vi.fn<(order: OrderRequest) => Promise<Partial<PlaceResult>>>(),
  place: vi.fn<(order: OrderRequest) => Promise<Partial<PlaceResult>>>(),
};

/**
 * Read by the market mock at each call, so a change shows at the next poll, not at once.
 */
let quote: Partial<MarketDetail>;
let app: TradingApp;

/**
 * Prices as simply as the assertions need: 62¢ times 10 is $6.20. The given figures are spread
 * last and so override the rest, blockers included.
 */
function priceOrder(order: OrderRequest, figures: Partial<OrderPreview> = {}) {
  const { conditionId, priceCents, size } = order;
  const costUsd = (priceCents * size) / 100;
  const notices = { warnings: [], blockers: [] };
  return { conditionId, priceCents, size, costUsd, availableUsd: 940, ...notices, ...figures };
}

beforeEach(async () => {
  vi.useFakeTimers();
  // Forgets the calls but not the implementations, which is why market and preview, replaced in
  // some tests, are set again below.
  vi.clearAllMocks();
  quote = { bid: 61, ask: 62, probability: 61.5 };
  terminal.market.mockImplementation(async (conditionId: string) => ({
    market: { conditionId, title: "Fed", sources: {}, unknowns: [], ...quote },
  }));
  terminal.preview.mockImplementation(async (order) => priceOrder(order));
  window.tavrek = new FakeBridge({ terminal: terminal as object }).tavrek;
  app = new TradingApp();
  // Lives outside the component tree, so the market a former test switched to would otherwise
  // still be open.
  setCurrentMarket("fed");
  render(
    <ToastProvider>
      <AppContext value={app}>
        <MarketPage title="" onNav={() => {}} />
      </AppContext>
    </ToastProvider>,
  );
  await wait();
});
afterEach(() => {
  // Unmounts while the fake clock is still there, so timers are cleared on the clock that made
  // them.
  cleanup();
  vi.useRealTimers();
});

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const price = () => field("Price (probability ¢)");
const size = () => field("Size (contracts)");
/**
 * Replaces the whole text in one change and doesn't move the focus, so tests of a held price call
 * focus and blur themselves.
 */
const type = (field: HTMLInputElement, value: string) => fireEvent.change(field, { target: { value } });
const press = (name: string | RegExp) => fireEvent.click(button(name));
const lastLook = () => screen.queryByRole("region", { name: "Last look" })?.textContent;

/** Until the page has read the market again. */
async function moveMarket(to: Partial<MarketDetail>) {
  quote = { ...quote, ...to };
  await wait(4000);
}

async function reviewTen() {
  type(size(), "10");
  await wait(250);
  press("Review paper buy 10 YES");
  expect(lastLook()).toContain("Buying 10 YES at 62¢ for $6.20.");
}

it("sends what was read, and sends it once", async () => {
  terminal.paperPlace.mockResolvedValue({ ok: true, message: "Filled." });
  await reviewTen();
  terminal.paperPortfolio.mockClear();
  const confirm = button("Confirm");
  // Both clicks fall into one act, so nothing renders between them and a disabled button can't be
  // what stops the second. The clicks that follow come while the order is on its way and after its
  // answer.
  act(() => {
    confirm.click();
    confirm.click();
  });
  fireEvent.click(confirm);
  await wait();
  fireEvent.click(confirm);
  expect(terminal.paperPlace.mock.calls).toEqual([
    [
      {
        conditionId: "fed",
        side: "yes",
        action: "buy",
        priceCents: 62,
        size: 10,
        orderType: "FAK",
        confirmUsd: 6.2,
        paper: true,
      },
    ],
  ]);
  expect(terminal.place).not.toHaveBeenCalled();
  expect([price().value, size().value]).toEqual(["62", ""]);
  screen.getByText("See it on Track → Paper");
  expect(terminal.paperPortfolio).toHaveBeenCalledTimes(1);
});

it("empties the size of an order that was filled while another market was open", async () => {
  terminal.paperPlace.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return { ok: true, message: "Filled." };
  });
  type(price(), "62");
  await reviewTen();
  press("Confirm");
  act(() => setCurrentMarket("btc"));
  await wait(1000);
  // The size travels to the next market, and the fill belongs to the former one: nothing is
  // emptied until that is open again.
  expect(size().value).toBe("10");
  act(() => setCurrentMarket("fed"));
  await wait();
  expect(size().value).toBe("");
});

it("lets a review stand whatever the market does, and follows the market again after it", async () => {
  terminal.paperPlace.mockResolvedValue({ ok: false, message: "Nobody sells at 62¢." });
  await reviewTen();
  // From here each new preview is dearer and blocked. A review that took one over would show $9.00
  // or end.
  terminal.preview.mockImplementation(async (order) =>
    priceOrder(order, { crossesNow: false, costUsd: 9, blockers: ["No cash."] }),
  );
  await moveMarket({ ask: 66 });
  terminal.market.mockImplementation(noAnswer);
  await wait(4000);
  expect(lastLook()).toContain("Buying 10 YES at 62¢ for $6.20.");
  expect(price().value).toBe("62");
  press("Confirm");
  await wait();
  expect(terminal.paperPlace.mock.calls).toMatchObject([[{ priceCents: 62, confirmUsd: 6.2 }]]);
  // A refused order keeps its size, and the price, no longer held by the review, has caught up
  // with the ask of 66.
  expect([price().value, size().value]).toEqual(["66", "10"]);
  expect(screen.getAllByText("Nobody sells at 62¢.").length).toBeGreaterThan(0);
});

// Each case must leave an order that can be reviewed afresh: the last assertion wants the button
// enabled, so a ticket that was merely emptied would fail.
it.each<[string, () => unknown]>([
  ["an edit", () => type(size(), "11")],
  ["another order type", () => press("Limit")],
  ["a price picked from the book", () => fireEvent.click(screen.getByText("42.5¢"))],
  ["another market", () => act(() => setCurrentMarket("btc"))],
  ["the other side", () => press("NO")],
  [
    "real money",
    () => act(() => app.set({ ...app.getSnapshot(), config: withDefaultConfig({ accountMode: "live" }) })),
  ],
  ["another engine", () => act(() => app.setEngineStatus("running"))],
  ["Cancel", () => press("Cancel")],
])("ends the review for %s", async (_, moveOn) => {
  await reviewTen();
  moveOn();
  await wait(250);
  expect(lastLook()).toBeUndefined();
  expect(button(/^Review/).disabled).toBe(false);
});

describe("a review that is asked for before the order has its price", () => {
  const answerAfter = (ms: number, figures: Partial<OrderPreview> = {}) =>
    terminal.preview.mockImplementation(async (order) => {
      await new Promise((resolve) => setTimeout(resolve, ms));
      return priceOrder(order, figures);
    });
  // Submits without the pause after typing, so no preview can be there yet and the review starts
  // with none.
  const enter = () => {
    type(size(), "22");
    fireEvent.submit(size());
  };

  it("can be confirmed once that has come, and is for the price that stood there", async () => {
    answerAfter(3000);
    enter();
    // Moves the clock by 4 seconds, past the answer at 3. The cost of $13.64 is 22 at 62¢; at the
    // new ask it would be $15.40.
    await moveMarket({ ask: 70 });
    expect(lastLook()).toContain("Buying 22 YES at 62¢ for $13.64.");
    expect(button("Confirm").disabled).toBe(false);
  });

  it("ends when the order turns out to be blocked", async () => {
    answerAfter(1000, { blockers: ["This order costs too much."] });
    enter();
    expect(lastLook()).toContain("Buying 22 YES at 62¢ for …");
    expect(button("Getting the price…").getAttribute("aria-disabled")).toBe("true");
    await wait(1000);
    expect(lastLook()).toBeUndefined();
    screen.getByText("This order costs too much.");
    expect(button(/^Review/).disabled).toBe(true);
  });
});

// Halves are rounded towards the other side of the market. A purchase at 37.5 starts at 38, and so
// does NO with a bid of 62.5, since 100 - 62.5 is 37.5; a sale at 62.5 starts at 62. The figures
// of a row are laid over the quote of 61, 62 and 61.5, so what a row leaves out keeps that value.
it.each<[string, Partial<MarketDetail>, { side?: "NO"; isSale?: true }, string]>([
  ["starts a purchase at the ask", { bid: 62.5, ask: 37.5 }, {}, "38"],
  ["starts a purchase of the other side at what is left of the bid", { bid: 62.5 }, { side: "NO" }, "38"],
  ["starts a sale at the bid", { bid: 62.5 }, { isSale: true }, "62"],
  [
    "starts a sale of the other side at what is left of the ask",
    { ask: 37.5 },
    { side: "NO", isSale: true },
    "62",
  ],
  ["falls back on the probability", { bid: null, ask: null, probability: 60 }, { side: "NO" }, "40"],
  ["takes an ask above 99 as it is", { ask: 99.3 }, {}, "99.3"],
  ["never starts below 1", { ask: null, probability: 0.4 }, {}, "1"],
  ["never starts above 99", { ask: null, probability: 99.7 }, {}, "99"],
  ["stays empty without any quote", { ask: null, probability: null }, {}, ""],
])("the price %s", async (_, figures, { side, isSale }, text) => {
  await moveMarket(figures);
  if (side) press(side);
  if (isSale) press(`Sell ${side ?? "YES"}`);
  await wait();
  expect(price().value).toBe(text);
});

it("a price that was typed or picked stays until the user turns from buying to selling", async () => {
  fireEvent.click(screen.getByText("42.5¢"));
  screen.getByText("your limit");
  await moveMarket({ ask: 65 });
  press("NO");
  await wait();
  // Buy is already chosen, so this press changes nothing and 42.5 stays. Sell then drops the
  // picked price, and NO sells at 100 - 65, which is 35.
  press("Buy NO");
  expect(price().value).toBe("42.5");
  press("Sell NO");
  expect(price().value).toBe("35");
});

it("a price stays with its market, while the size goes on to the next one", async () => {
  type(price(), "93");
  type(size(), "10");
  // Set before the switch, so that the first read of the next market already has the ask of 32.
  quote = { bid: 31, ask: 32 };
  act(() => setCurrentMarket("btc"));
  await wait();
  expect([price().value, size().value]).toEqual(["32", "10"]);
});

it("a price field stands still while it has the focus, and is filled again when it is left empty", async () => {
  act(() => price().focus());
  await moveMarket({ ask: 65 });
  expect(price().value).toBe("62");
  // An empty text counts as typed, so the ask of 66 doesn't fill the field until the blur hands
  // the price back to the market.
  type(price(), "");
  await moveMarket({ ask: 66 });
  expect(price().value).toBe("");
  act(() => price().blur());
  expect(price().value).toBe("66");

  act(() => price().focus());
  // No blur is sent this time: a price held by focus must not outlast the engine, and the field
  // goes on to 67.
  await act(async () => app.setEngineStatus("running"));
  await moveMarket({ ask: 67 });
  expect(price().value).toBe("67");
});

it("shows the cash that is free before there is a size", () => {
  screen.getByText("$940.00");
  expect(terminal.preview).toHaveBeenLastCalledWith(expect.objectContaining({ priceCents: 62, paper: true }));
});

it("marks figures that are not those of the order in the form, until it could be priced", async () => {
  const isOutdated = () => screen.getByText("Max loss").closest("dl")?.getAttribute("aria-busy");
  type(size(), "10");
  await wait(250);
  expect(isOutdated()).toBe("false");
  // Fails once only, so the repeat that comes within the next 5 seconds succeeds and clears both
  // the notice and the busy mark.
  terminal.preview.mockRejectedValueOnce(new Error("Busy"));
  type(size(), "1000");
  expect(isOutdated()).toBe("true");
  await wait(250);
  screen.getByText(/^This order could not be priced/);
  expect(isOutdated()).toBe("true");
  await wait(5000);
  expect(screen.queryByText(/could not be priced/)).toBeNull();
  expect(isOutdated()).toBe("false");
});

it("says that the outcome is unknown when no answer comes, and wants a new review", async () => {
  // A rejection doesn't tell whether the order went through, unlike an answer with ok false, so
  // the page may not call it failed.
  terminal.paperPlace.mockRejectedValue(new Error("RPC terminalPaperPlace timed out after 30000ms"));
  await reviewTen();
  press("Confirm");
  await wait();
  screen.getAllByText(/outcome is unknown: look at Track before trying again/);
  expect(lastLook()).toBeUndefined();
  expect(size().value).toBe("10");

  // Whoever restarts an engine that hung must not buy twice.
  await act(async () => app.setEngineStatus("stopped"));
  await wait(20_000);
  await act(async () => app.setEngineStatus("running"));
  await wait(4000);
  button(/^Review/);
  screen.getByText(/outcome is unknown/);
});

describe("a standing instruction", () => {
  const trigger = () => field("Trigger (probability points)");
  beforeEach(() => press(/Standing instruction/));

  it("isn't armed at a trigger that was typed for the other side", async () => {
    type(trigger(), "40");
    type(field("Contracts to close"), "10");
    expect(button("Arm").disabled).toBe(false);
    press("NO");
    await wait();
    expect(trigger().value).toBe("");
    expect(button("Arm").disabled).toBe(true);
    // Each side keeps its own trigger: YES gets its 40 back, while NO started empty and couldn't
    // be armed.
    press("YES");
    await wait();
    expect(trigger().value).toBe("40");
  });

  it("is kept, out of reach, while the market can't be read", async () => {
    type(trigger(), "40");
    terminal.market.mockResolvedValueOnce({ market: null });
    await wait(4000);
    expect(screen.queryByRole("button", { name: "Arm" })).toBeNull();
    await wait(4000);
    expect(trigger().value).toBe("40");
  });

  // The probability is 61.5. A stop loss acts once the price is below its trigger, so 61 isn't due
  // but 62 is; a take profit at 61.5 shows that equality counts there.
  it.each([
    ["Stop loss", "61", false],
    ["Stop loss", "62", true],
    ["Take profit", "61.5", true],
    ["Alert above", "70", false],
    ["Alert below", "70", true],
  ])("warns before it is armed when it acts at once: %s at %s¢", (kind, text, isDue) => {
    press(kind);
    expect(screen.queryByText(/already/)).toBeNull();
    type(trigger(), text);
    expect(screen.queryByText(/^The price is already 61.5¢/) !== null).toBe(isDue);
  });
});
