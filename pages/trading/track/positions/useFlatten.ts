import { useEffect, useState } from "react";
import type { FlattenPreview, FlattenResult } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { isPositive } from "#ui/kit/formatters";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";

export interface Flatten {
  isOpen: boolean;
  /** What the wallet held when the preview was asked for: names for what is sold and gone. */
  offered: readonly WalletPosition[];
  flow: SpendingFlow<FlattenPreview, FlattenResult>;
  open(): void;
  close(): void;
}

/** Selling everything that the wallet holds. `isBlocked` withdraws a preview that is open. */
export function useFlatten(
  positions: readonly WalletPosition[],
  isBlocked: boolean,
  onSettled: () => void,
): Flatten {
  const toast = useToast();
  const [isOpen, setIsOpen] = useState(false);
  const [offered, setOffered] = useState(positions);

  const flow = useSpendingFlow<"everything", FlattenPreview, FlattenResult>({
    request: isOpen && !isBlocked ? "everything" : null,
    context: "wallet",
    isReviewedAtSight: true,
    askPreview: async () => {
      try {
        return await tavrek.terminal.flattenPreview();
      } catch (error) {
        toast.error(friendlyError(error));
        setIsOpen(false);
        throw error;
      }
    },
    amountUsd: ({ proceedsUsd }) => proceedsUsd,
    blockers: ({ ok, count, message }) => (ok && isPositive(count) ? [] : [message]),
    send: () => tavrek.terminal.flattenWallet(),
    onSettled: () => {
      setIsOpen(false);
      onSettled();
    },
  });

  useEffect(() => {
    if (isBlocked) setIsOpen(false);
  }, [isBlocked]);

  return {
    isOpen,
    offered,
    flow,
    open: () => {
      setOffered(positions);
      setIsOpen(true);
    },
    close: () => setIsOpen(false),
  };
}
