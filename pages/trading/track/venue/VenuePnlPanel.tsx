/*
 * Shows the exchange's own P&L for a chosen interval, asked for again each minute. The choice is
 * part of the request's key, and each answer carries the interval it was asked for, so the panel
 * can tell kept figures from those of the current choice. An answer that refuses replaces the card
 * with its message; a failed request leaves the card and is explained in its hint. VenueFigures
 * then sums the rebates and rewards and hands the series to the sparkline.
 */
import { useMemo, useState } from "react";
import type { VenuePnlFigures, VenuePnlInterval } from "#model/engine/venueData";
import { sumKnown } from "#model/values/sumKnown";
import { tavrek } from "#ui/bridge";
import { joinClasses } from "#ui/glass/joinClasses";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import { AsOf } from "#ui/kit/AsOf";
import { Sparkline } from "#ui/kit/charts/Sparkline";
import { createDateFormat, formatPnlUsd, formatUsd, isMissing } from "#ui/kit/formatters";
import { useEngineData } from "#ui/shell/store/useEngineData";
import "./venuePnl.css";

const intervals: SegmentOption<VenuePnlInterval>[] = [
  { value: "1d", label: "1d" },
  { value: "1w", label: "1w" },
  { value: "1m", label: "1m" },
  { value: "max", label: "All" },
];

const REFRESH_MS = 60_000;

/**
 * One shared array: a new one at each render would change the `points` dependency in
 * VenuePnlSparkline and defeat its memo.
 */
const noPoints: [number, number][] = [];

const hourFormat = createDateFormat({ month: "short", day: "numeric", hour: "2-digit" });

/** The wallet's result as the exchange itself counts it. */
export function VenuePnlPanel() {
  const [interval, chooseInterval] = useState<VenuePnlInterval>("1w");
  const { last, error, loading, asOf, standIn } = useEngineData(
    ["venuePnl", interval],
    async () => ({ interval, pnl: await tavrek.polydata.userPnl(interval) }),
    { everyMs: REFRESH_MS, followsAccount: true, keepsPrevious: true },
  );
  const isIntervalKnown = last?.interval === interval;
  // After a switch from 1w to 1d the week's figures stay while the day's are awaited. If that
  // request fails they are dropped, since they would stand under the wrong interval; an error on
  // the same interval keeps them.
  const pnl = (isIntervalKnown || !error ? last : null)?.pnl ?? standIn?.pnl;

  // Having no answer yet is no refusal: the card is then drawn with its figures missing.
  if (pnl && !pnl.ok) return <p className="tavrek-venue-refusal">Polymarket's own P&L: {pnl.message}</p>;
  return (
    <section className="tavrek-card tavrek-venue">
      <header>
        <h3>Polymarket's books</h3>
        <p className="tavrek-hint">
          <AsOf at={asOf} />{" "}
          {error
            ? `${isIntervalKnown ? "Not up to date" : "Not loaded"}: ${error}`
            : "the wallet's P&L as Polymarket computes it — including rebates and rewards it pays separately"}
        </p>
        <SegmentedControl value={interval} onChange={chooseInterval} options={intervals} size="xs" />
      </header>
      <VenueFigures pnl={pnl ?? {}} isOutdated={loading && last !== null} />
    </section>
  );
}

interface VenueFiguresProps {
  pnl: Partial<VenuePnlFigures>;
  /** They are those of the interval before. */
  isOutdated: boolean;
}

function VenueFigures({ pnl, isOutdated }: VenueFiguresProps) {
  // A fee of -2 is shown as $2.00. Missing fees are caught before `Math.abs`, which would turn
  // null into 0 and claim that nothing was paid.
  const { economic_pnl, realized_pnl, unrealized_pnl, fees_paid, maker_rebate, taker_rebate } = pnl;
  // A missing part doesn't hide the other: a maker rebate of 1 without a taker rebate gives
  // +$1.00.
  const rebatesUsd = sumKnown([maker_rebate, taker_rebate]);
  const rewardsUsd = sumKnown([pnl.reward_income, pnl.referral_income]);
  return (
    <div className="tavrek-venue-figures" aria-busy={isOutdated}>
      <PnlFigure label="Economic P&L" value={formatPnlUsd(economic_pnl)} tone={economic_pnl} big />
      <PnlFigure label="Realized" value={formatPnlUsd(realized_pnl)} tone={realized_pnl} />
      <PnlFigure label="Unrealized (now)" value={formatPnlUsd(unrealized_pnl)} tone={unrealized_pnl} />
      <PnlFigure label="Fees paid" value={formatUsd(isMissing(fees_paid) ? null : Math.abs(fees_paid))} />
      <PnlFigure
        label="Rebates"
        value={formatPnlUsd(rebatesUsd)}
        tone={rebatesUsd}
        title={`maker ${formatPnlUsd(maker_rebate)} · taker ${formatPnlUsd(taker_rebate)}`}
      />
      <PnlFigure label="Rewards + referrals" value={formatPnlUsd(rewardsUsd)} />
      <PnlFigure label="Volume" value={formatUsd(pnl.volume_usdc)} />
      <VenuePnlSparkline points={pnl.series ?? noPoints} />
    </div>
  );
}

interface PnlFigureProps {
  label: string;
  value: string;
  /** Its sign gives the color. */
  tone?: number | null;
  big?: boolean;
  title?: string;
}

function PnlFigure({ label, value, tone, big, title }: PnlFigureProps) {
  // Zero, null and undefined are all falsy here and get no colour.
  const toneClass = tone ? (tone > 0 ? "tavrek-win" : "tavrek-loss") : undefined;
  return (
    <div className={big ? "is-big" : undefined} title={title}>
      <span className="tavrek-label">{label}</span>
      <span className={joinClasses("tavrek-num", toneClass)}>{value}</span>
    </div>
  );
}

interface VenuePnlSparklineProps {
  /** Seconds since the epoch and result, in time order. */
  points: readonly (readonly [atSec: number, pnlUsd: number])[];
}

/** The P&L over the chosen interval; nothing with fewer than two points. */
function VenuePnlSparkline({ points }: VenuePnlSparklineProps) {
  // This hook has to stay above the early return, as React needs the same hooks at each render,
  // however many points there are.
  const chart = useMemo(
    () => ({
      xs: points.map(([atSec]) => atSec),
      lines: [{ name: "Economic P&L", values: points.map(([, pnlUsd]) => pnlUsd) }],
    }),
    [points],
  );
  if (points.length < 2) return null;
  // The points count in seconds but dates in milliseconds, hence the factor 1000 in the heading.
  return (
    <Sparkline
      {...chart}
      label={`Economic P&L over the window, ending ${formatPnlUsd(points.at(-1)?.[1])}`}
      formatHeading={(index) => hourFormat.format((chart.xs[index] ?? 0) * 1000)}
      formatValue={formatPnlUsd}
    />
  );
}
