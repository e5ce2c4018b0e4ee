/*
 * Draws the hub's figures: cards of one amount, an equity line, hourly bars and small tiles.
 * Account, positions and scanner figures come from store hooks, while the equity series is polled
 * from the engine here. The sums and rates are worked out in `hubFigures` and `sessionFigures`, so
 * the components mostly choose tones, wording and what stands in an empty place. Figures that are
 * unknown go on to the formatters as null or undefined instead of being replaced by zero.
 */
import { TrendingDown, TrendingUp } from "lucide-react";
import { useMemo } from "react";
import { accountEquity } from "#model/engine/accountEquity";
import type { PnlPoint } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { joinClasses } from "#ui/glass/joinClasses";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { BarChart } from "#ui/kit/charts/BarChart";
import { LineChart } from "#ui/kit/charts/LineChart";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { MiniStat } from "#ui/kit/figures/MiniStat";
import {
  formatPct,
  formatPnlUsd,
  formatTime,
  formatUsd,
  formatUsdGrouped,
  isPositive,
  missingMark,
} from "#ui/kit/formatters";
import { useNow } from "#ui/kit/useNow";
import { useApp } from "#ui/shell/store/useApp";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { useCurrentScannerStats } from "#ui/shell/store/useCurrentScannerStats";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";
import { countText, percentText } from "../kit/hud/hudFormatters";
import { hubStats, type SessionTally } from "../kit/session/sessionFigures";
import { hitRate, pnlPerHour, sessionEquity } from "./hubFigures";
import { PanelTitle } from "./PanelTitle";

const SERIES_HOURS = 24;
const SERIES_POLL_MS = 30_000;
/**
 * With fewer points than this, `EquityLine` puts a short text in the chart's place.
 */
const MIN_LINE_POINTS = 3;

/**
 * The keys serve twice: they choose the look here and form the `is-good` or `is-bad` class of a
 * lit card.
 */
const potLooks = {
  good: { icon: TrendingUp, toneClass: "tavrek-win" },
  bad: { icon: TrendingDown, toneClass: "tavrek-loss" },
};

const tileTones = { good: "tavrek-win", bad: "tavrek-loss", purple: "hub-purple", pink: "hub-pink" };

interface PotCardProps {
  tone: keyof typeof potLooks;
  label: string;
  /** Null while it is unknown, like `pnlUsd`. */
  count: number | null;
  pnlUsd: number | null;
}

/**
 * The card is lit by a positive count alone, whatever the amount beside it.
 */
export function PotCard({ tone, label, count, pnlUsd }: PotCardProps) {
  const { icon: Icon, toneClass } = potLooks[tone];
  return (
    <div className={joinClasses("tavrek-tile hub-pot", isPositive(count) && `tavrek-lit is-${tone}`)}>
      <Icon className={toneClass} size={22} aria-hidden />
      <div>
        <span className="tavrek-label">{label}</span>
        <div className="tavrek-num tavrek-tile-value">
          {countText(count)} · {formatPnlUsd(pnlUsd)}
        </div>
      </div>
    </div>
  );
}

export function EquityPanel() {
  const account = useCurrentAccount();
  // The key and the request take their span from one constant, so they can't disagree about the
  // hours.
  const series = useEngineData(["equity", SERIES_HOURS], () => tavrek.data.pnlSeries(SERIES_HOURS), {
    everyMs: SERIES_POLL_MS,
    followsAccount: true,
  });
  const { pnl, roi } = hubStats(account, null);
  return (
    <Card
      header={
        <>
          <h3>Equity (session)</h3>
          <AsOf at={series.asOf} />
        </>
      }
    >
      <div className="tavrek-card-body hub-panel">
        <div>
          <div className="tavrek-num tavrek-tile-value">{formatUsd(accountEquity(account))}</div>
          <p className={joinClasses("tavrek-num", pnlToneClass(pnl))}>
            {formatPnlUsd(pnl)} session · {roiText(roi)}
          </p>
        </div>
        <EquityLine {...series} />
      </div>
    </Card>
  );
}

/** What rounds to nothing has no sign, which could contradict the dollars beside it. */
function roiText(roi: number | null): string {
  // Two decimals are shown, so 0.005 is half of the last digit: −0.004 becomes "0.00%" without a
  // sign, while −0.006 goes to `formatPct`. An unknown return goes there too.
  return roi !== null && Math.abs(roi) < 0.005 ? "0.00%" : formatPct(roi, 2);
}

function EquityLine({ last, loading }: EngineData<PnlPoint[]>) {
  // Of the last session while the engine is down.
  const sessionStartedAt = useApp(({ account }) => account?.sessionStartedAt);
  // Both lists are rebuilt only when the series or the session's start changes, so other renders
  // hand the chart the same arrays.
  const { xs, lines } = useMemo(() => {
    const points = sessionEquity(last ?? [], sessionStartedAt);
    // The chart gets seconds, and `formatHeading` below multiplies by 1000 again before it formats
    // the time. Both lists come from the same points, so an index means the same moment in each.
    return {
      xs: points.map(({ atMs }) => atMs / 1000),
      lines: [{ name: "Equity", values: points.map(({ totalUsd }) => totalUsd) }],
    };
  }, [last, sessionStartedAt]);

  // A series that has been read but is too short, or one still loading, counts as being collected.
  // With neither there is nothing to wait for, and the mark for a missing value stands here.
  if (xs.length < MIN_LINE_POINTS)
    return <p className="hub-empty">{last || loading ? "collecting data…" : missingMark}</p>;
  return (
    <LineChart
      label="Equity in this session"
      xs={xs}
      lines={lines}
      heightPx={126}
      formatHeading={(index) => formatTime((xs[index] ?? 0) * 1000)}
      formatValue={formatUsdGrouped}
    />
  );
}

export function HourlyPanel() {
  const positions = useApp(({ positions }) => positions);
  const account = useCurrentAccount();
  const isLoaded = useApp(({ positionsStatus }) => positionsStatus.isLoaded);
  // Serves just as a dependency of the memo below. Without it the bars would stay at the hours of
  // the last change in positions.
  const minute = useNow(60_000);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each minute has other last hours.
  const { bars, isPaper } = useMemo(() => pnlPerHour(positions, Date.now()), [positions, minute]);
  // These figures describe the account and not the bars, so the header's paper mark, which comes
  // from `pnlPerHour`, says nothing about them.
  const { winRate, open } = hubStats(account, null);
  return (
    <Card header={<PanelTitle title="P&L per hour (12h)" isPaper={isPaper} />}>
      <div className="tavrek-card-body hub-panel">
        {bars.some(({ value }) => value !== 0) ? (
          <BarChart
            label="P&L per hour"
            name="pnl"
            bars={bars}
            heightPx={88}
            formatValue={formatUsdGrouped}
          />
        ) : (
          <p className="hub-empty is-bars">{isLoaded ? "nothing won or lost in 12 hours" : missingMark}</p>
        )}
        <div className="hub-tiles">
          <HubTile label="Today wins" value={countText(account?.todayWins)} tone="good" />
          <HubTile label="Today losses" value={countText(account?.todayLosses)} tone="bad" />
          <HubTile label="Win rate" value={percentText(winRate)} />
          <HubTile label="Open" value={countText(open)} />
        </div>
      </div>
    </Card>
  );
}

export function ScannerPanel({ pots }: { pots: SessionTally | null }) {
  // Without stats the empty object leaves all three undefined, so the tiles keep their places and
  // labels.
  const { whales, momentum, marketsTracked } = useCurrentScannerStats() ?? {};
  return (
    <Card className="is-column" header="Scanner activity">
      <div className="hub-tiles is-whole">
        <HubTile label="Whales seen" value={countText(whales?.total)} tone="purple" />
        <HubTile label="Whales hit" value={percentText(hitRate(whales))} tone="good" />
        <HubTile label="Momentum seen" value={countText(momentum?.total)} tone="pink" />
        <HubTile label="Momentum hit" value={percentText(hitRate(momentum))} tone="good" />
        <HubTile label="Markets" value={countText(marketsTracked)} />
        <HubTile label="Session W/L" value={pots ? `${pots.wins}/${pots.losses}` : missingMark} />
      </div>
    </Card>
  );
}

function HubTile({ label, value, tone }: { label: string; value: string; tone?: keyof typeof tileTones }) {
  // The mark for a missing value gets no colour, since a green or red one would look like a
  // result.
  const isToned = tone && value !== missingMark;
  return (
    <MiniStat label={label} value={isToned ? <span className={tileTones[tone]}>{value}</span> : value} />
  );
}
