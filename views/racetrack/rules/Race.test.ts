/*
 * Drives a `Race` with snapshots and small steps of a scene clock, then checks its events, tally,
 * runners and racers. `see` delivers a snapshot without letting time pass, and `run` or `runUntil`
 * moves clock and race together, so a test can place two snapshots in the same instant. The start
 * helpers build on `startRace`, which feeds in the opening snapshot and resets the clock. A
 * constant random source makes the timings repeatable.
 */
import { describe, expect, test } from "vitest";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import type { ViewSnapshot } from "../../kit/liveView";
import { SceneClock } from "../../kit/SceneClock";
import { makeAccount, makePosition, makeSettled, makeSignal, makeSnapshot } from "../../kit/testing/fixtures";
import { GATE_X, laneOffset, R0, XF } from "../course/courseGeometry";
import { MAX_RACERS, Race, type RaceEvent } from "./Race";

const STEP_S = 0.01;
/**
 * Results resolved before this moment are history and don't count; one resolved exactly then does.
 */
const OPENED_AT = "2026-01-05T10:00:00Z";

/**
 * The second argument is the first number and not the end: `range(10, 3)` runs from 3 to 12.
 */
const range = (length: number, first = 1) => Array.from({ length }, (_, index) => first + index);
/**
 * Gives one gap fewer than there are times, so the length of an expected list also fixes the
 * number of events.
 */
const gaps = (times: number[]) => times.slice(1).map((time, index) => time - (times[index] ?? 0));
/**
 * One decimal, which means within 0.05 s, or five steps.
 */
const about = (seconds: number) => expect.closeTo(seconds, 1);

/** A race that has seen its first snapshot and is ready to start horses at once. */
function startRace(first: Partial<ViewSnapshot> = {}) {
  const clock = new SceneClock();
  const log: (RaceEvent & { at: number })[] = [];
  const onEvent = (event: RaceEvent) => log.push({ ...event, at: clock.time });
  const race = new Race({ clock, random: () => 0.5, openedAtMs: Date.parse(OPENED_AT), onEvent });
  const see = (fields: Partial<ViewSnapshot>) => race.ingest(makeSnapshot(fields));
  const runUntil = (isDone: () => boolean) => {
    for (let steps = 0; !isDone(); steps++) {
      // Ends a wait that can't succeed after 10,000 steps, 100 s on the scene clock, instead of
      // hanging the test run.
      if (steps > 10_000) throw new Error("It never happened.");
      // The clock goes first, so an event is logged with the time at the end of its step.
      clock.advance(STEP_S);
      race.update(STEP_S);
    }
  };
  const run = (seconds: number) => {
    // The half step absorbs rounding in the summed clock, which could otherwise add or drop a
    // step.
    const end = clock.time + seconds - STEP_S / 2;
    runUntil(() => clock.time >= end);
  };
  const timesOf = (kind: RaceEvent["kind"]) => log.filter((event) => event.kind === kind).map(({ at }) => at);
  // Whatever this snapshot lists is taken as stock. The second that follows lets the race settle,
  // and logged times count from the reset below.
  see(first);
  run(1);
  clock.time = 0;
  return { race, log, see, run, runUntil, timesOf };
}

/** With so many racers on the track, for the positions 1 and up. */
function startField(size: number, fields: Partial<BotPosition> = {}) {
  const driver = startRace();
  const positions = range(size).map((id) => makePosition(id, fields));
  // Positions are listed one at a time, each after the last has its racer. Listed together, only
  // the last six would race, and they would break in reverse order.
  for (const count of range(size)) {
    driver.see({ positions: positions.slice(0, count) });
    driver.runUntil(() => driver.race.racers.length === count);
  }
  return { ...driver, positions };
}

/** With the racer of the traded whale signal 1, which has just left the gate. */
function startSignalRacer() {
  const driver = startRace();
  driver.see({ signals: [makeSignal(1, { traded: true })] });
  // The walk to the gate takes 2.9 s, so the racer exists only after that.
  driver.runUntil(() => driver.race.racers.length === 1);
  return driver;
}

describe("snapshots", () => {
  test("what is listed at first neither walks, races nor counts", () => {
    const listed = {
      signals: range(60).map((id) => makeSignal(id)),
      positions: [makePosition(1), makeSettled(2, 9)],
    };
    const { race, log, see, run } = startRace(listed);
    // Seeing the same list a second time mustn't turn stock into news.
    see(listed);
    run(5);
    expect(log).toEqual([]);
    expect(race.tally.wins).toBe(0);
  });

  test("the signals that a restarted engine lists again don't walk", () => {
    const { race, see, run } = startRace();
    // The new run starts at 11:00. The signal created at 10:30 belongs to the time before it and
    // stays out, though it first appears after the restart; the one from 11:00:05 walks.
    const account = makeAccount({ sessionRunId: 2, sessionStartedAt: "2026-01-05T11:00:00Z" });
    see({ account });
    const signals = ["11:00:05", "10:30:00"].map((time, id) =>
      makeSignal(id, { createdAt: `2026-01-05T${time}Z` }),
    );
    see({ account, signals: signals.slice(1) });
    run(1);
    expect(race.runners).toHaveLength(0);
    see({ account, signals });
    run(1);
    expect(race.runners).toHaveLength(1);
  });

  test("each result counts once, and a simulated one until there is a real one, but no late history", () => {
    const { race, see } = startRace({ positions: [makePosition(1)] });
    // Resolved at the very moment of opening, the earliest that still counts.
    const simulated = makeSettled(2, 3, { status: "dry_run", resolvedAt: OPENED_AT });
    see({ positions: [simulated] });
    expect(race.tally).toEqual({ wins: 1, winPnl: 3, losses: 0, lossPnl: 0, isPaper: true });
    // The real win of 12 replaces the simulated 3, and simulated result 7 is ignored from then on.
    // The losses are 3 and 4, the latter without known dollars. Number 5 has no outcome, and 6 was
    // resolved a minute before opening.
    const positions = [
      makeSettled(1, 12),
      makeSettled(7, 30, { status: "dry_run" }),
      simulated,
      makeSettled(3, -5),
      makeSettled(4, 0, { pnlUsd: null }),
      makeSettled(5, 7, { outcomeCorrect: null }),
      makeSettled(6, 99, { resolvedAt: "2026-01-05T09:59:00Z" }),
    ];
    see({ positions });
    // The repeated list must leave the tally as it is.
    see({ positions });
    expect(race.tally).toEqual({ wins: 1, winPnl: 12, losses: 2, lossPnl: -5, isPaper: false });
  });

  test("a new run zeroes the tally, takes stock again and leaves the racers on the track", () => {
    const { race, see, run, positions } = startField(1);
    see({ positions: [...positions, makeSettled(2, 4)] });
    // The changed run id makes this a first snapshot again: its signal doesn't walk, its win
    // doesn't count and position 4 gets no racer, while the racer of position 1 runs on.
    see({
      account: makeAccount({ sessionRunId: 2 }),
      signals: [makeSignal(1)],
      positions: [...positions, makeSettled(3, 8), makePosition(4)],
    });
    run(2);
    expect(race.tally.wins).toBe(0);
    expect(race.runners).toEqual([]);
    expect(race.racers).toMatchObject([{ positionId: 1, state: "race" }]);
  });
});

describe("runners", () => {
  test("of a crowd of signals the whales and the largest walk, spaced out", () => {
    const { race, see, run, timesOf } = startRace();
    // Two signals share the id 1 but differ in source, and both must be told apart. Among the
    // whales the one with known dollars goes ahead.
    see({
      signals: [
        makeSignal(1, { source: "momentum", dollarValue: 100 }),
        makeSignal(1, { dollarValue: null }),
        makeSignal(2, { source: "momentum", dollarValue: 90_000 }),
        makeSignal(3, { dollarValue: 5000 }),
        makeSignal(4, { source: "momentum" }),
      ],
    });
    // The three start at about 0, 1.2 and 2.4 s. A skipped signal's walk lasts 3.4 s, so all of
    // them are still out.
    run(3);
    expect(race.runners.map(({ signal }) => `${signal.source} ${signal.id}`)).toEqual([
      "whale 3",
      "whale 1",
      "momentum 2",
    ]);
    // Two gaps mean three walks: the signals passed over don't get a turn later.
    run(10);
    expect(gaps(timesOf("walkIn"))).toEqual([about(1.2), about(1.2)]);
  });

  // A whale with 0 dollars is labelled like one with unknown dollars, and a price of 100 isn't
  // valid, so no cents are shown.
  test.for<[Partial<SignalRecord>, string]>([
    [{ dollarValue: 12_400 }, "🐋 $12K YES · Market 1"],
    [{ dollarValue: 4240, direction: "no" }, "🐋 $4.2K NO · Market 1"],
    [{ dollarValue: 0 }, "↗\uFE0E Market 1 YES 50¢"],
    [{ source: "momentum", dollarValue: 900, priceCents: 100 }, "↗\uFE0E Market 1 YES"],
  ])("a signal with %o is labelled %s", ([fields, label]) => {
    const { race, see, run } = startRace();
    see({ signals: [makeSignal(1, fields)] });
    run(0.1);
    expect(race.runners[0]?.label).toBe(label);
  });

  test("a traded signal loads the stall of its price, and its racer breaks from where it stood", () => {
    const { race, see, run } = startRace();
    const inStall = { x: expect.closeTo(GATE_X), z: expect.closeTo(R0 + laneOffset(90)) };
    see({ signals: [makeSignal(1, { traded: true, priceCents: 90 })] });
    // The horse has stood in its stall since 0.84 of 2.9 s, about 2.44 s. At 2.85 s the walk is
    // 0.983 done, and the load is (0.983 - 0.7) / 0.3 = 0.94.
    run(2.85);
    expect(race.runners).toMatchObject([{ stall: 1, stallLoad: expect.closeTo(0.94, 1), pose: inStall }]);
    // At 2.92 s the walk of 2.9 s is over, and a racer must have replaced the runner at the same
    // point, or the horse would jump.
    run(0.07);
    expect(race.runners).toEqual([]);
    expect(race.racers).toMatchObject([{ state: "break", pose: inStall }]);
  });

  test("a skipped signal is scratched once, short of the gate, and never races", () => {
    const { race, log, see, run } = startRace();
    see({ signals: [makeSignal(1)] });
    // That is 0.68 of the walk: the label has been gone since 0.63, and the way back starts at
    // 0.72, so the horse stands at its halt. The scratch came at 0.56 of 3.4 s, about 1.9 s.
    run(2.3);
    expect(race.runners).toMatchObject([{ stallLoad: 0, labelOpacity: 0, pose: { x: GATE_X - 2.6 } }]);
    run(5);
    expect(log).toMatchObject([
      { kind: "walkIn" },
      { kind: "scratch", at: about(1.9) },
      { kind: "walkOut", at: about(3.4) },
    ]);
  });
});

describe("racers", () => {
  test("of eight new positions the last six break, from the last to the first", () => {
    const { race, see, run, timesOf } = startRace();
    see({ positions: range(8).map((id) => makePosition(id)) });
    run(10);
    // The newest goes first, and positions 1 and 2 don't get a racer even after 10 s.
    expect(race.racers.map(({ positionId }) => positionId)).toEqual([8, 7, 6, 5, 4, 3]);
    expect(gaps(timesOf("break"))).toEqual(range(5).map(() => about(0.725)));
  });

  test.for<[string, BotPosition[], BotPosition[]]>([
    ["is filled later", [makePosition(1, { status: "submitted" })], [makePosition(1)]],
    ["is only simulated", [makePosition(1, { status: "dry_run" })], [makePosition(1, { status: "dry_run" })]],
    ["settles before its turn", [makePosition(1)], [makeSettled(1, 5)]],
    ["is unlisted before its turn", [makePosition(1)], []],
  ])("a position that %s gets no racer of its own", ([, first, second]) => {
    const { race, see, run } = startRace();
    see({ positions: first });
    // No time has passed since the first snapshot, so the position is still waiting for its turn
    // when this one changes it.
    see({ positions: second });
    run(2);
    expect(race.racers).toEqual([]);
  });

  test("on a full track a position waits for a place", () => {
    const { race, see, run, positions } = startField(MAX_RACERS);
    see({ positions: [...positions, makePosition(99)] });
    run(3);
    expect(race.racers).toHaveLength(MAX_RACERS);
    // Dropping position 1 from the list frees its place, and 99 breaks within 0.1 s.
    see({ positions: [...positions.slice(1), makePosition(99)] });
    run(0.1);
    expect(race.lastBreak?.positionId).toBe(99);
  });

  // A price of 0 isn't valid, and the limit of 70 doesn't stand in for it. By the other two rows a
  // cent is worth 0.037 of lane and 0.13 s, so lane 2.57 and 22.8 s are those of 40¢.
  test.for([
    { price: 99, lane: 0.387, lapSeconds: 15.13 },
    { price: 1, lane: 4.013, lapSeconds: 27.87 },
    { price: 0, lane: 2.57, lapSeconds: 22.8 },
  ])("at $price¢ a lap of lane $lane takes $lapSeconds s", ({ price, lane, lapSeconds }) => {
    const { race, run } = startField(1, { avgFillPriceCents: price, limitPriceCents: 70 });
    // The break has to be over first, so that the lap is timed at racing pace.
    run(1.5);
    // The numbers are copied out because the pose changes as the racer runs.
    const { x = 0, z = 0 } = race.lastBreak?.pose ?? {};
    run(lapSeconds);
    expect(z).toBeCloseTo(R0 + lane);
    expect(race.lastBreak?.pose).toMatchObject({ x: expect.closeTo(x), z: expect.closeTo(z) });
  });

  test.for<[string, Partial<BotPosition>, boolean]>([
    ["its signal's id", { signalId: 1 }, true],
    ["its market and side", { ticker: "market-1" }, true],
    ["the other side", { ticker: "market-1", direction: "no" }, false],
    ["the same id from another source", { signalId: 1, signalSource: "momentum" }, false],
    ["an earlier result in its market", { ticker: "market-1", resolved: true, outcomeCorrect: 1 }, false],
    ["an earlier canceled order in its market", { ticker: "market-1", status: "canceled" }, false],
  ])("a signal's racer and a position with %s", ([, fields, isBound]) => {
    const { race, see } = startSignalRacer();
    // The cost of 100 shows whether the racer was bound: a bound one takes its size from the
    // position, 1.54, and another keeps 1.41. A single racer is expected in either case.
    see({ positions: [makePosition(7, { status: "dry_run", costUsd: 100, ...fields })] });
    const expected = isBound
      ? { positionId: 7, size: 1.54 }
      : { positionId: null, size: expect.closeTo(1.41) };
    expect(race.racers).toMatchObject([{ state: "break", ...expected }]);
  });

  test("a signal's racer whose position has its own racer fades after 12 s", () => {
    const { race, see, run } = startRace();
    const trade = {
      signals: [makeSignal(1, { traded: true })],
      positions: [makePosition(7, { signalId: 1 })],
    };
    see(trade);
    // The position's racer breaks early, while the signal's leaves the gate at 2.9 s. At 14.5 s
    // the latter has raced for 11.6 s and may stay; at 15 s it has passed 12 and fades.
    run(14.5);
    see(trade);
    expect(race.racers.map(({ state }) => state)).toEqual(["race", "race"]);
    run(0.5);
    see(trade);
    run(1);
    expect(race.racers).toMatchObject([{ positionId: 7 }]);
    // The signal's racer was the last to break, and with it gone there is none to name.
    expect(race.lastBreak).toBeNull();
  });

  test.for<[string, Partial<BotPosition>, string]>([
    ["canceled", { status: "canceled", filledContracts: 0 }, "fade"],
    ["expired", { status: "expired" }, "fade"],
    ["gone", { status: "gone" }, "fade"],
    ["refused", { status: "error" }, "fade"],
    ["over without an outcome", { resolved: true }, "fade"],
    ["no longer listed", { id: 8 }, "fade"],
    ["canceled after a part was filled", { status: "canceled", filledContracts: 3 }, "break"],
  ])("the racer of an order that is %s", ([, fields, state]) => {
    const { race, see } = startSignalRacer();
    // Binds the racer to position 7 through the signal's id, so that the next snapshot decides its
    // fate. In the unlisted case position 8 carries the same signal, yet the racer of 7 still
    // fades.
    see({ positions: [makePosition(7, { signalId: 1, status: "submitted" })] });
    see({ positions: [makePosition(7, { signalId: 1, ...fields })] });
    expect(race.racers[0]?.state).toBe(state);
  });
});

describe("finales", () => {
  test("a win sprints 4.5 s after its break at the earliest, is photographed on the wire and leaves", () => {
    const { race, log, see, run, runUntil, timesOf } = startField(1, { avgFillPriceCents: 50 });
    run(1);
    // The result arrives 1 s after the break, so the sprint has to wait until 4.5 s.
    see({ positions: [makeSettled(1, 60)] });
    runUntil(() => timesOf("photoFinish").length > 0);
    // The wire is across the course from the gate, hence the negative `z` in the same lane.
    expect(race.racers).toMatchObject([
      { result: { pnlUsd: 60 }, pose: { x: XF, z: expect.closeTo(-(R0 + laneOffset(50))) } },
    ]);
    run(5);
    expect(log.map(({ kind }) => kind)).toEqual(["break", "sprint", "photoFinish", "leave"]);
    expect(gaps(log.map(({ at }) => at))).toEqual([about(4.5), expect.closeTo(3, 0), about(2.4)]);
  });

  // The nearer start gets the longer sprint: 0.5 before the wire leaves too little room for a
  // short one.
  test.for([
    { toWire: 0.5, seconds: 3 },
    { toWire: 0.8, seconds: 0.9 },
  ])("a sprint from $toWire before the wire lasts $seconds s", ({ toWire, seconds }) => {
    const { race, log, see, run, runUntil } = startField(1);
    // On the far side, where `z` is negative, racers run towards smaller `x`, so this stops just
    // before the wire.
    runUntil(() => race.racers.some(({ pose }) => pose.z < 0 && pose.x <= XF + toWire));
    see({ positions: [makeSettled(1, 5)] });
    run(STEP_S);
    expect(log.at(-1)).toMatchObject({ kind: "sprint", seconds });
  });

  test("a loss pulls up, stands, shrinks and leaves", () => {
    const { race, log, see, run } = startField(1);
    // Past the 4.5 s that a racer runs at least, so the loss can start its finale at once.
    run(6);
    see({ positions: [makeSettled(1, -20)] });
    run(2.26);
    expect(race.racers).toMatchObject([{ speed: 0, isOnTrack: false, pose: { scale: about(0.56) } }]);
    run(0.4);
    expect(log.map(({ kind }) => kind)).toEqual(["break", "pullUp", "leave"]);
  });

  test("finales take turns, the newest racer first, and those 3 s overdue fade", () => {
    const { race, log, see, run, positions, timesOf } = startField(12);
    // The newest racer has also run for more than 4.5 s by now, so all twelve are ready for their
    // finales.
    run(5);
    see({ positions: positions.map(({ id }) => makeSettled(id, -1)) });
    run(7);
    const pulledUp = log.flatMap((event) => (event.kind === "pullUp" ? [event.racer.positionId] : []));
    // With turns 0.32 s apart the tenth starts after 9 × 0.32 = 2.88 s. The eleventh would come at
    // 3.2 s, more than 3 s late, so racers 2 and 1 fade without pulling up. Their losses still
    // count in the tally.
    expect(pulledUp).toEqual(range(10, 3).reverse());
    expect(gaps(timesOf("pullUp"))).toEqual(range(9).map(() => about(0.32)));
    expect(race.racers).toEqual([]);
    expect(race.tally.losses).toBe(12);
  });
});
