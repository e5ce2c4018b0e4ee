/*
 * Draws the numbers of a finished backtest as stat tiles, a list of tallies per asset and a list
 * of warnings. The tile components return bare tiles, so the caller supplies the grid around them,
 * while the two lists bring their own markup and return null when they have nothing to show.
 * Nothing here holds state: figures go from the result through the formatters to the screen, and a
 * figure that is missing ends as the missing mark instead of a zero.
 */
import type { BacktestTally, CryptoBacktestResult } from "#model/engine/backtests";
import type { Maybe } from "#model/engine/maybe";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatNumber, formatPnlUsd, formatUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { formatShare } from "#ui/kit/shortFormatters";
import { BacktestStat, signAccent } from "../widgets/stats";
import "./backtestFigures.css";

export interface TradeStatsProps {
  /**
   * Narrowed to the five fields that the tiles read, so a caller can pass any object that has
   * these.
   */
  result: Pick<
    CryptoBacktestResult,
    "n" | "windowsScanned" | "winRate" | "netEvCentsPerContract" | "totalPnlUsd"
  >;
  /** Follows the number of windows or signals, under the number of trades. */
  scannedText?: string;
  tradesLabel?: string;
  totalLabel?: string;
}

/** The first four tiles of every backtest: trades, win rate, edge and total. They belong in a `BacktestStatGrid`. */
export function TradeStats({
  result,
  scannedText = "windows scanned",
  tradesLabel = "Trades",
  totalLabel = "Total P&L",
}: TradeStatsProps) {
  // With no trades, a win rate or total of 0 says nothing about the strategy. Swapping the result
  // for null turns the last three tiles into the missing mark, while the first still reads
  // `result.n` and shows 0.
  const traded = result.n === 0 ? null : result;
  // Undefined without trades, and possibly missing with them; `isMissing` below must catch both
  // before `toFixed` is called. An edge of -0.5 shows as -0.50¢.
  const edgeCents = traded?.netEvCentsPerContract;
  return (
    <>
      <BacktestStat
        label={tradesLabel}
        value={formatNumber(result.n)}
        sub={`${formatNumber(result.windowsScanned)} ${scannedText}`}
      />
      <BacktestStat label="Win rate" value={formatShare(traded?.winRate, 1)} />
      <BacktestStat
        label="Edge / contract"
        value={isMissing(edgeCents) ? missingMark : `${edgeCents.toFixed(2)}¢`}
        tone={signAccent(edgeCents)}
      />
      <BacktestStat
        label={totalLabel}
        value={formatPnlUsd(traded?.totalPnlUsd)}
        tone={signAccent(traded?.totalPnlUsd)}
      />
    </>
  );
}

/**
 * A known drawdown gets the bad tone whatever its size, a missing one gets no tone. The number of
 * trades is not known here, so a run without trades shows $0.00 and not the missing mark.
 */
export function DrawdownStat({ usd }: { usd: Maybe<number> }) {
  return (
    <BacktestStat label="Max drawdown" value={formatUsd(usd)} tone={isMissing(usd) ? undefined : "bad"} />
  );
}

/** Wins, trades and result of each coin or category. Draws nothing without any. */
export function AssetTallies({ byAsset }: { byAsset: Record<string, BacktestTally> | null | undefined }) {
  // Null and undefined become an empty object, so they end in the same early return as a result
  // without assets.
  const tallies = Object.entries(byAsset ?? {});
  if (tallies.length === 0) return null;
  return (
    <ul className="backtest-tallies" aria-label="Results by asset">
      {tallies.map(([asset, tally]) => (
        <li key={asset} className="tavrek-box">
          <b>{asset}</b> <span className="tavrek-num tavrek-muted">{formatWins(tally)}</span>{" "}
          <span className={`tavrek-num ${pnlToneClass(tally?.pnlUsd)}`}>{formatPnlUsd(tally?.pnlUsd)}</span>
        </li>
      ))}
    </ul>
  );
}

/** What the engine says against trusting its result. Draws nothing without any. */
export function Caveats({ caveats }: { caveats: readonly string[] | null | undefined }) {
  if (!caveats?.length) return null;
  return (
    <ul className="backtest-caveats" aria-label="Caveats">
      {[...new Set(caveats)].filter(Boolean).map((caveat) => (
        <li key={caveat}>⚠ {caveat}</li>
      ))}
    </ul>
  );
}

/** 12/15 */
export function formatWins(tally: BacktestTally | undefined): string {
  // The second number is all trades, not losses: 12 wins and 3 losses give 12/15.
  return `${formatNumber(tally?.wins)}/${formatNumber(tally?.n)}`;
}
