/*
 * Checks the monitors by the texts they paint rather than by their pixels. Calls or a snapshot go
 * in through fixtures, a painter runs once on a measuring canvas, and the texts come back in the
 * order they were painted, which several tests rely on. The last tests run a real CanvasMonitor to
 * check when it repaints and when it uploads. NOW serves as the clock throughout, so ages and
 * highlights come out the same in every run.
 */
import { PlaneGeometry } from "three";
import { afterEach, describe, expect, test, vi } from "vitest";
import type { AgentCallEvent } from "#ui/shell/activity/activityEvents";
import { loadingList } from "#ui/shell/store/appStoreValue";
import type { ViewSnapshot } from "../../kit/liveView";
import { makeAccount, makePosition, makeSettled, makeSignal, makeSnapshot } from "../../kit/testing/fixtures";
import type { AgentDesk } from "../rules/agentDesk";
import type { DeskBook } from "../rules/DeskBook";
import type { WallSource } from "../rules/Office";
import {
  makeAgent,
  makeBoard,
  makeBook,
  makeCall,
  makeConfig,
  measuringCanvas,
  NOW,
} from "../testing/fixtures";
import { CanvasMonitor } from "./CanvasMonitor";
import { DESK_MONITORS, deskPainter } from "./deskMonitors";
import { fitText, type Screen, wrapText } from "./monitorKit";
import { ageText, centsFigure } from "./monitorTexts";
import { paintWallAccount, paintWallRails } from "./wallFigures";
import { paintWallCalls, paintWallPositions, paintWallSettled, paintWallSignals } from "./wallLists";

// Takes back the stubbed document of the CanvasMonitor tests, so that it can't reach other tests.
afterEach(() => vi.unstubAllGlobals());

/**
 * Has no edge and no side, so a test adds them where it needs a forecast with a tradable side.
 */
const forecast = { tool: "record_forecast", conditionId: "m1", title: "Rain", fairCents: 62, midCents: 55 };

/**
 * Files the calls in the order given, so the last argument is the newest call.
 */
function bookWith(...calls: Partial<AgentCallEvent>[]): DeskBook {
  const book = makeBook(1);
  for (const call of calls) book.call(makeCall(call));
  return book;
}

/**
 * Paints through deskPainter and not the bare paint function, so the veil of a desk that is off is
 * among the texts.
 */
function readDesk(name: keyof typeof DESK_MONITORS, book: DeskBook) {
  const { context, texts } = measuringCanvas();
  const [w, h] = DESK_MONITORS[name].pixels;
  deskPainter(
    DESK_MONITORS[name],
    book.get("a0") as AgentDesk,
    book,
  )({ context, w, h, now: NOW, checksum: 0 });
  return texts();
}

/**
 * The given source is spread last, so a test can replace the book or the approvals.
 */
function readWall(
  paint: (screen: Screen, source: WallSource) => void,
  snapshot: Partial<ViewSnapshot>,
  source: Partial<WallSource> = {},
) {
  const { context, texts } = measuringCanvas();
  paint(
    { context, w: 1024, h: 576, now: NOW, checksum: 0 },
    { book: makeBook(1), latest: makeSnapshot(snapshot), approvals: [], ...source },
  );
  return texts();
}

describe("texts", () => {
  const { context } = measuringCanvas();

  // The canvas measures one unit per code point: four emoji within 3 become two and the ellipsis.
  // The last two rows are the extremes, a width too small even for the ellipsis and no width at
  // all.
  test.each([
    ["fits", 4, "fits"],
    ["one two", 5, "one…"],
    ["🦊🐙🔥🐪", 3, "🦊🐙…"],
    ["wide", 0.5, "…"],
    ["none", 0, ""],
  ])("%s within %d is %s", (text, width, fitted) => expect(fitText(context, text, width)).toBe(fitted));

  // All wrap at width 7 into at most two lines. They cover a single word that has to be cut, a
  // double space that counts as one, and words left over that are cut from the second line.
  test.each([
    ["unbreakable", ["unbrea…"]],
    ["one  two three", ["one two", "three"]],
    ["one two three four", ["one two", "three…"]],
  ])("%s wraps to %j", (text, lines) => expect(wrapText(context, text, 7, 2)).toEqual(lines));

  // 9.96 keeps its decimal because it is below 10 before rounding. Among the ages, -5 is a time in
  // the future, and 59.4 and 59.6 fall on either side of the step to a minute.
  test("cents and ages round at their borders", () => {
    expect([9.5, 9.96, 12.4, null].map(centsFigure)).toEqual(["9.5¢", "10.0¢", "12¢", "—"]);
    const ages = [-5, 59.4, 59.6, 7199, 86_400].map((seconds) => ageText(NOW - seconds * 1000, NOW));
    expect(ages).toEqual(["0s", "59s", "1m", "1h", "1d"]);
  });
});

describe("a desk's monitors", () => {
  // Each row is a monitor, the calls made before it is painted, and one text it must show. Among
  // them are a refused forecast, which must show the refusal instead of its figures, and a
  // forecast without an edge, which must say that no side was offered.
  test.each<[keyof typeof DESK_MONITORS, Partial<AgentCallEvent>[], string]>([
    ["calls", [], "No tool calls yet this session"],
    ["calls", [{ call: "connect" }], "Connected — no tool calls yet"],
    ["calls", [{ suppressed: 3 }, { outcome: "error" }], "TOOL CALLS · 2 (+3)"],
    ["calls", [{ ...forecast, edgeCents: 4.5, side: "yes" }], "fair 62¢ vs 55¢ · edge +4.5¢ YES · Rain"],
    ["calls", [forecast], "fair 62¢ vs 55¢ · Rain"],
    ["calls", [{ ...forecast, outcome: "refused", reason: "Nope" }], "refused: Nope · Read a market"],
    ["calls", [{ outcome: "error" }], "failed: Read a market"],
    ["calls", [{ tool: "place_order", mode: "paper", summary: "BUY 3" }], "PAPER BUY 3"],
    ["market", [{ conditionId: "m1" }], "read with get_market · no forecast on it"],
    ["market", [{ ...forecast, edgeCents: -2.4, side: "no" }], "edge −2.4¢ on NO after fees"],
    ["market", [forecast], "no side offered at that price"],
    ["record", [], "Reading the scoreboard…"],
    ["record", [forecast], "62¢ / 55¢"],
    ["pulse", Array(12).fill({}), "2.4 calls/min"],
    ["status", [{ tool: "preview_order", mode: "live" }], "PREVIEW"],
  ])("%s after %j shows “%s”", (name, calls, text) => {
    // The match is against whole texts, so a line that was cut to fit would fail.
    expect(readDesk(name, bookWith(...calls))).toContain(text);
  });

  // The screen is 432 px high: less a 52 px header and 8 px of padding, 372 px remain, and at 34
  // px or more per row that makes ten.
  test("the calls screen lists the ten newest", () => {
    const book = bookWith(...Array.from({ length: 25 }, (_, index) => ({ summary: `#${index}` })));
    const listed = readDesk("calls", book).filter((text) => String(text).startsWith("#"));
    expect([listed.length, listed[0]]).toEqual([10, "#24"]);
  });

  test("the record tells an unreadable scoreboard from one that is awaited, and shows a score with gaps", () => {
    const book = bookWith();
    // Null stands for a scoreboard that couldn't be read, unlike the one still awaited, which
    // reads "Reading the scoreboard…" in the table above.
    book.scoreboard(null);
    expect(readDesk("record", book)).toContain("—");
    book.scoreboard(makeBoard());
    expect(readDesk("record", book)).toContain("No forecasts recorded yet");
    // The market's brier score is left out on purpose, so its place must show the missing mark
    // while the agent's own score still appears.
    book.scoreboard(
      makeBoard({ byAgent: [{ agentId: "a0", n: 7, skill: -0.083, brierAgent: 0.2, verdict: "new" }] }),
    );
    expect(readDesk("record", book)).toEqual(
      expect.arrayContaining(["7 settled", "−8%", "NEEDS MORE SETTLED", "brier 0.200 vs mkt —"]),
    );
  });

  // The first column changes the agent, the second the general settings. An order cap of zero must
  // read as no cap and not as $0.
  test.each([
    [{ enabled: false }, {}, "SWITCHED OFF"],
    [{}, { mcpEnabled: false }, "AGENTS OFF"],
    [{}, { mcpMaxOrderUsd: 0, mcpDailySpendUsd: 12.5 }, "no order cap · $12.50/day · edge ≥ 3¢"],
  ])("the status of %o under %o shows “%s”", (agent, settings, text) => {
    const book = bookWith();
    book.sync(makeConfig([makeAgent("a0", agent)], settings));
    expect(readDesk("status", book)).toContain(text);
  });
});

describe("the video wall", () => {
  // Both troubles hold at once, so the test can see which one wins.
  const troubled = { tradingGeoblocked: true, balanceSyncing: true };

  test("the account shows its gravest alert, and no figure while the backend is down", () => {
    // The balance is still shown while orders are refused. The alert is the last text painted,
    // which is why the end of the list is checked.
    const blocked = readWall(paintWallAccount, { account: makeAccount(troubled) });
    expect([blocked.includes("$800.00"), blocked.at(-1)]).toEqual([
      true,
      "POLYMARKET IS REFUSING ORDERS FROM THIS REGION",
    ]);
    // Without an account no sum may appear anywhere, hence the search for a dollar sign in all
    // texts joined together.
    const down = readWall(paintWallAccount, { account: null });
    expect(down.at(-1)).toBe("BACKEND DOWN — nothing here could be read");
    expect(down.join()).not.toContain("$");
  });

  test("calls and approvals are one stream, the newest first", () => {
    // One approval lies a millisecond before NOW and the other a millisecond after it, so the call
    // must come out between them.
    const approval = { text: "BUY 3", approvalId: null, mode: "live", decision: null, at: NOW - 1 } as const;
    const approvals = [{ ...approval, decision: "approved", at: NOW + 1 } as const, approval];
    const texts = readWall(paintWallCalls, {}, { book: bookWith({}), approvals });
    // The filter leaves out header and ages, so that only the order of the rows is compared.
    expect(texts.filter((text) => /BUY|Read/.test(String(text)))).toEqual([
      "✅ approved · BUY 3",
      "Read a market",
      "🛎 needs you · BUY 3",
    ]);
  });

  test("open positions are those that are held, the dearest first; settled ones have an outcome, the newest first", () => {
    // Positions 3 and 4 belong in neither list: one is only submitted, the other is resolved but
    // has no outcome. Number 5 is settled without a date and must sort behind the dated 6.
    const positions = [
      makePosition(1, { costUsd: 5 }),
      makePosition(2, { status: "partial", costUsd: 9 }),
      makePosition(3, { status: "submitted" }),
      makePosition(4, { resolved: true }),
      makeSettled(5, 2, { resolvedAt: null }),
      makeSettled(6, -2, { resolvedAt: "2026-03-01T00:00:00Z" }),
    ];
    const [open, settled] = [paintWallPositions, paintWallSettled].map((paint) =>
      readWall(paint, { positions }).filter((text) => String(text).startsWith("Market")),
    );
    expect(open).toEqual(["Market 2", "Market 1"]);
    expect(settled).toEqual(["Market 6", "Market 5"]);
  });

  test("a stopped engine's positions have their time, its calls aren't live, and what it never said isn't empty", () => {
    // The list was read 120 000 ms before NOW, which is the "2m ago" expected below.
    const positionsStatus = { isLoaded: true, error: null, asOf: NOW - 120_000 };
    const stopped = { account: null, positions: [makePosition(1)], positionsStatus };
    expect(readWall(paintWallPositions, stopped)).toContain("1 open · updated 2m ago");
    expect(readWall(paintWallCalls, stopped, { book: bookWith({}) })).toContain("waiting");
    // Lists that are still loading must end in the missing mark and not in a note that says they
    // are empty.
    const unread = { account: null, positionsStatus: loadingList, signalsStatus: loadingList };
    for (const paint of [paintWallPositions, paintWallSignals, paintWallSettled])
      expect(readWall(paint, unread).at(-1)).toBe("—");
  });

  test("simulated trades, and those that aren't the bot's, say so", () => {
    // The first position is a simulated one tied to signal 1, which is what makes that signal read
    // PAPER while signal 2 reads TRADED.
    const positions = [
      makeSettled(1, 2, { status: "dry_run", signalId: 1 }),
      makeSettled(2, -2, { signalSource: "external" }),
      makePosition(3, { signalSource: "external" }),
    ];
    const signals = [1, 2].map((id) => makeSignal(id, { traded: true }));
    const read = (paint: Parameters<typeof readWall>[0]) => readWall(paint, { positions, signals });
    expect(read(paintWallSettled)).toEqual(
      expect.arrayContaining(["+$2.00 (paper)", "Market 1", "−$2.00", "EXTERNAL · Market 2"]),
    );
    expect(read(paintWallPositions)).toContain("EXTERNAL · Market 3");
    expect(read(paintWallSignals).filter((text) => /PAPER|TRADED/.test(String(text)))).toEqual([
      "PAPER",
      "TRADED",
    ]);
  });

  test("a signal shows its size only when it has one", () => {
    // The cents are dropped and not rounded: 12 400.75 must read $12,400. A value of 0 counts as
    // having no size.
    const signals = [
      makeSignal(1, { dollarValue: 12_400.75, traded: true }),
      makeSignal(2, { source: "momentum", dollarValue: 0 }),
    ];
    expect(readWall(paintWallSignals, { signals })).toEqual(
      expect.arrayContaining(["YES 50¢ · $12,400", "TRADED", "MOMENT", "YES 50¢"]),
    );
  });

  test("the rails fall back to the defaults, and nothing trades while the server is off", () => {
    // NaN and undefined stand for two kinds of unusable setting, and both must lead to the
    // default.
    const broken = { mcpMaxOrderUsd: Number.NaN, mcpDailyLossUsd: undefined };
    const config = makeConfig([], { ...broken, mcpEnabled: false, mcpTradeMode: "live" });
    // Joining with a bar lets the pattern check that a value follows directly after its own label.
    // Trading must read OFF although its mode is live.
    expect(readWall(paintWallRails, { config }).join("|")).toMatch(
      /SERVER\|OFF\|AGENT TRADING\|OFF\|.*PER ORDER\|\$25\|.*LOSS STOP \/ DAY\|none/,
    );
  });
});

test.each([
  ["paper", "PAPER"],
  ["live", "LIVE"],
] as const)("on a %s account, agents set to live trade in %s", (accountMode, label) => {
  const config = makeConfig([], { mcpTradeMode: "live", accountMode });
  const texts = readWall(paintWallRails, { config });
  // A rail's value is painted right after its label, so the next text is the one to compare. The
  // paper account must win over the live setting.
  expect(texts[texts.indexOf("AGENT TRADING") + 1]).toBe(label);
});

test("a monitor paints at once, then after a change no sooner than the gap, and at its tick, also when its painter fails", () => {
  // CanvasMonitor makes its own canvas through document, which is replaced here by one that hands
  // out the measuring context.
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => measuringCanvas().context }) });
  const paintedAt: number[] = [];
  const monitor = new CanvasMonitor(new PlaneGeometry(), { ...DESK_MONITORS.calls, tick: 10 }, ({ now }) => {
    // Noted before the throw, so failed paints count too and show that the schedule carries on
    // after them.
    paintedAt.push(now);
    throw new Error("broken");
  });
  for (let time = 0; time < 20; time++) {
    // Two changes in a row must lead to one repaint, not two.
    if (time === 1 || time === 2) monitor.invalidate();
    monitor.update(time, time, 3);
  }
  // The first paint is at 0. The changes at 1 and 2 wait until the gap of 3 has passed, and the
  // tick of 10 then counts from that repaint, which gives 13.
  expect(paintedAt).toEqual([0, 3, 13]);
  // A gap longer than the tick holds that back too.
  for (const time of [23, 27, 28]) monitor.update(time, time, 15);
  expect(paintedAt.at(-1)).toBe(28);
  // With a gap of 15 after 13 nothing is due before 28, although the tick was reached at 23.
  expect(paintedAt).toHaveLength(4);
});

test("a repaint is uploaded only when it changed the picture", () => {
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => measuringCanvas().context }) });
  const book = bookWith({});
  const painter = deskPainter(DESK_MONITORS.calls, book.get("a0") as AgentDesk, book);
  const monitor = new CanvasMonitor(new PlaneGeometry(), DESK_MONITORS.calls, painter);
  // Seconds after the call. At 1 and 1.2 the age reads the same but the highlight is fading, at 60
  // it becomes 1m, at 119 it is still 1m and nothing differs, and at 120 it turns to 2m.
  const uploads = [1, 1.2, 60, 119, 120].map((seconds, repaint) => {
    const before = monitor.mesh.material.map?.version;
    // The updates are ten apart, well past this screen's tick of 1, so each one repaints and only
    // the upload is in question.
    monitor.update(10 * repaint, NOW + seconds * 1000, 0);
    return monitor.mesh.material.map?.version !== before;
  });
  expect(uploads).toEqual([true, true, true, false, true]);
});
