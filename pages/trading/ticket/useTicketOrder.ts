import { useEffect, useEffectEvent } from "react";
import type { MarketDetail } from "#model/engine/terminalMarkets";
import type { OrderPreview, OrderRequest } from "#model/engine/terminalOrders";
import { tavrek } from "#ui/bridge";
import { formatCentsExact, formatUsdGrouped } from "#ui/kit/formatters";
import { type Outcome, outcomeOfReply } from "#ui/kit/spending/outcome";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { useApp } from "#ui/shell/store/useApp";
import { useOrderRoute } from "../useOrderRoute";
import { readNewestQuote } from "./ticketDraft";

/** Keeps typing from asking for a preview at every key. */
const DEBOUNCE_MS = 250;
/** Five seconds. A market may quote the same price until it closes. */
const CLOSING_HOURS = 0.0015;

/** The detail of an outcome is the order that was sent. */
export type TicketFlow = SpendingFlow<OrderPreview, OrderRequest>;

export function useTicketOrder(
  conditionId: string,
  order: OrderRequest | null,
  market: MarketDetail | null,
  /** Whether the ticket would fill in another price after this preview. */
  willFollow: (preview: OrderPreview) => boolean,
  onSettled: (outcome: Outcome<OrderRequest>) => void,
): TicketFlow {
  const route = useOrderRoute();
  const cashUsd = useApp(({ account }) => account?.cashUsd);
  const isClosing = (market?.hoursToClose ?? 1) < CLOSING_HOURS;
  const flow = useSpendingFlow<OrderRequest, OrderPreview, OrderRequest>({
    key: `order ${conditionId} ${route.isPaper ? "paper" : "live"}`,
    ...route,
    request: order,
    debounceMs: DEBOUNCE_MS,
    // Another order's fill leaves less cash for this one.
    marketPrice: `${market?.bid} ${market?.ask} ${cashUsd} ${isClosing}`,
    fetchPreview: (order) => tavrek.terminal.preview(order),
    amountUsd: ({ costUsd }) => costUsd,
    blockers: ({ blockers }) => blockers,
    findsNobody,
    isFollowed: (preview, order) => findsNobody(preview, order) && willFollow(preview),
    summarize: describeOrder,
    send: async (order, { costUsd }) => {
      const place = order.paper ? tavrek.terminal.paperPlace : tavrek.terminal.place;
      return { ...outcomeOfReply(await place({ ...order, confirmUsd: costUsd ?? 0 })), detail: order };
    },
    onSettled,
  });
  const { preview, renew } = flow;
  const compareWithPreview = useEffectEvent(() => {
    if (market && preview && hasOtherPrices(market, preview)) renew();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each reading of the market
  useEffect(() => compareWithPreview(), [market]);
  return flow;
}

function findsNobody({ crossesNow }: OrderPreview, { orderType }: OrderRequest): boolean {
  return crossesNow === false && orderType !== "GTC";
}

/** Between two equal readings of a market its price may have left and come back: only a preview saw it. */
function hasOtherPrices(market: MarketDetail, preview: OrderPreview): boolean {
  const [read, seen] = [null, preview].map((newer) => readNewestQuote(market, preview.side, newer));
  return read?.bid !== seen?.bid || read?.ask !== seen?.ask;
}

/** Buying 10 YES at 62¢ for $6.20. */
export function describeOrder(order: OrderRequest, { size, priceCents, costUsd }: OrderPreview): string {
  const verb = order.action === "buy" ? "Buying" : "Selling";
  const price = formatCentsExact(priceCents ?? order.priceCents);
  return `${verb} ${size ?? order.size} ${order.side.toUpperCase()} at ${price} for ${formatUsdGrouped(costUsd)}.`;
}
