/*
 * Draws a card for each market in the engine's status, or an empty state that explains why there
 * is none. The status supplies orders, position and results, while the board adds category,
 * spread, reward and other market figures, matched by instrumentId. The last known status decides
 * which cards exist, and whether a current one exists decides if the cards show activity. Each
 * card splits its quotes into bids and asks and hands both ladders the same mid.
 */
import type { Maybe } from "#model/engine/maybe";
import type {
  PerpsBoard,
  PerpsBoardMarket,
  PerpsMarketState,
  PerpsQuote,
  PerpsQuoteState,
  PerpsStatus,
} from "#model/engine/perps";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import {
  formatFixed,
  formatNumber,
  formatPnlUsd,
  formatUsd,
  isMissing,
  missingMark,
} from "#ui/kit/formatters";
import { Pill, type PillTone } from "#ui/kit/Pill";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { StackedStat, signAccent } from "../../widgets/stats";
import { formatLargeUsd, formatPerpsPrice, formatSignedNumber, withUnit } from "../perpsFormatters";
import { isLinked } from "../perpsReadings";
import "./perpsMarkets.css";

export interface PerpsQuoteCardsProps {
  board: PerpsBoard | null;
  status: EngineData<PerpsStatus | null>;
}

interface PerpsQuoteCardProps {
  market: PerpsMarketState;
  /** Absent when the board lacks the market. */
  row?: PerpsBoardMarket;
  /** False while the engine is down: what it held then stays, what it was doing doesn't. */
  isCurrent: boolean;
}

/**
 * The quotes are already those of one side. isBid sets the sort direction and the color, and
 * filters nothing.
 */
interface QuoteLadderColumnProps {
  label: string;
  quotes: readonly PerpsQuote[];
  mid: Maybe<number>;
  isBid: boolean;
}

/**
 * Turns a fraction of the mid into basis points: a price of 99.9 at a mid of 100 is −0.001, times
 * 10,000 gives −10. Without a mid, or with a mid of 0, the ladder passes null on and so doesn't
 * divide.
 */
const BPS = 10_000;

/**
 * The card uses the tone twice, for the state pill and for its own is- class, so a tone added here
 * needs a matching style.
 */
const stateTones = new Map<PerpsQuoteState, PillTone>([
  ["quoting", "win"],
  ["pulled", "warn"],
  ["blocked", "warn"],
  ["killed", "loss"],
  ["halted", "loss"],
  ["error", "loss"],
  ["off", "neutral"],
]);

/** One card for each market that the engine works on. */
export function PerpsQuoteCards({ board, status }: PerpsQuoteCardsProps) {
  const { last, current, loading, error } = status;
  // With no status at all there is nothing to keep on screen. Loading is tested first, so an error
  // text appears once loading is over.
  if (!last) {
    return loading ? (
      <EmptyState title="Loading Perps markets…" description="Fetching the Polymarket Perps board." />
    ) : (
      <EmptyState
        title="Perps markets not loaded"
        description={error ?? "They appear as soon as the engine answers."}
      />
    );
  }
  // An absent list and an empty one are treated alike. Whether the account is linked then picks
  // the message: a linked user waits for the engine, another has to link first.
  if (!last.markets?.length) {
    return isLinked(last) ? (
      <EmptyState
        title="No markets selected yet"
        description="The engine picks markets from the board below on its next tick."
      />
    ) : (
      <EmptyState
        title="Link your Perps account to see live quotes"
        description="The board below works without an account. Linking lets the engine read your balance and positions."
      />
    );
  }
  // Indexed once, so that each card finds its row without searching the board. A null board makes
  // an empty map, and each card then gets an undefined row.
  const rows = new Map(board?.markets.map((row) => [row.instrumentId, row]));
  return (
    <div className="perps-quote-cards">
      {last.markets.map((market) => (
        <PerpsQuoteCard
          key={market.instrumentId}
          market={market}
          row={rows.get(market.instrumentId)}
          isCurrent={current !== null}
        />
      ))}
    </div>
  );
}

/**
 * Copes with a missing row throughout: the title falls back to the market's own symbol, the
 * category line is left out, and figures that come from the board alone are formatted from
 * undefined.
 */
function PerpsQuoteCard({ market, row, isCurrent }: PerpsQuoteCardProps) {
  const { state, priceSource, avgMarkoutBps, unrealizedPnlUsd, todayPnlUsd } = market;
  // Falls back to dim in two cases: the status isn't current, or the state has no entry in the
  // map. A market last seen quoting thus loses its win tone when the engine goes down, although
  // its state still says "quoting".
  const tone = (isCurrent && stateTones.get(state)) || "dim";
  // The engine's own mid wins and the board's fills in when it is null or undefined. The ladders
  // and the Mid figure use this one value, so the distances shown fit the mid shown.
  const mid = market.mid ?? row?.midPrice;
  // The two lists aren't mixed: a single resting order is enough to hide the desired ones. With no
  // resting orders and four desired, both ladders are labeled "planned", even if one side is
  // empty.
  const [quotes, origin] =
    market.resting.length > 0 ? [market.resting, "resting"] : [market.desired, "planned"];
  // Any other source is described as a REST read in the pill's title, while the pill itself prints
  // the source as received.
  const isLiveFeed = priceSource === "live";

  // The unselected style needs selected to be exactly false, so a market without that flag looks
  // like a selected one.
  return (
    <Card
      className={joinClasses("perps-quote-card", `is-${tone}`, market.selected === false && "is-unselected")}
      header={
        <>
          <h3>{row?.displaySymbol ?? market.symbol}</h3>
          <div className="tavrek-actions">
            {isCurrent && priceSource && (
              <Pill
                caps
                tone={isLiveFeed ? "sky" : "neutral"}
                title={isLiveFeed ? "Quoting off the live WebSocket touch" : "Quoting off a REST book read"}
              >
                {priceSource}
              </Pill>
            )}
            {isCurrent && (
              <Pill caps tone={tone}>
                {state === "off" ? "preview" : (state ?? missingMark)}
              </Pill>
            )}
          </div>
        </>
      }
    >
      <div className="tavrek-card-body tavrek-stack">
        <p className="tavrek-hint perps-quote-caption">
          {row && (
            <span>
              {row.category} · {withUnit(formatNumber(row.maxLeverage), "× max")}
            </span>
          )}
          {isCurrent && market.note && <span className="tavrek-warn">{market.note}</span>}
        </p>
        <div className="tavrek-halves">
          <QuoteLadderColumn
            label={`BIDS (${origin})`}
            quotes={quotes.filter(({ buy }) => buy)}
            mid={mid}
            isBid
          />
          <QuoteLadderColumn
            label={`ASKS (${origin})`}
            quotes={quotes.filter(({ buy }) => !buy)}
            mid={mid}
            isBid={false}
          />
        </div>
        <div className="perps-quote-figures">
          <StackedStat label="Mid" value={formatPerpsPrice(mid)} />
          <StackedStat label="Spread" value={withUnit(formatFixed(row?.spreadBps), " bps")} />
          <StackedStat label="Index gap" value={withUnit(formatSignedNumber(row?.indexDevBps), " bps")} />
          <StackedStat label="Est. reward" value={withUnit(formatUsd(row?.estRewardUsd), "/d")} />
          <StackedStat
            label="Competing"
            value={formatLargeUsd(market.competingScore ?? row?.competingScore)}
          />
          <StackedStat label="Funding APR" value={withUnit(formatFixed(row?.fundingAprPct), "%")} />
          <StackedStat label="Position" value={formatPosition(market)} />
          <StackedStat
            label="uPnL"
            value={formatPnlUsd(unrealizedPnlUsd)}
            accent={signAccent(unrealizedPnlUsd)}
          />
          <StackedStat
            label="Markout 1m"
            value={withUnit(formatSignedNumber(avgMarkoutBps), ` bps (${formatNumber(market.markoutN)})`)}
            accent={signAccent(avgMarkoutBps)}
          />
          <StackedStat label="Today vol" value={formatLargeUsd(market.todayVolumeUsd)} />
          <StackedStat label="Today fills" value={formatNumber(market.todayFills)} />
          <StackedStat label="Today P&L" value={formatPnlUsd(todayPnlUsd)} accent={signAccent(todayPnlUsd)} />
        </div>
      </div>
    </Card>
  );
}

/** One side's quotes, the nearest to the mid first. */
function QuoteLadderColumn({ label, quotes, mid, isBid }: QuoteLadderColumnProps) {
  // Bids fall and asks rise: bids of 99, 101 and 100 are listed as 101, 100, 99. A quote without a
  // price becomes NaN, so it still takes a level. Sorting the mapped copy leaves the quotes in the
  // status untouched.
  const prices = quotes.map(({ price }) => price ?? Number.NaN).sort((a, b) => (isBid ? b - a : a - b));
  return (
    <div className="tavrek-box perps-ladder">
      <span className="tavrek-label">{label}</span>
      {prices.length === 0 && <span className="tavrek-missing">none</span>}
      {prices.map((price, level) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a level keeps its place while its price moves
        <div key={level} className="tavrek-num">
          <span className={isBid ? "tavrek-win" : "tavrek-loss"}>{formatPerpsPrice(price)}</span>
          <span className="tavrek-muted">
            {withUnit(formatSignedNumber(mid ? ((price - mid) / mid) * BPS : null), "bp")}
          </span>
        </div>
      ))}
    </div>
  );
}

/**
 * Keeps an unknown position apart from an empty one: a missing quantity gives the missing mark,
 * and 0 gives "flat".
 */
function formatPosition({ positionQty, positionValueUsd }: PerpsMarketState): string {
  if (isMissing(positionQty)) return missingMark;
  if (positionQty === 0) return "flat";
  // The plus is added here for a quantity above zero, so 2.5 starts with "+"; a negative one gets
  // no prefix from this line.
  return `${positionQty > 0 ? "+" : ""}${formatPerpsPrice(positionQty)} (${formatUsd(positionValueUsd)})`;
}
