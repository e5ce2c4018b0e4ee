/*
 * Describes the columns of the settled record, with one row for each side of a market that was
 * held. Besides the figures, the market cell carries tags from `SettledTags`, which say whether
 * both sides were held, what became of the position in the wallet and how the market resolved. The
 * wallet's part of that comes from `describeWalletState`, which keeps an unreadable wallet apart
 * from an empty one.
 */
import type { SettledRow } from "#model/engine/terminalPortfolio";
import { formatCents1, formatContracts, formatUsdGrouped, isPositive } from "#ui/kit/formatters";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn, PnlText, sideColumn } from "#ui/kit/records/tradeColumns";
import { formatDate } from "#ui/kit/shortFormatters";
import { MarketTitle } from "../MarketTitle";
import { shortenMarketId } from "../shortenMarketId";
import { settledOutcomeLabels } from "./settledOutcomeLabels";

export function listSettledColumns(onOpen: (conditionId: string) => void): TableColumn<SettledRow>[] {
  return [
    {
      header: "Market",
      kind: "grow",
      // A row may have no title, so the shortened market id is passed along to stand in for it.
      cell: (row) => (
        <MarketTitle market={row} untitled={shortenMarketId(row.conditionId)} onOpen={onOpen}>
          <SettledTags row={row} />
        </MarketTitle>
      ),
    },
    sideColumn,
    {
      header: "Outcome",
      // Label and colour come from the table that the filter chips take their labels from, so the
      // two can't drift apart.
      cell: ({ outcome }) => {
        const { label, tone } = settledOutcomeLabels[outcome];
        return <span className={tone}>{label}</span>;
      },
    },
    figureColumn("Contracts", ({ contracts }) => contracts, {
      fmt: formatContracts,
      title: "Contracts still outstanding when it settled.",
      isWideOnly: true,
    }),
    figureColumn("Avg cost", ({ avgCostCents }) => avgCostCents, { fmt: formatCents1, isWideOnly: true }),
    figureColumn("Cost", ({ costUsd }) => costUsd, { fmt: formatUsdGrouped }),
    figureColumn("Payout", ({ payoutUsd }) => payoutUsd, {
      fmt: formatUsdGrouped,
      title: "$1 a contract on the winning outcome, $0 on the loser.",
    }),
    {
      header: "P&L",
      title: "Net of the fees the ledger knows about.",
      kind: "num",
      // `feesKnown` changes the tooltip and not the value: `pnlUsd` is passed on as it came.
      cell: ({ pnlUsd, feesKnown }) => (
        <PnlText
          value={pnlUsd}
          title={
            feesKnown
              ? "Net of this market’s fees."
              : "Some fills here have no recorded fee, so a net figure would be a guess."
          }
        />
      ),
    },
    { header: "Settled", kind: "time", cell: ({ settledAt }) => formatDate(settledAt) },
  ];
}

function SettledTags({ row }: { row: SettledRow }) {
  const { bothSides, resolvedOutcomeLabel } = row;
  const wallet = describeWalletState(row);
  return (
    <>
      {bothSides && (
        <span
          className="tavrek-warn"
          title="Both sides were held to settlement, so this market appears once per side — won on one, lost on the other. It is counted in both columns above."
        >
          both sides
        </span>
      )}
      {wallet && <span>{wallet}</span>}
      {resolvedOutcomeLabel && <span>resolved {resolvedOutcomeLabel}</span>}
    </>
  );
}

/**
 * A won row reads “redeemable” while it is in the wallet and “redeemed” after. A row that was not
 * won but paid 5 dollars reads the same, because the payout counts as well as the outcome.
 */
function describeWalletState({ inWallet, outcome, payoutUsd }: SettledRow): string | null {
  // Has to come first. Null is falsy, so further down an unread wallet would pass for one that no
  // longer holds the position, and a winner would be called redeemed.
  if (inWallet === null) return "wallet unreadable";
  // A cancelled market, or one that ended 50:50, has no winner and pays all the same.
  if (outcome === "won" || isPositive(payoutUsd)) return inWallet ? "redeemable" : "redeemed";
  // A position that paid nothing and has left the wallet needs no tag.
  return inWallet ? "still in wallet as dust" : null;
}
