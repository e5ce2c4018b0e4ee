/*
 * Checks when standing instructions fire, pause, end or are refused. The tests start from the same
 * two holdings, add instructions through the `terminalStanding` call, and move the world's clock
 * by hand, so that firing depends on simulated time. Results are read in three places: the size
 * left in an account, the list of instructions and the `terminal:standing` events. Triggers such
 * as 99¢ for a stop make it due at once, while 1¢ or 2¢ keep it quiet, so a test can choose which
 * without steering the price.
 */
import { expect, test } from "vitest";
import type { OrderType, StandingKind } from "#model/engine/terminalOrders";
import { startTestWorld } from "../testing/startTestWorld";

/** Paper and wallet both hold 20 contracts of the coin market of the hour. */
async function startGuarding() {
  const practice = startTestWorld({ pastDays: 0, rhythm: false, config: { enableTrading: false } });
  const { world, call } = practice;
  const market = world.markets.cryptoWindow("BTC", "hourly");
  const { conditionId, title } = market;
  for (const account of ["paper", "wallet"] as const) {
    // Written straight into the ledger, so no order exists behind these holdings and none rests in
    // the book. Each account has paid $10.00 for its 20 contracts.
    const fill = { orderId: null, origin: "manual", conditionId, side: "no", action: "buy" } as const;
    world.ledger.account(account).record({ ...fill, size: 20, priceCents: 50, feeUsd: 0 });
  }
  const priceCents = world.markets.quote(market, "no").midCents;
  return {
    ...practice,
    conditionId,
    priceCents,
    // An account that has sold everything has no holding at all, which is read as 0 here.
    sizeIn: (account: "paper" | "wallet") =>
      world.ledger.account(account).holding(conditionId, "no")?.size ?? 0,
    // By default 12 of the 20 contracts are covered, so a sale that goes through leaves 8.
    add: (kind: StandingKind, triggerCents: number, size: number | null = 12) =>
      call("terminalStanding", {
        action: "add",
        item: { conditionId, title, side: "no", kind, triggerCents, size },
      }),
  };
}

// The distance is added to the price to get the trigger. At a price of 50¢, a stop loss at 60¢ is
// already due because the price lies below it, and a take profit at 40¢ because the price lies
// above it. Alerts fire by the same comparison but leave all 20 contracts in place.
test.each<[StandingKind, distance: number, fires: boolean, left: number]>([
  ["stopLoss", 10, true, 8],
  ["stopLoss", -10, false, 20],
  ["takeProfit", 10, false, 20],
  ["takeProfit", -10, true, 8],
  ["alertAbove", -10, true, 20],
  ["alertAbove", 10, false, 20],
  ["alertBelow", 10, true, 20],
  ["alertBelow", -10, false, 20],
])("%s with a trigger %i cents from the price of its side: fires %s", async (kind, distance, fires, left) => {
  const { add, priceCents, advance, events, call, sizeIn } = await startGuarding();
  await add(kind, priceCents + distance);
  advance(1000);
  expect(events("terminal:standing").length).toBe(fires ? 1 : 0);
  expect(sizeIn("paper")).toBe(left);
  const { instructions } = await call("terminalStanding", { action: "list" });
  expect(instructions).toMatchObject([{ armed: !fires, firedAt: fires ? expect.any(String) : null }]);
  // More time passes with the price condition possibly still met; the count must stay the same,
  // since a fired instruction is no longer armed.
  advance(5000);
  expect(events("terminal:standing").length).toBe(fires ? 1 : 0);
});

test("a stop that can't sell tells why and waits to be armed again", async () => {
  const { add, advance, events, call, world } = await startGuarding();
  await add("stopLoss", 99);
  // The contracts vanish after the stop was accepted, so the failure happens when it tries to sell
  // and not when it is added.
  world.ledger.account("paper").reset();
  advance(5000);
  expect(events("terminal:standing")).toMatchObject([{ blocked: true, triggerCents: 99 }]);
  const { instructions } = await call("terminalStanding", { action: "list" });
  // `firedAt` stays null because nothing was sold, and the reason is kept in the note.
  expect(instructions).toMatchObject([
    { armed: false, firedAt: null, note: expect.stringContaining("You hold none") },
  ]);
  const id = instructions[0]?.id ?? "";
  // Arming again goes through a check of the holdings too, so the stop stays off while the account
  // is empty. Cancelling needs no contracts.
  const armed = await call("terminalStanding", { action: "arm", id, armed: true });
  expect(armed).toMatchObject({ error: expect.stringContaining("You hold no NO") });
  expect(await call("terminalStanding", { action: "cancel", id })).toMatchObject({ instructions: [] });
});

test("a stop written in Paper never sells from the wallet: it pauses while the app is Live", async () => {
  const { add, advance, call, world, sizeIn } = await startGuarding();
  await add("stopLoss", 99);
  // The stop was added while the app was in Paper. Both accounts hold the same contracts, so a
  // stop that followed the current account would now sell from the wallet.
  world.applyConfig({ ...world.config, accountMode: "live" });
  advance(3000);
  expect([sizeIn("paper"), sizeIn("wallet")]).toEqual([20, 20]);
  const { instructions } = await call("terminalStanding", { action: "list" });
  expect(instructions).toMatchObject([{ armed: true, paper: true, note: expect.stringContaining("Paused") }]);
  // Nothing is armed again by hand: going back to Paper is enough for the paused stop to sell its
  // 12.
  world.applyConfig({ ...world.config, accountMode: "paper" });
  advance(1000);
  expect([sizeIn("paper"), sizeIn("wallet")]).toEqual([8, 20]);
});

test("a stop outlives a removed wallet: it pauses, and sells once a wallet is back", async () => {
  const { add, advance, call, events, world, sizeIn } = await startGuarding();
  // Has to come before the stop is added, which ties the stop to the wallet and not to the paper
  // account.
  world.applyConfig({ ...world.config, accountMode: "live" });
  await add("stopLoss", 99);
  await call("clearCredentials", {});
  advance(3000);
  // Without a wallet the stop is neither fired nor reported as blocked; it only carries a note and
  // stays armed.
  expect(events("terminal:standing")).toEqual([]);
  const { instructions } = await call("terminalStanding", { action: "list" });
  expect(instructions).toMatchObject([{ armed: true, note: expect.stringContaining("no wallet") }]);
  await call("setCredentials", { env: "mainnet", privateKey: "1".repeat(64) });
  advance(1000);
  expect(sizeIn("wallet")).toBe(8);
});

test("a stop that finds buyers for a part stays armed for the rest, and tells so once", async () => {
  const { add, advance, advanceUntil, events, call, world, conditionId, sizeIn } = await startGuarding();
  const paper = world.ledger.account("paper");
  paper.deposit(50_000);
  // Together with the 20 held this makes 100,000 contracts. They cost $49,990 at 50¢, which the
  // deposit covers. The size is meant to exceed what the book can take at once.
  const many = { conditionId, side: "no", action: "buy", size: 99_980, priceCents: 50, feeUsd: 0 } as const;
  paper.record({ ...many, orderId: null, origin: "manual" });
  await add("stopLoss", 99, 100_000);
  advance(3000);
  const read = async () => (await call("terminalStanding", { action: "list" })).instructions[0];
  expect(sizeIn("paper")).toBeLessThan(100_000);
  // The number sold is worked out from the holding, so the test doesn't depend on how deep the
  // book happens to be.
  const note = expect.stringContaining(`Sold ${100_000 - sizeIn("paper")} of 100000`);
  expect(await read()).toMatchObject({ armed: true, firedAt: null, note });
  // Several attempts fit into these 3 seconds, yet there is one event for the partial sale. The
  // second one comes when the last contracts are gone.
  expect(events("terminal:standing")).toMatchObject([{ blocked: false }]);

  await advanceUntil(() => sizeIn("paper") === 0);
  expect(await read()).toMatchObject({ armed: false, firedAt: expect.any(String), note: null });
  expect(events("terminal:standing")).toHaveLength(2);
});

test("a stop needs contracts, and waits for those that are still being bought", async () => {
  const { add, advance, events, world, conditionId } = await startGuarding();
  world.ledger.account("paper").reset();
  // Nothing is held and nothing is being bought, so the stop is refused. The same call succeeds
  // below, where the only difference is a buy order for 12.
  expect(await add("stopLoss", 99)).toMatchObject({ error: expect.stringContaining("You hold no NO") });
  const order = {
    conditionId,
    side: "no",
    action: "buy",
    priceCents: 1,
    size: 12,
    orderType: "GTC",
  } as const;
  // The buy at 1¢ is meant to rest unfilled, so the stop has contracts to wait for but none to
  // sell.
  world.exchange.place({ ...order, account: "paper", origin: "manual" });
  expect(await add("stopLoss", 99)).toMatchObject({
    instructions: [{ armed: true, note: expect.stringContaining("hold none") }],
  });
  advance(3000);
  // Waiting is no failure: although the trigger of 99¢ is met, no blocked event is sent.
  expect(events("terminal:standing")).toEqual([]);
});

test("a stop also sells what a large resting order buys while the price falls past both", async () => {
  const { advance, advanceUntil, call, world, conditionId } = await startGuarding();
  const paper = world.ledger.account("paper");
  paper.deposit(50_000);
  const wanted = { conditionId, side: "yes" } as const;
  const { priceCents = 0, size: bidSize = 0 } = world.exchange.book(conditionId, "yes")?.bids[0] ?? {};
  // Three times the size of the best bid, so that the purchase can come in parts while the price
  // falls. The trigger lies 1¢ below the purchase price, and the stop can be due before the last
  // part has been bought.
  const size = 3 * bidSize;
  const order = { ...wanted, action: "buy", priceCents, size, orderType: "GTC" } as const;
  world.exchange.place({ ...order, account: "paper", origin: "manual" });
  const item = { ...wanted, title: null, kind: "stopLoss", triggerCents: priceCents - 1, size } as const;
  await call("terminalStanding", { action: "add", item });
  await advanceUntil(() => world.exchange.working("paper").length === 0);
  // Leaves the stop time to sell what the final fill brought in. It may count as fired only when
  // no holding is left.
  advance(1000);
  expect(paper.holding(conditionId, "yes")).toBeNull();
  const { instructions } = await call("terminalStanding", { action: "list" });
  expect(instructions).toMatchObject([{ armed: false, firedAt: expect.any(String) }]);
});

test("what a resting order offers is no stop's to sell: it says so, stays armed and sells once it can", async () => {
  const { add, advance, events, call, world, conditionId, sizeIn } = await startGuarding();
  const offer = (size: number) => {
    const order = {
      conditionId,
      side: "no",
      action: "sell",
      priceCents: 99,
      size,
      orderType: "GTC",
    } as const;
    return world.exchange.place({ ...order, account: "paper", origin: "manual" }).id;
  };
  const note = async () => (await call("terminalStanding", { action: "list" })).instructions[0]?.note;
  // All 20 contracts are offered at 99¢, so the stop is accepted and stays armed but has nothing
  // free to sell.
  const whole = offer(20);
  expect(await add("stopLoss", 99, 20)).toMatchObject({ instructions: [{ armed: true }] });
  expect(await note()).toMatch(/^Paused: a resting order/);
  advance(3000);
  expect(events("terminal:standing")).toMatchObject([{ blocked: true }]);
  expect(await note()).toMatch(/^Paused: a resting order/);
  expect(sizeIn("paper")).toBe(20);

  world.exchange.cancel(whole);
  // Offering 8 again leaves 12 free. The stop sells those 12 of its 20, and the 8 that remain
  // belong to the resting order.
  const rest = offer(8);
  expect(await note()).toContain("Only 12 of these");
  advance(3000);
  expect(sizeIn("paper")).toBe(8);
  expect(events("terminal:standing")).toMatchObject([
    {},
    { result: expect.stringContaining("sold 12 of 20") },
  ]);
  expect(await note()).toMatch(/^Paused: a resting order/);

  world.exchange.cancel(rest);
  advance(3000);
  expect(sizeIn("paper")).toBe(0);
  // One event for the blocked attempt, one for the 12 sold and one for the last 8. The pauses
  // between them add none.
  expect(events("terminal:standing")).toHaveLength(3);
  expect(await call("terminalStanding", { action: "list" })).toMatchObject({
    instructions: [{ armed: false }],
  });
});

// GTC at the middle price may have to wait for a buyer, while FAK with a limit of 1¢ takes the
// bids that are there. The stop must end the same way by either path.
test.each<[OrderType, limitCents: (midCents: number) => number]>([
  ["GTC", (midCents) => midCents],
  ["FAK", () => 1],
])("a %s order that has sold a stop's contracts ends it, without an alarm", async (orderType, limitCents) => {
  const { add, advanceUntil, events, call, world, conditionId, priceCents, sizeIn } = await startGuarding();
  // At 1¢ the stop is kept from being due, so the contracts leave through the order and not
  // through the stop.
  await add("stopLoss", 1, 20);
  const order = { conditionId, side: "no", action: "sell", size: 20, orderType } as const;
  const origin = { account: "paper", origin: "manual" } as const;
  world.exchange.place({ ...order, ...origin, priceCents: limitCents(priceCents) });
  await advanceUntil(() => sizeIn("paper") === 0);
  const note = expect.stringContaining("have been sold");
  expect(await call("terminalStanding", { action: "list" })).toMatchObject({
    instructions: [{ armed: false, firedAt: null, note }],
  });
  expect(events("terminal:standing")).toEqual([]);
});

// What counts is whether the pending purchase could fill before the stop is due. At 31¢ the
// falling price reaches the purchase first, so the stop still has something to guard; at 29¢ it
// passes the stop first.
test.each([
  ["ends with its contracts where the user buys again below it", 29, false],
  ["waits for what a resting order still buys above it", 31, true],
])("a stop at 30¢ %s", async (_, priceCents, isArmed) => {
  const { add, call, world, conditionId } = await startGuarding();
  await add("stopLoss", 30, 20);
  const order = { conditionId, side: "no", account: "paper", origin: "manual", size: 20 } as const;
  // The purchase has to be in place before the sale empties the account, or the stop would find
  // neither contracts nor anything still being bought.
  world.exchange.place({ ...order, action: "buy", priceCents, orderType: "GTC" });
  world.exchange.place({ ...order, action: "sell", priceCents: 1, orderType: "FAK" });
  const { instructions } = await call("terminalStanding", { action: "list" });
  expect(instructions).toMatchObject([{ armed: isArmed }]);
});

test("of two stops for the same contracts one sells them, and the other ends without an alarm", async () => {
  const { add, advance, events, call } = await startGuarding();
  // Both stops cover all 20 contracts and both are due in the same second, so whichever comes
  // second finds nothing left.
  await add("stopLoss", 99, 20);
  await add("stopLoss", 98, 20);
  advance(1000);
  expect(events("terminal:standing")).toMatchObject([{ blocked: false }]);
  const note = expect.stringContaining("have been sold");
  // The matcher compares by position: the stop that ended without selling is expected first in the
  // list, the one that sold second.
  expect(await call("terminalStanding", { action: "list" })).toMatchObject({
    instructions: [
      { armed: false, firedAt: null, note },
      { firedAt: expect.any(String), note: null },
    ],
  });
});

test("an order that would take a stop's contracts warns of it", async () => {
  const { add, call, conditionId } = await startGuarding();
  await add("stopLoss", 2, 12);
  const order = {
    conditionId,
    side: "no",
    action: "sell",
    priceCents: 99,
    confirmUsd: 0,
    paper: true,
  } as const;
  const preview = async (size: number) =>
    (await call("terminalPreview", { order: { ...order, size, orderType: "GTC" } })).warnings;
  // Of the 20 contracts 12 belong to the stop, so an offer of 8 takes nothing from it. An offer of
  // 9 leaves 11, one too few.
  expect(await preview(8)).toEqual([]);
  expect(await preview(9)).toEqual([expect.stringContaining("stop loss at 2¢")]);
});

test.each<[string, offeredSize: number, triggerCents: number, warnings: RegExp[]]>([
  ["of a stop that lacks contracts and is due", 20, 99, [/stop loss at 99¢.* at once/]],
  ["of a stop that lacks contracts", 20, 1, [/stop loss at 1¢.* once its price/]],
  ["of no stop that has its contracts", 0, 1, []],
])("a purchase warns %s", async (_, size, triggerCents, warnings) => {
  const { add, call, conditionId, priceCents, world } = await startGuarding();
  const order = { conditionId, side: "no", orderType: "GTC" } as const;
  const offer = { ...order, action: "sell", priceCents: 99, size } as const;
  // Offering all 20 at 99¢ ties them up and leaves the stop without contracts. In the third case
  // nothing is offered, so the stop has its 20 and the purchase has nothing to warn of.
  if (size > 0) world.exchange.place({ ...offer, account: "paper", origin: "manual" });
  await add("stopLoss", triggerCents, 20);
  const purchase = { ...order, action: "buy", priceCents, size: 5, confirmUsd: 0, paper: true } as const;
  const preview = await call("terminalPreview", { order: purchase });
  // Other warnings about the same purchase are possible and are left out of the comparison.
  const told = preview.warnings?.filter((text) => text.includes("waits for contracts"));
  expect(told).toEqual(warnings.map((text) => expect.stringMatching(text)));
});

// The account holds 20 contracts in each case, so none of these refusals comes from an empty
// holding. The empty list shows that a refused instruction isn't stored.
test.each([
  ["a trigger outside 1 to 99", 100, 12],
  ["nothing to close", 40, null],
  ["fewer contracts than can be sold", 40, 3],
])("refuses %s", async (_, triggerCents, size) => {
  const { add } = await startGuarding();
  expect(await add("stopLoss", triggerCents, size)).toMatchObject({
    instructions: [],
    error: expect.any(String),
  });
});
