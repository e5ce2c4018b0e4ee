/*
 * Shows a market's title as a button that opens the market, with the row's tags beside it. An
 * empty title counts as missing, and then the tooltip carries the whole id.
 */
import type { ReactNode } from "react";
import type { Maybe } from "#model/engine/maybe";
import { MarketName } from "#ui/kit/market/MarketName";

export interface MarketTitleProps {
  market: { conditionId: string; title: Maybe<string> };
  /** Stands in for a missing title. */
  untitled?: string;
  onOpen: (conditionId: string) => void;
  /** The row's tags; they wrap under a long title. */
  children?: ReactNode;
}

/**
 * Cuts only the visible id, which stands in when there is neither a title nor an untitled text.
 */
const ID_CHARACTERS = 18;

export function MarketTitle({ market, untitled, onOpen, children }: MarketTitleProps) {
  const { conditionId, title } = market;
  return (
    <div className="tavrek-titled">
      <button type="button" title={title || conditionId} onClick={() => onOpen(conditionId)}>
        <MarketName name={title || (untitled ?? conditionId.slice(0, ID_CHARACTERS))} />
      </button>
      <span className="tavrek-tags">{children}</span>
    </div>
  );
}
