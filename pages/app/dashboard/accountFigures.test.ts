/*
 * Pins down the texts and accents of the account's tiles, above all where a number is missing,
 * zero, or rounds to zero. The helper fills in a total, and each case adds only the fields it is
 * about.
 */
import { describe, expect, it } from "vitest";
import type { AccountSnapshot } from "#model/engine/ledger";
import {
  alltimeFigure,
  balanceFigure,
  openPositionsFigure,
  sessionFigure,
  winRateFigure,
} from "./accountFigures";

const account = (fields: Partial<AccountSnapshot>) => ({ totalUsd: 1040, ...fields }) as AccountSnapshot;

/**
 * These agree with the helper's total: 1040 less 1000 is 40, which is 4% of 1000.
 */
const session = { sessionBaselineUsd: 1000, sessionPnlUsd: 40, sessionRoiPct: 4 };

describe("what the account's tiles say", () => {
  // A loss of 0.004 rounds to $0.00 and must not look like a loss, so its accent is good. While
  // the balance syncs, the amount stays but the accent is neutral. A baseline of 0 counts as not
  // yet known.
  it.each([
    [session, "+$40.00", /^\$1,000 → \$1,040 · \+4\.0% · since 6h ago$/, "good"],
    [{ ...session, sessionPnlUsd: -0.5 }, "-$0.50", /since/, "bad"],
    [{ ...session, sessionPnlUsd: -0.004 }, "$0.00", /since/, "good"],
    [{ ...session, balanceSyncing: true }, "+$40.00", /self-corrects in a moment$/, "neutral"],
    [{ sessionBaselineUsd: 0, sessionPnlUsd: 0 }, "$0.00", /^session baseline pending$/, "good"],
  ])("of a session %j", (fields, value, hint, accent) => {
    // Half an hour past the sixth, so the time the test takes can't change "6h ago".
    const started = { sessionStartedAt: new Date(Date.now() - 6.5 * 3_600_000).toISOString() };
    expect(sessionFigure(account({ ...started, ...fields }))).toMatchObject({
      value,
      hint: expect.stringMatching(hint),
      accent,
    });
  });

  // A rate of 58.3 without wins or losses is not shown, while 0 after three losses is a real 0.0%.
  it.each([
    [{ wins: 0, losses: 0, winRate: 58.3, realizedPnlUsd: 0 }, "—", "0W / 0L · pos-derived realized $0.00"],
    [{ wins: 2, losses: null, winRate: null }, "—", "2W / —L · pos-derived realized —"],
    [{ wins: 0, losses: 3, winRate: 0, realizedPnlUsd: -9 }, "0.0%", "0W / 3L · pos-derived realized -$9.00"],
  ])("of wins and losses %j", (fields, value, hint) => {
    expect(winRateFigure(account(fields))).toMatchObject({ value, hint });
  });

  // The tile shows a bare $0.00, and only the shared text adds the plus. The end of the pattern
  // also demands that the closing address has no scheme in front.
  it("a result of nothing is shared with its plus", () => {
    const { value, shareText } = alltimeFigure(account({ roiPct: 0, alltimePnlUsd: 0 }));
    expect(value).toBe("$0.00");
    expect(shareText).toMatch(
      /^All-time on Tavrek Wendrel: \+\$0\.00 \(\+0\.0%\)\. Free Polymarket auto-trader by @\S+ · (?!https?:)\S+$/,
    );
  });

  // The open count is passed as a real 0 here, so the dash must come from the missing account. An
  // absent accent counts as neutral.
  it("without an account nothing is zero, and nothing can be shared", () => {
    const figures = [
      balanceFigure(null),
      sessionFigure(null),
      alltimeFigure(null),
      openPositionsFigure(null, 0, 25),
      winRateFigure(null),
    ];
    expect(figures.map(({ value }) => value)).toEqual(Array(5).fill("—"));
    expect(figures.filter(({ accent = "neutral", shareText }) => accent !== "neutral" || shareText)).toEqual(
      [],
    );
  });
});
