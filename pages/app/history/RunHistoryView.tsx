/*
 * Renders the run history: a row of figure tiles, a chart of P&L per run, the best and the worst
 * run, and a table. The runs are reduced by summarizeRuns, whose result feeds both the tiles and
 * the standout cards. The chart takes its own path, where a run becomes one bar or none and the
 * order is turned round so that the oldest comes first. The network only labels a tile here; no
 * run is filtered by it.
 */
import { Clock } from "lucide-react";
import { useMemo } from "react";
import type { BotRun } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { formatDateTime, formatNumber, formatShortDateTime, formatUsd, isMissing } from "#ui/kit/formatters";
import { Pill } from "#ui/kit/Pill";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { figureColumn } from "#ui/kit/records/tradeColumns";
import { LedgerTable } from "../ledger/LedgerTable";
import { PnlAmount } from "../ledger/ledgerColumns";
import { PnlChartCard, StandoutCard, type StandoutLook, TileRow } from "./historyCards";
import { listRunTiles } from "./historyTiles";
import { summarizeRuns } from "./summarizeRuns";

interface RunHistoryViewProps {
  /** Newest first. */
  runs: readonly BotRun[];
  network: Maybe<string>;
}

const runColumns: TableColumn<BotRun>[] = [
  { header: "Started", kind: "time", cell: StartCell },
  {
    header: "Ended",
    kind: "time",
    // An active run shows a word in place of a time, whatever endedAt holds.
    cell: ({ isActive, endedAt }) =>
      isActive ? <span className="tavrek-win">running</span> : formatDateTime(endedAt),
  },
  { header: "Env", cell: ({ network }) => <Pill>{network || "mainnet"}</Pill> },
  {
    header: "Start → End",
    kind: "num",
    // Without an end total the start total stands in, so the run reads as unchanged: 100 and null
    // show the same amount on both sides. An end total of 0 is kept, since ?? replaces only null
    // and undefined.
    cell: ({ startTotalUsd, endTotalUsd }) =>
      `${formatUsd(startTotalUsd)} → ${formatUsd(endTotalUsd ?? startTotalUsd)}`,
  },
  { header: "P&L", kind: "num", cell: ({ pnlUsd }) => <PnlAmount usd={pnlUsd} /> },
  figureColumn("Trades", ({ tradesOpened }) => tradesOpened, { fmt: formatNumber }),
  {
    header: "W/L",
    kind: "num",
    cell: ({ tradesWon, tradesLost }) => (
      <>
        <span className="tavrek-win">{formatNumber(tradesWon)}</span>/
        <span className="tavrek-loss">{formatNumber(tradesLost)}</span>
      </>
    ),
  },
];

export function RunHistoryView({ runs, network }: RunHistoryViewProps) {
  const summary = useMemo(() => summarizeRuns(runs), [runs]);
  // flatMap builds a new array, so reverse leaves the runs prop alone, which the summary and the
  // table need newest first. Results of 5, null and -2 give the bars -2 and 5.
  const bars = useMemo(() => runs.flatMap(toBar).reverse(), [runs]);
  return (
    <>
      <TileRow tiles={listRunTiles(summary, network)} />
      <div className="tavrek-history-row">
        <PnlChartCard
          title="P&L per run"
          count={`${runs.length} runs`}
          bars={bars}
          empty={
            runs.length > 0 ? (
              <EmptyState description="The engine gave no results for these runs." />
            ) : (
              <EmptyState
                title="No runs yet"
                description="A new run starts every time you launch Tavrek Wendrel."
              />
            )
          }
        />
        <Card className="is-column" header="Standout runs">
          <StandoutRunCard label="Best run" tone="win" run={summary.best} />
          <StandoutRunCard label="Worst run" tone="loss" run={summary.worst} />
        </Card>
      </div>
      <LedgerTable
        columns={runColumns}
        rows={runs}
        keyOf={({ id }) => id}
        emptyNote="No bot runs recorded yet. They'll start showing up once you launch the bot."
      />
    </>
  );
}

function StartCell({ isActive, startedAt }: BotRun) {
  return (
    <span className="tavrek-run-start">
      {isActive ? (
        <i className="tavrek-dot is-win is-live" />
      ) : (
        <Clock className="tavrek-icon tavrek-icon-sm tavrek-missing" aria-hidden />
      )}
      {formatDateTime(startedAt)}
    </span>
  );
}

/**
 * The empty list for a run without a result is flattened away by flatMap. A P&L of 0 is a result
 * and keeps its bar.
 */
function toBar({ startedAt, pnlUsd }: BotRun) {
  return isMissing(pnlUsd) ? [] : { label: formatShortDateTime(startedAt), value: pnlUsd };
}

/**
 * With no run, as when none has a result, standout stays undefined and StandoutCard falls back to
 * its missing mark.
 */
function StandoutRunCard({ run, ...look }: StandoutLook & { run?: BotRun }) {
  const standout = run && {
    when: formatShortDateTime(run.startedAt),
    pnlUsd: run.pnlUsd,
    trades: run.tradesOpened,
    wins: run.tradesWon,
    losses: run.tradesLost,
  };
  return <StandoutCard {...look} standout={standout} />;
}
