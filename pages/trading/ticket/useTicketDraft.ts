import { useLayoutEffect, useRef, useState } from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { emptyDraft, seedDraft, type TicketDraft } from "./ticketDraft";

/** Keeps what the user fills in, and the price field filled. */
export function useTicketDraft(market: MarketDetail | null, side: ContractSide) {
  const [draft, setDraft] = useState(emptyDraft);
  const priceField = useRef<HTMLInputElement>(null);

  const seedPrice = () => {
    if (market) setDraft((draft) => seedDraft(draft, market, side));
  };
  // Under the caret, a price that comes back would mix with the one being typed.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when anything that the price follows from changes
  useLayoutEffect(() => {
    if (!priceField.current || priceField.current !== document.activeElement) seedPrice();
  }, [market, side, draft]);

  return {
    draft,
    change: (change: Partial<TicketDraft>) => setDraft((draft) => ({ ...draft, ...change })),
    /** Empties the size unless the user has typed another one since. */
    clearSize: (sentSize: number) =>
      setDraft((draft) =>
        readNumberField(draft.sizeText) === sentSize ? { ...draft, sizeText: "" } : draft,
      ),
    priceField,
    onPriceBlur: seedPrice,
  };
}
