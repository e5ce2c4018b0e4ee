/*
 * Renders the trade history: tiles over all trades, a chart of P&L per day, the standout days
 * beside the network's record, and a table. The trades take two paths, one summary for the tiles
 * and one grouping by day that feeds both the chart and the best and worst day. The network's
 * record doesn't come from these trades but from the account in the app store, so its counts can
 * differ from those in the tiles.
 */
import { useMemo } from "react";
import type { BotPosition } from "#model/engine/ledger";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatDateTime, formatNumber } from "#ui/kit/formatters";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { useApp } from "#ui/shell/store/useApp";
import { LedgerTable } from "../ledger/LedgerTable";
import {
  costColumn,
  directionColumn,
  marketColumn,
  OutcomeText,
  PnlAmount,
  sourceColumn,
  titleColumn,
} from "../ledger/ledgerColumns";
import { FigureBlock, PnlChartCard, StandoutCard, type StandoutLook, TileRow } from "./historyCards";
import { findExtremes, percent } from "./historyMath";
import { listTradeTiles } from "./historyTiles";
import { bucketByDay, type DayBucket, summarizeTrades } from "./settledTrades";

/** The tiles and the chart count all trades. */
const MAX_TABLE_ROWS = 200;

const tradeColumns: TableColumn<BotPosition>[] = [
  {
    header: "Resolved",
    kind: "time",
    // The same fallback as in bucketByDay, so a row shows the time that decides its day in the
    // chart.
    cell: ({ resolvedAt, lastUpdated }) => formatDateTime(resolvedAt || lastUpdated),
  },
  sourceColumn(({ signalSource }) => signalSource),
  marketColumn,
  titleColumn,
  directionColumn,
  costColumn,
  {
    header: "Outcome",
    isWideOnly: true,
    // An outcome of 0 is a loss and not a gap, which is why the value is passed on as it is.
    cell: ({ outcomeCorrect }) => <OutcomeText outcome={outcomeCorrect} undecided="n/a" />,
  },
  { header: "P&L", kind: "num", minWidthPx: 80, cell: ({ pnlUsd }) => <PnlAmount usd={pnlUsd} /> },
];

export function TradeHistoryView({ trades }: { trades: readonly BotPosition[] }) {
  const summary = useMemo(() => summarizeTrades(trades), [trades]);
  const days = useMemo(() => bucketByDay(trades), [trades]);
  // A day whose trades all lack a result has a null P&L and gets no bar, while a day that sums to
  // 0 keeps one. The day count above the chart includes both.
  const bars = useMemo(
    () => days.flatMap(({ day, pnlUsd }) => (pnlUsd === null ? [] : { label: day, value: pnlUsd })),
    [days],
  );
  // The days come oldest first, so the earliest one wins a tie. If just one day has a result, it
  // is both the best and the worst.
  const { best, worst } = findExtremes(days, ({ pnlUsd }) => pnlUsd);
  return (
    <>
      <TileRow tiles={listTradeTiles(summary)} />
      <div className="tavrek-history-row">
        <PnlChartCard
          title="Daily P&L"
          count={`${days.length} days`}
          bars={bars}
          empty={
            trades.length > 0 ? (
              <EmptyState description="The engine gave no results for these trades." />
            ) : (
              <EmptyState title="No history yet" description="Once trades resolve, they'll show here." />
            )
          }
        />
        <Card className="is-column" header="Standout days">
          <StandoutDayCard label="Best day" tone="win" bucket={best} />
          <StandoutDayCard label="Worst day" tone="loss" bucket={worst} />
          <NetworkRecordCard />
        </Card>
      </div>
      <LedgerTable
        columns={tradeColumns}
        rows={trades.slice(0, MAX_TABLE_ROWS)}
        keyOf={({ id }) => id}
        emptyNote="No resolved trades yet. Wait for markets to settle."
      />
    </>
  );
}

/**
 * Renames day to when, the field StandoutCard reads; the other figures already have matching
 * names.
 */
function StandoutDayCard({ bucket, ...look }: StandoutLook & { bucket?: DayBucket }) {
  return <StandoutCard {...look} standout={bucket && { ...bucket, when: bucket.day }} />;
}

/** The engine's own count, which includes trades too old for the window's list. */
function NetworkRecordCard() {
  const account = useApp(({ account }) => account);
  // No account in the store gives the missing mark. This differs from an account without a mainnet
  // record, which shows zeros below.
  if (!account) return <StandoutCard label="Network" tone="win" />;
  const record = account.byNetwork?.mainnet;
  const pnlUsd = record?.realizedPnl ?? 0;
  const wins = record?.wins ?? 0;
  const losses = record?.losses ?? 0;
  // With 3 wins and 1 loss the rate is 100 * 3 / 4 = 75. With no trades, percent returns 0 for a
  // whole of 0, so nothing is divided by zero. The colour comes from the figure itself, unlike on
  // the day cards.
  return (
    <FigureBlock label="Network" aside="MAINNET" pnlUsd={pnlUsd} toneClass={pnlToneClass(pnlUsd)}>
      {wins}W / {losses}L · {formatNumber(percent(wins, wins + losses), 1)}%
    </FigureBlock>
  );
}
