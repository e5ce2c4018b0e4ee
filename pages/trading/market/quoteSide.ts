import type { Maybe } from "#model/engine/maybe";
import type { ContractSide, MarketDetail, SourceStamp } from "#model/engine/terminalMarkets";
import { isMissing } from "#ui/kit/formatters";

/** A market in the terms of one of its sides. */
export interface SideQuote {
  /** The side's own name. */
  outcome: string;
  probability: Maybe<number>;
  bid: Maybe<number>;
  ask: Maybe<number>;
  bidStamp?: SourceStamp | null;
  askStamp?: SourceStamp | null;
}

/** A bid for NO is an ask for YES, and the other way round. */
export function quoteSide(market: MarketDetail, side: ContractSide): SideQuote {
  const { probability, bid, ask, sources } = market;
  const outcome = nameOutcomes(market)[side];
  if (side === "yes") return { outcome, probability, bid, ask, bidStamp: sources.bid, askStamp: sources.ask };
  return {
    outcome,
    probability: complement(probability),
    bid: complement(ask),
    ask: complement(bid),
    bidStamp: sources.ask,
    askStamp: sources.bid,
  };
}

export function nameOutcomes(market: MarketDetail | null): Record<ContractSide, string> {
  const [yes, no] = market?.outcomes ?? [];
  return { yes: yes || "YES", no: no || "NO" };
}

/** The other side's price: 100¢ minus this one, with one decimal. */
export function complement(cents: Maybe<number>): number | null {
  // Floating point puts 100 - 64.15 just below 35.85.
  return isMissing(cents) ? null : Math.round(Number((1000 - cents * 10).toFixed(6))) / 10;
}
