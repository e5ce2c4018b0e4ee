/*
 * Describes the columns of the open positions table. `listPositionColumns` closes over the
 * resolution statuses and the handler that opens a market, so it has to be called again when
 * either changes. Figures pass through shared cells, and average cost and mark also carry a dot
 * fed with the stamp of their source. The order of the array is the order of the columns.
 */
import { CircleAlert } from "lucide-react";
import type { BasisSource } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatUsdGrouped } from "#ui/kit/formatters";
import { FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import { Pill } from "#ui/kit/Pill";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn, PnlText, sideColumn } from "#ui/kit/records/tradeColumns";
import { MarketTitle } from "../MarketTitle";
import { ResolutionStatusChip } from "../venue/ResolutionStatusChip";
import type { ResolutionStatuses } from "../venue/useResolutionStatus";

/**
 * Being a full `Record`, it won't compile if a new basis source is added without a text.
 */
const basisTexts: Record<BasisSource, string> = {
  "data-api":
    "Polymarket’s own average for this wallet. Your fill ledger does not reach back this far — press Reconcile fills to replace it with ours.",
  ledger: "Average cost computed here from your reconciled fills.",
};

export function listPositionColumns(
  resolutions: ResolutionStatuses,
  onOpen: (conditionId: string) => void,
): TableColumn<WalletPosition>[] {
  return [
    {
      header: "Market",
      kind: "grow",
      // Statuses are looked up by market and not by side, so two positions on opposite sides of
      // one market show the same chip. The “no basis” tag follows `unreconciled`, the same field
      // by which the positions tab marks a row as warned.
      cell: (position) => (
        <MarketTitle market={position} onOpen={onOpen}>
          {position.unreconciled && (
            <span className="tavrek-warn">
              <CircleAlert className="tavrek-icon tavrek-icon-sm" aria-hidden />
              no basis
            </span>
          )}
          <ResolutionStatusChip status={resolutions[position.conditionId]} />
          {position.redeemable && <Pill tone="win">redeemable</Pill>}
          <UnknownFieldsNote unknowns={position.unknowns} compact />
        </MarketTitle>
      ),
    },
    sideColumn,
    figureColumn("Size", ({ size }) => size, { fmt: formatContracts }),
    {
      header: "Avg cost",
      kind: "num",
      // The tooltip tells whose average this is. Without a basis source it is undefined, and React
      // then sets no title at all.
      cell: ({ sources, avgCostCents, basisSource }) => (
        <span title={basisSource ? basisTexts[basisSource] : undefined}>
          <FreshnessDot stamp={sources.avgCost} />
          <ValueCell v={avgCostCents} fmt={formatCents1} />
        </span>
      ),
    },
    {
      header: "Mark",
      kind: "num",
      // The stamp for the mark is filed under `probability` in `sources`, not under a name like
      // the column's.
      cell: ({ sources, markCents }) => (
        <>
          <FreshnessDot stamp={sources.probability} />
          <ValueCell v={markCents} fmt={formatCents1} />
        </>
      ),
    },
    figureColumn("Value", ({ valueUsd }) => valueUsd, { fmt: formatUsdGrouped }),
    {
      header: "P&L",
      title: "Unrealised for an open position; realised once the market settles.",
      kind: "num",
      cell: ({ unrealizedPnlUsd }) => <PnlText value={unrealizedPnlUsd} title="Unrealised — mark vs cost" />,
    },
  ];
}
