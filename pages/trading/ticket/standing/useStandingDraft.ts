import { useState } from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { StandingItem, StandingKind } from "#model/engine/terminalOrders";
import { standingKindLabels } from "#model/texts/standingKinds";
import { tavrek } from "#ui/bridge";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";

export type StandingDraft = ReturnType<typeof useStandingDraft>;

const closingKinds: readonly StandingKind[] = ["stopLoss", "takeProfit"];

/** A standing instruction while it is filled in. */
export function useStandingDraft(market: MarketDetail, side: ContractSide, onArmed: () => void) {
  const toast = useToast();
  const [kind, setKind] = useState<StandingKind>("stopLoss");
  const [triggerText, setTriggerText] = useState("");
  const [sizeText, setSizeText] = useState("");
  const [isArming, setIsArming] = useState(false);
  const isClosing = closingKinds.includes(kind);

  const arm = async () => {
    setIsArming(true);
    const { conditionId, title } = market;
    const size = isClosing ? Number(sizeText) : null;
    const item: StandingItem = { conditionId, title, side, kind, triggerCents: Number(triggerText), size };
    try {
      const { error } = await tavrek.terminal.standing({ action: "add", item });
      if (error) {
        toast.error(error);
      } else {
        toast.success(`${standingKindLabels[kind]} armed at ${triggerText}¢.`);
        setTriggerText("");
        setSizeText("");
        onArmed();
      }
    } catch (error) {
      toast.error(friendlyError(error));
    }
    setIsArming(false);
  };

  return {
    kind,
    setKind,
    triggerText,
    setTriggerText,
    sizeText,
    setSizeText,
    /** Needs to know how many contracts to sell. */
    isClosing,
    isComplete: triggerText !== "" && (!isClosing || sizeText !== ""),
    isArming,
    arm,
  };
}
