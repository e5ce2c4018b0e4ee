import { Layers, LoaderCircle } from "lucide-react";
import { useMemo } from "react";
import type {
  ChartRange,
  ContractSide,
  MarketDetail,
  PriceHistory,
} from "../../../model/engine/terminalMarkets";
import { joinClasses } from "../../../ui/glass/joinClasses";
import { SegmentedControl } from "../../../ui/glass/SegmentedControl";
import { Card } from "../../../ui/kit/Card";
import { formatCents1 } from "../../../ui/kit/formatters";
import { LoadingNote } from "../../../ui/kit/LoadingNote";
import { describeAge, FreshnessDot } from "../../../ui/kit/market/FreshnessDot";
import { OurFeedBadge } from "../../../ui/kit/market/OurFeedBadge";
import { PriceBar } from "../../../ui/kit/market/PriceBar";
import { PriceHistoryChart } from "../../../ui/kit/market/PriceHistoryChart";
import { NoticeBox } from "../../../ui/kit/NoticeBox";
import { chartRanges } from "../../../ui/kit/tables/tradingTables";
import { ValueCell } from "../../../ui/kit/ValueCell";
import { quoteSide } from "./quoteSide";
import { SideSwitch } from "./SideSwitch";
import { turnPointsOver } from "./turnPointsOver";
import type { CrossVenue } from "./useCrossVenue";

export interface MarketView {
  side: ContractSide;
  range: ChartRange;
}

export interface PriceCardProps {
  market: MarketDetail | null;
  history: PriceHistory | null;
  view: MarketView;
  onChangeView: (change: Partial<MarketView>) => void;
  venues: CrossVenue;
  /** The price in the order ticket. */
  limitCents: number | null;
}

const rangeOptions = chartRanges.map(({ id, label }) => ({ value: id, label }));

/** The one figure that the page is about, and how it came there. */
export function PriceCard({ market, history, view, onChangeView, venues, limitCents }: PriceCardProps) {
  const { side, range } = view;
  const probability = market && quoteSide(market, side).probability;
  const stamp = market?.sources.probability;
  const isLive = stamp ? describeAge(stamp.ageSec) === "live" : false;
  const points = useMemo(
    () => (history && history.side !== side ? turnPointsOver(history.points) : history?.points),
    [history, side],
  );
  const kalshi = venues.isOn ? venues.result?.kalshi : null;
  const series = venues.result?.series;
  const overlay = useMemo(() => {
    if (!kalshi || !series) return null;
    return { label: `Kalshi · ${kalshi.ticker}`, data: side === "yes" ? series : turnPointsOver(series) };
  }, [kalshi, series, side]);
  const KalshiIcon = venues.isBusy ? LoaderCircle : Layers;

  return (
    <Card>
      <div className="tavrek-price">
        <SideSwitch market={market} side={side} onChange={(side) => onChangeView({ side })} />
        <div className="tavrek-price-tools">
          <button
            type="button"
            className={joinClasses("tavrek-btn tavrek-btn-sm", kalshi && "tavrek-warn")}
            title="Overlay the same question priced on Kalshi"
            aria-pressed={venues.isOn}
            onClick={() => (venues.isOn ? venues.switchOff() : venues.run())}
          >
            <KalshiIcon
              className={joinClasses("tavrek-icon tavrek-icon-sm", venues.isBusy && "is-busy")}
              aria-hidden
            />
            Kalshi
          </button>
          <SegmentedControl
            size="xs"
            value={range}
            options={rangeOptions}
            onChange={(range) => onChangeView({ range })}
          />
        </div>
        <div className="tavrek-price-now">
          <FreshnessDot stamp={stamp} className={isLive ? "is-live" : undefined} />
          <ValueCell v={probability} fmt={formatCents1} className="tavrek-num" />
          {history?.ownFeed && <OurFeedBadge note={history.note} />}
        </div>
        <PriceBar v={probability} />
        {points ? (
          <PriceHistoryChart
            points={points}
            overlay={overlay}
            markers={limitCents === null ? [] : [{ cents: limitCents, label: "your limit", tone: "neutral" }]}
          />
        ) : (
          <div className="tavrek-chart-wait">
            <LoadingNote text="Loading chart…" />
          </div>
        )}
        {history && <HistoryNote history={history} />}
        {venues.isOn && venues.result && !kalshi && (
          <NoticeBox>{venues.result.note || "No counterpart found."}</NoticeBox>
        )}
      </div>
    </Card>
  );
}

function HistoryNote({ history: { note, thin, points } }: { history: PriceHistory }) {
  if (!note && !thin) return null;
  return (
    <NoticeBox tone={thin ? "warn" : "info"}>
      {note || `Only ${points.length} points — thin, but real.`}
    </NoticeBox>
  );
}
