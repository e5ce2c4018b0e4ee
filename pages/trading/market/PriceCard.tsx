/*
 * Shows the price of the viewed side, how fresh it is and how the market resolved, with the chart
 * underneath and the switches for side, range and venue overlay. It keeps no state of its own: a
 * switch reports its change upward, and the new view returns through the props. The chart's other
 * props pass through unchanged, while its newest point is derived here from the market, so
 * headline and line end agree.
 */
import { Layers, LoaderCircle } from "lucide-react";
import { useMemo } from "react";
import type { ChartRange, ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { Card } from "#ui/kit/Card";
import { Choices } from "#ui/kit/fields/Choices";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1 } from "#ui/kit/formatters";
import { describeAge, FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { OurFeedBadge } from "#ui/kit/market/OurFeedBadge";
import { PriceBar } from "#ui/kit/market/PriceBar";
import { Pill } from "#ui/kit/Pill";
import { chartRanges } from "./chartRanges";
import { PriceChart, type PriceChartProps } from "./PriceChart";
import { nameOutcomes, quoteSide } from "./quoteSide";
import type { CrossVenue } from "./useCrossVenue";
import "./priceCard.css";

/**
 * Each switch changes one field and sends only that, so the owner must merge the change into the
 * old view.
 */
export interface MarketView {
  side: ContractSide;
  range: ChartRange;
}

/**
 * Side and range are left out because they come from the view, and the newest point because the
 * card works it out itself.
 */
export interface PriceCardProps extends Omit<PriceChartProps, "side" | "range" | "now"> {
  market: MarketDetail | null;
  /** No newer price could be read. */
  isOutdated: boolean;
  view: MarketView;
  onChangeView: (change: Partial<MarketView>) => void;
}

/**
 * Built once, outside the component, so the control gets the same array at each render.
 */
const rangeOptions = chartRanges.map(({ id, label }) => ({ value: id, label }));

/** The one figure that the page is about, and how it came there. */
export function PriceCard({ market, isOutdated, view, onChangeView, ...chart }: PriceCardProps) {
  const { side, range } = view;
  const { history, venues } = chart;
  const probability = market && quoteSide(market, side).probability;
  const stamp = market?.sources.probability;
  // A failed refresh takes the live mark away even if the last stamp still counts as fresh by its
  // age.
  const isLive = !isOutdated && stamp ? describeAge(stamp.ageSec) === "live" : false;
  // Without a stamp the empty text parses to NaN, which below means that the chart gets no newest
  // point.
  const observedAt = Date.parse(stamp?.observedAt ?? "");
  // The chart's time is in whole seconds, so 1,500,999 ms becomes 1500. The memo keeps the same
  // object while time and price stay the same, so other renders, such as for a new limit price,
  // don't hand the chart a new point.
  const now = useMemo(
    () =>
      isOutdated || Number.isNaN(observedAt) ? null : { t: Math.floor(observedAt / 1000), p: probability },
    [isOutdated, observedAt, probability],
  );
  // The pill's tone depends on the viewed side: a market resolved to "no" shows as a loss under
  // "yes" and as a win under "no".
  return (
    <Card>
      <div className="tavrek-price">
        <SideSwitch market={market} side={side} onChange={(side) => onChangeView({ side })} />
        <div className="tavrek-price-tools">
          <KalshiSwitch venues={venues} />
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
          {market?.resolvedOutcome && (
            <Pill large tone={market.resolvedOutcome === side ? "win" : "loss"}>
              Resolved: {nameOutcomes(market)[market.resolvedOutcome]}
            </Pill>
          )}
          {history?.ownFeed && <OurFeedBadge note={history.note} />}
        </div>
        <PriceBar v={probability} />
        <PriceChart {...view} {...chart} now={now} />
      </div>
    </Card>
  );
}

/**
 * Being on and having found something are separate: the button counts as pressed while the
 * comparison is on, but takes the warning colour only if the result holds a counterpart. A press
 * while it is on switches it off, even during a request.
 */
function KalshiSwitch({ venues: { isOn, isBusy, result, run, switchOff } }: { venues: CrossVenue }) {
  return (
    <GlassButton
      isSmall
      icon={isBusy ? LoaderCircle : Layers}
      isBusy={isBusy}
      className={result?.kalshi ? "tavrek-warn" : undefined}
      title="Overlay the same question priced on Kalshi"
      aria-pressed={isOn}
      onClick={isOn ? switchOff : run}
    >
      Kalshi
    </GlassButton>
  );
}

interface SideSwitchProps {
  market: MarketDetail | null;
  side: ContractSide;
  onChange: (side: ContractSide) => void;
}

/**
 * The labels are the market's own outcome names, but the ids stay "yes" and "no", which is what
 * the view works with. It is drawn before the market arrives too, so nameOutcomes has to accept
 * null.
 */
function SideSwitch({ market, side, onChange }: SideSwitchProps) {
  const { yes, no } = nameOutcomes(market);
  return (
    <Choices
      choices={[
        { id: "yes", label: yes, hint: yes, tone: "win" },
        { id: "no", label: no, hint: no, tone: "loss" },
      ]}
      chosen={side}
      onChoose={onChange}
    />
  );
}
