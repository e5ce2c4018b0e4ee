import { useRef } from "react";
import type { MarketListing } from "#model/engine/terminalMarkets";
import { useOneTabStop } from "#ui/glass/useOneTabStop";
import { MarketRow, type MarketRowProps } from "./MarketRow";

export interface MarketListProps extends Omit<MarketRowProps, "market"> {
  rows: readonly MarketListing[];
}

export function MarketList({ rows, ...row }: MarketListProps) {
  const list = useRef<HTMLUListElement>(null);
  useOneTabStop(list, "li");
  return (
    <ul ref={list} className="tavrek-listings">
      {rows.map((market) => (
        <MarketRow key={market.conditionId} market={market} {...row} />
      ))}
    </ul>
  );
}
