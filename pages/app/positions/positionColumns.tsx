/*
 * Defines the columns of the positions table, partly shared ledger columns and partly cells of its
 * own. Fill, outcome, edge and P&L each combine several fields of a position, and whether it is
 * resolved decides before whether it is live. `isLive` gives the outcome and the P&L cell one
 * common answer, so their live tags agree.
 */
import { isOpenPosition, isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition } from "#model/engine/ledger";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents, formatContracts, isMissing } from "#ui/kit/formatters";
import type { PillTone } from "#ui/kit/Pill";
import { orderStatusClasses } from "#ui/kit/records/orderStatusClasses";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import {
  Badge,
  costColumn,
  directionColumn,
  formatEdge,
  marketColumn,
  OutcomeText,
  PnlAmount,
  sourceColumn,
  sourceTone,
  titleColumn,
  whenColumn,
} from "../ledger/ledgerColumns";

/**
 * Looked up before `sourceTone`, which would paint both of these pink.
 */
const otherSourceTones: Record<string, PillTone> = { copy: "indigo", external: "dim" };

/**
 * The order matters beyond looks: the page's test reads cells by index, with Filled at 5 and
 * Outcome, Edge and P&L at 8 to 10.
 */
export const positionColumns: TableColumn<BotPosition>[] = [
  { ...whenColumn, isWideOnly: true },
  sourceColumn(
    ({ signalSource }) => signalSource,
    (source) => otherSourceTones[source] ?? sourceTone(source),
  ),
  marketColumn,
  titleColumn,
  directionColumn,
  { header: "Filled", kind: "num", minWidthPx: 102, cell: describeFill },
  // The price and the number of contracts say as much.
  { ...costColumn, isWideOnly: true },
  {
    header: "Status",
    minWidthPx: 96,
    cell: ({ status }) => <Badge tone={orderStatusClasses[status]} text={status} />,
  },
  {
    header: "Outcome",
    isWideOnly: true,
    cell: OutcomeCell,
  },
  { header: "Edge", kind: "num", minWidthPx: 52, isWideOnly: true, cell: EdgeCell },
  { header: "P&L", kind: "num", minWidthPx: 96, cell: PnlCell },
];

function describeFill({ filledContracts, targetContracts, avgFillPriceCents, limitPriceCents }: BotPosition) {
  // An order without a fill has no average price, so its limit stands in: 0 of 10 with a limit of
  // 52 reads "0/10 @ 52¢".
  const price = formatCents(avgFillPriceCents ?? limitPriceCents);
  return `${formatContracts(filledContracts)}/${formatContracts(targetContracts)} @ ${price}`;
}

function OutcomeCell(position: BotPosition) {
  // A resolved position without a verdict reads "closed", neither won nor lost.
  if (position.resolved) return <OutcomeText outcome={position.outcomeCorrect} undecided="closed" />;
  return isLive(position) ? <LiveTag /> : <ValueCell />;
}

function EdgeCell({ signalSource, edgePts }: BotPosition) {
  // An external position shows no edge even if its record carries one; the tooltip gives the
  // reason.
  if (signalSource !== "external") return <ValueCell v={edgePts} fmt={formatEdge} />;
  return <ValueCell title="Imported from your Polymarket wallet — no entry signal" />;
}

function PnlCell(position: BotPosition) {
  const { resolved, pnlUsd, livePnlUsd, markPriceCents } = position;
  const simulated = isPaperPosition(position) ? "Simulated: no money at stake. " : "";
  // Once resolved, `livePnlUsd` is ignored: with a realized -1.05 and a live 9 the cell shows
  // "-$1.05".
  if (resolved) return <PnlAmount usd={pnlUsd} title={`${simulated}Realized P&L`} />;
  // Tests for a missing value, not a falsy one, since a live P&L of 0 is a result and is shown as
  // "$0.00".
  if (isMissing(livePnlUsd)) return <ValueCell />;
  const mark = isMissing(markPriceCents) ? "current price" : formatCents(markPriceCents);
  return (
    <>
      <PnlAmount usd={livePnlUsd} title={`${simulated}Unrealized P&L at ${mark}`} />{" "}
      {isLive(position) && <LiveTag />}
    </>
  );
}

/** Held or working, be it simulated. An order that was canceled, say, will never resolve. */
function isLive(position: BotPosition): boolean {
  // The second half adds simulated positions, which count as live until they resolve.
  return isOpenPosition(position) || (isPaperPosition(position) && !position.resolved);
}

function LiveTag() {
  return <span className="tavrek-live-tag">live</span>;
}
