/*
 * Brings together the study column, order book, ticket and own position of one market, and holds
 * the state they share. The side chosen in the study column steers the feed, the book and the
 * ticket. A click in the book writes a price into the draft, and the price that the ticket reports
 * comes back to the chart as a limit. Opening a related market changes only the id: this component
 * stays mounted, and the keys on its children decide what starts afresh.
 */
import { ArrowLeft, ExternalLink, Star } from "lucide-react";
import { useCallback, useLayoutEffect, useRef, useState } from "react";
import type { MarketDetail } from "#model/engine/terminalMarkets";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { BusyIcon } from "#ui/kit/BusyIcon";
import { formatDateTime } from "#ui/kit/formatters";
import { useMarketPage } from "#ui/kit/market/useMarketPage";
import { PageFrame } from "#ui/kit/PageFrame";
import { shortId } from "#ui/kit/shortFormatters";
import { useAction } from "#ui/kit/useAction";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import { requestAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { OrderTicket } from "../ticket/OrderTicket";
import { PositionHerePanel } from "../ticket/PositionHerePanel";
import { emptyDraft } from "../ticket/ticketDraft";
import { useWatchlist } from "../useWatchlist";
import { MarketStudy } from "./MarketStudy";
import { OrderBookPanel } from "./OrderBookPanel";
import type { MarketView } from "./PriceCard";
import { useMarketFeed } from "./useMarketFeed";
import "./marketPage.css";

export interface OpenMarketProps extends Pick<PageProps, "onNav"> {
  conditionId: string;
}

export function OpenMarket({ conditionId, onNav }: OpenMarketProps) {
  // Side and range outlive a change of market, since nothing resets them.
  const [view, setView] = useState<MarketView>({ side: "yes", range: "1d" });
  const [draft, setDraft] = useState(emptyDraft);
  const [limitCents, setLimitCents] = useState<number | null>(null);
  // The market that the draft's price was meant for; it lags behind the prop for one render after
  // a change.
  const [pricedMarket, setPricedMarket] = useState(conditionId);
  // Nobody means a price for a market that they haven't seen yet.
  if (pricedMarket !== conditionId) {
    // Setting state during render makes React start this component again before it renders the
    // children, so the ticket never gets the new id with the old price. This line also ends the
    // loop: without it the condition would stay true.
    setPricedMarket(conditionId);
    // Only the price goes; the rest of the draft, such as the size, carries over to the next
    // market.
    setDraft({ ...draft, priceText: null });
    setLimitCents(null);
  }
  // The number itself means nothing: each order result raises it, and the change tells the
  // position panel to refresh.
  const [orderResults, setOrderResults] = useState(0);
  const isPaper = useIsPaper();
  const feed = useMarketFeed(conditionId, view.side, draft.sizeText !== "");
  const { market, book, problem } = feed;
  const isEngineRunning = useBackendRunning();
  // Used only while there is no market. With the engine stopped, a feed that still counts as
  // loading reads as unavailable, since waiting wouldn't help.
  const missingTitle = isEngineRunning && feed.isLoading ? "Loading…" : "Market unavailable";
  const openMarketPage = useMarketPage();
  const top = useRef<HTMLDivElement>(null);
  const sideColumn = useRef<HTMLDivElement>(null);
  const ownOrders = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: scroll to the top for each new market
  useLayoutEffect(() => {
    // The scroll position would otherwise carry over from the previous market, for example after a
    // click far down in the related ones. A layout effect runs before the browser paints, so the
    // new market isn't first seen at the old position.
    top.current?.scrollIntoView({ block: "start" });
  }, [conditionId]);

  // The chart isn't drawn anew for each key in the ticket.
  const changeView = useCallback(
    (change: Partial<MarketView>) => setView((view) => ({ ...view, ...change })),
    [],
  );
  // The book shown is that of the viewed side, so the price needs no conversion: a click on 63
  // puts "63" into the draft and leaves the size alone.
  const pickPrice = (cents: number) => {
    setDraft({ ...draft, priceText: String(cents) });
    // In a small window the ticket lies above the book; in a wide one it scrolls by itself.
    const column = sideColumn.current;
    // Either scroller can be missing, which the optional call skips.
    for (const scroller of [column, column?.querySelector(".is-ticket")]) {
      scroller?.scrollTo({ top: 0, behavior: "smooth" });
    }
  };
  // When an order leaves its list, the scrolled column must not slip away from under the hand.
  const keepHeight = () => {
    // Runs at each pointer move and pins the box at its present height. The measured height
    // includes the pin, so it can grow but not shrink: a 300px list that loses a 40px row still
    // measures 300px at the next move.
    if (ownOrders.current) ownOrders.current.style.minHeight = `${ownOrders.current.offsetHeight}px`;
  };
  // Once the pointer has left the column, nothing is aimed at and the box may shrink to its
  // content.
  const releaseHeight = () => ownOrders.current?.style.removeProperty("min-height");
  // The anchor is requested before the page changes, so that it is already set when the track page
  // opens.
  const onOpenTrack = () => {
    if (isPaper) requestAnchor("track", "paper");
    onNav("track");
  };
  // Without the reset, a return to the market page would open this market again.
  const leave = () => {
    setCurrentMarket(null);
    onNav("discover");
  };
  const actions = (
    <>
      <GlassButton icon={ArrowLeft} onClick={leave}>
        Discover
      </GlassButton>
      <WatchButton key={conditionId} conditionId={conditionId} title={market?.title} />
      <GlassButton
        disabled={!market}
        onClick={() => openMarketPage({ eventTicker: market?.eventSlug ?? "", ticker: conditionId })}
        icon={ExternalLink}
      >
        Polymarket
      </GlassButton>
    </>
  );
  // The book's key includes the side because the panel can hold its last levels while the pointer
  // moves; a fresh mount makes sure that they aren't those of the other side.
  return (
    <PageFrame
      title={market ? <span title={market.title}>{market.title}</span> : missingTitle}
      subtitle={market ? describeMarket(market) : conditionId}
      problem={problem}
      actions={actions}
    >
      <EngineDownBanner />
      <div ref={top} className="tavrek-market">
        <MarketStudy
          key={conditionId}
          feed={feed}
          view={view}
          onChangeView={changeView}
          limitCents={limitCents}
          onOpenMarket={setCurrentMarket}
        />
        <div
          ref={sideColumn}
          className="tavrek-market-side"
          onPointerMove={keepHeight}
          onPointerLeave={releaseHeight}
        >
          <OrderBookPanel
            key={`${conditionId} ${view.side}`}
            book={book}
            problem={feed.bookProblem}
            side={view.side}
            onPick={pickPrice}
          />
          <OrderTicket
            conditionId={conditionId}
            market={market}
            problem={problem ?? (feed.isLoading ? null : "the engine sent no such market.")}
            side={view.side}
            draft={draft}
            onEdit={setDraft}
            onPriceChange={setLimitCents}
            onOpenTrack={onOpenTrack}
            onOrderResult={() => setOrderResults((count) => count + 1)}
          />
          <div ref={ownOrders}>
            <PositionHerePanel
              conditionId={conditionId}
              refreshKey={orderResults}
              onOpenTrack={onOpenTrack}
            />
          </div>
        </div>
      </div>
    </PageFrame>
  );
}

/**
 * An empty category reads as "uncategorised", so the line doesn't begin with a bare separator.
 */
function describeMarket({ category, closeTime, conditionId }: MarketDetail): string {
  return `${category || "uncategorised"} · closes ${formatDateTime(closeTime)} · ${shortId(conditionId)}`;
}

interface WatchButtonProps {
  conditionId: string;
  /** The list keeps it; undefined until it is known. */
  title?: string;
}

/**
 * Star and label follow the watchlist rather than the click, so they change only when the list
 * does.
 */
function WatchButton({ conditionId, title }: WatchButtonProps) {
  const { isWatched, toggle } = useWatchlist();
  const { isBusy, run } = useAction();
  const isOn = isWatched(conditionId);

  // Without a title there is nothing to store beside the id, so the call is skipped, just as the
  // button is disabled.
  const change = () => title && run(() => toggle({ conditionId, title }));
  return (
    <GlassButton wrapClassName="tavrek-watch" aria-pressed={isOn} disabled={!title} onClick={change}>
      {isBusy ? (
        <BusyIcon />
      ) : (
        <Star className={joinClasses("tavrek-icon", isOn && "tavrek-warn is-filled")} aria-hidden />
      )}
      {isOn ? "Watching" : "Watch"}
    </GlassButton>
  );
}
