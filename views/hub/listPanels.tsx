/*
 * Shows short lists of markets, signals and trades in cards of one shape. Each panel takes its
 * list from the app store, turns it into rows and hands them to `ListPanel`, which also reads the
 * status of that list. The status matters where there are no rows: it separates an empty list from
 * one that is awaited, failed or not to be expected. Simulated trades are marked either once in
 * the header or row by row.
 */
import { type LucideIcon, RadioTower, ReceiptText } from "lucide-react";
import type { ReactNode } from "react";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, PositionSource } from "#model/engine/ledger";
import { joinClasses } from "#ui/glass/joinClasses";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatPnlUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { PaperPill } from "#ui/kit/PaperPill";
import { useNow } from "#ui/kit/useNow";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { madeMoney } from "../kit/session/settledMoney";
import { shortMarketLabel } from "../kit/shortMarketLabel";
import { hotMarkets } from "./hubFigures";
import { PanelTitle } from "./PanelTitle";

/**
 * Limits signals and trades. The hot markets are cut to their number in `hotMarkets`.
 */
const SHOWN_ROWS = 8;
const OTHER_SOURCE_COLOR = "#94A3B8";

/**
 * Partial on purpose of the type: a source without an entry gets `OTHER_SOURCE_COLOR` in
 * `SourceDot`.
 */
const signalSourceColors: Partial<Record<PositionSource, string>> = {
  whale: "#3B82F6",
  momentum: "#38BDF8",
  convergence: "#A78BFA",
  external: "#F59E0B",
  copy: "#22C55E",
};

export function HotMarketsPanel() {
  const positions = useApp(({ positions }) => positions);
  // Without any news, results still grow too old for the last day.
  useNow(60_000);
  // Worked out anew in each render, so the minute tick above is enough to drop results that have
  // passed 24 hours.
  const { markets, isPaper } = hotMarkets(positions, Date.now());
  return (
    <ListPanel
      title="Hot markets (24h)"
      isPaper={isPaper}
      list="positions"
      isDated={false}
      emptyText="no resolutions yet"
    >
      {markets.map(({ ticker, title, wins, losses, pnlUsd }) => (
        <li key={ticker}>
          <span className="is-grow" title={title || ticker}>
            {shortMarketLabel(ticker, title)}
          </span>
          <span className="tavrek-num tavrek-win">{wins}W</span>
          <span className="tavrek-num tavrek-loss">{losses}L</span>
          <span className={joinClasses("tavrek-num hub-amount", pnlToneClass(pnlUsd))}>
            {formatPnlUsd(pnlUsd)}
          </span>
        </li>
      ))}
    </ListPanel>
  );
}

export function LatestSignalsPanel() {
  const signals = useApp(({ signals }) => signals);
  // The rows are the front of the list in the store's own order. The source is part of the key, so
  // equal ids from two sources stay apart.
  return (
    <ListPanel title="Latest signals" icon={RadioTower} list="signals" emptyText="no signals yet">
      {signals.slice(0, SHOWN_ROWS).map(({ id, source, title }) => (
        <li key={`${source}-${id}`}>
          <SourceDot source={source} />
          <span className="tavrek-label hub-source">{source}</span>
          <span className="is-grow" title={title ?? undefined}>
            {title ?? missingMark}
          </span>
        </li>
      ))}
    </ListPanel>
  );
}

export function LatestTradesPanel() {
  const positions = useApp(({ positions }) => positions);
  // The header's mark is judged by these rows alone: a real trade in ninth place doesn't prevent
  // it. The check of the length below is needed because `every` is true of an empty list.
  const trades = positions.slice(0, SHOWN_ROWS);
  // Said once, it leaves the titles their room.
  const isAllPaper = trades.length > 0 && trades.every(isPaperPosition);
  return (
    <ListPanel
      title="Latest trades"
      icon={ReceiptText}
      isPaper={isAllPaper}
      list="positions"
      emptyText="no trades yet"
    >
      {trades.map((position) => (
        <HubTradeRow
          key={position.id}
          position={position}
          isMarked={!isAllPaper && isPaperPosition(position)}
        />
      ))}
    </ListPanel>
  );
}

function HubTradeRow({ position, isMarked }: { position: BotPosition; isMarked: boolean }) {
  const { signalSource, ticker, title, resolved, outcomeCorrect, pnlUsd } = position;
  // A resolved order can lack an outcome, for instance one that was canceled. It shows its amount,
  // but in the muted tone.
  const isDecided = resolved && !isMissing(outcomeCorrect);
  // False while undecided, which the `||` below turns into the muted class.
  const tone = isDecided && (madeMoney(position) ? "tavrek-win" : "tavrek-loss");
  return (
    <li>
      <SourceDot source={signalSource} />
      <span className="is-grow" title={title ?? undefined}>
        {shortMarketLabel(ticker, title)}
      </span>
      {isMarked && <PaperPill />}
      <span className={joinClasses("tavrek-num", tone || "tavrek-muted")}>
        {resolved ? formatPnlUsd(pnlUsd) : missingMark}
      </span>
    </li>
  );
}

function SourceDot({ source }: { source: PositionSource }) {
  const background = signalSourceColors[source] ?? OTHER_SOURCE_COLOR;
  return <span className="hub-dot" title={source} style={{ background }} />;
}

interface ListPanelProps {
  title: string;
  icon?: LucideIcon;
  isPaper?: boolean;
  /** Where the rows come from. It is called empty only once it has been read. */
  list: "positions" | "signals";
  /** False where another panel has the time of the same list. */
  isDated?: boolean;
  emptyText: string;
  /**
   * An array, because `ListPanel` counts the rows by its length. A single element in its place
   * would have none.
   */
  children: ReactNode[];
}

function ListPanel({
  title,
  icon: Icon,
  isPaper,
  list,
  isDated = true,
  emptyText,
  children,
}: ListPanelProps) {
  // The name is put together from `list`, so "signals" reads `signalsStatus`. A new kind of list
  // needs a status in the store under the same pattern.
  const { isLoaded, error, asOf } = useApp((app) => app[`${list}Status`]);
  // The hook has to stand first: behind the `||` it would be skipped in some renders, which breaks
  // React's order of hooks. An error counts as awaited so that it is shown even while the engine
  // is stopped.
  const isAwaited = useBackendRunning() || error !== null;
  // Rows win over the status. Without rows, a list that was read shows `emptyText`, an awaited one
  // shows the loading note with its error, and one that a stopped engine won't deliver shows the
  // missing mark.
  return (
    <Card
      className="is-column"
      header={
        <>
          {Icon && <Icon className="tavrek-icon tavrek-muted" aria-hidden />}
          <PanelTitle title={title} isPaper={isPaper} />
          {isDated && <AsOf at={asOf} />}
        </>
      }
    >
      {children.length > 0 ? (
        <ul className="tavrek-rows">{children}</ul>
      ) : (
        <div className="hub-empty">
          {isLoaded ? emptyText : isAwaited ? <LoadingNote problem={error} /> : missingMark}
        </div>
      )}
    </Card>
  );
}
