/*
 * Lays out five tiles with the balances and results of a paper account. All figures come
 * ready-made from one portfolio record, so nothing is added up here, and each goes to its tile
 * together with the formatter that fits it.
 */
import type { PaperPortfolio } from "#model/engine/terminalPortfolio";
import { pnlAccent } from "#ui/kit/figures/figureTones";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatPct, formatUsdGrouped, formatUsdSigned } from "#ui/kit/formatters";
import { FigureTile } from "../FigureTile";

export function PaperFigures({ portfolio }: { portfolio: PaperPortfolio }) {
  const { cashUsd, bankrollUsd, totalValueUsd, equityUsd, totalUnrealizedPnlUsd, returnPct, realizedPnlUsd } =
    portfolio;
  // Both gain tiles give pnlAccent the same value that they display, so colour and number cannot
  // disagree. The realised profit sits in the hint of the Return tile.
  return (
    <div className="tavrek-fives">
      <FigureTile
        label="Paper cash"
        value={cashUsd}
        fmt={formatUsdGrouped}
        hint={`from ${formatUsdGrouped(bankrollUsd)} bankroll`}
      />
      <FigureTile label="Position value" value={totalValueUsd} fmt={formatUsdGrouped} />
      <FigureTile label="Equity" value={equityUsd} fmt={formatUsdGrouped} hint="cash + positions" />
      <FigureTile
        label="Unrealised"
        value={totalUnrealizedPnlUsd}
        fmt={formatUsdSigned}
        accent={pnlAccent(totalUnrealizedPnlUsd)}
      />
      <FigureTile
        label="Return"
        value={returnPct}
        fmt={(pct) => formatPct(pct, 2)}
        accent={pnlAccent(returnPct)}
        hint={
          <>
            realised <ValueCell v={realizedPnlUsd} fmt={formatUsdSigned} />
          </>
        }
      />
    </div>
  );
}
