/*
 * Tests that a daily loss stop, once tripped, holds until midnight UTC through later wins,
 * restarts and tighter settings, and checks the related limits for scripts, lifetime losses and
 * selling out. Four engines go through one scenario, each with an adapter that books a result into
 * the engine's records and reads from its status whether it is halted. A stop trips only when
 * something looks at the limit, so the tests let time pass or ask for the status between a loss
 * and what follows it.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import type { PositionSource } from "#model/engine/ledger";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { createBetStore } from "../automation/crypto/betStore";
import { draftBet, fillBet, sellBet } from "../automation/crypto/cryptoBet";
import { readWindow } from "../automation/crypto/cryptoSnapshot";
import { createPerpsAccount } from "../automation/perps/perpsAccount";
import { findPerpsMarket } from "../automation/perps/perpsMarkets";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { DAY_MS } from "../world/time";
import type { World } from "../world/world";
import { draftPosition } from "./draftPosition";
import { fillPosition, isUnsettled, sellContracts } from "./positionRecord";

interface Engine {
  /**
   * The setting's name, used as a computed key when the test builds its config.
   */
  limit: keyof AppConfig;
  /** Makes it win this much today, or lose it. */
  book(world: World, pnlUsd: number): void;
  isHalted(engine: TestWorld): Promise<boolean>;
}

/**
 * Buys 100 contracts at 99 cents, which cost $99, and sells them for 99 + pnlUsd, so that exactly
 * pnlUsd remains without a fee. The position is added directly, and the wallet's ledger doesn't
 * see the trade.
 */
function bookPosition(source: PositionSource) {
  return (world: World, pnlUsd: number): void => {
    const [market] = world.markets.listOpen();
    if (!market) return;
    const request = { source, market, side: "yes", contracts: 100, limitCents: 99 } as const;
    const position = fillPosition(draftPosition(request, world.nowIso()), 100, 99, 0);
    world.positions.add(sellContracts({ ...position, status: "filled" }, 100, 99 + pnlUsd, world.nowIso()));
  };
}

const engines: Record<string, Engine> = {
  main: {
    limit: "stopLossOnDay",
    book: bookPosition("whale"),
    // The main engine lists its conditions, so the stop has to be looked up by id; a missing entry
    // counts as not halted.
    isHalted: async ({ call }) =>
      (await call("tradingStatus", {})).main.some(({ id, state }) => id === "dailyStop" && state !== "ok"),
  },
  copy: {
    limit: "copyDailyLossLimit",
    book: bookPosition("copy"),
    isHalted: async ({ call }) => (await call("copyStatus", {})).lossLimitHit,
  },
  crypto: {
    limit: "crypto15mDailyLossLimit",
    // The same sum as in bookPosition, 100 contracts for $99, but as a bet in the crypto engine's
    // own store and sold at the present time, so that it counts for today.
    book(world, pnlUsd) {
      const plan = { side: "up", strategy: null, isSimulated: false, entryLimitCents: 99 } as const;
      const draft = draftBet(readWindow(world, "BTC"), { ...plan, targetContracts: 100 });
      const held = fillBet({ ...draft, id: 0 }, 100, 99, 0);
      const sale = { at: world.now(), size: 100, proceedsUsd: 99 + pnlUsd, reason: null };
      world.part(createBetStore).add([sellBet(held, sale)]);
    },
    isHalted: async ({ call }) => (await call("crypto15mStatus", {})).haltReason !== null,
  },
  perps: {
    limit: "perpsDailyLossLimit",
    book(world, pnlUsd) {
      const market = findPerpsMarket("BTC-USD");
      const order = { isTaker: false, notionalUsd: 1000 };
      const account = world.part(createPerpsAccount);
      if (!market) return;
      account.trade(market, { ...order, isBuy: true, price: 1000 });
      // $1000 at a price of 1000 buys one unit. The notional has to move with the price to sell
      // exactly that unit; otherwise a part of it would stay open.
      account.trade(market, { ...order, isBuy: false, price: 1000 + pnlUsd, notionalUsd: 1000 + pnlUsd });
    },
    isHalted: async ({ call }) => (await call("perpsStatus", {})).haltReason !== null,
  },
};

test.each(Object.entries(engines))(
  "%s: once the daily loss limit is reached, nothing that is won ends the stop before midnight UTC",
  async (_, { limit, book, isHalted }) => {
    // All worlds of one case share this folder, so that a later one finds what the first has
    // saved.
    const folder = mkdtempSync(join(tmpdir(), "practice-"));
    const config = { accountMode: "live", perpsEnabled: true, [limit]: -50 } as const;
    // Calling it again acts as a restart; startAt lets the clock go on where the earlier world
    // stood.
    const start = (startAt?: number) =>
      startTestWorld({ folder, startAt, config, pastDays: 0, rhythm: false });
    try {
      const first = start();
      book(first.world, -49);
      expect(await isHalted(first)).toBe(false);
      // 49 lost stays within the limit of 50; 5 more make 54.
      book(first.world, -5);
      // The stop has to trip during this second, while the loss stands. The 200 won afterwards
      // bring the day to +146, and only a remembered stop still halts the engine.
      first.advance(1000);
      book(first.world, 200);
      expect(await isHalted(first)).toBe(true);
      // Brings the saved state to the folder before the next world reads it.
      first.world.saved.flush();

      const next = start(first.world.now());
      // Neither an unchanged config nor a tighter limit lets the engine go on.
      for (const change of [{}, { [limit]: -40 }]) {
        next.world.applyConfig({ ...next.world.config, ...change });
        expect(await isHalted(next)).toBe(true);
      }
      // 60 allows more than the 40 that the stop has taken over from the last change, so it is
      // lifted. With the day at +146 it doesn't trip again.
      next.world.applyConfig({ ...next.world.config, [limit]: -60 });
      expect(await isHalted(next)).toBe(false);

      const another = start(first.world.now());
      // The time modulo a day is what has passed since midnight UTC, so this stops one second
      // short of the next midnight.
      another.advance(DAY_MS - (another.world.now() % DAY_MS) - 1000);
      expect(await isHalted(another)).toBe(true);
      another.advance(1000);
      expect(await isHalted(another)).toBe(false);
    } finally {
      rmSync(folder, { recursive: true });
    }
  },
);

test("scripts: their daily stop counts what all of them have lost together", async () => {
  const config = { accountMode: "live", scriptsLiveEnabled: true, scriptDailyLossUsd: 25 } as const;
  const { world, call } = startTestWorld({ config, pastDays: 0 });
  const { id } = (await call("scriptSave", { code: scriptTemplate })).script;
  await call("scriptSetDryRun", { id, dryRun: false });
  await call("scriptSetEnabled", { id, enabled: true });
  const readState = async () => (await call("scriptsList", {})).scripts[0]?.status?.state;
  bookPosition("script:One")(world, -18);
  expect(await readState()).toBe("starting");
  // Each script loses 18, less than the 25 allowed; together they have lost 36.
  bookPosition("script:Two")(world, -18);
  expect(await readState()).toBe("blocked");
});

test("main: what others have won doesn't hide from its lifetime limit what it lost itself", async () => {
  const config = { accountMode: "live", lifetimeLossLimitUsd: 40 } as const;
  const { world, call } = startTestWorld({ config, pastDays: 0, rhythm: false });
  bookPosition("whale")(world, -50);
  // The booked loss bypasses the ledger, so the wallet shows 0 as if other wins had made up for
  // it. The block below can then come only from the engine's own record.
  expect(world.ledger.account("wallet").lifetimePnlUsd()).toBe(0);
  const { main } = await call("tradingStatus", {});
  expect(main.find(({ id }) => id === "lifetimeStop")).toMatchObject({ state: "blocked" });
});

type Step = Partial<AppConfig> | "lose 20";

// The limit is 10 at the start. In the third case 20 lost stay within 50 until the limit drops to
// 15. In the fourth, raising it to 30 lifts the first stop, and the second loss makes 40, which
// trips it with the switch on.
test.each<[what: string, isSold: boolean, steps: Step[]]>([
  ["trips while the switch is on", true, [{ flattenOnDailyStop: true }, "lose 20"]],
  ["had tripped before the switch was set", false, ["lose 20", { flattenOnDailyStop: true }]],
  [
    "is tightened to what is lost already",
    true,
    [{ flattenOnDailyStop: true, stopLossOnDay: -50 }, "lose 20", { stopLossOnDay: -15 }],
  ],
  [
    "trips anew after it had tripped before the switch was set",
    true,
    ["lose 20", { flattenOnDailyStop: true }, { stopLossOnDay: -30 }, "lose 20"],
  ],
])("main: with “Sell out on daily loss”, a limit that %s: sold is %s", (_, isSold, steps) => {
  const config = { accountMode: "live", stopLossOnDay: -10, enableTrading: true } as const;
  const { world, advance } = startTestWorld({
    config: { ...config, tradeWhales: false, tradeMomentum: false },
    pastDays: 0,
  });
  // The second open market, because bookPosition uses the first: the position to be sold stays
  // apart from the booked losses.
  const [, market] = world.markets.listOpen();
  if (!market) throw new Error("no market is open");
  world.positions.open({ source: "whale", market, side: "yes", contracts: 10, limitCents: 99 });
  // An order leaves some seconds after it was decided, so time has to pass before there is
  // something to sell.
  advance(6000);
  for (const step of steps) {
    if (step === "lose 20") bookPosition("whale")(world, -20);
    else world.applyConfig({ ...world.config, ...step });
    // Lets the engine act on each step before the next one changes the situation.
    advance(10_000);
  }
  // The booked losses are sold in full, so an unsettled position here is the one opened above.
  expect(world.positions.listCurrent("whale").some(isUnsettled)).toBe(!isSold);
});
