/*
 * Draws the form for a standing instruction. What is typed and chosen lives in `draft`, which the
 * parent owns: the fields write to it, and submitting calls `draft.arm`. The form does not close
 * itself after arming, as that is left to the owner of the draft.
 */
import type { FormEvent, RefObject } from "react";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { standingKindLabels, standingKinds } from "#model/texts/standingKinds";
import { GlassButton } from "#ui/glass/GlassButton";
import { Choices } from "#ui/kit/fields/Choices";
import { ignoreHeldEnter, ignoreRepeats } from "#ui/kit/spending/ignoreRepeats";
import { useOpenedPanel } from "#ui/kit/spending/useOpenedPanel";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useIsPaper } from "../../useIsPaper";
import { TicketField } from "../TicketField";
import type { StandingDraft } from "./useStandingDraft";

export interface StandingFieldsProps {
  /**
   * Passed in rather than made here, so the typed texts outlive this form when it is closed.
   */
  draft: StandingDraft;
  side: ContractSide;
  returnFocusTo: RefObject<HTMLElement | null>;
  onClose: () => void;
}

export function StandingFields({ draft, side, returnFocusTo, onClose }: StandingFieldsProps) {
  const form = useOpenedPanel<HTMLFormElement>(returnFocusTo);
  const isPaper = useIsPaper();
  // Arming goes on when the form is closed, which is why the left button then reads Close instead
  // of Cancel.
  const isArming = draft.pending !== null;
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // `arm` checks for completeness again, so a submit that does not come from the button sends
    // nothing half filled in.
    void draft.arm();
  };
  // `noValidate` turns off the browser's own checks, so the limits of 1 and 99 do not hold back a
  // submit here. The size field appears only for kinds that close a position, the same ones for
  // which the draft demands a size.
  return (
    <form
      ref={form}
      tabIndex={-1}
      className="tavrek-ticket-form tavrek-standing"
      noValidate
      onSubmit={submit}
      onKeyDownCapture={ignoreHeldEnter}
    >
      <p className="tavrek-hint">
        Watches {side.toUpperCase()} and acts later without a click, because you wrote it down. It passes the
        same checks and the same live-trading switch as an order by hand. See and cancel it on Track.
      </p>
      <Choices
        choices={standingKinds.map((id) => ({ id, label: standingKindLabels[id] }))}
        chosen={draft.kind}
        onChoose={draft.setKind}
        isSmall
      />
      <TicketField
        label="Trigger (probability points)"
        min={1}
        max={99}
        text={draft.triggerText}
        onChange={draft.setTriggerText}
      />
      {draft.isClosing && (
        <TicketField label="Contracts to close" min={1} text={draft.sizeText} onChange={draft.setSizeText} />
      )}
      {!isPaper && <PracticeNote />}
      <div className="tavrek-actions">
        <GlassButton isSmall onClick={onClose}>
          {isArming ? "Close" : "Cancel"}
        </GlassButton>
        <GlassButton
          type="submit"
          variant="active"
          isSmall
          disabled={isArming || !draft.isComplete}
          isBusy={isArming}
          {...ignoreRepeats}
        >
          Arm
        </GlassButton>
      </div>
    </form>
  );
}
