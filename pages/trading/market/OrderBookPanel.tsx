import { type CSSProperties, useLayoutEffect, useRef } from "react";
import type { BookLevel, ContractSide, OrderBook } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { useRovingTabIndex } from "#ui/glass/useRovingTabIndex";
import { Card } from "#ui/kit/Card";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatContracts, formatUsdCompact } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useAiming } from "#ui/kit/useAiming";
import "./marketPanels.css";
import "./orderBook.css";

export interface OrderBookPanelProps {
  book: OrderBook | null;
  /** Why the last request failed. */
  problem?: string | null;
  side: ContractSide;
  /** Gets the price of a level that was clicked. */
  onPick: (cents: number) => void;
}

const SHOWN_LEVELS = 8;

const sides = {
  asks: { heading: "Asks (what you would pay)", tone: "tavrek-loss" },
  bids: { heading: "Bids (what you would receive)", tone: "tavrek-win" },
} as const;

/** What others offer and bid for one side, the best prices next to each other in the middle. */
export function OrderBookPanel({ book: newestBook, problem, side, onPick }: OrderBookPanelProps) {
  // After a change of sides, the book of the other one is there until the next arrives.
  const book = useStillBook(newestBook?.tokenSide === side ? newestBook : null);
  const header = (
    <>
      <h3>Order book · {side.toUpperCase()}</h3>
      {book && problem ? (
        <span className="tavrek-asof" title={problem}>
          not up to date
        </span>
      ) : (
        <ValueCell
          v={book?.spreadCents}
          fmt={(cents) => `${formatCents1(cents)} wide`}
          className="tavrek-hint tavrek-num"
        />
      )}
    </>
  );
  if (!book?.available) {
    return (
      <Card header={header}>
        <div className={joinClasses("tavrek-card-body", !book && "tavrek-book-wait")}>
          {book ? (
            <NoticeBox tone="warn">{book.note || "The book could not be read."}</NoticeBox>
          ) : (
            <LoadingNote problem={problem} />
          )}
        </div>
      </Card>
    );
  }
  const { bids, asks, midCents, bidDepthUsd, askDepthUsd, note } = book;
  const scale = Math.max(bids.at(-1)?.cumulative ?? 0, asks.at(-1)?.cumulative ?? 0, 1);
  return (
    <Card header={header}>
      <div className="tavrek-book">
        <BookLevels
          kind="asks"
          levels={asks.slice(0, SHOWN_LEVELS).reverse()}
          scale={scale}
          onPick={onPick}
        />
        <div className="tavrek-mid">
          mid
          <ValueCell v={midCents} fmt={formatCents1} className="tavrek-num" />
        </div>
        <BookLevels kind="bids" levels={bids.slice(0, SHOWN_LEVELS)} scale={scale} onPick={onPick} />
      </div>
      <footer className="tavrek-card-foot tavrek-depth">
        <span>
          bid depth <ValueCell v={bidDepthUsd} fmt={formatUsdCompact} className="tavrek-num" />
        </span>
        <span>
          ask depth <ValueCell v={askDepthUsd} fmt={formatUsdCompact} className="tavrek-num" />
        </span>
      </footer>
      {note && (
        <div className="tavrek-card-body">
          <NoticeBox>{note}</NoticeBox>
        </div>
      )}
    </Card>
  );
}

/** Short, since levels that stand still are of an earlier moment than the headline price. */
const aimingTimes = { restMs: 300, longestMs: 1000, waitsForRest: true };

/** Stands still while the hand is on its way, so that a click takes the price that it was aimed at. */
function useStillBook(newest: OrderBook | null): OrderBook | null {
  const isAiming = useAiming(aimingTimes);
  const lastShown = useRef(newest);
  const book = isAiming && newest?.available && lastShown.current?.available ? lastShown.current : newest;
  useLayoutEffect(() => {
    lastShown.current = book;
  });
  return book;
}

interface BookLevelsProps {
  kind: "asks" | "bids";
  /** From top to bottom. */
  levels: readonly BookLevel[];
  /** The depth that fills a row's width. */
  scale: number;
  onPick: (cents: number) => void;
}

/** One side of a book; the bar behind a level shows how much trades up to its price. */
function BookLevels({ kind, levels, scale, onPick }: BookLevelsProps) {
  const { heading, tone } = sides[kind];
  const list = useRef<HTMLDivElement>(null);
  useRovingTabIndex(list);
  return (
    <div ref={list} className={`is-${kind}`}>
      <span className={`tavrek-label ${tone}`}>{heading}</span>
      {levels.length === 0 && <p className="tavrek-no-levels">no {kind}</p>}
      {levels.map(({ priceCents, size, notionalUsd, cumulative }) => (
        <button
          key={priceCents}
          type="button"
          className="tavrek-level"
          title={`Take ${formatCents1(priceCents)} as your price`}
          style={{ "--depth": `${Math.min(100, ((cumulative ?? 0) / scale) * 100)}%` } as CSSProperties}
          onClick={() => onPick(priceCents)}
        >
          <span>{formatCents1(priceCents)}</span>
          <span>{formatContracts(size)}</span>
          <span>{formatUsdCompact(notionalUsd)}</span>
        </button>
      ))}
    </div>
  );
}
