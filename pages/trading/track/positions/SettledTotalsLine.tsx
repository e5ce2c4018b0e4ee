import type { SettledTotals } from "#model/engine/terminalPortfolio";
import { formatUsdGrouped, isMissing } from "#ui/kit/formatters";
import { PnlText } from "#ui/kit/records/tradeColumns";

export function SettledTotalsLine({ totals }: { totals: SettledTotals }) {
  const { won, lost, closedOut, unknown, bothSides, pnlUsd, feesUsd, pnlMissingRows } = totals;
  return (
    <p className="tavrek-settled-totals">
      <span>
        {won} won · {lost} lost · {closedOut} closed out
        {unknown > 0 && <span className="tavrek-warn"> · {unknown} unknown</span>}
        {bothSides > 0 && ` · ${bothSides} held both sides`}
      </span>
      <span>
        Net <PnlText value={pnlUsd} />
        {!isMissing(feesUsd) && ` after ${formatUsdGrouped(feesUsd)} of fees`}
        {pnlMissingRows > 0 && ` — ${pnlMissingRows} row(s) could not be valued and are left out`}
      </span>
    </p>
  );
}
