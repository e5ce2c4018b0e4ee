import { useState } from "react";
import type { SellPreview, SellPreviewRequest, SellRequest, SellResult } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { endSentence } from "#model/texts/endSentence";
import { tavrek } from "#ui/bridge";
import { parseNumberField } from "#ui/kit/fields/numberFieldText";
import { formatCents1, formatContracts, formatUsdGrouped, isMissing, isPositive } from "#ui/kit/formatters";
import { outcomeOfReply } from "#ui/kit/spending/outcome";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { useOrderRoute } from "../../useOrderRoute";
import { defaultSellSlippageCents } from "../orderOptions";

export interface SellOrder {
  sizeText: string;
  setSizeText: (text: string) => void;
  /** What is typed is no size: nothing is priced, least of all the whole holding. */
  isSizeRefused: boolean;
  maxSlippageCents: number;
  setMaxSlippageCents: (cents: number) => void;
  flow: SpendingFlow<SellPreview, SellResult>;
}

/** Selling a holding, never further below the best bid than the user allows. */
export function useSellOrder(
  { conditionId, side, markCents }: WalletPosition,
  isOpen: boolean,
  onSettled: () => void,
): SellOrder {
  const route = useOrderRoute();
  const [sizeText, setSizeText] = useState("");
  const [maxSlippageCents, setMaxSlippageCents] = useState<number>(defaultSellSlippageCents);
  const typedSize = parseNumberField(sizeText);
  const isSizeRefused = typedSize !== null && !(typedSize > 0);
  // Without a size the engine prices the whole holding.
  const size = typedSize === null ? {} : { size: typedSize };

  const flow = useSpendingFlow<SellPreviewRequest, SellPreview, SellResult>({
    key: `sell ${conditionId} ${side} ${route.isPaper ? "paper" : "live"}`,
    ...route,
    request: isOpen && !isSizeRefused ? { conditionId, side, ...size, maxSlippageCents } : null,
    isPreviewTheReview: true,
    marketPrice: String(markCents),
    fetchPreview: (request) => tavrek.terminal.sellPreview(request),
    amountUsd: ({ proceedsUsd }) => proceedsUsd,
    blockers: ({ blockers, fillableSize }) =>
      isPositive(fillableSize) ? blockers : [...blockers, "Nothing is known to be sellable."],
    summarize: (_request, { fillableSize }) =>
      `Selling ${formatContracts(fillableSize ?? 0)} ${side.toUpperCase()}.`,
    send: async (request, reviewed) => {
      const order = confirmSell(request, reviewed);
      const outcome = outcomeOfReply(await tavrek.terminal.sellPosition(order, route.isPaper));
      const { detail, message } = outcome;
      // All of it in the toast too: the row that shows it goes with the last contract.
      return detail ? { ...outcome, message: describeSale({ ...detail, message }) } : outcome;
    },
    onSettled,
  });
  return { sizeText, setSizeText, isSizeRefused, maxSlippageCents, setMaxSlippageCents, flow };
}

/** Sells what was found to be sellable, which may be less than what was typed. */
function confirmSell(request: SellPreviewRequest, preview: SellPreview): SellRequest {
  return {
    ...request,
    size: preview.fillableSize ?? 0,
    maxSlippageCents: preview.maxSlippageCents ?? request.maxSlippageCents,
    confirmUsd: preview.proceedsUsd ?? 0,
    limitCents: preview.worstFillCents,
  };
}

/** Sold for paper money. Filled 80 at 61.0¢ for $48.80; 20 killed (still yours). */
function describeSale(result: SellResult): string {
  const { ok, message, filledSize, avgPriceCents, proceedsUsd, killedSize } = result;
  if (!ok || isMissing(filledSize)) return message;
  const price = isMissing(avgPriceCents) ? "" : ` at ${formatCents1(avgPriceCents)}`;
  const proceeds = isMissing(proceedsUsd) ? "" : ` for ${formatUsdGrouped(proceedsUsd)}`;
  const rest = killedSize ? `; ${formatContracts(killedSize)} killed (still yours)` : "";
  return `${endSentence(message)} Filled ${formatContracts(filledSize)}${price}${proceeds}${rest}.`;
}
