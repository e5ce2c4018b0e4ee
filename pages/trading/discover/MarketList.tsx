import type { MarketListing } from "../../../model/engine/terminalMarkets";
import { MarketRow, type MarketRowProps } from "./MarketRow";

export interface MarketListProps extends Omit<MarketRowProps, "market"> {
  rows: readonly MarketListing[];
}

export function MarketList({ rows, ...row }: MarketListProps) {
  return (
    <ul className="tavrek-listings">
      {rows.map((market) => (
        <MarketRow key={market.conditionId} market={market} {...row} />
      ))}
    </ul>
  );
}
