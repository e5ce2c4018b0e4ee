/*
 * Checks when a payday is announced, how settled positions are tallied, and which session figures
 * stay null. The payday tests share a starter that primes a tracker and returns a check function,
 * which moves its own clock forward and turns the event into text. The tracker and the set of
 * counted ids carry state from one call to the next, so the order of the calls within a test
 * matters.
 */
import { describe, expect, it } from "vitest";
import { accountEquity } from "#model/engine/accountEquity";
import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import { makeAccount, makePosition, makeSettled } from "../testing/fixtures";
import { MilestoneTracker, paydayText } from "./MilestoneTracker";
import { hubStats, tallySettled } from "./sessionFigures";

const MOUNTED_AT = Date.parse("2026-03-01T12:00:00Z");

describe("paydays", () => {
  /** Primed on an open position. Each check comes after the gap between two paydays, unless it says otherwise. */
  function startTracker(first = makeAccount()) {
    const tracker = new MilestoneTracker(MOUNTED_AT);
    let nowMs = 0;
    // The default of 61 s is just over the 60 s that must lie between two paydays, so a null comes
    // from the rule under test and not from the gap.
    const check = (positions: BotPosition[], account: AccountSnapshot, afterMs = 61_000) => {
      nowMs += afterMs;
      const event = tracker.check(positions, account, ({ id }) => `#${id}`, nowMs);
      return event && paydayText(event);
    };
    // The first check records position 1 as open and position 2 as settled. That is why 1 can
    // still bring a payday later, while 2 can't, even with $900.
    expect(check([makePosition(1), makeSettled(2, 900)], first)).toBeNull();
    return check;
  }

  // The threshold is 2% of the equity but at least $25. For 800 the share is only $16, so $25
  // applies and is itself enough; for 20,000 it is $400, which $300 misses. Of two equal wins the
  // first in the list is kept, hence #3 and not #1.
  it.each<[number, BotPosition[], string | null]>([
    [800, [makeSettled(1, 24)], null],
    [800, [makeSettled(1, 25)], "+$25.00 · #1"],
    [20_000, [makeSettled(1, 300)], null],
    [20_000, [makeSettled(3, 1400), makeSettled(1, 1400), makeSettled(4, 500)], "+$1,400.00 · #3"],
    [800, [makeSettled(2, 900)], null],
    [800, [makeSettled(1, 90, { status: "dry_run" })], null],
    [800, [makeSettled(5, 90, { resolvedAt: "2026-03-01T11:59:00Z" })], null],
    [800, [makeSettled(5, 90, { resolvedAt: "2026-03-01T12:00:05Z" })], "+$90.00 · #5"],
  ])("with an equity of %d (%#)", (totalUsd, positions, text) => {
    expect(startTracker()(positions, makeAccount({ totalUsd }))).toBe(text);
  });

  it("celebrates each step of a run once, and starts again silently with a new run", () => {
    const check = startTracker(makeAccount({ sessionPnlUsd: 90 }));
    const run = (sessionRunId: number, pnls: number[]) =>
      pnls.map((sessionPnlUsd) => check([], makeAccount({ sessionRunId, sessionPnlUsd })));
    // Priming at 90 sets step 0, and 130 reaches step 1. The fall to 80 doesn't lower the step, so
    // 150 is silent, and 210 reaches step 2.
    expect(run(1, [130, 80, 150, 210])).toEqual(["+$130.00 session P&L", null, null, "+$210.00 session P&L"]);
    // A new run forgets the step, and its first reading sets it without a payday. The loss of 250
    // counts as step 0, so 100 is the first new step.
    expect(run(2, [-250, 99, 100])).toEqual([null, null, "+$100.00 session P&L"]);
  });

  it("drops what comes within a minute, and the milestone that a settlement outranks", () => {
    const check = startTracker();
    const account = makeAccount({ sessionPnlUsd: 120 });
    expect(check([makeSettled(1, 120)], account)).toBe("+$120.00 · #1");
    // Position 3 is recorded as settled even though its payday is dropped, so the check after the
    // gap doesn't bring it up again.
    expect(check([makeSettled(3, 70)], account, 30_000)).toBeNull();
    expect(check([makeSettled(3, 70)], account)).toBeNull();
  });
});

it("tallies each position of the session once", () => {
  const resolvedAt = "2026-03-01T12:30:00Z";
  const positions = [
    makeSettled(1, 12, { resolvedAt }),
    makeSettled(2, -5, { resolvedAt }),
    makeSettled(3, 7, { resolvedAt, pnlUsd: null }),
    makeSettled(4, 50, { resolvedAt, status: "dry_run" }),
    makeSettled(5, 50, { resolvedAt: "2026-03-01T11:00:00Z" }),
    makeSettled(6, 50),
    makePosition(7),
  ];
  // Ids are added before the paper and session checks, so 4, 5 and 6 are in the set as well
  // although they add nothing. Position 7 is still open and stays out, which lets it count once it
  // settles.
  const counted = new Set<number>();
  expect(tallySettled(counted, positions, MOUNTED_AT)).toEqual({
    wins: 2,
    losses: 1,
    winPnl: 12,
    lossPnl: -5,
  });
  const later = [makeSettled(7, 3, { resolvedAt }), ...positions];
  expect(tallySettled(counted, later, MOUNTED_AT)).toEqual({ wins: 1, losses: 0, winPnl: 3, lossPnl: 0 });
});

it("gives no figure that the account can't vouch for", () => {
  const unread = makeAccount({
    totalUsd: 0,
    sessionBaselineUsd: 0,
    sessionRoiPct: 2,
    wins: 0,
    losses: 0,
    winRate: 0,
  });
  // The baseline of 0 voids both the P&L and the 2% return, and a win rate needs at least one
  // settled bet. Today's wins alone give no total, because a sum needs both parts.
  expect(hubStats({ ...unread, todayWins: 2 }, null)).toMatchObject({
    pnl: null,
    roi: null,
    winRate: null,
    settledToday: null,
  });
  // A total of 0 is accepted as real only with a baseline above 0, as the next case shows with
  // 150.
  expect(accountEquity(unread)).toBeNull();
  expect(accountEquity({ ...unread, sessionBaselineUsd: 150 })).toBe(0);
});
