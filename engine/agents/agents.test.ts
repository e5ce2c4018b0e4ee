/*
 * Runs agents and their orders in test worlds and checks them through engine calls, events and the
 * ledger. One group of tests lets the simulated clients work while time is advanced, and compares
 * what they did with what the server, the scoreboard and the accounts report. The other starts a
 * quiet world and places orders by hand through the router, after adding the forecast that makes a
 * buy worthwhile. Live orders may lose their answer by chance, so many checks ask for "not
 * blocked" where "filled" would fail now and then.
 */
import { describe, expect, test, vi } from "vitest";
import { type AgentRecord, defaultAgent } from "#model/agents/agentRecord";
import { clientKind } from "#model/agents/seats/clientSeat";
import type { AppConfig } from "#model/config/appConfig";
import type { Market } from "../markets/market";
import { startTestWorld, type TestWorld } from "../testing/startTestWorld";
import { MINUTE_MS } from "../world/time";
import { practiceClients } from "./agentClients";
import { createAgentOrderRouter } from "./agentOrderRouter";
import { createForecastStore } from "./forecastStore";

/**
 * A second agent beside the default one; its id also names its paper account, "agent:scout".
 */
const scout: AgentRecord = { ...defaultAgent("live"), id: "scout", name: "Scout" };
/**
 * Sends live orders at once. Tests of the approval switch mcpLiveApproval back on.
 */
const live: Partial<AppConfig> = {
  accountMode: "live",
  mcpTradeMode: "live",
  mcpLiveApproval: false,
  mcpAgents: [defaultAgent(), scout],
};

/**
 * Without past days and rhythm the wallet starts with no fills, and the orders in it are those
 * that the test places.
 */
function startQuietWorld(config: Partial<AppConfig> = live, startAt?: number): TestWorld {
  return startTestWorld({ pastDays: 0, rhythm: false, config, startAt });
}

/** Markets that stay open and near the middle for a while. */
function listCalmMarkets({ world }: TestWorld): Market[] {
  // A mid below 60¢ leaves an edge of about 30¢ to the forecast of 90¢ that buy adds. More than a
  // day to the close outlasts the minutes that these tests advance.
  return world.markets.listOpen().filter((market) => {
    const { midCents } = world.markets.quote(market, "yes");
    return midCents > 30 && midCents < 60 && market.closesAt - world.now() > 24 * 60 * MINUTE_MS;
  });
}

/** Scout buys YES at the ask, convinced that it is worth 90¢. */
function buy({ world }: TestWorld, market: Market | undefined, size = 10) {
  // Takes undefined so that tests can pass an array element directly, and fails with a clear
  // message if too few markets were calm.
  if (!market) throw new Error("There should be a calm market");
  const who = { ...practiceClients[0], agent: scout, transport: "mcp" };
  // The forecast has to come before the order, because the router looks up the agent's latest one
  // when it checks.
  world.part(createForecastStore).add([{ who, market, fairCents: 90, at: world.now() }]);
  // A limit at the ask lets a fill-and-kill order trade at once.
  const { askCents: priceCents } = world.markets.quote(market, "yes");
  return world
    .part(createAgentOrderRouter)
    .place(who, { market, action: "buy", side: "yes", size, priceCents });
}

describe("the agent server", () => {
  test("without it no agent does anything; with it they work at a steady rhythm", async () => {
    const engine = startTestWorld({ pastDays: 0 });
    // The settings don't mention mcpEnabled here, so this also checks that agents are off by
    // default.
    engine.advance(10 * MINUTE_MS);
    expect(engine.events("mcp:toolCall")).toEqual([]);
    expect(await engine.call("mcpStatus", {})).toMatchObject({
      running: false,
      hasToken: false,
      sessions: [],
    });

    engine.world.applyConfig({ ...engine.world.config, mcpEnabled: true });
    engine.advance(60 * MINUTE_MS);
    const calls = engine.events("mcp:toolCall");
    // Between 350 and 720 calls an hour means one about every 5 to 10 seconds.
    expect(calls.length).toBeGreaterThan(350);
    expect(calls.length).toBeLessThan(720);
    expect(new Set(calls.map(({ client }) => client)).size).toBe(2);
    // An hour has to be long enough for refusals and errors to turn up among the successes.
    expect(new Set(calls.map(({ outcome }) => outcome))).toEqual(new Set(["ok", "refused", "error"]));
    const { sessions } = await engine.call("mcpStatus", {});
    // The server raises one counter per call, so the three together must match the number of
    // "call" events. This holds as long as no session ended during the hour.
    const counted = sessions.reduce((sum, { reads, writes, refused }) => sum + reads + writes + refused, 0);
    expect(counted).toBe(calls.filter(({ kind }) => kind === "call").length);

    // Switching off stops the clients and ends their sessions: ten more minutes must not add a
    // single event.
    engine.world.applyConfig({ ...engine.world.config, mcpEnabled: false });
    engine.advance(10 * MINUTE_MS);
    expect(engine.events("mcp:toolCall")).toHaveLength(calls.length);
    expect((await engine.call("mcpStatus", {})).sessions).toEqual([]);
  });

  test("it never claims to listen, and none of its clients passes for a real one", async () => {
    // The third agent differs from Scout in its id only, which must be enough to give it a client
    // of its own.
    const mcpAgents = [defaultAgent(), scout, { ...scout, id: "third" }];
    const engine = startTestWorld({ pastDays: 0, config: { mcpEnabled: true, mcpAgents } });
    engine.advance(MINUTE_MS);
    expect(await engine.call("mcpStatus", {})).toMatchObject({
      enabled: true,
      running: false,
      lastError: expect.stringContaining("opens no port"),
    });
    const { clients } = await engine.call("mcpSeen", {});
    // "other" means that clientKind did not take the client's name for one that it knows.
    expect(clients.map(({ client }) => clientKind(client))).toEqual(["other", "other", "other"]);
  });

  test("a token is made up, changes when it is rotated and goes with its agent", async () => {
    const engine = startQuietWorld({ ...live, mcpEnabled: true });
    const { text } = await engine.call("mcpHttpSnippet", { agentId: "scout" });
    expect(text).toContain("practice-");
    await engine.call("mcpRotateToken", { agentId: "scout" });
    // Rotating raises the count behind the token from 0 to 1, which gives another text.
    expect((await engine.call("mcpHttpSnippet", { agentId: "scout" })).text).not.toBe(text);
    // Leaving Scout out of the settings deletes it, and its token with it.
    engine.world.applyConfig({ ...engine.world.config, mcpAgents: [defaultAgent()] });
    await expect(engine.call("mcpHttpSnippet", { agentId: "scout" })).rejects.toThrow("no token");
  });
});

// Four seeds with two ways to start make eight runs, so a single lucky world can't pass the test.
describe.each([1, 2, 3, 4])("a first-time user sees work within seconds (seed %i)", (seed) => {
  // Narrow rules on purpose: even an agent limited to NO in sports, with an edge of 8¢, must find
  // something to do quickly.
  const picky = {
    ...scout.rules,
    categoriesAllow: ["sports" as const],
    sides: "no" as const,
    minEdgeCents: 8,
  };
  // Doesn't set mcpEnabled, so Autopilot has to get the agent working by itself.
  const autopilot = {
    autopilotEnabled: true,
    autopilotAgentId: "scout",
    aiProvider: "ollama",
    aiModel: "",
  } as const;

  test.each<[how: string, config: Partial<AppConfig>]>([
    ["agents allowed", { mcpEnabled: true }],
    ["Autopilot", autopilot],
  ])("%s", (_, config) => {
    const { world, advance, events } = startTestWorld({ seed, pastDays: 2 });
    // Needs the world's clock for createdAt, which is why the agent joins through applyConfig
    // after the start.
    const mcpAgents = [defaultAgent(), { ...scout, rules: picky, createdAt: world.nowIso() }];
    const listOrders = () => events("mcp:order").filter(({ agentName }) => agentName === "Scout");
    world.applyConfig({ ...world.config, ...config, mcpAgents });
    // Thirteen seconds is the whole time allowed for a forecast and a filled paper order.
    advance(13_000);
    // A call with a fairCents value is one that stated a forecast.
    expect(events("mcp:toolCall").some((call) => call.agentId === "scout" && call.fairCents !== null)).toBe(
      true,
    );
    // The first order must already be a fill, so a blocked one before it would fail the test.
    expect(listOrders()[0]).toMatchObject({
      mode: "paper",
      status: "filled",
      side: "no",
      message: expect.stringMatching(/^Scout: Bought \d+ NO at \S+ in ".+" with practice money\.$/),
    });

    // Going live must lead to an order that waits. The settings here leave mcpLiveApproval alone,
    // so this relies on approval being on by default.
    advance(MINUTE_MS);
    world.applyConfig({ ...world.config, accountMode: "live", mcpTradeMode: "live" });
    advance(13_000);
    expect(listOrders().some(({ status }) => status === "pending")).toBe(true);
  });
});

test("several agents call something all the time, and often the same market", () => {
  const mcpAgents = [defaultAgent(), scout, { ...scout, id: "third" }];
  const engine = startTestWorld({ pastDays: 0, config: { mcpEnabled: true, mcpAgents } });
  engine.advance(30 * MINUTE_MS);
  const forecasts = engine.world.part(createForecastStore).list();
  const times = forecasts.map(({ createdAt }) => Date.parse(createdAt));
  // Dropping the first time makes index point at the one before: times of 0, 8 and 20 give pauses
  // of 8 and 12. The pauses are those between forecasts of all agents together.
  const pauses = times.slice(1).map((time, index) => time - (times[index] ?? 0));
  expect(Math.max(...pauses)).toBeLessThan(30_000);
  const markets = [...new Set(forecasts.map(({ conditionId }) => conditionId))];
  // Counts different agents, so one that forecasts the same market twice counts once.
  const countCallers = (id: string) =>
    new Set(forecasts.flatMap(({ conditionId, agentId }) => (conditionId === id ? agentId : []))).size;
  // More than a quarter of the markets must have drawn several agents: of 40 markets at least 11.
  expect(markets.filter((id) => countCallers(id) > 1).length).toBeGreaterThan(markets.length / 4);
});

test("forecasts carry the price of their moment and are scored by what happened", async () => {
  const engine = startTestWorld({ config: { mcpEnabled: true, mcpAgents: [defaultAgent(), scout] } });
  engine.advance(60 * MINUTE_MS);
  const { recent, byAgent, pending } = await engine.call("aiScoreboard", { recent: 200 });
  const { markets } = engine.world;
  // Works out each score again from the market itself instead of trusting the scoreboard.
  for (const { conditionId, createdAt, marketMidCents, outcome } of recent) {
    const market = markets.find(conditionId) ?? expect.fail("a market that was forecast");
    const winner = markets.outcome(market);
    // Asking for the quote of a past moment must give exactly the price that was stored then.
    expect(markets.quote(market, "yes", Date.parse(createdAt)).midCents).toBe(marketMidCents);
    // 1 for YES and 0 for NO. While there is no winner, the expected value is whatever
    // markets.outcome returned.
    expect(outcome).toBe(winner && (winner === "yes" ? 1 : 0));
  }
  expect(pending).toBeGreaterThan(0);
  expect(byAgent.map(({ agentId }) => agentId).sort()).toEqual(["default", "scout"]);
  // The minimum makes the bound hold for both agents, so a busy one can't make up for an idle one.
  expect(Math.min(...byAgent.map(({ nPaired }) => nPaired))).toBeGreaterThan(90);
});

test("on paper an agent's money follows from its orders, and only its own account moves", async () => {
  const engine = startTestWorld({ config: { mcpEnabled: true, mcpAgents: [defaultAgent(), scout] } });
  const { ledger } = engine.world;
  // The user's own paper account, which must end up with the same deposits.
  const before = ledger.account("paper").totals().depositedUsd;
  engine.advance(90 * MINUTE_MS);
  const { orders } = await engine.call("mcpActivity", { limit: 500 });
  for (const id of ["default", "scout"]) {
    // An entry without an agentId counts for the default agent.
    const own = orders.filter(
      ({ agentId = "default", ok, mode }) => agentId === id && ok && mode === "paper",
    );
    const fills = ledger.account(`agent:${id}`).fills();
    const spentUsd = fills
      .filter(({ action }) => action === "buy")
      .reduce((sum, { amountUsd, feeUsd }) => sum + amountUsd + feeUsd, 0);
    // Paper orders never time out, so each successful one must match exactly one fill.
    expect(own).toHaveLength(fills.length);
    // Sales commit 0, so the sum equals what the buys cost with their fees.
    expect(own.reduce((sum, { committedUsd }) => sum + committedUsd, 0)).toBeCloseTo(spentUsd, 2);

    const { portfolio } = await engine.call("mcpPaper", { agentId: id, reset: false, limit: 50 });
    const { cashUsd, positionsUsd } = ledger.account(`agent:${id}`).totals();
    const pnlUsd = (portfolio?.realizedPnlUsd ?? 0) + (portfolio?.totalUnrealizedPnlUsd ?? 0);
    // Each agent starts with $1000 of paper money. With a gain of $12, cash and positions must
    // come to $1012.
    expect(1000 + pnlUsd).toBeCloseTo(cashUsd + positionsUsd, 2);
  }
  expect(ledger.account("paper").totals().depositedUsd).toBe(before);
  // The past that the world starts with is left out by its end time; after it no agent may have
  // touched the wallet.
  expect(
    ledger
      .account("wallet")
      .fills()
      .some(({ origin, at }) => origin === "ai" && at > engine.world.past.to),
  ).toBe(false);

  // Closing sells the positions, while the reset below also clears the result and the list of
  // orders.
  await engine.call("mcpAgentClosePaper", { agentId: "scout" });
  const closed = await engine.call("mcpPaper", { agentId: "scout", reset: false, limit: 50 });
  expect(closed.portfolio?.positions).toEqual([]);
  const fresh = await engine.call("mcpPaper", { agentId: "scout", reset: true, limit: 50 });
  expect(fresh).toMatchObject({ portfolio: { realizedPnlUsd: 0, positions: [] }, orders: { orders: [] } });
});

describe("real orders", () => {
  // Adds up all fills whatever their action, so it fits only tests in which the wallet does
  // nothing but buy.
  const spentUsd = ({ world }: TestWorld) =>
    world.ledger
      .account("wallet")
      .fills()
      .reduce((sum, { amountUsd, feeUsd }) => sum + amountUsd + feeUsd, 0);

  test("stay within the caps of the day", async () => {
    const engine = startQuietWorld();
    // 30 contracts at 30¢ to 60¢ cost roughly $9 to $18, so a handful of markets uses up the day's
    // money.
    const placed = listCalmMarkets(engine).map((market) => buy(engine, market, 30));
    expect(placed.at(-1)).toMatchObject({ status: "blocked", message: expect.stringContaining("daily cap") });
    // The lower bound catches a cap that blocks too early, the upper one a cap that lets too much
    // through. Neither cap is set here, so both numbers rest on the defaults.
    expect(spentUsd(engine)).toBeGreaterThan(70);
    expect(spentUsd(engine)).toBeLessThanOrEqual(100);
    expect(engine.world.ledger.account("wallet").holdings().length).toBeLessThanOrEqual(10);
  });

  test("count while their outcome is unknown, and as they were filled once it is settled", async () => {
    // Lifts the caps, since it takes many orders to get unknown ones: of 100 about 8. A daily
    // spend of 0 doesn't block orders here.
    const engine = startQuietWorld({ ...live, mcpDailySpendUsd: 0, mcpMaxPositions: 500 });
    const placed = listCalmMarkets(engine).map((market) => buy(engine, market, 5));
    const unknown = placed.filter(({ status }) => status === "unknown");
    expect(unknown.length).toBeGreaterThan(0);
    // Unknown orders still count with the amount of their draft, so the match is only good to half
    // a dollar. After settling it must be good to the cent.
    expect((await engine.call("mcpStatus", {})).spentTodayUsd).toBeCloseTo(spentUsd(engine), 0);
    for (const { id } of unknown) {
      expect(await engine.call("mcpSettleUnknown", { id })).toMatchObject({ ok: true });
      // The second request must fail, because the first one has changed the status.
      expect(await engine.call("mcpSettleUnknown", { id })).toMatchObject({ ok: false });
    }
    const { spentTodayUsd, agents } = await engine.call("mcpStatus", {});
    expect(spentTodayUsd).toBeCloseTo(spentUsd(engine), 2);
    // In the order of the settings: the default agent has placed nothing, so the whole amount is
    // Scout's.
    expect(agents.map((agent) => agent.spentTodayUsd)).toEqual([0, spentTodayUsd]);
  });

  test("count on the day on which they were approved", async () => {
    // Months count from 0, so this is five minutes to midnight UTC on the last day of the year.
    // Six minutes later a new day has begun, and the order is still within its ten minutes.
    const engine = startQuietWorld({ ...live, mcpLiveApproval: true }, Date.UTC(2026, 11, 31, 23, 55));
    const { id } = buy(engine, listCalmMarkets(engine)[0]);
    engine.advance(6 * MINUTE_MS);
    expect(await engine.call("mcpDecide", { id, approve: true })).toMatchObject({ ok: true });
    // Counted by the day of the draft, the spending would be missing from today's sum.
    expect((await engine.call("mcpStatus", {})).spentTodayUsd).toBeCloseTo(spentUsd(engine), 2);
  });

  test("of both sides count towards the contracts that a market may have", () => {
    // Room for one order of 10 but not for two: 10 YES and 10 NO make 20, above the 15 allowed.
    const agent = { ...scout, rules: { ...scout.rules, maxSharesPerMarket: 15 } };
    const engine = startQuietWorld({ ...live, mcpAgents: [agent] });
    const [market = expect.fail("a calm market")] = listCalmMarkets(engine);
    const who = { ...practiceClients[0], agent, transport: "mcp" };
    // The fair value is that of YES for both sides, so 5¢ makes NO worth 95¢ and leaves the cap as
    // the reason to refuse.
    const buySide = (side: "yes" | "no", fairCents: number) => {
      engine.world.part(createForecastStore).add([{ who, market, fairCents, at: engine.world.now() }]);
      const priceCents = engine.world.markets.quote(market, side).askCents;
      const order = { market, action: "buy", side, size: 10, priceCents } as const;
      return engine.world.part(createAgentOrderRouter).place(who, order);
    };
    expect(buySide("yes", 95).status).not.toBe("blocked");
    expect(buySide("no", 5)).toMatchObject({ status: "blocked", message: expect.stringContaining("15") });
  });

  test("pay a price that the agent's rules allow, whatever their limit", () => {
    const engine = startQuietWorld();
    const [market = expect.fail("a calm market")] = listCalmMarkets(engine);
    const { askCents } = engine.world.markets.quote(market, "yes");
    const buyWithin = (minPriceCents: number, maxPriceCents: number) => {
      const agent = { ...scout, rules: { ...scout.rules, minPriceCents, maxPriceCents } };
      const who = { ...practiceClients[0], agent, transport: "mcp" };
      engine.world.part(createForecastStore).add([{ who, market, fairCents: 90, at: engine.world.now() }]);
      // The limit lies 2¢ above the ask, so it differs from the price that will really be paid.
      const order = { market, action: "buy", side: "yes", size: 5, priceCents: askCents + 2 } as const;
      return engine.world.part(createAgentOrderRouter).place(who, order).status;
    };
    // The limit of ask + 2 lies within the rules, but the order would pay the ask, 1¢ below the
    // minimum.
    expect(buyWithin(askCents + 1, 99)).toBe("blocked");
    // The reverse case: the limit is above the maximum, yet the price paid fits exactly.
    expect(buyWithin(askCents, askCents)).not.toBe("blocked");
  });

  test("an agent never sells what the user bought, even to replace what the user had sold of it", async () => {
    const engine = startQuietWorld();
    const [market = expect.fail("a calm market")] = listCalmMarkets(engine);
    const { askCents, bidCents } = engine.world.markets.quote(market, "yes");
    const order = { conditionId: market.conditionId, side: "yes", size: 50, orderType: "FAK" } as const;
    const buyByHand = () =>
      engine.world.exchange.place({
        ...order,
        account: "wallet",
        origin: "manual",
        action: "buy",
        priceCents: askCents,
      });
    // The wallet now holds 50 contracts, none of which came from the agent.
    buyByHand();
    const who = { ...practiceClients[0], agent: scout, transport: "mcp" };
    const sale = { market, action: "sell", side: "yes", size: 10, priceCents: bidCents } as const;
    // Blocked although the wallet has plenty, because what the agent may sell follows from its own
    // buys.
    expect(engine.world.part(createAgentOrderRouter).place(who, sale)).toMatchObject({ status: "blocked" });
    buy(engine, market);
    expect(engine.world.part(createAgentOrderRouter).place(who, sale).status).not.toBe("blocked");
    // The sale before has used up the agent's 10, and the user's 50 stay out of reach.
    expect(engine.world.part(createAgentOrderRouter).place(who, sale)).toMatchObject({ status: "blocked" });

    expect(buy(engine, market).status).not.toBe("blocked");
    // One position is sold, as the contracts of user and agent lie in the same market and side.
    expect(await engine.call("terminalFlattenWallet", {})).toMatchObject({ sold: 1 });
    expect(buyByHand().status).toBe("filled");
    // The agent's 10 went with the user's sale. The 50 bought afterwards are the user's and must
    // not stand in for them.
    expect(engine.world.part(createAgentOrderRouter).place(who, sale)).toMatchObject({ status: "blocked" });
  });

  test("what the user has sold by hand leaves room for another position", async () => {
    const engine = startQuietWorld({ ...live, mcpMaxPositions: 1 });
    const [first, second] = listCalmMarkets(engine);
    buy(engine, first);
    // The only place is taken by the first market.
    expect(buy(engine, second)).toMatchObject({ status: "blocked" });
    expect(await engine.call("terminalFlattenWallet", {})).toMatchObject({ sold: 1 });
    // The place is free again although the agent never sold anything itself.
    expect(buy(engine, second).status).not.toBe("blocked");
  });

  test("wait for the user, who approves or rejects them within ten minutes", async () => {
    const engine = startQuietWorld({ ...live, mcpLiveApproval: true });
    const [first, second, third] = listCalmMarkets(engine);
    const wallet = engine.world.ledger.account("wallet");
    const waiting = buy(engine, first);
    // Exactly one event, whose approvalId is the number that the user's answer has to carry.
    expect(engine.events("mcp:order")).toMatchObject([
      { approvalId: waiting.id, mode: "live", agentName: "Scout" },
    ]);
    expect((await engine.call("mcpStatus", {})).pendingApprovals).toHaveLength(1);
    // Waiting must not move any money.
    expect(wallet.fills()).toEqual([]);
    await engine.call("mcpDecide", { id: waiting.id, approve: true });
    expect(wallet.fills()).toMatchObject([{ conditionId: first?.conditionId, origin: "ai" }]);
    // A second approval must not send the order twice; the check of the fills at the end confirms
    // it.
    expect(await engine.call("mcpDecide", { id: waiting.id, approve: true })).toMatchObject({ ok: false });

    const refused = buy(engine, second);
    engine.world.applyConfig({ ...engine.world.config, accountMode: "paper" });
    // Approving in Paper fails but leaves the order waiting, which is why the rejection on the
    // next line still succeeds.
    expect(await engine.call("mcpDecide", { id: refused.id, approve: true })).toMatchObject({ ok: false });
    expect(await engine.call("mcpDecide", { id: refused.id, approve: false })).toMatchObject({ ok: true });

    engine.world.applyConfig({ ...engine.world.config, accountMode: "live" });
    const forgotten = buy(engine, third);
    // Moves the clock without advance, so the regular check doesn't run, as after a computer's
    // sleep. The decision itself has to notice that eleven minutes have passed.
    const wakingUp = vi.spyOn(engine.world, "now").mockReturnValue(engine.world.now() + 11 * MINUTE_MS);
    expect(await engine.call("mcpDecide", { id: forgotten.id, approve: true })).toMatchObject({ ok: false });
    wakingUp.mockRestore();
    const { orders, pending } = await engine.call("mcpActivity", { limit: 2 });
    // Newest first: the forgotten order, then the rejected one, with nothing left waiting.
    expect([pending, orders.map(({ status }) => status)]).toEqual([[], ["expired", "rejected"]]);
    // Of the three orders only the first, approved in time, has reached the wallet.
    expect(wallet.fills()).toHaveLength(1);
  });
});
