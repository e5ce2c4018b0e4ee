/*
 * Keeps the fields of a standing instruction, derives from them whether it can be armed, and sends
 * it. Success empties the texts and calls `onArmed`, while a failure leaves them for another try.
 */
import { useState } from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { StandingItem, StandingKind } from "#model/engine/terminalOrders";
import { standingKindLabels } from "#model/texts/standingKinds";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { changeStanding } from "../../orderRequests";

export type StandingDraft = ReturnType<typeof useStandingDraft>;

/**
 * These kinds sell contracts and so need a size. The others are sent with `size: null`.
 */
const closingKinds: readonly StandingKind[] = ["stopLoss", "takeProfit"];

/** A standing instruction while it is filled in. */
export function useStandingDraft(market: MarketDetail, side: ContractSide, onArmed: () => void) {
  const [kind, setKind] = useState<StandingKind>("stopLoss");
  const [triggerText, setTriggerText] = useState("");
  const [sizeText, setSizeText] = useState("");
  const isClosing = closingKinds.includes(kind);
  const triggerCents = readNumberField(triggerText);
  // A size typed before switching to another kind stays in its field but is not sent.
  const size = isClosing ? readNumberField(sizeText) : null;
  const isComplete = triggerCents !== null && (!isClosing || size !== null);

  // The key names only the market, so both sides and all kinds share it.
  const { pending, send } = useInFlight(`arm ${market.conditionId}`, {
    onSettled: ({ status }) => {
      if (status !== "ok") return;
      setTriggerText("");
      setSizeText("");
      onArmed();
    },
  });

  // Returns undefined when incomplete, otherwise whatever `send` returns.
  const arm = () => {
    if (!isComplete) return;
    const { conditionId, title } = market;
    const item: StandingItem = { conditionId, title, side, kind, triggerCents, size };
    const label = standingKindLabels[kind];
    return send(`${label} on ${side.toUpperCase()} at ${triggerCents}¢.`, () =>
      changeStanding({ action: "add", item }, `${label} armed at ${triggerCents}¢.`),
    );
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
    isComplete,
    pending,
    arm,
  };
}
