/*
 * Runs scripts in a whole test engine and checks what they buy, sell, log and change. Each test
 * starts one through `run`, moves the engine's time on with `advance`, then reads orders,
 * positions or log lines. Scripts run in shadow unless a test arms them, and the account is in
 * Live either way. Several tests depend on exact timing, such as an answer that outlasts its
 * window, so poll intervals and busy loops in the scripts belong together.
 */
import { expect, test } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import { startTestWorld } from "../../testing/startTestWorld";
import { HOUR_MS, MINUTE_MS } from "../../world/time";

/** A script at work: in shadow, or armed in Live */
async function run(
  code: string,
  { armed = false, startAt, ...config }: Partial<AppConfig> & { armed?: boolean; startAt?: number } = {},
) {
  // A test's own settings are spread last and so win over these.
  const engine = startTestWorld({
    startAt,
    pastDays: 0,
    config: { accountMode: "live", scriptsLiveEnabled: true, scriptPollSec: 1, ...config },
  });
  const { call, events } = engine;
  const { id } = (await call("scriptSave", { code })).script;
  // The mode is set before the script is switched on, so it doesn't start in the wrong one.
  await call("scriptSetDryRun", { id, dryRun: !armed });
  await call("scriptSetEnabled", { id, enabled: true });
  return {
    ...engine,
    readLog: () => events("script:log").flatMap((log) => log.lines),
    // The orders come newest first; tests read them in the order in which they were made.
    listOrders: async () => (await call("scriptShadowOrders", { id, limit: 200 })).orders.toReversed(),
    // New scripts are added at the end, so this is the one saved last.
    readError: async () => (await call("scriptsList", {})).scripts.at(-1)?.lastError,
  };
}

test("a script buys what its code says, and remembers what it saw", async () => {
  const { advance, listOrders, readLog } = await run(`
import statistics
from collections import deque

seen = deque(maxlen=5)

def on_start(state):
    state["looks"] = 0

def decide(ctx, state):
    if ctx["asset"] != "ETH":
        return None
    state["looks"] += 1
    seen.append(ctx["upAsk"])
    if state["looks"] % 30:
        return None
    log(f"{len(seen)} seen, {statistics.mean(seen) > 0}")
    return {"side": "down", "contracts": 7, "reason": f"look {state['looks']}"}
`);
  advance(2 * MINUTE_MS);
  // Only looks at ETH count, and the 30th buys. At a look each second, look 60 would log a second
  // line if `decide` were still asked about a window that it has entered.
  expect(await listOrders()).toEqual([
    expect.objectContaining({ asset: "ETH", side: "down", contracts: 7, reason: "look 30", refused: false }),
  ]);
  expect(readLog()).toEqual(["5 seen, True"]);
});

test("a price in cents is the most that it pays", async () => {
  const { advance, listOrders, world } = await run(
    'def decide(ctx):\n    return {"side": ctx["favorite"], "price": 62}\n',
    { scriptMaxOpen: 8 },
  );
  advance(HOUR_MS);
  const prices = (await listOrders()).map(({ entryCents }) => entryCents);
  expect(prices.length).toBeGreaterThan(8);
  // An ask above 62¢ leaves no record, not even a refused one, so this holds for the whole list.
  expect(Math.max(...prices)).toBeLessThanOrEqual(62);
  // Shadow opens no positions, although the account is in Live.
  expect(world.positions.records()).toEqual([]);
});

// Each answer is pasted behind `return` on the second line of a script, and the text beside it
// must be part of the error that stops it. Some are wrong orders, one raises an error in the
// script itself, and one is merely too long.
test.each<[answer: string, reason: string]>([
  ['{"side": "up", "price": 0.85}', '"price" is 0.85'],
  ['{"side": "up", "contracts": -3}', '"contracts" is -3'],
  ['{"side": "toString"}', '"side" is "toString", not "up" or "down"'],
  ['{"side": {"toString": 1}}', 'not "up" or "down"'],
  ['{"side": "yes"}', '"side" is "yes", not "up" or "down"'],
  ["True", "returned true, not None or an order"],
  ['{"price": "ask"}', '"side" is None, not "up" or "down"'],
  ['{"side": "up", "reason": {1, 2}}', "decide() returned"],
  ['ctx["nope"]', "line 2: KeyError: nope"],
  ['{"side": "up", "reason": "x" * 20000}', "returned more than an order needs"],
])("an answer of %s stops the script, and no other one", async (answer, reason) => {
  // This first script answers properly and must still run when the second has failed.
  const { call, advance, readError } = await run("def decide(ctx):\n    return None\n");
  const { id } = (await call("scriptSave", { code: `def decide(ctx):\n    return ${answer}\n` })).script;
  await call("scriptSetEnabled", { id, enabled: true });
  advance(MINUTE_MS);
  expect(await readError()).toContain(reason);
  const states = (await call("scriptsList", {})).scripts.map(({ status }) => status?.state);
  expect(states).toEqual(["running", "error"]);
});

test("each answer is acted on before the next question, and its reason is one short line", async () => {
  const { advance, world, logs } = await run(
    'def decide(ctx):\n    return {"side": "up", "reason": "a\\nb" * 99} if ctx["openPositions"] == 0 else None\n',
    { armed: true, scriptMaxOpen: 8 },
  );
  advance(10_000);
  // The first buy raises `openPositions` before the next coin is asked about, so the rest get
  // None. The limit of 8 open positions isn't what stops them.
  expect(world.positions.records()).toHaveLength(1);
  // The reason is 99 times three characters, 297 in all. Line breaks become spaces and it is cut
  // to 200: 66 times three, and two more.
  expect(logs.map(({ msg }) => msg)).toContainEqual(expect.stringMatching(/ buys \S+: (a b){66}a $/));
});

test("an answer that comes once the window has closed buys nothing", async () => {
  const code = `
import time

def decide(ctx):
    log(ctx["asset"])
    start = time.ticks_ms()
    while time.ticks_ms() - start < 150: pass
    return {"side": "up"}
`;
  // The only look begins 20 ms before the end of the windows.
  const { advance, readLog, listOrders } = await run(code, { scriptPollSec: 14.5 * 60 - 0.02 });
  advance(HOUR_MS / 4);
  // The one log line proves that `decide` was asked. Its answer takes 150 ms, so the window is
  // over by then, and the other coins are no longer asked about.
  expect([readLog().length, await listOrders()]).toEqual([1, []]);
});

test("a script that is disarmed while manage() is at work sells no more", async () => {
  const code = `
import time

def decide(ctx):
    return {"side": ctx["favorite"]}

def manage(position, ctx):
    start = time.ticks_ms()
    while time.ticks_ms() - start < 150: pass
    return {"action": "sell"}
`;
  const { advance, advanceUntil, world, call } = await run(code, { armed: true, scriptMaxOpen: 8 });
  const countSold = () => world.positions.records().filter(({ resolved }) => resolved).length;
  // Steps of 50 ms are shorter than the 150 ms of one `manage` answer, so this stops after the
  // first sale with the next answer still under way.
  await advanceUntil(() => countSold() > 0, 50);
  await call("scriptSetDryRun", { id: "script-1", dryRun: true });
  advance(MINUTE_MS);
  // Seven positions stay unsold. No new ones join them, since the script is in shadow now.
  expect([countSold(), world.positions.records().length]).toEqual([1, 8]);
});

const anyMarket = `
def decide_market(market):
    log(market["volume24h"])
    return {"side": "yes"} if market["yesAsk"] < 0.5 else None
`;

test("the busiest general markets are offered, as many and as tight as the limits say", async () => {
  const limits = { scriptMarketLimit: 12, scriptMarketMinVolume: 100_000, scriptMaxOpen: 3 };
  const { advance, readLog, listOrders } = await run(anyMarket, limits);
  // Enough for one round of questions; a second one would log 12 more volumes.
  advance(1500);
  const volumes = readLog().map(Number);
  expect(volumes).toHaveLength(12);
  expect(volumes).toEqual(volumes.toSorted((a, b) => b - a));
  expect(volumes.at(-1)).toBeGreaterThanOrEqual(100_000);
  const orders = await listOrders();
  // Three orders fill the limit. The next is recorded as refused, and it is the last in the list
  // because later refusals in the same window aren't recorded.
  expect(orders.filter(({ refused }) => !refused)).toHaveLength(3);
  expect(orders[0]).toMatchObject({ side: "yes", asset: orders[0]?.ticker });
  // They don't settle for days.
  expect(orders.at(-1)).toMatchObject({ refused: true, note: "3 positions are open already" });

  const wide = await run(anyMarket, { scriptMarketMaxSpreadCents: 0.05 });
  wide.advance(1500);
  // One record stands for all the markets that are too wide, as a refusal speaks for the rest of
  // its window.
  expect(await wide.listOrders()).toEqual([expect.objectContaining({ note: "the spread is above 0.05¢" })]);
  const off = await run(anyMarket, { scriptMarketLimit: 0 });
  off.advance(MINUTE_MS);
  expect(off.readLog()).toEqual([]);
});

/**
 * Uses the hooks together: it buys BTC, sells at the first `manage`, and asks for two settings,
 * one of which scripts may not change.
 */
const trader = `
def decide(ctx):
    return {"side": ctx["favorite"]} if ctx["asset"] == "BTC" and ctx["upAsk"] < 0.97 else None

def on_fill(position, state):
    state["fills"] = state.get("fills", 0) + 1
    log("bought", position["asset"], position["side"], state["fills"])

def manage(position, ctx):
    log("manages", position["asset"] == ctx["asset"])
    return {"action": "sell", "reason": "enough"}

def on_settle(position, state):
    log("over", position["pnlUsd"] is not None)

def supervise(app):
    return {"crypto15mEnabled": not app["crypto15mEnabled"], "accountMode": "live"}
`;

test("an armed script sells by manage() and changes settings by supervise(); in shadow neither runs", async () => {
  const armed = await run(trader, { armed: true });
  armed.advance(20_000);
  expect(armed.readLog()).toEqual([
    expect.stringMatching(/^bought BTC (up|down) 1$/),
    "manages True",
    "over True",
  ]);
  // A sold position counts as resolved at once, without waiting for its window to end.
  expect(armed.world.positions.records()).toEqual([
    expect.objectContaining({ resolved: true, outcomeCorrect: 0, filledContracts: 5 }),
  ]);
  const words = armed.logs.flatMap(({ msg }) =>
    msg.startsWith("Script") ? msg.replace(/BTC-\S+:/, "it:") : [],
  );
  // The buy isn't logged, because `decide` gave no reason for it and only actions with a reason
  // are explained.
  expect(words).toEqual(["Script “Unnamed script” sells it: enough"]);
  // The host takes only what scripts may change.
  expect(armed.events("script:configPatch")).toEqual([
    { patch: { crypto15mEnabled: true, accountMode: "live" } },
  ]);

  const shadow = await run(trader);
  shadow.advance(HOUR_MS / 4);
  // In shadow nothing is sold early, so the end comes with the window, and no line from `manage`
  // stands between the two.
  expect(shadow.readLog().slice(0, 2)).toEqual([expect.stringMatching(/^bought BTC/), "over True"]);
  expect(shadow.events("script:configPatch")).toEqual([]);
});

test("a daily loss keeps out entries, while manage() goes on", async () => {
  const code = `
def decide(ctx):
    return {"side": "up"} if ctx["asset"] in ("BTC", "ETH") and 0.1 < ctx["upAsk"] < 0.9 else None

def manage(position, ctx):
    log(position["asset"])
    return {"action": "sell"} if position["asset"] == "BTC" else None

def supervise(app):
    return None
`;
  const { advance, readLog, world, call, events } = await run(code, {
    armed: true,
    scriptDailyLossUsd: 0.01,
  });
  advance(2000);
  // One position each in BTC and ETH. BTC is sold at the first `manage`, and the loss from that
  // round trip is enough to pass a stop of one cent.
  expect(world.positions.records()).toHaveLength(2);
  advance(10 * MINUTE_MS);
  expect((await call("scriptsList", {})).scripts.at(-1)?.status?.state).toBe("blocked");
  // Ten minutes at a look each second make about 600 questions about ETH, which is held. BTC is
  // asked about once, as it is sold then.
  expect(readLog().filter((coin) => coin === "ETH").length).toBeGreaterThan(500);
  expect(readLog().filter((coin) => coin === "BTC")).toHaveLength(1);
  advance(20 * MINUTE_MS);
  // New windows have opened by now, but the stop keeps the script out of them.
  expect(world.positions.records()).toHaveLength(2);
  expect(events("script:configPatch")).toEqual([]);
});

// The decorator hides the hook's parameters behind `*args`, `decide_market` is a bound method, and
// the keys of `ctx` are put together while the script runs. None of this may keep a hook from
// being found or called properly.
test("hooks may be decorated, assigned and read a record in any way", async () => {
  const { advance, readLog } = await run(
    `
def safe(hook):
    return lambda *args: hook(*args)

class Rules:
    def look(self, market):
        log(market["title"] != "")

@safe
def decide(ctx, state):
    side = ctx["favorite"]
    state["asks"] = state.get("asks", 0) + 1
    log(state["asks"], ctx["%sAsk" % side] > 0, ctx[side + "Prob"] > 0)

decide_market = Rules().look
`,
    { scriptMarketLimit: 1 },
  );
  advance(1500);
  // The count lives in `state`, so reaching 8 shows that it is carried from one question to the
  // next.
  expect(readLog()).toContain("8 True True");
  expect(readLog().at(-1)).toBe("True");
});

test("decide_signal() buys the side of the signals that it answers with True", async () => {
  const code =
    'def decide_signal(signal):\n    log(signal["source"])\n    return signal["source"] == "whale"\n';
  const { world, advance, readLog } = await run(code, {
    armed: true,
    scriptMaxOpen: 50,
    enableTrading: false,
  });
  advance(5 * MINUTE_MS);
  // Both kinds of signal reach the script, so buying only whales is its own choice.
  expect(new Set(readLog())).toEqual(new Set(["whale", "momentum"]));
  const whales = readLog().filter((source) => source === "whale").length;
  const bought = world.positions.records();
  expect(bought.length).toBeGreaterThan(5);
  // There may be fewer buys than whale signals, since a market that was entered before isn't
  // bought again.
  expect(bought.length).toBeLessThanOrEqual(whales);
  expect(bought.every(({ signalSource }) => signalSource.startsWith("script:"))).toBe(true);
});

test("manage() is asked about the window that its position is in, until that closes", async () => {
  // Logs the window length from the ticker, and whether the position and `ctx` agree on the
  // minutes left and those are above zero. Positions without a coin are passed over.
  const code = `
def decide_signal(signal):
    return True

def manage(position, ctx):
    if position["asset"]:
        log(position["ticker"].split("-")[1], position["minsLeft"] == ctx["minsLeft"] > 0)
`;
  // Closed positions are settled some time after their windows close, as in most sessions.
  const startAt = Date.UTC(2026, 2, 4, 15, 0, 30, 300);
  const { advance, readLog } = await run(code, {
    armed: true,
    startAt,
    scriptPollSec: 1.3,
    scriptMaxOpen: 50,
  });
  advance(HOUR_MS / 4);
  // A single mismatch would add a line ending in False to the set. Both lengths must occur, so
  // `ctx` follows the position's window even where that isn't the 15-minute one which scripts
  // trade by `decide`.
  expect(new Set(readLog())).toEqual(new Set(["5M True", "15M True"]));
});
