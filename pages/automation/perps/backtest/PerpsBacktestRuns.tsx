/*
 * Renders a finished backtest report as a summary line, a ranked table and a list of assumptions.
 * The rows come in the order that rankRuns gives them, and opening one shows a box for each of its
 * markets with figures and an equity curve. The Apply cell is the one part that changes anything:
 * it takes the run's knobs, checks their ranges, asks the settings question and then writes them
 * to the config. The order of those steps matters, because each may end the attempt before the
 * write.
 */
import { useMemo } from "react";
import type {
  PerpsBacktestMarket,
  PerpsBacktestReport,
  PerpsBacktestRun,
  PerpsBacktestTotals,
} from "#model/engine/backtests";
import type { Maybe } from "#model/engine/maybe";
import { isEmptyObject } from "#model/values/isEmptyObject";
import { GlassButton } from "#ui/glass/GlassButton";
import { Sparkline } from "#ui/kit/charts/Sparkline";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import {
  createDateFormat,
  formatFixed,
  formatNumber,
  formatPnlUsd,
  formatUsd,
  isMissing,
  isPositive,
  missingMark,
} from "#ui/kit/formatters";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { formatCount } from "#ui/kit/shortFormatters";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useSettingsQuestion } from "../../profiles/useSettingsQuestion";
import { StackedStat } from "../../widgets/stats";
import { formatVolumeUsd, lossClass, withUnit } from "../perpsFormatters";
import { findRangeProblem, rankRuns, runKnobs } from "./perpsBacktest";

/**
 * Both the wrapper and the chart take this height, so a market without enough points keeps the
 * same space as one with a curve.
 */
const SPARKLINE_HEIGHT_PX = 54;
/**
 * Built once when the module loads and shared by the sparklines, as the format doesn't depend on
 * the report.
 */
const pointTimeFormat = createDateFormat({
  month: "short",
  day: "numeric",
  hour: "2-digit",
  minute: "2-digit",
});

/**
 * Declared outside the component, so the array keeps its identity between renders. The Apply
 * column passes on the whole run, because the button needs the name as well as the config.
 */
const columns: readonly TableColumn<PerpsBacktestRun>[] = [
  {
    header: "Run",
    kind: "grow",
    cell: ({ name }) => (
      <span className="tavrek-ink" title={name}>
        {name}
      </span>
    ),
  },
  {
    header: "Net / day",
    kind: "num",
    cell: ({ totals }) => (
      <span className={pnlToneClass(totals.netPerDayUsd)}>{formatPnlUsd(totals.netPerDayUsd)}</span>
    ),
  },
  {
    header: "Est. reward / day",
    title: "Estimated liquidity reward if you meet the 1% maker-share bar",
    kind: "num",
    cell: ({ totals }) => formatUsd(totals.estRewardPerDayUsd),
  },
  { header: "Volume / day", kind: "num", cell: ({ totals }) => formatVolumeUsd(totals.volumePerDayUsd) },
  {
    header: "Per $1M vol",
    title:
      "Net trading P&L per $1M of volume, before rewards — what volume costs (negative) or earns with these settings",
    kind: "num",
    // The ratio is null for a run without volume, so the tone and the text are both worked out
    // from a value that may be null.
    cell: ({ totals }) => (
      <span className={lossClass(pnlPerMillion(totals))}>{formatPnlUsd(pnlPerMillion(totals))}</span>
    ),
  },
  { header: "Fills", kind: "num", cell: ({ totals }) => formatNumber(totals.fills) },
  {
    header: "Markout 1m",
    title: "Average move one minute after each fill, from our side",
    kind: "num",
    cell: ({ totals }) => withUnit(formatFixed(totals.avgMarkoutBps), " bps"),
  },
  { header: "Fees", kind: "num", isWideOnly: true, cell: ({ totals }) => formatUsd(totals.feesUsd) },
  { header: "Funding", kind: "num", isWideOnly: true, cell: ({ totals }) => formatPnlUsd(totals.fundingUsd) },
  { header: "Apply", kind: "icon", cell: (run) => <ApplyButton run={run} /> },
];

/** The runs of a backtest, ranked; a row opens to its markets. */
export function PerpsBacktestRuns({ report }: { report: PerpsBacktestReport }) {
  // Ends before the summary and the assumptions too, so a report without runs shows this sentence
  // alone.
  if (report.runs.length === 0) return <p className="tavrek-card-foot">The backtest returned no runs.</p>;
  return (
    <>
      <p className="tavrek-card-foot">{summarize(report)}</p>
      <RecordTable
        className="perps-runs"
        columns={columns}
        rows={rankRuns(report.runs)}
        keyOf={({ name }) => name}
        detail={({ markets }) => (
          <div className="perps-run-markets">
            {markets.map((market) => (
              <PerpsBacktestMarketDetail key={market.symbol} market={market} />
            ))}
          </div>
        )}
      />
      {report.assumptions.length > 0 && (
        <ul className="tavrek-card-foot perps-assumptions">
          {report.assumptions.map((assumption) => (
            <li key={assumption}>{assumption}</li>
          ))}
        </ul>
      )}
    </>
  );
}

function ApplyButton({ run }: { run: PerpsBacktestRun }) {
  const action = useAction();
  const toast = useToast();
  const announce = useChangeAnnouncement();
  const [mayStore, question] = useSettingsQuestion("perps");
  const knobs = runKnobs(run);
  // A run whose config holds no known knob has nothing to write and gets no button. This return
  // must stay below the hooks, since React needs the same hook calls in the same order on each
  // render.
  if (isEmptyObject(knobs)) return null;
  const apply = async () => {
    // The range check comes before the question, so the user isn't asked to agree to values that
    // would then be refused. A problem is shown as a toast and nothing is written.
    const problem = findRangeProblem(knobs);
    if (problem) return void toast.error(problem);
    // The await is essential: a bare promise is truthy, so without it the write would go ahead
    // whatever the user answers.
    if (!(await mayStore(run.name, knobs))) return;
    // The message hangs on onSuccess instead of following the await, so that it is tied to a write
    // that worked.
    await action.run(() => changeConfig(knobs), {
      onSuccess: () => announce(`Applied "${run.name}"`),
    });
  };
  return (
    <>
      <GlassButton isSmall disabled={action.isBusy} onClick={apply}>
        Apply
      </GlassButton>
      {question}
    </>
  );
}

/**
 * The history warning needs dataComplete to be exactly false, so a market that lacks the flag
 * shows no warning. The text of dataError is added in brackets when there is some.
 */
function PerpsBacktestMarketDetail({ market }: { market: PerpsBacktestMarket }) {
  const { symbol, netPerDayUsd, dataError } = market;
  return (
    <div className="tavrek-box perps-run-market">
      <div className="perps-row">
        <b>{symbol}</b>
        <span className={`tavrek-num ${pnlToneClass(netPerDayUsd)}`}>
          {withUnit(formatPnlUsd(netPerDayUsd), "/day")}
        </span>
      </div>
      <EquitySparkline equity={market.equity} label={`${symbol} equity`} />
      <div className="tavrek-thirds">
        <StackedStat label="Fills" value={formatNumber(market.fills)} />
        <StackedStat label="Vol/day" value={formatVolumeUsd(market.volumePerDayUsd)} />
        <StackedStat label="Markout" value={withUnit(formatFixed(market.avgMarkoutBps), "bp")} />
        <StackedStat label="Uptime" value={formatWholePct(market.uptimePct)} />
        <StackedStat label="Max inv" value={formatUsd(market.maxInventoryUsd)} />
        <StackedStat label="Max DD" value={formatUsd(market.maxDrawdownUsd)} />
        <StackedStat label="Realized" value={formatPnlUsd(market.realizedPnlUsd)} />
        <StackedStat label="Open P&L" value={formatPnlUsd(market.unrealizedPnlUsd)} />
        <StackedStat label="Reward/d" value={formatUsd(market.estRewardPerDayUsd)} />
      </div>
      <p className="tavrek-hint">
        {formatNumber(market.trades)} prints · real touch {formatWholePct(market.realTouchPct)}
        {market.dataComplete === false && (
          <span className="tavrek-warn"> · history incomplete{dataError && ` (${dataError})`}</span>
        )}
      </p>
    </div>
  );
}

function EquitySparkline({ equity, label }: Pick<PerpsBacktestMarket, "equity"> & { label: string }) {
  // Tied to the identity of the equity array: the chart gets the same xs and lines on each render
  // until another array arrives.
  const { xs, values, lines } = useMemo(() => {
    // Drops the whole point if its time or its value isn't finite, which keeps xs and values
    // equally long. For example, [[1000, 5], [2000, NaN], [3000, 7]] leaves xs [1, 3] and values
    // [5, 7].
    const points = equity.filter((point) => Number.isFinite(point[0]) && Number.isFinite(point[1]));
    const values = points.map(([, usd]) => usd);
    // Times are divided down to seconds for the chart, and formatHeading multiplies by 1000 again
    // before formatting. The two factors must stay in step, or the headings show wrong dates.
    return { xs: points.map(([atMs]) => atMs / 1000), values, lines: [{ name: "Equity", values }] };
  }, [equity]);
  // The test uses the filtered points, so a long series with a single finite point counts as too
  // short. Past it, values has a last element for the label.
  return (
    <div className="perps-sparkline" style={{ height: SPARKLINE_HEIGHT_PX }}>
      {xs.length < 2 ? (
        <span className="tavrek-hint">not enough data</span>
      ) : (
        <Sparkline
          label={`${label}: ends at ${formatPnlUsd(values.at(-1))}`}
          xs={xs}
          lines={lines}
          heightPx={SPARKLINE_HEIGHT_PX}
          formatHeading={(index) => pointTimeFormat.format((xs[index] ?? 0) * 1000)}
          formatValue={formatPnlUsd}
        />
      )}
    </div>
  );
}

/**
 * Puts the settings of the backtest on one line, with commas between markets and middle dots
 * between parts. A queueShare of 0 is printed as 0, because ?? replaces just null and undefined.
 */
function summarize({
  markets,
  days,
  makerFeeBps,
  queueShare,
  latencyMs,
  elapsedSec,
}: PerpsBacktestReport): string {
  return [
    markets.join(", "),
    formatCount(days, "day"),
    `maker fee ${withUnit(formatFixed(makerFeeBps, 4), " bps")}`,
    `queue ${queueShare ?? missingMark}`,
    `latency ${withUnit(formatNumber(latencyMs), "ms")}`,
    withUnit(formatFixed(elapsedSec), "s"),
  ].join(" · ");
}

/**
 * Scales the net P&L to a million dollars of volume: −50 on 250,000 is −0.0002, times 1e6 gives
 * −200. Volume that isn't positive or a missing P&L gives null, which also avoids a division by
 * zero.
 */
function pnlPerMillion({ netPnlUsd, volumeUsd }: PerpsBacktestTotals): number | null {
  return isPositive(volumeUsd) && !isMissing(netPnlUsd) ? (netPnlUsd / volumeUsd) * 1e6 : null;
}

/**
 * Takes a figure that is already a percentage: 97 stays 97, and a fraction such as 0.97 would have
 * to be multiplied by the caller.
 */
function formatWholePct(percent: Maybe<number>): string {
  return withUnit(formatFixed(percent, 0), "%");
}
