/*
 * Shows the engine's bets in two tables with the same columns: the open ones, and the latest
 * listed ones that are resolved. Each column turns a record into a cell; the status column is a
 * component of its own because several fields compete to name a position's state. A table without
 * rows isn't drawn, so with no bets nothing appears at all.
 */
import type { Crypto15mStatus, CryptoPositionRecord } from "#model/engine/crypto";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import { Card } from "#ui/kit/Card";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import {
  formatCents,
  formatContracts,
  formatPnlUsd,
  formatUsd,
  isPositive,
  missingMark,
} from "#ui/kit/formatters";
import { MarketLink } from "#ui/kit/market/MarketLink";
import { PaperPill } from "#ui/kit/PaperPill";
import { Pill } from "#ui/kit/Pill";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn } from "#ui/kit/records/tradeColumns";
import { exitReasonLabels } from "./exitReasonLabels";
import "./markets.css";

const RESOLVED_ROWS = 20;

/**
 * In the Entry column, a missing average falls back to the limit price, but an average of 0
 * doesn't: `??` keeps the 0 and `|| null` then turns it into a missing figure, even if there is a
 * limit of 98.
 */
const columns: readonly TableColumn<CryptoPositionRecord>[] = [
  {
    header: "Asset",
    cell: ({ ticker, network, asset }) => <MarketLink ticker={ticker} env={network} label={asset} />,
  },
  {
    header: "Side",
    cell: ({ side, direction }) => (
      <Pill tone={side === "up" ? "win" : "loss"} caps>
        {side || direction || missingMark}
      </Pill>
    ),
  },
  { header: "Status", cell: PositionStatus },
  {
    header: "Contracts",
    kind: "num",
    cell: (row) => `${formatContracts(row.filledContracts)}/${formatContracts(row.targetContracts)}`,
  },
  figureColumn("Entry", (row) => (row.avgEntryCents ?? row.entryLimitCents) || null, { fmt: formatCents }),
  figureColumn("Cost", (row) => row.costUsd, { fmt: formatUsd }),
  {
    header: "P&L",
    kind: "num",
    // A paper position keeps its figure but carries a pill in front, so that its result isn't read
    // as real money.
    cell: (position) => (
      <>
        {isPaperPosition(position) && (
          <>
            <PaperPill />{" "}
          </>
        )}
        <ValueCell
          v={position.pnlUsd}
          fmt={formatPnlUsd}
          className={pnlToneClass(position.pnlUsd)}
          title="Not known yet"
        />
      </>
    ),
  },
];

export type CryptoPositionsProps = Pick<Crypto15mStatus, "open" | "recent">;

interface PositionsTableProps {
  title: string;
  rows: readonly CryptoPositionRecord[];
}

export function CryptoPositions({ open, recent }: CryptoPositionsProps) {
  // Filtering comes before the cut, so unresolved records use up none of the 20 places. Of 30
  // records with only the first unresolved, the second to the twenty-first show, in the order of
  // `recent`.
  const resolved = recent.filter(({ resolved }) => resolved).slice(0, RESOLVED_ROWS);
  return (
    <>
      <CryptoPositionsTable title="Open positions" rows={open} />
      <CryptoPositionsTable title="Recent (resolved)" rows={resolved} />
    </>
  );
}

function CryptoPositionsTable({ title, rows }: PositionsTableProps) {
  if (rows.length === 0) return null;
  return (
    <Card header={title}>
      <RecordTable className="crypto-positions" columns={columns} rows={rows} keyOf={({ id }) => id} />
    </Card>
  );
}

/**
 * The order of the checks decides which state is named: settling, then a listed exit reason, then
 * paper progress, then the raw status. A stopped position that still settles therefore reads
 * "resolving…", and a failed order with a listed reason shows that reason instead of "error".
 */
function PositionStatus(position: CryptoPositionRecord) {
  const { settling, exitReason, status, error, resolved, filledContracts } = position;
  if (settling) {
    return (
      <span
        className="tavrek-warn"
        title="Window closed — waiting on Polymarket's on-chain settlement to index (usually under ~2 min)."
      >
        resolving…
      </span>
    );
  }
  // The labels are in a Map, so a reason such as "constructor" finds nothing, where a plain object
  // would hand back an inherited member. An unlisted reason falls through to the checks below.
  const outcome = exitReason && exitReasonLabels.get(exitReason);
  if (outcome) {
    // Dims the label if the order was canceled or failed, to set it apart from the exit of a held
    // position.
    const isUnfilled = status === "canceled" || status === "error";
    return (
      <span className={isUnfilled ? "tavrek-missing" : undefined} title={outcome.tooltip}>
        {outcome.label}
      </span>
    );
  }
  // Paper records are named by their progress, not by their status: "dry_run" with 5 filled
  // contracts reads "filled".
  if (isPaperPosition(position))
    return resolved ? "settled" : isPositive(filledContracts) ? "filled" : "submitted";
  if (status !== "error") return status || missingMark;
  return (
    <span className="tavrek-loss" title={error || "Order error"}>
      error
    </span>
  );
}
