import { useState } from "react";
import type { SellPreview, SellPreviewRequest, SellRequest, SellResult } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { isMissing } from "#ui/kit/formatters";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { useToast } from "#ui/kit/toasts/useToast";
import { defaultSellSlippageCents } from "../orderOptions";

export interface SellOrder {
  sizeText: string;
  setSizeText: (text: string) => void;
  maxSlippageCents: number;
  setMaxSlippageCents: (cents: number) => void;
  flow: SpendingFlow<SellPreview, SellResult>;
}

/** Selling a holding, never further below the best bid than the user allows. */
export function useSellOrder(
  { conditionId, side }: WalletPosition,
  isOpen: boolean,
  isPaper: boolean,
  onSettled: () => void,
): SellOrder {
  const toast = useToast();
  const [sizeText, setSizeText] = useState("");
  const [maxSlippageCents, setMaxSlippageCents] = useState<number>(defaultSellSlippageCents);
  const typedSize = Number(sizeText);
  // Without a size the engine prices the whole holding.
  const size = typedSize > 0 ? { size: typedSize } : {};

  const flow = useSpendingFlow<SellPreviewRequest, SellPreview, SellResult>({
    request: isOpen ? { conditionId, side, ...size, maxSlippageCents } : null,
    context: `${conditionId} ${isPaper ? "paper" : "live"}`,
    isReviewedAtSight: true,
    askPreview: (request) => tavrek.terminal.sellPreview(request),
    amountUsd: ({ proceedsUsd }) => proceedsUsd,
    blockers: ({ blockers, fillableSize }) =>
      isMissing(fillableSize) ? [...blockers, "Nothing is known to be sellable."] : blockers,
    send: (request, reviewed) => tavrek.terminal.sellPosition(confirmSell(reviewed, request)),
    onSettled: (result) => {
      if (result) toast[result.ok ? "success" : "error"](result.message);
      onSettled();
    },
  });
  return { sizeText, setSizeText, maxSlippageCents, setMaxSlippageCents, flow };
}

/** Sells what was found to be sellable, which may be less than what was typed. */
function confirmSell(
  { fillableSize, maxSlippageCents, proceedsUsd }: SellPreview,
  asked: SellPreviewRequest,
): SellRequest {
  return {
    ...asked,
    size: fillableSize ?? 0,
    maxSlippageCents: maxSlippageCents ?? asked.maxSlippageCents,
    confirmUsd: proceedsUsd ?? 0,
  };
}
