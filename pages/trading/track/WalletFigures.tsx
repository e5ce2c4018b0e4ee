/*
 * Shows five money tiles and, once a market has been decided, a line of wins and losses. The
 * figures come from two views of the same wallet: balances and open values from the current one,
 * costs and results from the last known record. The realised tile is the only one whose label and
 * hint depend on the data, and describeRealized works out its three parts together so that they
 * cannot contradict each other.
 */
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { pnlAccent } from "#ui/kit/figures/figureTones";
import { formatUsdGrouped, formatUsdSigned, isMissing } from "#ui/kit/formatters";
import { FigureTile } from "./FigureTile";

export interface WalletFiguresProps {
  /** What was paid, won and lost, as last known. */
  record: Partial<WalletPortfolio>;
  /** Balances hold only now. */
  current: Partial<WalletPortfolio>;
}

/** What the wallet is worth, and what it won or lost. */
export function WalletFigures({ record, current }: WalletFiguresProps) {
  // These come from current alone, so an old balance from the record is not passed off as today's.
  const { cashUsd, totalValueUsd, totalUnrealizedPnlUsd } = current;
  const { totalCostUsd, wonMarkets, lostMarkets, recordNote } = record;
  const realized = describeRealized(record);
  // The line of wins needs both counts as numbers and at least one decided market: 3 and 0 shows,
  // 0 and 0 does not.
  return (
    <>
      <div className="tavrek-fives">
        <FigureTile label="Cash" value={cashUsd} fmt={formatUsdGrouped} />
        <FigureTile
          label="Position value"
          value={totalValueUsd}
          fmt={formatUsdGrouped}
          hint="reconciled rows only"
        />
        <FigureTile
          label="Cost basis"
          value={totalCostUsd}
          fmt={formatUsdGrouped}
          hint="average cost, not FIFO"
        />
        <FigureTile
          label="Unrealised"
          value={totalUnrealizedPnlUsd}
          fmt={formatUsdSigned}
          accent={pnlAccent(totalUnrealizedPnlUsd)}
          hint="open positions only"
        />
        <FigureTile
          label={realized.label}
          value={realized.valueUsd}
          fmt={formatUsdSigned}
          accent={pnlAccent(realized.valueUsd)}
          hint={realized.hint}
        />
      </div>
      {typeof wonMarkets === "number" && typeof lostMarkets === "number" && wonMarkets + lostMarkets > 0 && (
        <p className="tavrek-record">
          <b className="tavrek-win">{wonMarkets} won</b> / <b className="tavrek-loss">{lostMarkets} lost</b>{" "}
          <span>{recordNote}</span>
        </p>
      )}
    </>
  );
}

type Results = Pick<
  WalletPortfolio,
  "realizedPnlUsd" | "realizedPnlNetUsd" | "realizedFeesUsd" | "settledPnlUsd"
>;

interface RealizedTexts {
  label: string;
  valueUsd: number | null;
  hint: string;
}

/** The result after fees; before them where a fee is unknown. */
export function describeRealized(wallet: Partial<Results>): RealizedTexts {
  const { realizedPnlUsd: grossUsd, realizedPnlNetUsd: netUsd } = wallet;
  // With gross 20 and no net, the tile shows 20 as "Realised, before fees". With neither known
  // this is false, so the plain label stands beside a null value.
  const isGross = isMissing(netUsd) && !isMissing(grossUsd);
  return {
    label: isGross ? "Realised, before fees" : "Realised",
    valueUsd: netUsd ?? grossUsd ?? null,
    hint: explainRealized(wallet, isGross),
  };
}

/**
 * The cases run from the most telling to the least, and the first whose figures are all known
 * wins.
 */
function explainRealized(wallet: Partial<Results>, isGross: boolean): string {
  const { realizedPnlUsd, realizedPnlNetUsd, realizedFeesUsd, settledPnlUsd } = wallet;
  // Undefined and null differ here. A net left undefined with fees of 0.40 names that amount,
  // whereas a null net reports an unknown fee even if a fee total is present.
  if (isGross) {
    // An engine that lacks the fee of some fill says so with a null.
    const areFeesKnown = realizedPnlNetUsd === undefined && !isMissing(realizedFeesUsd);
    const fees = areFeesKnown ? formatUsdGrouped(realizedFeesUsd) : "some fills have an unknown fee";
    return `fees not deducted: ${fees}`;
  }
  // All three are required because the hint explains how the shown net came about: 20 before 0.50
  // in fees, for a tile of 19.50.
  if (!isMissing(realizedPnlNetUsd) && !isMissing(realizedFeesUsd) && !isMissing(realizedPnlUsd)) {
    return `${formatUsdSigned(realizedPnlUsd)} before ${formatUsdGrouped(realizedFeesUsd)} in fees`;
  }
  if (!isMissing(settledPnlUsd)) return `${formatUsdSigned(settledPnlUsd)} of it from settlement`;
  return "sells and settlements";
}
