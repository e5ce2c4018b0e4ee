/*
 * Presents a preview of selling all positions: the estimated proceeds, a table of what would be
 * sold and notices about what is left out or unknown. It changes nothing and sends nothing; the
 * preview and its age come in from outside. The wallet's holdings are used just to name the rows.
 * Warnings about single positions appear inside their rows, those about the whole sale around the
 * table.
 */
import type { FlattenPosition, FlattenPreview } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing, isPositive } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn, SideText } from "#ui/kit/records/tradeColumns";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import { OLDER_ESTIMATE } from "../../usePreview";
import { nameHolding } from "./nameHolding";

export interface FlattenOfferProps {
  preview: FlattenPreview;
  /** There was no newer one when it was asked for. */
  isOutdated: boolean;
  /**
   * Passed on to nameHolding, which names a preview row with the help of these positions.
   */
  holdings: readonly WalletPosition[];
}

/** What selling everything would bring, position by position. */
export function FlattenOffer({ preview, isOutdated, holdings }: FlattenOfferProps) {
  const { ok, message, settledSkipped, proceedsUsd, positions, engineTracked } = preview;
  // A preview that is not ok shows its message and nothing else, so no proceeds or rows appear
  // beside a refusal.
  if (!ok) return <NoticeBox tone="warn">{message}</NoticeBox>;
  // The settled notice needs a positive count and adapts its grammar: 1 gives "position is", 3
  // gives "positions are". The last notice depends on engineTracked being missing, not on its
  // being zero, because unknown and none are different answers. Blocked positions stay in the
  // table, marked as warned, so that the user sees what will remain.
  return (
    <div className="tavrek-offer">
      {isPositive(settledSkipped) && (
        <NoticeBox>
          <b>{settledSkipped}</b> settled {settledSkipped === 1 ? "position is" : "positions are"} not listed:
          a resolved market has no book to sell into. A loser is worth $0.00, a winner is redeemed rather than
          sold. You find {settledSkipped === 1 ? "it" : "them"} in the settled record below the positions
          table.
        </NoticeBox>
      )}
      <div className="tavrek-proceeds">
        <div>
          <span className="tavrek-label">Estimated proceeds</span>
          <ValueCell v={proceedsUsd} fmt={formatUsdGrouped} className="tavrek-num" />
        </div>
        <span className="tavrek-hint">
          {isOutdated ? OLDER_ESTIMATE : "An estimate from the book at this moment, not a quote."} Each sell
          is a fill-and-kill: whatever does not cross is killed, not rested.
        </span>
      </div>
      <ScrollRegion label="Positions to sell" className="tavrek-box tavrek-longtable">
        <RecordTable
          columns={listOfferColumns(holdings)}
          rows={positions}
          keyOf={({ conditionId, side }) => `${conditionId} ${side}`}
          isWarned={({ blocked }) => Boolean(blocked)}
        />
      </ScrollRegion>
      {isMissing(engineTracked) && (
        <NoticeBox>
          We could not read the engines’ own position tables, so how many of these an engine is tracking is
          unknown — not none.
        </NoticeBox>
      )}
    </div>
  );
}

/**
 * The columns are built by a function because the market cell needs the holdings, which are known
 * at render time.
 */
function listOfferColumns(holdings: readonly WalletPosition[]): TableColumn<FlattenPosition>[] {
  return [
    {
      header: "Market",
      kind: "grow",
      // The three notes are independent of each other, so a row can show several at once. The text
      // of blocked is the reason and follows a fixed lead-in, while partial is shown as it comes.
      cell: (position) => (
        <div className="tavrek-offered">
          <b>{nameHolding(position, holdings)}</b>
          {position.blocked && <span className="tavrek-warn">Will NOT be sold: {position.blocked}</span>}
          {position.partial && <span className="tavrek-warn">{position.partial}</span>}
          {position.engineTracked && (
            <span>An engine is tracking this one; its reconcile will book the close.</span>
          )}
        </div>
      ),
    },
    { header: "Side", cell: ({ side }) => <SideText side={side} /> },
    figureColumn("Size", ({ size }) => size, { fmt: formatContracts }),
    figureColumn("Bid", ({ bidCents }) => bidCents, { fmt: formatCents1 }),
    figureColumn("Est. proceeds", ({ proceedsUsd }) => proceedsUsd, { fmt: formatUsdGrouped }),
  ];
}
