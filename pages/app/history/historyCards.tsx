import type { ReactNode } from "react";
import type { Maybe } from "#model/engine/maybe";
import { Card } from "#ui/kit/Card";
import { BarChart, type ChartBar } from "#ui/kit/charts/BarChart";
import { ShareableStatTile, StatTile } from "#ui/kit/figures/StatTile";
import { formatNumber, formatPnlUsd, missingMark } from "#ui/kit/formatters";
import { shareTagLine } from "#ui/kit/share/shareTagLine";
import type { HistoryTile } from "./historyTiles";

interface PnlChartCardProps {
  title: string;
  /** How many bars there are, in words. */
  count: string;
  bars: readonly ChartBar[];
  /** Stands in for a chart without bars. */
  empty: ReactNode;
}

/** A run or a day. */
interface Standout {
  when: string;
  /**
   * The figures may be missing even when the run or day itself is known; each is then formatted as
   * missing while the block stays.
   */
  pnlUsd: Maybe<number>;
  trades: Maybe<number>;
  wins: Maybe<number>;
  losses: Maybe<number>;
}

export interface StandoutLook {
  label: string;
  /** The best one is green and the worst one red, whatever their signs. */
  tone: "win" | "loss";
}

/**
 * shareText is taken out of the tile before the rest is spread, so the plain StatTile never
 * receives it. The tag line is added here, once for all tiles, which is why the tile lists leave
 * it out.
 */
export function TileRow({ tiles }: { tiles: HistoryTile[] }) {
  return (
    <div className="tavrek-history-row">
      {tiles.map(({ shareText, ...tile }) =>
        shareText ? (
          <ShareableStatTile key={tile.label} {...tile} shareText={`${shareText} ${shareTagLine}`} />
        ) : (
          <StatTile key={tile.label} {...tile} />
        ),
      )}
    </div>
  );
}

export function PnlChartCard({ title, count, bars, empty }: PnlChartCardProps) {
  return (
    <Card
      className="is-column tavrek-history-chart"
      header={
        <>
          <h3>{title}</h3>
          <span className="tavrek-hint">{count}</span>
        </>
      }
    >
      <div className="tavrek-card-body">
        {bars.length > 0 ? (
          <BarChart
            label={title}
            name="P&L"
            bars={bars}
            formatValue={formatPnlUsd}
            formatTick={formatTick}
            maxLabels={6}
          />
        ) : (
          empty
        )}
      </div>
    </Card>
  );
}

/**
 * The sign goes before the dollar sign, so -5 becomes -$5 and not $-5.
 */
function formatTick(usd: number): string {
  return `${usd < 0 ? "-" : ""}$${Math.abs(usd)}`;
}

export function StandoutCard({ label, tone, standout }: StandoutLook & { standout?: Standout }) {
  // Undefined means that there is no best or worst to show, so the line keeps its label and its
  // place in the card.
  if (!standout) {
    return (
      <p className="tavrek-standout tavrek-muted">
        {label}: {missingMark}
      </p>
    );
  }
  const { when, pnlUsd, trades, wins, losses } = standout;
  // The class follows the tone and not the amount: a worst day that still gained is shown in the
  // loss colour.
  return (
    <FigureBlock label={label} aside={when} pnlUsd={pnlUsd} toneClass={`tavrek-${tone}`}>
      {formatNumber(trades)} trades · {formatNumber(wins)}W/{formatNumber(losses)}L
    </FigureBlock>
  );
}

interface FigureBlockProps {
  label: string;
  aside: ReactNode;
  pnlUsd: Maybe<number>;
  toneClass: string;
  /** The line under the figure. */
  children: ReactNode;
}

export function FigureBlock({ label, aside, pnlUsd, toneClass, children }: FigureBlockProps) {
  return (
    <div className="tavrek-standout">
      <header>
        <span className="tavrek-label">{label}</span>
        <span className="tavrek-hint">{aside}</span>
      </header>
      <p className={`tavrek-num ${toneClass}`}>{formatPnlUsd(pnlUsd)}</p>
      <p className="tavrek-hint">{children}</p>
    </div>
  );
}
