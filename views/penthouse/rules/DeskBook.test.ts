/*
 * Feeds a `DeskBook` with configurations, calls and scoreboards made by the fixtures and checks
 * the desks that result. The first group covers which desks are shown, the second how calls are
 * booked and counted, and the last how scoreboard rows and live forecasts merge. Several tests
 * depend on the order of the steps, as the book keeps its state between them.
 */
import { describe, expect, test } from "vitest";
import { makeAgent, makeBoard, makeBook, makeCall, makeConfig, NOW } from "../testing/fixtures";
import { type AgentDesk, pulseBuckets } from "./agentDesk";
import type { DeskBook } from "./DeskBook";

const MINUTE_MS = 60_000;
/**
 * The live forecast that later tests start from; their cases differ from it in one or two fields.
 */
const forecast = {
  tool: "record_forecast",
  conditionId: "m1",
  title: "Rain",
  fairCents: 62,
  midCents: 55,
  edgeCents: 4.5,
  side: "yes",
} as const;
const shownIds = (book: DeskBook) => book.list().map(({ id }) => id);
const firstDesk = (book: DeskBook) => book.get("a0") as AgentDesk;

describe("which desks are shown", () => {
  test("the unnamed default agent has a desk when it is alone, but not beside others", () => {
    // With no configured agent the default one is alone and shown; with two it is hidden but still
    // has a desk, as the next test shows.
    expect([0, 2].map((count) => shownIds(makeBook(count)))).toEqual([["default"], ["a0", "a1"]]);
  });

  // Each case is one way to count as in use. An invalid id and a missing one both lead to the
  // default desk.
  test.each<[string, (book: DeskBook) => unknown]>([
    ["connects", (book) => book.call(makeCall({ call: "connect", agentId: "default" }))],
    ["stands in for an invalid id", (book) => book.call(makeCall({ agentId: "No id!" }))],
    ["has a forecast without an id", (book) => book.scoreboard(makeBoard({ recent: [{ agentId: null }] }))],
    ["has a score", (book) => book.scoreboard(makeBoard({ byAgent: [{ agentId: "default", n: 2 }] }))],
  ])("it gets one, in first place, once it %s", (_, use) => {
    const book = makeBook(1);
    // Read before the action, so the test also proves that the roster rises by exactly one.
    const { roster } = book;
    use(book);
    expect([shownIds(book), book.roster]).toEqual([["default", "a0"], roster + 1]);
  });

  test("it bears the name of the client that called last", () => {
    const book = makeBook(0);
    expect(book.call(makeCall({ agentId: null, client: "Heron" }))?.who.name).toBe("Heron");
  });

  test("a new configuration keeps the calls of those who stay, and the same one changes nothing", () => {
    const book = makeBook(2);
    book.call(makeCall());
    const config = makeConfig([makeAgent("a0", { name: "Renamed" })]);
    book.sync(config);
    // Taken between the two syncs: the second passes the same object and the third null, and
    // neither may raise it. The call booked before the first sync must survive the new name, while
    // `a1` has lost its desk and its call returns null.
    const { rev } = firstDesk(book);
    book.sync(config);
    book.sync(null);
    expect(book.list()).toMatchObject([{ ok: 1, rev, who: { name: "Renamed" } }]);
    expect(book.call(makeCall({ agentId: "a1" }))).toBeNull();
  });

  // Live trading needs the agent, the trade mode and the account all to be live. A disabled agent
  // or a disabled server gives "off".
  test.each([
    [{ mode: "live" }, { mcpTradeMode: "live", accountMode: "live" }, "live"],
    [{ mode: "live" }, { mcpTradeMode: "live", accountMode: "paper" }, "paper"],
    [{ enabled: false }, {}, "off"],
    [{}, { mcpEnabled: false }, "off"],
  ] as const)("an agent with %o under %o trades %s", (agent, settings, mode) => {
    const book = makeBook(0);
    book.sync(makeConfig([makeAgent("a0", agent)], settings));
    expect(firstDesk(book).mode).toBe(mode);
  });
});

describe("calls", () => {
  test("are booked once, at their place in time, and a connection is none", () => {
    const book = makeBook(2);
    const records = [
      makeCall({ summary: "first" }),
      makeCall({ summary: "late", tool: "preview_order", outcome: "refused", suppressed: 3 }, NOW - 5),
      makeCall({ summary: "same time" }),
      makeCall({ summary: "other desk", agentId: "a1" }, NOW - 1),
      makeCall({ call: "connect" }, NOW + 9),
    ];
    // The second round brings the same sequence numbers, so it must leave every count as it was.
    for (const record of [...records, ...records]) book.call(record);
    // Of two calls at the same time, the one booked later comes first. The connection is missing
    // here and doesn't move `lastAt` either; it only sets `connectAt`.
    expect(book.stream(9).map(({ summary }) => summary)).toEqual([
      "same time",
      "first",
      "other desk",
      "late",
    ]);
    expect(firstDesk(book)).toMatchObject({
      ok: 2,
      refused: 1,
      suppressed: 3,
      lastAt: NOW,
      connectAt: NOW + 9,
      orders: [{ summary: "late" }],
    });
  });

  test("are kept within bounds, while the counts go on", () => {
    const book = makeBook(1);
    // One order a minute for 50 minutes: the lists are cut to 40 calls and 10 orders, the pulse
    // keeps 31 entries, and the count of successes still reaches 50.
    for (let minute = 0; minute < 50; minute++)
      book.call(makeCall({ tool: "place_order" }, NOW + minute * MINUTE_MS));
    const { calls, orders, pulse, ok } = firstDesk(book);
    expect([calls.length, orders.length, pulse.length, ok]).toEqual([40, 10, 31, 50]);
    expect(calls[0]?.at).toBe(NOW + 49 * MINUTE_MS);
  });

  test("fall into the bucket of their age in minutes", () => {
    const pulse = [-1, 0, MINUTE_MS - 1, MINUTE_MS, 3 * MINUTE_MS].map((age) => ({
      at: NOW - age,
      outcome: "ok" as const,
    }));
    // Buckets run from oldest to newest. Ages 0 and 59,999 ms share the last one and 60,000 falls
    // in the middle one. The call from the future and the one exactly three minutes old are in
    // none.
    expect(pulseBuckets(pulse, NOW, 3).map(({ ok }) => ok)).toEqual([0, 1, 2]);
  });
});

// Each row holds a name, the fields of a second call, its distance from the forecast in
// milliseconds, and what the market must then contain. In the third row the read brings a fair
// value of its own, which is not taken over.
test.each([
  [
    "a read of it keeps the fair value",
    { conditionId: "m1", midCents: 57 },
    1,
    { title: "Rain", fairCents: 62, side: "yes", midCents: 57, forecastAt: NOW },
  ],
  ["a read without a mid keeps that too", { conditionId: "m1" }, 1, { midCents: 55, tool: "get_market" }],
  [
    "another market starts afresh",
    { conditionId: "m2", fairCents: 9 },
    1,
    { conditionId: "m2", fairCents: null, edgeCents: null, midCents: null, forecastAt: null },
  ],
  ["a refusal changes nothing", { conditionId: "m2", outcome: "refused" }, 1, { conditionId: "m1" }],
  ["an older call changes nothing", { conditionId: "m2" }, -1, { conditionId: "m1" }],
] as const)("after a forecast on a market, %s", (_, fields, laterMs, market) => {
  const book = makeBook(1);
  book.call(makeCall(forecast));
  expect(book.call(makeCall(fields, NOW + laterMs))?.market).toMatchObject(market);
});

describe("the scoreboard", () => {
  // The first two rows lie one second apart on either side of the three-minute limit. The others
  // change the value or the market. A count of 1 means that the row replaced the live forecast, 2
  // that both are kept.
  test.each([
    [{ createdAt: "2026-03-02 12:02:59" }, 1],
    [{ createdAt: "2026-03-02T12:03:00Z" }, 2],
    [{ fairValueCents: 63 }, 2],
    [{ conditionId: "m2" }, 2],
  ])("takes a live forecast's place only when it lists the same one (%o)", (fields, count) => {
    const book = makeBook(1);
    book.call(makeCall(forecast));
    const row = { agentId: "a0", conditionId: "m1", fairValueCents: 62, createdAt: "2026-03-02T12:00:01Z" };
    book.scoreboard(makeBoard({ recent: [{ ...row, ...fields }] }));
    expect(firstDesk(book).forecasts).toHaveLength(count);
  });

  test("lends its title to a market without one", () => {
    const book = makeBook(1);
    book.call(makeCall({ conditionId: "m1" }));
    book.scoreboard(makeBoard({ recent: [{ agentId: "a0", conditionId: "m1", title: "Rain" }] }));
    expect(firstDesk(book).market?.title).toBe("Rain");
  });

  test("keeps the score and leaves the live forecasts when it can't be read", () => {
    const book = makeBook(1);
    book.scoreboard(makeBoard({ recent: [{ agentId: "a0" }], byAgent: [{ agentId: "a0", n: 4 }] }));
    book.call(makeCall(forecast));
    // Null drops the scoreboard's row but not the score or the live forecast. The undefined that
    // follows is ignored, so the board stays null.
    book.scoreboard(null);
    book.scoreboard(undefined);
    expect(book.board).toBeNull();
    expect(firstDesk(book)).toMatchObject({ score: { n: 4 }, forecasts: [{ fairValueCents: 62 }] });
  });
});
