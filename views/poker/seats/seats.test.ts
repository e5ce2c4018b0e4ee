/*
 * Follows the data from scoreboard rows and live events to the roster, on to seats and plate
 * texts, and then to the ranked board lines. The last group drives `Seating` as a whole through a
 * host that records what it is told and whose clock the test moves by hand. Fixtures supply the
 * defaults, so a row mostly spells out just the fields its case turns on.
 */
import { describe, expect, test } from "vitest";
import type { StagedEvent } from "../../kit/beats/stagedEvents";
import {
  AGENTS,
  CONFIG,
  LAKERS,
  makeBoard,
  makeForecast,
  makeForecastCall,
  makeScore,
  makeSeats,
  minutesAgo,
  NOW,
} from "../testing/fixtures";
import { addLiveForecast, buildForecasterRoster, parseScoreTime } from "./forecasterRoster";
import { Seating } from "./Seating";
import { accuracyBoard, skillBoard } from "./scoreBoards";
import { plateText, recentTickers, seatLean, type TableSeat } from "./tableSeats";

describe("the roster", () => {
  // The first three name the same instant: a text without a zone is read as UTC, and 14:00 at
  // +02:00 is 12:00 UTC. Unreadable or absent text gives 0.
  test.for([
    ["2026-01-05 12:00:00", NOW],
    ["2026-01-05T12:00:00", NOW],
    ["2026-01-05T14:00:00+02:00", NOW],
    ["soon", 0],
    [null, 0],
  ] as const)("reads the time %s", ([text, time]) => {
    expect(parseScoreTime(text)).toBe(time);
  });

  test("counts every forecast, but keeps as calls only the newest open ones", () => {
    // The first row on a market stands, so 61 beats 40. An outcome of 0 still means settled, the
    // stale row is one minute past 48 hours, and 100 cents is not accepted as a fair value. A row
    // without a date escapes the age limit, and its mid of 0 becomes null.
    const board = makeBoard([
      makeForecast("a", { fairValueCents: 61 }),
      makeForecast("a", { fairValueCents: 40 }),
      makeForecast("a", { conditionId: "settled", outcome: 0 }),
      makeForecast("a", { conditionId: "stale", createdAt: minutesAgo(48 * 60 + 1) }),
      makeForecast("a", { conditionId: "impossible", fairValueCents: 100 }),
      makeForecast("a", { conditionId: "undated", createdAt: "", marketMidCents: 0 }),
    ]);
    const forecaster = buildForecasterRoster(board, AGENTS, NOW).get("agent|a");
    // Without a score, each of the six rows adds one to the total, including those that leave no
    // call.
    expect(forecaster).toMatchObject({ total: 6, lastAt: NOW - 60_000, score: null });
    expect([...(forecaster?.calls ?? [])]).toEqual([
      ["lakers", { fair: 61, mid: 50, at: NOW - 60_000 }],
      ["undated", { fair: 60, mid: null, at: 0 }],
    ]);
  });

  test("takes a live forecast only when it was recorded, and never over a newer call", () => {
    const roster = buildForecasterRoster(makeBoard([makeForecast("a")], [makeScore("a")]), AGENTS, NOW);
    const add = (event: StagedEvent, at = NOW) => addLiveForecast(roster, event, at, AGENTS);
    // Each entry spoils one condition of an otherwise valid event.
    for (const fault of [
      { outcome: "refused" },
      { tool: "get_market" },
      { fairCents: 0 },
      { conditionId: null },
    ] as const) {
      expect(add(makeForecastCall("a", fault))).toBeNull();
    }
    // Accepted, though it is a minute older than the call already held.
    expect(add(makeForecastCall("a"), NOW - 120_000)).toEqual({ ticker: "lakers", seatId: "agent|a" });
    // The total starts from the score's 12, not from the rows, and only the accepted call adds to
    // it.
    expect(roster.get("agent|a")?.total).toBe(13);
    // The older call was counted but did not replace the held value of 60.
    expect(roster.get("agent|a")?.calls.get("lakers")?.fair).toBe(60);

    add({ kind: "aiAnalysis", ...LAKERS, provider: "local", fairCents: 30, verdict: "pass" });
    // A panel analysis is keyed by its seat's own id rather than an agent's, and it carries no
    // market price.
    expect(roster.get("analyse")?.calls.get("lakers")).toEqual({ fair: 30, mid: null, at: NOW });
  });
});

describe("seats", () => {
  test("go to the six most recent of seven, from beside the dealer outwards", () => {
    // G is the newest and A, six minutes old, the oldest. The rows are passed oldest first, so the
    // expected order has to come from sorting by time.
    const seats = makeSeats(
      [..."gfedcba"].map((id, age) => makeForecast(id, { createdAt: minutesAgo(age) })).reverse(),
    );
    expect(seats.map(({ member, label }) => `${member} ${label}`).join()).toBe(
      "greed G,fomo F,panic E,quant D,doubt C,risk B",
    );
  });

  test("namesakes are told apart, and someone with only a record sits too", () => {
    // A has a score but no row among the recent forecasts, so it enters the roster in the second
    // pass, without calls. Its plate therefore shows a dash for the price.
    const seats = makeSeats([makeForecast("gone1"), makeForecast("gone2")], [makeScore("a")]);
    expect(seats.map((seat) => plateText(seat, "lakers"))).toEqual([
      "Deleted agent (?) · 60¢",
      "Deleted agent (?) · 60¢",
      "🦊 A · —",
    ]);
  });

  test("lean only against a known price", () => {
    // A fair value of 60 is set against each mid: above 50 it leans YES, below 70 it leans NO, and
    // an equal or missing price gives no lean.
    const seats = makeSeats(
      [50, 70, 60, null].map((marketMidCents, index) =>
        makeForecast("abcd".charAt(index), { marketMidCents }),
      ),
    );
    expect(seats.map((seat) => seatLean(seat, "lakers"))).toEqual([true, false, null, null]);
  });

  test("recall the three markets called last, oldest first", () => {
    const call = (id: string, conditionId: string, age: number) =>
      makeForecast(id, { conditionId, createdAt: minutesAgo(age) });
    // Newest first, the markets run w, z, y, x, because w counts from its latest call, one minute
    // ago, and not from the one nine minutes ago. The first three are then reversed.
    const seats = makeSeats([
      call("a", "w", 9),
      call("a", "x", 8),
      call("a", "y", 3),
      call("b", "z", 2),
      call("b", "w", 1),
    ]);
    expect(recentTickers(seats)).toEqual(["y", "z", "w"]);
  });
});

describe("score boards", () => {
  test("rank forecasters by skill, those without one last", () => {
    const worse = makeScore("b", {
      skill: -0.7,
      verdict: "market-better",
      brierAgentPaired: null,
      brierMarket: null,
    });
    // With `n` at 0 the score is dropped on enrolment, so A ranks last as someone without a skill.
    const seats = makeSeats([makeForecast("a")], [makeScore("a", { n: 0 }), worse, makeScore("c")]);
    // B's paired score is null, so its line falls back to the plain 0.250, and the market part is
    // left out.
    expect(skillBoard(seats).lines).toMatchObject([
      { name: "C", value: "+12%", bar: 0.24, tone: "good", sub: "Brier 0.200 vs mkt 0.225 · 8 settled" },
      { name: "B", value: "−70%", bar: -1, tone: "bad", sub: "Brier 0.250 · 8 settled" },
      { name: "A", value: "—", bar: null, tone: "none", sub: "nothing settled yet · 1 open" },
    ]);
  });

  test("rank personas by accuracy", () => {
    // The row without trades is passed first to show that it sinks to the end. The others sit on
    // or just below the limits of 0.45 and 0.55.
    const { lines } = accuracyBoard([
      { id: "doubt", right: 0, n: 0 },
      { id: "panic", right: 44, n: 100 },
      { id: "greed", right: 45, n: 100 },
      { id: "fomo", right: 55, n: 100 },
    ]);
    expect(lines.map(({ name, value, tone }) => `${name} ${value} ${tone}`)).toEqual([
      "FOMO 55% good",
      "GREED 45% neutral",
      "PANIC 44% bad",
      "DOUBT — none",
    ]);
  });
});

describe("seating", () => {
  // Builds a new `Seating` and a new record on each call, so cases share no state.
  function startSeating() {
    const seen = {
      now: NOW,
      labels: null as string[] | null,
      agenda: [] as string[],
      feed: [] as string[],
      banners: [] as string[],
    };
    const seating = new Seating({
      now: () => seen.now,
      setSeats: (seats: readonly TableSeat[] | null) => {
        seen.labels = seats?.map(({ label }) => label) ?? null;
      },
      noteAgenda: (ticker, title) => seen.agenda.push(`${ticker}: ${title}`),
      log: (text) => seen.feed.push(text),
      showdown: (line) => seen.banners.push(line),
    });
    return { seating, seen };
  }
  const one = makeBoard([makeForecast("a")]);
  const two = makeBoard([makeForecast("a"), makeForecast("b")]);

  // A single forecaster is too few even when agents are chosen, and so is a board that could not
  // be read. With two forecasters the choice decides, and null means agents.
  test.for([
    { scoreboard: one, councilChoice: "agents", labels: null },
    { scoreboard: two, councilChoice: "personas", labels: null },
    { scoreboard: two, councilChoice: null, labels: ["A", "B"] },
    { scoreboard: null, councilChoice: "agents", labels: null },
  ] as const)("with the choice $councilChoice it seats $labels", ({ labels, ...extra }) => {
    const { seating, seen } = startSeating();
    seating.ingest({ config: CONFIG, ...extra });
    expect(seen.labels).toEqual(labels);
    // Both forecasts are on one market, so it is noted once.
    expect(seen.agenda).toEqual(labels ? [`lakers: ${LAKERS.title}`] : []);
  });

  test("a live forecast takes a seat at once, and keeps it until the scoreboard should list it", () => {
    const { seating, seen } = startSeating();
    seating.ingest({ config: CONFIG, scoreboard: one });
    // The event has no title, so the market name in the feed has to come from the board's row.
    seating.activity({ seq: 1, at: NOW, ev: makeForecastCall("b", { title: null }) });
    // B comes first because its forecast is a minute newer than A's.
    expect(seen).toMatchObject({ labels: ["B", "A"], feed: ["🎯 🦊 B · Lakers win fair 70¢"] });
    seen.now += 119_000;
    // The copy matters: the same object would not count as a new board, and nothing would be
    // pruned or rebuilt.
    seating.ingest({ config: CONFIG, scoreboard: { ...one } });
    expect(seen.labels).toEqual(["B", "A"]);
    // The forecast is now exactly 120,000 ms old and is dropped. That leaves A alone, so the
    // personas return.
    seen.now += 1000;
    seating.ingest({ config: CONFIG, scoreboard: { ...one } });
    expect(seen.labels).toBeNull();
  });

  test("a renamed agent's plate follows", () => {
    const { seating, seen } = startSeating();
    seating.ingest({ config: CONFIG, scoreboard: two });
    const mcpAgents = AGENTS.map((agent) => ({ ...agent, name: `Dr ${agent.name}` }));
    // The board is the same object, so the new names alone must bring about the rebuild.
    seating.ingest({ config: { ...CONFIG, mcpAgents }, scoreboard: two });
    expect(seen.labels).toEqual(["Dr A", "Dr B"]);
  });

  test("the first scoreboard only primes; forecasts settled since are a showdown", () => {
    const { seating, seen } = startSeating();
    // The second score is there to reach the minimum of two forecasters; without it no agent would
    // be seated and no count compared.
    const settled = (nPaired: number) => makeBoard([], [makeScore("a", { nPaired }), makeScore("b")]);
    seating.ingest({ config: CONFIG, scoreboard: settled(8) });
    expect(seen.banners).toEqual([]);
    seating.ingest({ config: CONFIG, scoreboard: settled(10) });
    // A new board with unchanged counts: the difference is 0, so no second banner follows.
    seating.ingest({ config: CONFIG, scoreboard: settled(10) });
    expect(seen).toMatchObject({
      banners: ["A · 2 settled · skill +12%"],
      feed: ["🂡 showdown · A · 2 settled"],
    });
  });
});
