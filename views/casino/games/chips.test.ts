import { afterEach, describe, expect, test, vi } from "vitest";
import { BarCounter } from "./BarCounter";
import { CashierDesk } from "./CashierDesk";
import { loadCasinoSave, parseCasinoSave, persistCasinoSave } from "./casinoSave";
import { makeSportsbookTicket, type SportsbookTicket } from "./sportsbook/tickets";
import { chipBreakdown, stepBet } from "./stakes";
import { defaultCasinoSave, fakeCasino, makeRow, press, wait } from "./testing/fakeCasino";

describe("the save", () => {
  // The id doubles as the time of the ticket, so tickets with different ids can be told apart. The
  // cast drops the null that comes back when a side has no offer.
  const ticket = (id: number) => makeSportsbookTicket(makeRow(`m${id}`), "no", 25, id) as SportsbookTicket;
  const sound = ticket(1);

  afterEach(() => vi.unstubAllGlobals());

  test.each<[string, unknown, object]>([
    ["a list", [7], {}],
    ["a fraction", { chips: 12.9, refills: -1 }, { chips: 12 }],
    ["text for a number", { chips: "100", refills: 2 }, { refills: 2 }],
    [
      "bad statistics",
      { chips: 0, stats: { rounds: 3, won: null } },
      { chips: 0, stats: { ...defaultCasinoSave().stats, rounds: 3 } },
    ],
    ["bad stacks", { agents: { a: 40, b: -1, ["c".repeat(120)]: 5 } }, { agents: { a: 40, b: 1000 } }],
    [
      "bad tickets",
      { tickets: [null, { ...sound, side: "draw" }, { ...sound, status: "paid" }, sound] },
      { tickets: [sound] },
    ],
    [
      "tickets that would pay without end",
      { tickets: [0, -4].map((priceCents) => ({ ...sound, priceCents })) },
      {},
    ],
  ])("repairs %s, and keeps the rest", (_, stored, kept) => {
    // Each case names only what survives; whatever it leaves out must equal the default.
    expect(parseCasinoSave(JSON.stringify(stored))).toEqual({ ...defaultCasinoSave(), ...kept });
  });

  test("starts with 1,000 chips when it can't be read", () => {
    expect(parseCasinoSave("{cut of").chips).toBe(1000);
  });

  test("stores the last 60 tickets, and leaves all of them in memory", () => {
    const storage = new Map<string, string>();
    // The methods are bound because a Map's get and set throw when called on another object.
    vi.stubGlobal("localStorage", { getItem: storage.get.bind(storage), setItem: storage.set.bind(storage) });
    const save = {
      ...defaultCasinoSave(),
      chips: 3,
      tickets: Array.from({ length: 65 }, (_, id) => ticket(id)),
    };
    persistCasinoSave(save);
    expect(JSON.parse(storage.get("tavrek.hub.casino.v1") ?? "").tickets).toHaveLength(60);
    // Ids 5 to 64 come back. Had persisting cut the list in memory to 60, this slice would hold 55
    // and the comparison would fail.
    expect(loadCasinoSave()).toEqual({ ...save, tickets: save.tickets.slice(5) });
  });
});

test.each([
  [25, 1, 1000, 50],
  [30, 1, 1000, 100],
  [1000, 1, 5000, 1000],
  [100, 1, 60, 60],
  [5, -1, 3, 5],
])("a bet of %i stepped by %i with %i chips is %i", (bet, step, chips, next) => {
  expect(stepBet(bet, step, chips)).toBe(next);
});

test("a pile is made of the largest chips, and of 18 at most", () => {
  expect(chipBreakdown(2037)).toEqual([1000, 1000, 25, 5, 5, 1, 1]);
  expect(chipBreakdown(19_005)).toEqual(Array(18).fill(1000));
});

test.each([
  [49, { chips: 1000, refills: 1 }, "Here you go: 1,000 chips"],
  [50, { chips: 50, refills: 0 }, "The cage tops up stacks under 50"],
])("the cashier leaves a stack of %i as %j", (chips, after, text) => {
  const casino = fakeCasino({ chips });
  const desk = new CashierDesk(casino, () => []);
  press(desk, "KeyR");
  // Only a refill is stored, so the expected refills are also the expected number of persist
  // calls.
  expect(casino.save).toMatchObject(after);
  expect([desk.msg?.text, casino.persist.mock.calls.length]).toEqual([text, after.refills]);
});

test("the bar charges a drink once and serves it when it is shaken", () => {
  const casino = fakeCasino({ chips: 44 });
  const bartender = { name: "Dot", mix: vi.fn(), serve: vi.fn() };
  const bar = new BarCounter(casino, bartender);
  bar.wheel(1);
  press(bar, "Enter");
  expect([bar.selected.id, bar.msg?.text]).toEqual(["velvet", "Short on chips: the cashier tops you up."]);
  // The second Enter could be afforded, since 44 - 20 leaves 24, so only the running shake keeps
  // it from charging again. Digit1 must not change the drink under way.
  press(bar, "Digit4 Enter Enter Digit1");
  wait(bar, 2.3);
  expect(bartender.serve).not.toHaveBeenCalled();
  wait(bar, 3);
  expect(bartender.serve.mock.calls).toMatchObject([[{ id: "cosmo" }]]);
  expect(bartender.mix).toHaveBeenCalledOnce();
  expect(casino.save).toMatchObject({ chips: 24, stats: { rounds: 0 } });
});
