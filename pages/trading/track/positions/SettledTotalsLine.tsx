/*
 * Sums up the settled record in one line: how the markets ended, then the net result with its
 * fees. Counts of special cases appear only when positive. The fees appear unless the figure is
 * missing, and rows that could not be valued are named as left out of the net.
 */
import type { SettledTotals } from "#model/engine/terminalPortfolio";
import { formatUsdGrouped, isMissing, isPositive } from "#ui/kit/formatters";
import { PnlText } from "#ui/kit/records/tradeColumns";

export function SettledTotalsLine({ totals }: { totals: SettledTotals }) {
  const { won, lost, closedOut, unknown, bothSides, pnlUsd, feesUsd, pnlMissingRows } = totals;
  return (
    <p className="tavrek-settled-totals">
      <span>
        {won} won · {lost} lost · {closedOut} closed out
        {isPositive(unknown) && <span className="tavrek-warn"> · {unknown} unknown</span>}
        {isPositive(bothSides) && ` · ${bothSides} held both sides`}
      </span>
      <span>
        Net <PnlText value={pnlUsd} />
        {!isMissing(feesUsd) && ` after ${formatUsdGrouped(feesUsd)} of fees`}
        {isPositive(pnlMissingRows) && ` — ${pnlMissingRows} row(s) could not be valued and are left out`}
      </span>
    </p>
  );
}
