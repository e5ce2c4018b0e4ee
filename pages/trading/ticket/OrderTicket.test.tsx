// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import type { MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderPreview, OrderRequest, PlaceResult } from "#model/engine/terminalOrders";
import { wait } from "#ui/kit/testing/userActions";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppContext } from "#ui/shell/store/appContexts";
import { TradingApp } from "../testing/tradingApp";
import { OrderTicket, type OrderTicketProps } from "./OrderTicket";

const fed = { conditionId: "fed", title: "Fed", bid: 61, ask: 62, probability: 61.5 } as MarketDetail;
const host = {
  preview: vi.fn<(order: OrderRequest) => Promise<Partial<OrderPreview>>>(),
  paperPlace: vi.fn<(order: OrderRequest) => Promise<Partial<PlaceResult>>>(),
  place: vi.fn<(order: OrderRequest) => Promise<Partial<PlaceResult>>>(),
};
const onOrderResult = vi.fn();
const onPriceChange = vi.fn();

function priceOrder(order: OrderRequest, figures: Partial<OrderPreview> = {}) {
  const { conditionId, priceCents, size } = order;
  const costUsd = (priceCents * size) / 100;
  return {
    conditionId,
    priceCents,
    size,
    costUsd,
    availableUsd: 940,
    warnings: [],
    blockers: [],
    ...figures,
  };
}

let show: (props: Partial<OrderTicketProps>, accountMode?: "paper" | "live") => void;

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  host.preview.mockImplementation(async (order) => priceOrder(order));
  Object.assign(window, { tavrek: { terminal: host } });
  const { rerender } = render(null);
  const apps = { paper: new TradingApp(), live: new TradingApp({ accountMode: "live" }) };
  show = (props, accountMode = "paper") => {
    const callbacks = { onOrderResult, onPriceChange, onOpenTrack: () => {} };
    rerender(
      <ToastProvider>
        <AppContext value={apps[accountMode]}>
          <OrderTicket conditionId="fed" market={fed} side="yes" {...callbacks} {...props} />
        </AppContext>
      </ToastProvider>,
    );
  };
  show({});
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const type = (label: string, value: string) => fireEvent.change(field(label), { target: { value } });
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole("button", { name }));

async function reviewTen() {
  type("Size (contracts)", "10");
  await wait(250);
  press("Review paper buy 10 YES");
  expect(screen.getByText("Buying 10 YES at 62¢ for $6.20.")).toBeTruthy();
}

it("sends what was read, and sends it once", async () => {
  host.paperPlace.mockResolvedValue({ ok: true, message: "Filled." });
  await reviewTen();
  const confirm = screen.getByRole("button", { name: "Confirm" });
  act(() => {
    confirm.click();
    confirm.click();
  });
  fireEvent.click(confirm);
  await wait();
  expect(host.paperPlace).toHaveBeenCalledTimes(1);
  expect(host.paperPlace.mock.calls[0]?.[0]).toEqual({
    conditionId: "fed",
    side: "yes",
    action: "buy",
    priceCents: 62,
    size: 10,
    orderType: "FAK",
    confirmUsd: 6.2,
    paper: true,
  });
  expect(host.place).not.toHaveBeenCalled();
  expect(onOrderResult).toHaveBeenCalledTimes(1);
  expect(field("Size (contracts)").value).toBe("");
  expect(field("Price (probability ¢)").value).toBe("62");
  expect(screen.getByText("See it on Track → Paper")).toBeTruthy();
});

it("follows the market until it is reviewed, and again after an order that found nobody", async () => {
  const price = () => field("Price (probability ¢)").value;
  const ask = async (ask: number) => {
    show({ market: { ...fed, ask } });
    await wait();
  };
  type("Size (contracts)", "10");
  await wait(250);
  await ask(64);
  expect(price()).toBe("64");
  press("Review paper buy 10 YES");
  await ask(66);
  expect(price()).toBe("64");

  host.paperPlace.mockResolvedValue({ ok: false, message: "Nobody sells at 64¢." });
  press("Confirm");
  await wait(250);
  await wait(250);
  expect(host.paperPlace.mock.calls[0]?.[0]).toMatchObject({ priceCents: 64, confirmUsd: 6.4 });
  expect(price()).toBe("66");
  await ask(67);
  expect(price()).toBe("67");
  expect(screen.getAllByText("Nobody sells at 64¢.").length).toBeGreaterThan(0);
});

it("withdraws a review at a price that only the preview saw, once the market is read again", async () => {
  const seeAsk = (bestAskCents: number) =>
    host.preview.mockImplementation(async (order) =>
      priceOrder(order, {
        side: "yes",
        bestBidCents: 61,
        bestAskCents,
        crossesNow: order.priceCents >= bestAskCents,
      }),
    );
  seeAsk(58);
  type("Size (contracts)", "10");
  await wait(250);
  await wait(250);
  press("Review paper buy 10 YES");
  expect(screen.getByText("Buying 10 YES at 58¢ for $5.80.")).toBeTruthy();
  seeAsk(62);
  show({ market: { ...fed } });
  await wait();
  expect(screen.getByText(/^The price moved/)).toBeTruthy();
});

it("begins at the price of another market that is known already, not at what the last preview saw", async () => {
  host.preview.mockImplementation(async (order) =>
    priceOrder(order, { side: "yes", bestBidCents: 61, bestAskCents: 62 }),
  );
  type("Size (contracts)", "10");
  await wait(250);
  host.preview.mockReturnValue(new Promise(() => {}));
  show({ conditionId: "cpi", market: { ...fed, conditionId: "cpi", bid: 3, ask: 4 } });
  expect(field("Price (probability ¢)").value).toBe("4");
});

it("prices a typed limit again when the market moves, one request at a time", async () => {
  type("Price (probability ¢)", "70");
  type("Size (contracts)", "10");
  await wait(250);
  host.preview.mockClear();
  let answer = () => {};
  host.preview.mockImplementationOnce(async (order) => {
    await new Promise<void>((resolve) => (answer = resolve));
    return priceOrder(order, { fillableSize: 3 });
  });
  for (const ask of [63, 64, 65]) {
    show({ market: { ...fed, ask } });
    await wait(4000);
  }
  expect(host.preview).toHaveBeenCalledTimes(1);
  answer();
  await wait();
  await wait();
  expect(host.preview).toHaveBeenCalledTimes(2);
  await wait(20_000);
  expect(host.preview).toHaveBeenCalledTimes(2);
});

it("shows the cash that is free before there is a size", async () => {
  await wait();
  screen.getByText("$940.00");
  expect(host.preview).toHaveBeenLastCalledWith(expect.objectContaining({ priceCents: 62, paper: true }));
});

it("sends nothing while the market's newest price is missing", async () => {
  await reviewTen();
  show({ isOutdated: true });
  expect(screen.getByRole<HTMLButtonElement>("button", { name: "Confirm" }).disabled).toBe(true);
  screen.getByText(/^The newest price of this market is missing/);
});

describe("a review that is asked for before the order has its price", () => {
  const lastLook = () => screen.queryByRole("region", { name: "Last look" })?.textContent;
  const enter = (size: string) => {
    act(() => field("Size (contracts)").focus());
    type("Size (contracts)", size);
    fireEvent.submit(field("Size (contracts)"));
  };
  beforeEach(async () => {
    type("Size (contracts)", "21");
    await wait(250);
    host.preview.mockImplementation(async (order) => {
      await new Promise((resolve) => setTimeout(resolve, 3000));
      return priceOrder(order);
    });
    enter("22");
    await wait(2900);
    expect(lastLook()).toBeUndefined();
    expect(screen.getByRole("button", { name: "Getting the price…" }).getAttribute("aria-busy")).toBe("true");
  });

  it("opens with that price, also after a double click whose second half hits Cancel", async () => {
    fireEvent.click(screen.getByRole("button", { name: "Cancel" }), { detail: 2 });
    await wait(100);
    expect(lastLook()).toContain("Buying 22 YES at 62¢ for $13.64.");
    expect(screen.queryByText(/^The price moved/)).toBeNull();
  });

  it("takes along a price that the ticket filled in, and that has gone meanwhile", async () => {
    host.preview.mockImplementation(async (order) =>
      priceOrder(order, { side: "yes", bestAskCents: 64, crossesNow: order.priceCents >= 64 }),
    );
    enter("23");
    await wait();
    await wait();
    expect(lastLook()).toContain("Buying 23 YES at 64¢ for $14.72.");
  });

  it.each<[string, () => void]>([
    ["withdrawn", () => press("Cancel")],
    ["escaped from", () => void fireEvent.keyDown(field("Size (contracts)"), { key: "Escape" })],
    ["left", () => act(() => field("Price (probability ¢)").focus())],
    ["changed", () => type("Size (contracts)", "23")],
    ["for another market", () => show({ conditionId: "btc", market: { ...fed, conditionId: "btc" } })],
    ["for the other side", () => show({ side: "no" })],
    ["for other money", () => show({}, "live")],
  ])("doesn't open once it is %s", async (_, moveOn) => {
    moveOn();
    await wait(10_000);
    expect(lastLook()).toBeUndefined();
    screen.getByRole("button", { name: /^Review/ });
  });
});

it("marks figures that are not those of the order in the form, until it could be priced", async () => {
  const isOutdated = () => screen.getByText("Max loss").closest("dl")?.getAttribute("aria-busy");
  type("Size (contracts)", "10");
  await wait(250);
  expect(isOutdated()).toBe("false");
  host.preview.mockRejectedValueOnce(new Error("Busy"));
  type("Size (contracts)", "1000");
  expect(isOutdated()).toBe("true");
  await wait(250);
  screen.getByText(/^This order could not be priced. The figures above are older/);
  expect(isOutdated()).toBe("true");
  await wait(5000);
  expect(screen.queryByText(/could not be priced/)).toBeNull();
  expect(isOutdated()).toBe("false");
});

it("says that the outcome is unknown when no answer comes, and wants a new review", async () => {
  host.paperPlace.mockRejectedValue(new Error("RPC terminalPaperPlace timed out after 30000ms"));
  await reviewTen();
  press("Confirm");
  await wait();
  screen.getAllByText(/outcome is unknown: look at Track before trying again/);
  expect(screen.queryByRole("button", { name: "Confirm" })).toBeNull();
  expect(field("Size (contracts)").value).toBe("10");
  expect(onOrderResult).toHaveBeenCalledTimes(1);
});

it.each<[string, Partial<OrderTicketProps>, ("paper" | "live")?]>([
  ["another market", { conditionId: "btc", market: { ...fed, conditionId: "btc" } }],
  ["real money", {}, "live"],
  ["the other side", { side: "no" }],
  ["a price picked from the book", { pickedPrice: { cents: 62, at: 1 } }],
])("withdraws the review for %s", async (_, props, accountMode) => {
  await reviewTen();
  show(props, accountMode);
  expect(screen.queryByRole("button", { name: "Confirm" })).toBeNull();
  expect(field("Size (contracts)").value).toBe("10");
});

it("takes a picked price over, and fills an emptied field only once it is left", () => {
  type("Price (probability ¢)", "40");
  show({ pickedPrice: { cents: 42.5, at: 1 } });
  expect(field("Price (probability ¢)").value).toBe("42.5");
  expect(onPriceChange).toHaveBeenLastCalledWith(42.5);

  const price = field("Price (probability ¢)");
  act(() => price.focus());
  type("Price (probability ¢)", "");
  expect(price.value).toBe("");
  expect(onPriceChange).toHaveBeenLastCalledWith(null);
  act(() => price.blur());
  expect(price.value).toBe("62");

  // Typed, it is the user's own, even when it was the suggested one.
  type("Price (probability ¢)", "6");
  type("Price (probability ¢)", "62");
  show({ market: { ...fed, ask: 65 } });
  expect(price.value).toBe("62");
});

it("arms no trigger that was typed for the other side", () => {
  press(/Standing instruction/);
  const trigger = "Trigger (probability points)";
  type(trigger, "40");
  type("Contracts to close", "10");
  const arm = screen.getByRole<HTMLButtonElement>("button", { name: "Arm" });
  expect(arm.disabled).toBe(false);
  show({ side: "no" });
  expect(field(trigger).value).toBe("");
  expect(arm.disabled).toBe(true);
  show({ side: "yes" });
  expect(field(trigger).value).toBe("40");
});

it("keeps a stop that is being typed while the market can't be read, out of reach", () => {
  press(/Standing instruction/);
  type("Trigger (probability points)", "40");
  show({ market: null });
  expect(screen.queryByRole("button", { name: "Arm" })).toBeNull();
  show({});
  expect(field("Trigger (probability points)").value).toBe("40");
});

it.each([
  ["Stop loss", "61", false],
  ["Stop loss", "62", true],
  ["Take profit", "61.5", true],
  ["Alert above", "70", false],
  ["Alert below", "70", true],
])("warns before it arms what acts at once: %s at %s¢", (kind, trigger, isDue) => {
  press(/Standing instruction/);
  press(kind);
  expect(screen.queryByText(/already/)).toBeNull();
  type("Trigger (probability points)", trigger);
  expect(screen.queryByText(/^The price is already 61.5¢/) !== null).toBe(isDue);
});
