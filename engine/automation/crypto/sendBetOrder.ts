import type { ExchangeRequest } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import type { CryptoBet } from "./cryptoBet";
import { contractSides } from "./windowReading";

type BetOrder = Pick<ExchangeRequest, "action" | "priceCents" | "size" | "orderType">;

interface BetDeal {
  filledSize: number;
  avgCents: number;
  feeUsd: number;
  /** Set while the order rests */
  orderId: string | null;
  error: string | null;
}

/** Stands for the exchange's order while a practised one rests. */
const PRACTISED_ORDER = "practised";

/** Trades for a bet. A practised order is held against the same book, but nobody sees it. */
export function sendBetOrder({ exchange }: World, bet: CryptoBet, order: BetOrder): BetDeal {
  const { conditionId, isSimulated } = bet;
  const side = contractSides[bet.side];
  const request: ExchangeRequest = { ...order, conditionId, side, account: "wallet", origin: "crypto15m" };
  if (isSimulated) {
    const { fillableSize, avgCents, feeUsd } = exchange.estimate(request);
    const isResting = order.orderType === "GTC" && fillableSize === 0;
    const orderId = isResting ? PRACTISED_ORDER : null;
    return { filledSize: fillableSize, avgCents: avgCents ?? 0, feeUsd, orderId, error: null };
  }
  const { id, isWorking, filledSize, avgFillCents, feeUsd, error } = exchange.place(request);
  return { filledSize, avgCents: avgFillCents ?? 0, feeUsd, orderId: isWorking ? id : null, error };
}
