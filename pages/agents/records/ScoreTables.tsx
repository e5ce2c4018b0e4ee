/*
 * Turns one scoreboard into three tables: scores per agent, calibration ranges and recent
 * forecasts. ScoreTables first joins a readable author to the score and forecast rows, since those
 * carry ids while the columns print a name. The column lists sit at module level and hold the
 * formatting, so a table only has to pair rows with columns. The two tables of resolved results
 * show a hint when they have no rows; the recent forecasts sit in a scrolling region and have no
 * such hint.
 */
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { type ActivityTrace, resolveActivitySeat } from "#model/agents/seats/resolveActivitySeat";
import { seatLabel } from "#model/agents/seats/seatRecord";
import type { AgentScore, AgentScoreboard, ForecastRecord, ScoreBucket } from "#model/engine/ai";
import { assumeUtc } from "#model/values/assumeUtc";
import { Card } from "#ui/kit/Card";
import { formatCents, formatNumber, isMissing, missingMark } from "#ui/kit/formatters";
import { RecordTable, type RecordTableProps, type TableColumn } from "#ui/kit/records/RecordTable";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import { formatBrier, formatShare } from "#ui/kit/shortFormatters";
import { useConfig } from "#ui/shell/store/useConfig";
import { scoreboardVerdicts } from "../scoreVerdicts";
import { MarketCell, TimeCell } from "./cells";

/**
 * A row with its agent's display label added. The columns rely on it, so rows have to pass through
 * authorOf before they reach a table.
 */
type Authored<Row> = Row & { author: string };

const agentColumns: TableColumn<Authored<AgentScore>>[] = [
  { header: "Agent", kind: "grow", cell: ({ author }) => <span title={author}>{author}</span> },
  {
    header: "Markets",
    title: "Scored against a market price / all resolved",
    kind: "num",
    // The paired count comes first: 41 markets with a price to compare out of 44 resolved reads
    // 41/44.
    cell: ({ nPaired, n }) => `${formatNumber(nPaired)}/${formatNumber(n)}`,
  },
  {
    id: "agentBrier",
    header: "Agent",
    title: "The agent's Brier score",
    kind: "num",
    // The paired score is preferred because it covers the same markets as the market's own score
    // in the next column. Where it is null the score over all resolved markets stands in, so null
    // with 0.3 prints 0.3000. A paired score of 0 is kept, as ?? passes over only null and
    // undefined.
    cell: ({ brierAgentPaired, brierAgent }) => formatBrier(brierAgentPaired ?? brierAgent),
  },
  {
    header: "Market",
    title: "The market's Brier score",
    kind: "num",
    cell: ({ brierMarket }) => formatBrier(brierMarket),
  },
  {
    header: "Verdict",
    // A verdict without an entry in scoreboardVerdicts is still printed as it came, just without a
    // tone; a null one becomes the missing mark.
    cell: ({ verdict }) => (
      <span className={scoreboardVerdicts[verdict]?.tone}>{verdict ?? missingMark}</span>
    ),
  },
];

const bucketColumns: TableColumn<ScoreBucket>[] = [
  {
    header: "Said",
    kind: "time",
    // The bounds are fractions, and only the upper one gets a percent sign: 0.6 and 0.7 become
    // 60–70%. Rounding drops floating-point residue, as 0.07 * 100 is 7.000000000000001. One
    // missing bound blanks the whole range.
    cell: ({ lo, hi }) =>
      isMissing(lo) || isMissing(hi) ? missingMark : `${Math.round(lo * 100)}–${formatShare(hi)}`,
  },
  { header: "n", title: "Forecasts in this range", kind: "num", cell: ({ n }) => formatNumber(n) },
  { header: "Avg forecast", kind: "num", cell: ({ meanForecast }) => formatShare(meanForecast) },
  { header: "Happened", kind: "num", cell: ({ hitRate }) => formatShare(hitRate) },
];

/**
 * The engine's time text names no zone. Without assumeUtc a value such as 2026-03-05 10:00:00
 * would be parsed as local time and be off by the user's offset.
 */
const forecastColumns: TableColumn<Authored<ForecastRecord>>[] = [
  { header: "When", kind: "time", cell: ({ createdAt }) => <TimeCell at={assumeUtc(createdAt)} /> },
  {
    header: "Market",
    kind: "grow",
    cell: ({ title, conditionId }) => <MarketCell title={title} conditionId={conditionId} />,
  },
  {
    header: "By",
    cell: ({ author }) => (
      <span className="tavrek-forecast-author" title={author}>
        {author}
      </span>
    ),
  },
  {
    header: "Agent",
    title: "The agent's fair value",
    kind: "num",
    cell: ({ fairValueCents }) => formatCents(fairValueCents),
  },
  {
    header: "Mid",
    title: "The market's mid at that moment",
    kind: "num",
    cell: ({ marketMidCents }) => formatCents(marketMidCents),
  },
  { header: "Result", kind: "num", cell: ({ outcome }) => <ForecastResult outcome={outcome} /> },
];

/**
 * Each list falls back to an empty one, so a board that lacks them still renders its cards.
 */
export function ScoreTables({ board }: { board: AgentScoreboard }) {
  const agents = agentsOfConfig(useConfig());
  // Goes from ids to a label by way of the configured agents, so the names follow the current
  // config rather than the time of the forecast. An id that no longer belongs to an agent still
  // gets a label.
  const authorOf = (trace: ActivityTrace) => seatLabel(resolveActivitySeat(trace, agents));
  const scores = (board.byAgent ?? []).map((score) => ({
    ...score,
    author: authorOf({ agentId: score.agentId }),
  }));
  // A forecast is passed whole, so the resolver can use more than the agent id, unlike the score
  // rows above.
  const forecasts = (board.recent ?? []).map((forecast) => ({ ...forecast, author: authorOf(forecast) }));
  return (
    <>
      <ResolvedTable title="By agent" className="tavrek-agent-scores" columns={agentColumns} rows={scores} />
      <div className="tavrek-score-tables">
        <ResolvedTable
          title="Calibration — when it said X%, how often was it YES?"
          columns={bucketColumns}
          rows={board.buckets ?? []}
        />
        <Card header="Recent forecasts">
          <ScrollRegion label="Recent forecasts" className="tavrek-records-scroll">
            <RecordTable columns={forecastColumns} rows={forecasts} keyOf={({ id }, index) => id ?? index} />
          </ScrollRegion>
        </Card>
      </div>
    </>
  );
}

/**
 * Rows are keyed by their index because the generic Row promises no id. That suits plain text
 * cells, which hold no state that could end up on the wrong row after a reorder.
 */
function ResolvedTable<Row>({ title, ...table }: { title: string } & Omit<RecordTableProps<Row>, "keyOf">) {
  return (
    <Card header={title}>
      {table.rows.length > 0 ? (
        <RecordTable {...table} keyOf={(_, index) => index} />
      ) : (
        <p className="tavrek-card-body tavrek-hint">Nothing resolved yet.</p>
      )}
    </Card>
  );
}

function ForecastResult({ outcome }: Pick<ForecastRecord, "outcome">) {
  // Has to come before the arithmetic below: null * 100 is 0, so an open market would read as a
  // payout of nothing.
  if (isMissing(outcome)) return <span className="tavrek-missing">pending</span>;
  if (outcome === 1) return <span className="tavrek-win">YES</span>;
  if (outcome === 0) return <span className="tavrek-loss">NO</span>;
  // An outcome other than 1 or 0 is shown as cents, so 0.5 prints 50¢.
  return formatCents(outcome * 100);
}
