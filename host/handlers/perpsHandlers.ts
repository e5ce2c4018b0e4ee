/*
 * Ties each request about perps to one engine method, and to the answer that stands in for the
 * engine's when the backend isn't running. That answer keeps the shape its caller expects: an
 * empty board, a null status or, for the others, a refusal.
 */
import { engineCall } from "./engineCall";
import type { GroupHandlers } from "./handlerTable";

const NOT_RUNNING = "Backend is not running.";
const FLATTEN_TIMEOUT_MS = 60_000;
/**
 * A quarter of an hour, fifteen times what a flatten gets.
 */
const BACKTEST_TIMEOUT_MS = 900_000;

const refuse = () => ({ ok: false as const, message: NOT_RUNNING });

/** The market maker for perpetual futures. */
export const perpsHandlers = {
  perps: {
    board: engineCall({
      method: "perpsBoard",
      // The zeros only fill the shape; `ok` and `error` tell them apart from real figures.
      whenDown: (now) => ({
        ok: false,
        error: NOT_RUNNING,
        markets: [],
        poolPerMarketUsd: 0,
        dailyPoolUsd: 0,
        activeMarkets: 0,
        exchangeVol7dUsd: 0,
        volumeCoverage: 0,
        makerVol7dNeededUsd: 0,
        myQuoteScore: 0,
        fetchedAt: Date.parse(now),
      }),
    }),
    status: engineCall({ method: "perpsStatus", whenDown: () => null }),
    link: engineCall({ method: "perpsLink", whenDown: refuse }),
    unlink: engineCall({ method: "perpsUnlink", whenDown: refuse }),
    flatten: engineCall({ method: "perpsFlatten", timeoutMs: FLATTEN_TIMEOUT_MS, whenDown: refuse }),
    cancelAll: engineCall({ method: "perpsCancelAll", whenDown: refuse }),
    backtest: engineCall({ method: "perpsBacktest", timeoutMs: BACKTEST_TIMEOUT_MS, whenDown: refuse }),
  },
} satisfies { perps: GroupHandlers<"perps"> };
