/*
 * Drives the activity director with snapshots, events and simulated seconds, and checks what can
 * be seen of it: the feed, the lines spoken, the props left lying and the calls made on the floor.
 * Each test sets up its own stage. Ingest hands over a snapshot, publish a single event, and run
 * lets scene time pass so that queued work is played out. The order of these calls and the seconds
 * between them are therefore part of each case.
 */
import { describe, expect, it } from "vitest";
import type { AppConfig } from "#model/config/appConfig";
import type { AutopilotStatus } from "#model/engine/autopilot";
import type { BotPosition } from "#model/engine/ledger";
import type { AgentCallEvent, AgentMessageEvent } from "#ui/shell/activity/activityEvents";
import type { BacktestEvent, ScriptEvent } from "../../kit/beats/stagedEvents";
import { makeAccount, makePosition, makeSettled, makeSignal } from "../../kit/testing/fixtures";
import { work } from "../crew/crewSteps";
import type { ActivityDirector } from "./ActivityDirector";
import { directedFloor, OPENED_AT_MS } from "./testing/directedFloor";

/**
 * A minute before the floor opened, so anything with this date is history.
 */
const EARLIER = new Date(OPENED_AT_MS - 60_000).toISOString();

/**
 * The expected arrays below rely on this order.
 */
function counts({ signalsSeen, ordersSeen, winsSeen, lossesSeen }: ActivityDirector): number[] {
  return [signalsSeen, ordersSeen, winsSeen, lossesSeen];
}

/**
 * The given fields are spread last, so a case can replace the outcome or add a reason or a model.
 * Otherwise all calls come from the same agent.
 */
function toolCall(tool: string, fields: Partial<AgentCallEvent> = {}): AgentCallEvent {
  const agent = { agentId: "scout", agentName: "Scout" };
  return {
    kind: "agentCall",
    call: "call",
    outcome: "ok",
    tool,
    summary: tool,
    ...agent,
    ...fields,
  } as AgentCallEvent;
}

function agentMessage(message: string, mode: AgentMessageEvent["mode"]): AgentMessageEvent {
  return { kind: "agent", mode, message, approvalId: null, decision: null };
}

/**
 * The error count is the same for success and failure, so only ok tells the cases apart.
 */
function script(op: ScriptEvent["op"], ok = true): ScriptEvent {
  return { kind: "script", id: "s", name: "Fade", op, ok, errors: 2, detail: null };
}

/**
 * Gives everybody of a role one idle step, so that none of them is free for that long. Call it
 * before the beats that are meant to wait.
 */
function occupy({ host }: ReturnType<typeof directedFloor>, role: string, seconds: number): void {
  for (const member of host.crew) if (member.role === role) member.assign([work("idle", seconds)]);
}

describe("what counts as new", () => {
  const history = { signals: [makeSignal(1)], positions: [makeSettled(1, 9), makeSettled(2, -9)] };

  // Covers three ways of being old: the same history again, items dated before the opening, and
  // fresh items that arrive with a new run id. The last carry no early date, so only the change of
  // run can keep them from being staged.
  it("stages nothing of the first snapshot, of the first of a new run, or of history that arrives late", () => {
    const { director, ingest, run, feed, floor } = directedFloor(history);
    ingest(history);
    ingest({
      signals: [makeSignal(7, { createdAt: EARLIER })],
      positions: [makeSettled(7, 9, { createdAt: EARLIER, resolvedAt: EARLIER })],
    });
    ingest({
      signals: [makeSignal(8)],
      positions: [makeSettled(8, 9)],
      account: makeAccount({ sessionRunId: 2 }),
    });
    // Gives wrongly staged beats time to show, so that an empty feed means something.
    run(20);
    expect([counts(director), feed, floor.slideBet.mock.calls]).toEqual([[0, 0, 0, 0], [], []]);
  });

  const submitted = makePosition(1, { status: "submitted" });
  // Each row gives the successive states of one position, then its orders, wins and losses. An
  // order counts once, at its first fill: submitted, partial and filled make 1. A win on paper
  // counts as a win but not as an order, and a voided position is neither won nor lost.
  it.each<[string, BotPosition[], number[]]>([
    ["first seen won", [makeSettled(1, 5)], [1, 1, 0]],
    ["filled, then lost", [makePosition(1), makeSettled(1, -5), makeSettled(1, -5)], [1, 0, 1]],
    ["filled by degrees", [submitted, makePosition(1, { status: "partial" }), makePosition(1)], [1, 0, 0]],
    ["canceled unfilled", [submitted, makePosition(1, { status: "canceled", resolved: true })], [0, 0, 0]],
    [
      "first seen refused",
      [makePosition(1, { status: "error", resolved: true, filledContracts: 0 })],
      [0, 0, 0],
    ],
    ["first seen won on paper", [makeSettled(1, 5, { status: "dry_run" })], [0, 1, 0]],
    ["voided", [makePosition(1), makePosition(1, { resolved: true })], [1, 0, 0]],
  ])("counts the orders, wins and losses of a position %s", (_, states, expected) => {
    const { director, ingest } = directedFloor();
    for (const position of states) ingest({ positions: [position] });
    // The leading 0 is the signals, of which these snapshots have none.
    expect(counts(director)).toEqual([0, ...expected]);
    // A new run id must clear whatever the row has counted.
    ingest({ account: makeAccount({ sessionRunId: 2 }) });
    expect(counts(director)).toEqual([0, 0, 0, 0]);
  });
});

describe("the sportsbook", () => {
  it("pings once for a batch, and calls the two most important of its last three signals", () => {
    const { ingest, run, feed, floor } = directedFloor();
    // Momentum gets the far larger dollar value, to show that value alone does not put it before a
    // whale.
    const whale = (id: number, dollarValue: number) => makeSignal(id, { dollarValue });
    const momentum = (id: number) => makeSignal(id, { source: "momentum", dollarValue: 1e7 });
    // The last three are the whale of 4,200, a momentum signal and the whale of 38,000. The whale
    // of nine million comes too early in the batch to be called, and momentum loses to both
    // whales.
    ingest({ signals: [whale(1, 9e6), momentum(1), whale(2, 4200), momentum(2), whale(3, 38_000)] });
    run(0.1);
    expect(floor.oddsPing).toHaveBeenCalledOnce();
    run(60);
    expect(feed).toEqual(["🐋 $38K YES on Market 3!", "🐋 $4.2K YES on Market 2!"]);
  });

  it.each([
    [true, "MOMENTUM → desk", 4],
    [false, "skipped", 0],
  ])("routes each card by what the bot has done since (traded: %s)", (traded, route, onRail) => {
    // Each signal comes twice, first undecided and then with the bot's decision, and its card must
    // follow the later one. Five traded signals leave four cards on the rail, and five skipped
    // ones leave none.
    const { ingest, run, said, host } = directedFloor();
    for (let id = 1; id <= 5; id++) {
      ingest({ signals: [makeSignal(id, { source: "momentum" })] });
      ingest({ signals: [makeSignal(id, { source: "momentum", traded })] });
      run(40);
    }
    expect(said.slice(-2).map(({ text }) => text)).toEqual(["📈 momentum: Market 5 YES 50¢", route]);
    expect(host.root.children.map(({ position }) => position)).toEqual(host.floor.railSlots.slice(0, onRail));
    // A card must not stay in anybody's hands either.
    expect(host.crew.filter(({ carrying }) => carrying)).toEqual([]);
  });
});

describe("the blackjack pit", () => {
  // A saved script leaves a chip on the shelf and an enabled one on the rail. A failed save leaves
  // none, though the smith still speaks and the sign still counts an update.
  it.each([
    [script("saved"), "shelfSlots"],
    [script("enabled"), "railSlots"],
    [script("saved", false), null],
  ] as const)("leaves a chip where it belongs (%#)", (event, slots) => {
    const { director, publish, run, host, floor, said } = directedFloor();
    publish(event);
    run(40);
    expect(said).toMatchObject([{ who: "smith", at: "forge.anvil" }]);
    expect(host.root.children.map(({ position }) => position)).toEqual(slots ? [floor[slots][0]] : []);
    expect(director.forgeSign).toBe("1 update");
  });

  // The newest are those published last, not those with the smallest age. Of the six, the beats
  // aged 1 and 2 seconds were published first and give way, and 150 seconds reads as 3 minutes.
  it("lets the newest four beats wait while no smith is free, and dates replayed ones", () => {
    const stage = directedFloor();
    occupy(stage, "smith", 10);
    for (const seconds of [1, 2, 3, 4, 59, 150]) stage.publish(script("saved", false), seconds * 1000);
    stage.run(10);
    expect(stage.feed).toEqual([]);
    stage.run(30);
    // Keeps what follows the last separator, which is the age. The ages are sorted below, so the
    // order of staging does not matter.
    const ages = stage.feed.map((line) => line.split(" · ").at(-1));
    expect(ages.sort()).toEqual(["3m ago", "3s ago", "4s ago", "59s ago"]);
  });

  // A blank log shows nothing and does not start the six seconds. In the second, the name is cut
  // to 16 characters, the empty last line is passed over and runs of whitespace shrink to one
  // space. The next call comes after 5.9 seconds and is lost; the one at 6.1 is shown, cut to 53
  // characters and an ellipsis.
  it("reads out a script's last line, and loses what follows within six seconds", () => {
    const { director, run, feed } = directedFloor();
    director.scriptLog("Fade", [" "]);
    director.scriptLog("A name that is too long", ["first", " edge \t 4¢ ", ""]);
    run(5.9);
    director.scriptLog(null, ["lost"]);
    run(0.2);
    director.scriptLog(null, ["x".repeat(80)]);
    expect(feed).toEqual(["📜 A name that is t: edge 4¢", `📜 ${"x".repeat(53)}…`]);
  });
});

// One of the two saved runs earns a place in the sign's edge count. Both backtests are published
// at once, so the second has to wait for the table.
it("shows the best saved run on the practice table, then one backtest at a time", () => {
  const library = [
    { name: "Flat", net: -1 },
    { name: "Late favourite, tuned", net: 2.34, t: 2 },
  ];
  const { director, ingest, publish, run, floor } = directedFloor({ library });
  ingest({ library });
  expect(director.backtestSign).toBe("1/2 edge");
  const backtest = { kind: "backtest", engine: "main", strategy: "Fade", days: 7, trades: 9, t: 3 } as const;
  publish({ ...backtest, netCents: 1.2, equity: [0, 1] } satisfies BacktestEvent);
  publish({ ...backtest, netCents: -2, equity: [0] } satisfies BacktestEvent);
  run(30);
  // One more snapshot must not bring the saved run back, as setPracticeIdle is expected just once.
  ingest({});
  expect(floor.setPracticeIdle.mock.calls).toEqual([["SAVED · BEST", "Late favourite +2.3¢ ✓"]]);
  expect(floor.startPractice.mock.calls).toEqual([
    [[0, 1], "MAIN · Fade", ""],
    [[], "MAIN · Fade", "no equity curve"],
  ]);
  // The mocks share one call counter, so this proves that the first run was finished before the
  // second began. If there were no second start, the fallback of 0 would make the check fail.
  expect(floor.finishPractice.mock.invocationCallOrder[0]).toBeLessThan(
    floor.startPractice.mock.invocationCallOrder[1] ?? 0,
  );
  expect(director.backtestSign).toBe("last −2.0¢/sh ✗");
});

describe("the high-limit room", () => {
  // The first row rounds a price of 61.6 to 62. The second has no fill, so it shows the target of
  // 5 and no price. The third keeps its half contract.
  it.each<[Partial<BotPosition>, string, string]>([
    [{ filledContracts: 12, avgFillPriceCents: 61.6 }, "BOT BUY 12× YES @62¢ Market 1", "#4ADE80"],
    [
      { signalSource: "script:a", action: "sell", direction: "no", filledContracts: 0, targetContracts: 5 },
      "SCRIPT SELL 5× NO Market 1",
      "#F9A8D4",
    ],
    [
      { signalSource: "external", filledContracts: 12.5, avgFillPriceCents: 60 },
      "EXTERNAL BUY 12.5× YES @60¢ Market 1",
      "#4ADE80",
    ],
  ])("sends an order to the teller and posts it (%#)", (fields, line, color) => {
    const { ingest, run, floor, said } = directedFloor();
    ingest({ positions: [makePosition(1, fields)] });
    run(3);
    expect(floor.postBet.mock.calls).toEqual([[line, color]]);
    expect(floor.tellerHit).toHaveBeenCalledOnce();
    expect(said).toMatchObject([{ who: "trader" }]);
  });

  // The limit lies between 28 and 31 seconds after the agent's last tool call. Within it the feed
  // leaves the order to the avatar; after it the feed reports the order itself. The bet is posted
  // and slid across in both cases.
  it.each([
    [28, 0],
    [31, 1],
  ])("leaves an order %i s after a tool call to the avatar, or not", (seconds, lines) => {
    const { publish, run, floor, feed } = directedFloor();
    publish(toolCall("get_status"));
    run(seconds);
    publish(agentMessage("bought 5 YES", "live"));
    run(1);
    expect([floor.postBet, floor.slideBet].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
    expect(feed.filter((line) => line.includes("bought"))).toHaveLength(lines);
  });
});

describe("the cage", () => {
  // The columns are the win, the spoken text, whether it is spoken big, whether the deposit counts
  // as big, and the chips added. A win of 25 is spoken big but is not a big deposit, so the two
  // limits differ.
  it.each([
    [40, "+$40.00 BIG WIN 💰", true, true, 16],
    [25, "+$25.00 BIG WIN 💰", true, false, 13],
    [0.5, "+$0.50 💰", false, false, 2],
  ])("carries a win of %d to the pile", (pnl, text, big, isBigDeposit, chips) => {
    // The position is seen open first, so that its settling comes as a change.
    const { ingest, run, said, floor, host } = directedFloor({ positions: [makePosition(1)] });
    ingest({ positions: [makeSettled(1, pnl)] });
    run(40);
    expect(said).toEqual([
      { who: "keeper", at: expect.stringMatching(/^vault.pile/), text, options: { big } },
    ]);
    expect(floor.cageDeposit.mock.calls).toEqual([[isBigDeposit]]);
    // Nothing may be left in the scene itself, as the win has gone into the pile.
    expect([host.pile.size, host.root.children]).toEqual([chips, []]);
  });

  // The sign of the money decides, not the outcome of the bet: a lost bet that made 3 dollars is
  // good news, and a won one that cost 30 cents is not. Where the amount is null, the wrong
  // outcome makes it a loss, shown with a dash.
  it.each([
    ["a simulated win", { pnlUsd: 12, outcomeCorrect: 1, status: "dry_run" }, "💰 +$12.00 (paper)"],
    ["a simulated loss", { pnlUsd: -12, outcomeCorrect: 0, status: "dry_run" }, "🚨 −$12.00 (paper)"],
    ["a lost bet that was mostly sold in time", { pnlUsd: 3, outcomeCorrect: 0 }, "💰 +$3.00"],
    ["a won bet that its fees exceeded", { pnlUsd: -0.3, outcomeCorrect: 1 }, "🚨 −$0.30"],
    ["a loss of unknown size", { pnlUsd: null, outcomeCorrect: 0 }, "🚨 —"],
  ] as const)("says what became of the money: %s", (_, fields, amount) => {
    const { ingest, run, feed } = directedFloor({ positions: [makePosition(1)] });
    ingest({ positions: [makeSettled(1, 0, fields)] });
    run(5);
    expect(feed).toEqual([`${amount} · Market 1`]);
  });

  it("carries in what was won while the engine restarted", () => {
    const { ingest, run, feed } = directedFloor({ positions: [makePosition(1)] });
    // A snapshot without account or positions must not make the director forget that position 1
    // was open.
    ingest({ account: null, positions: [] });
    ingest({ positions: [makeSettled(1, 9)] });
    run(5);
    expect(feed).toEqual(["💰 +$9.00 · Market 1"]);
  });

  // Of seven wins the smallest, 1, is left out. The other six come in order of size, and 4 and 3
  // hold back until there is room at the window.
  it("flies in the six largest wins, of which only four wait at the window", () => {
    const stage = directedFloor();
    // Reads the whole dollars from each feed line.
    const amounts = () => stage.feed.map((line) => Number(/\$(\d+)/.exec(line)?.[1]));
    occupy(stage, "keeper", 20);
    stage.ingest({ positions: [3, 8, 1, 7, 5, 6, 4].map((pnl) => makeSettled(pnl, pnl)) });
    stage.run(19);
    expect(amounts()).toEqual([8, 7, 6, 5]);
    const atWindow = () => stage.host.root.children.map(({ position }) => position);
    expect(atWindow()).toEqual(stage.floor.payoutSlots);
    // The keepers become free at 20 seconds. A moment later the window is full again, as the
    // waiting wins have moved up.
    stage.run(2);
    expect(atWindow()).toEqual(stage.floor.payoutSlots);
    stage.run(120);
    expect(amounts()).toEqual([8, 7, 6, 5, 4, 3]);
    expect(stage.floor.cageDeposit).toHaveBeenCalledTimes(6);
  });

  // With the officer free he speaks of the loss at the desk, and with him busy for a minute a
  // trader does so instead. Either of the two losses may match, so the patterns accept both
  // amounts. The loss of 1 dollar is not announced.
  it.each([
    [0, { who: "risk", at: "desk.termB", text: expect.stringMatching(/ −\$(9|7)\.00$/) }],
    [60, { who: "trader", text: expect.stringMatching(/^ouch · −\$(9|7)\.00 on Market/) }],
  ])("sounds the alarm for the two largest losses, with the officer busy for %i s", (busySec, line) => {
    const stage = directedFloor({ positions: [1, 7, 9].map((id) => makePosition(id)) });
    occupy(stage, "risk", busySec);
    stage.ingest({ positions: [1, 7, 9].map((id) => makeSettled(id, -id)) });
    stage.run(40);
    expect(stage.feed.sort()).toEqual(["🚨 −$7.00 · Market 7", "🚨 −$9.00 · Market 9"]);
    expect(stage.said).toContainEqual(expect.objectContaining(line));
    expect(stage.floor.alarm).toBe(2.6);
  });

  it("sends the risk officer to his post when a stop fires", () => {
    const { publish, run, said, floor } = directedFloor();
    publish({ kind: "rule", ruleKind: "stop", message: "sold 5" });
    run(5);
    // This is the risk officer's home in the roster, so he has to be back there before he speaks.
    expect(said).toMatchObject([{ who: "risk", at: "vault.risk", text: "🛑 rule fired: sold 5" }]);
    expect(floor.alarm).toBe(2.6);
  });

  it("throws a payday's bags one by one on the scene's clock, and once for all while it stood still", () => {
    const { director, run, host } = directedFloor();
    // No scene time passes between the three calls, which is how they come to count as one payday.
    for (let payday = 0; payday < 3; payday++) director.payday();
    run(1);
    expect(host.flights.count).toBe(15);
    expect(host.crew.filter(({ role, anim }) => role === "keeper" && anim === "cheer")).toHaveLength(2);
    run(3);
    // The amount of one payday, 168, and not of three.
    expect(host.pile.size).toBe(28 * 6);
  });
});

it("announces a runner's new slot at the turn of the hour, but not an edited timetable", () => {
  // Only the name of the first slot varies, so a second snapshot is an edit of the slot now
  // running.
  const withSlots = (name: string) => {
    const schedule = [
      { startHour: 0, endHour: 12, name },
      { startHour: 12, endHour: 24, name: "Noon" },
    ];
    return {
      config: { crypto15mRunners: [{ enabled: true, coins: ["BTC"], schedule }] } as unknown as AppConfig,
    };
  };
  const { director, ingest, run, feed, floor } = directedFloor(withSlots("Dawn"));
  run(10);
  ingest(withSlots("Morning"));
  // Noon falls within the 180 seconds run in all. The renamed slot must have gone by without a
  // line.
  run(170);
  expect(feed).toEqual(["⏰ 12:00 UTC BTC → Noon"]);
  expect(floor.setSpinning.mock.calls).toEqual([[true], [false]]);
  expect([floor.pelkoHop, director.optimizerSign]).toEqual([0.8, "2 slots"]);
});

describe("the pit boss", () => {
  // With 1000 the steps are 50 wide: 55 earns +$50 and 160 goes straight to +$150. Falling to 120
  // and returning to 160 earns nothing new, but climbing from -5 to 0 is praised as +$0. With
  // 10,000 the step is 500, so 499 is not enough.
  it.each([
    [1000, [30, 55, 160, 120, 160, -5, 0], ["+$50", "+$150", "+$0"]],
    [undefined, [-120, -90, 49], ["−$100", "+$0"]],
    [200, [0, 25], ["+$25"]],
    [10_000, [0, 499, 500], ["+$500"]],
  ])("praises each milestone of a bankroll of %s", (startBankrollUsd, pnls, amounts) => {
    const { ingest, said } = directedFloor({ account: makeAccount({ sessionBaselineUsd: 0 }) });
    for (const sessionPnlUsd of pnls) ingest({ account: makeAccount({ startBankrollUsd, sessionPnlUsd }) });
    expect(said.map(({ text }) => text)).toEqual(amounts.map((usd) => `🎰 P&L ${usd}! nice work, everyone`));
  });

  // The praise is held back and not lost. At 3 seconds he is still shouting; at 4 the next
  // snapshot brings the milestone of 50, which had been passed when the P&L reached 80.
  it("finishes shouting a payday before he praises the milestone that came with it", () => {
    const withPnl = (sessionPnlUsd: number) => ({
      account: makeAccount({ startBankrollUsd: 1000, sessionPnlUsd }),
    });
    const { director, ingest, run, said } = directedFloor(withPnl(0));
    const lines = () => said.filter(({ who }) => who === "captain").map(({ text }) => text);
    director.payday();
    ingest(withPnl(80));
    run(3);
    ingest(withPnl(81));
    expect(lines()).toEqual(["PAYDAY! 💰💰💰"]);
    run(1);
    ingest(withPnl(82));
    expect(lines().slice(1)).toEqual(["🎰 P&L +$50! nice work, everyone"]);
  });

  // A start counts only if he last saw the autopilot stopped. Null wipes out what he saw, while
  // undefined leaves it as it was.
  it.each<[(AutopilotStatus | null | undefined)[], string[]]>([
    [[null], []],
    [[{ running: false }, null], []],
    [[{ running: false }, undefined], ["🤖 Autopilot run started (timer)"]],
  ])("announces only a start of the autopilot that he has seen (%j)", (before, lines) => {
    const { director, ingest, run, feed } = directedFloor();
    const running = {
      running: true,
      step: 3,
      runs: [{ trigger: "timer", finishedAt: null }],
    } as AutopilotStatus;
    // The running state is given twice, and the start must still be announced once at most.
    for (const autopilot of [...before, running, running]) ingest({ autopilot });
    run(10);
    expect([feed, director.bridgeSign]).toEqual([lines, "autopilot · step 3"]);
  });
});

describe("tool calls", () => {
  // Five calls arrive at once. The refused order, the forecast and the last order are staged,
  // while the two plain lookups give way.
  it("keeps refusals, orders and forecasts when an avatar falls behind, and stages each in its room", () => {
    const { director, publish, run, said, floor, avatar } = directedFloor();
    publish(toolCall("place_order", { outcome: "refused", reason: "rate limit", model: "m-1" }));
    for (const tool of ["get_market", "record_forecast", "list_scripts", "place_order"])
      publish(toolCall(tool));
    run(60);
    // Dropping the last character leaves the name of the place without telling its several spots
    // apart.
    expect(said.map(({ at }) => at?.slice(0, -1))).toEqual(["vault.agent", "bridge.agent", "desk.agent"]);
    // The model came with the first call only, yet the tag still shows it after the later ones.
    expect([floor.alarm, avatar.tag?.label]).toEqual([1.4, "Scout · m-1"]);
    expect(director.bridgeSign).toBe("1 agent on the floor");
  });

  it("drops the calls of an agent that finds the floor full", () => {
    const { publish, run, feed, host } = directedFloor();
    // Only the first request for an avatar is turned down. The feed stays empty for 30 seconds, so
    // the call was dropped and not kept for another try.
    host.agent.mockReturnValueOnce(null);
    publish(toolCall("get_market"));
    run(30);
    expect(feed).toEqual([]);
  });
});
