/*
 * Shows how the first five resolved positions of the store's list ended. Each row has a mark for
 * the outcome, the market, a pill if the trade was on paper, and the profit or loss. ListCard adds
 * the frame and the empty states, and the order is the store's own.
 */
import { Check, X } from "lucide-react";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SettledOutcome } from "#model/engine/ledger";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatPnlUsd } from "#ui/kit/formatters";
import { MarketName } from "#ui/kit/market/MarketName";
import { PaperPill } from "#ui/kit/PaperPill";
import { useApp } from "#ui/shell/store/useApp";
import { ListCard } from "./ListCard";
import { Ticker } from "./Ticker";

const SHOWN_POSITIONS = 5;

export function RecentResolutions({ onShowAll }: { onShowAll: () => void }) {
  // Resolved positions are picked before the list is cut to five. The other way round, open
  // positions would take up places and the card could look empty although trades have settled.
  const positions = useApp(({ positions }) => positions);
  return (
    <ListCard
      title="Recent resolutions"
      onShowAll={onShowAll}
      list="positions"
      emptyTitle="No resolved trades yet"
      emptyText="Wins and losses show up here as markets settle."
    >
      {positions
        .filter(({ resolved }) => resolved)
        .slice(0, SHOWN_POSITIONS)
        .map((position) => (
          <ResolutionRow key={position.id} position={position} />
        ))}
    </ListCard>
  );
}

/**
 * A missing profit or loss takes the color of zero, but the text is made from the raw value, so an
 * unknown result isn't shown as $0.00.
 */
function ResolutionRow({ position }: { position: BotPosition }) {
  const { outcomeCorrect, ticker, title, pnlUsd } = position;
  return (
    <li>
      <OutcomeMark outcome={outcomeCorrect} />
      <Ticker text={ticker} />
      <span className="is-grow" title={title ?? undefined}>
        <MarketName name={title ?? ""} />
      </span>
      {isPaperPosition(position) && <PaperPill />}
      <span className={`tavrek-num ${pnlToneClass(pnlUsd ?? 0)}`}>{formatPnlUsd(pnlUsd)}</span>
    </li>
  );
}

/**
 * Compares with 1 and 0 exactly, because a plain truth test would show an outcome that isn't known
 * as lost. Anything else gets an empty span with the icon's class in place of a mark.
 */
function OutcomeMark({ outcome }: { outcome: SettledOutcome }) {
  if (outcome === 1) return <Check className="tavrek-icon tavrek-win" aria-label="Won" />;
  if (outcome === 0) return <X className="tavrek-icon tavrek-loss" aria-label="Lost" />;
  return <span className="tavrek-icon" />;
}
