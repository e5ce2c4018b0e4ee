/*
 * Renders a market as a button that hands its reference to `useMarketPage`, or as plain text when
 * it has no ticker.
 */
import { ExternalLink } from "lucide-react";
import type { ReactNode } from "react";
import type { MarketReference } from "#model/engine/ledger";
import { joinClasses } from "#ui/glass/joinClasses";
import { missingMark } from "../formatters";
import { useMarketPage } from "./useMarketPage";

export interface MarketLinkProps extends MarketReference {
  label?: ReactNode;
  className?: string;
}

/** Opens a market at the exchange, in the user's browser. */
export function MarketLink({ ticker, eventTicker, env, label, className }: MarketLinkProps) {
  // Called before the early return, because React needs the same hooks in the same order at every
  // render.
  const openMarketPage = useMarketPage();
  // An empty ticker counts as none, even beside an `eventTicker`; an empty label gives way to the
  // missing mark.
  if (!ticker) {
    return <span className={joinClasses("tavrek-missing", className)}>{label || missingMark}</span>;
  }
  return (
    <button
      type="button"
      className={joinClasses("tavrek-market-link tavrek-num", className)}
      title="Open this market on Polymarket"
      onClick={() => openMarketPage({ ticker, eventTicker, env })}
    >
      {label || ticker}
      <ExternalLink className="tavrek-icon" aria-hidden />
    </button>
  );
}
