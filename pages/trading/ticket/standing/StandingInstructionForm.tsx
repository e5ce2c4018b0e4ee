/*
 * Switches between a button, the open form and a notice that an instruction is being armed. The
 * draft is kept here, above the form, so closing and reopening it does not lose what was typed.
 */
import { useRef, useState } from "react";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { QuietButton } from "#ui/kit/QuietButton";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { StandingFields } from "./StandingFields";
import { useStandingDraft } from "./useStandingDraft";

export interface StandingInstructionFormProps {
  market: MarketDetail;
  side: ContractSide;
}

/** Arms what the engine does later by itself: close a position, or tell the user. */
export function StandingInstructionForm({ market, side }: StandingInstructionFormProps) {
  const [isOpen, setIsOpen] = useState(false);
  const place = useRef<HTMLDivElement>(null);
  // The callback runs only after arming succeeded, so a failed attempt leaves the form open.
  const draft = useStandingDraft(market, side, () => setIsOpen(false));
  // The open form comes before the notice, which therefore shows only if the user closes the form
  // while arming.
  return (
    <div ref={place} tabIndex={-1}>
      {isOpen ? (
        <StandingFields draft={draft} side={side} returnFocusTo={place} onClose={() => setIsOpen(false)} />
      ) : draft.pending ? (
        <PendingNotice summary={draft.pending} />
      ) : (
        <QuietButton isWide onClick={() => setIsOpen(true)}>
          + Standing instruction (stop / take-profit / alert)
        </QuietButton>
      )}
    </div>
  );
}
