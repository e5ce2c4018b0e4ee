/*
 * Collects a standing instruction for one side of a market and sends it off to be armed. The outer
 * form holds the draft through a hook and shows the fields, a pending notice or the button that
 * opens them. Submitting calls the draft's arm, which sends the item through changeStanding. When
 * that succeeds and nothing was retyped, the texts are emptied and the fields close.
 */
import { type FormEvent, type RefObject, useRef, useState } from "react";
import { standingTraits } from "#model/engine/standingTraits";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { StandingItem, StandingKind } from "#model/engine/terminalOrders";
import { standingKindLabels, standingKinds } from "#model/texts/standingKinds";
import { GlassButton } from "#ui/glass/GlassButton";
import { Choices } from "#ui/kit/fields/Choices";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { ignoreHeldEnter, ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { QuietButton } from "#ui/kit/QuietButton";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useOpenedPanel } from "#ui/kit/spending/useOpenedPanel";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { complement } from "../market/quoteSide";
import { changeStanding } from "../orderRequests";
import { warnIfDue } from "../warnIfDue";
import { TicketField } from "./TicketField";

export interface StandingInstructionFormProps {
  conditionId: string;
  /** Null while it can't be read: the form is hidden then, and keeps what was typed. */
  market: MarketDetail | null;
  side: ContractSide;
}

/** Arms a stop loss, take profit or alert, which the engine fires later by itself. */
export function StandingInstructionForm({ conditionId, market, side }: StandingInstructionFormProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Handed to the fields as the place for focus to return to; the tabIndex of -1 lets a plain div
  // take focus from code.
  const container = useRef<HTMLDivElement>(null);
  // The draft lives here and not in the fields, so closing and reopening them loses nothing that
  // was typed.
  const draft = useStandingDraft(conditionId, market, side, () => setIsOpen(false));
  return (
    <div ref={container} tabIndex={-1} hidden={!market}>
      {isOpen ? (
        <StandingFields
          draft={draft}
          side={side}
          returnFocusTo={container}
          onClose={() => setIsOpen(false)}
        />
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

interface StandingFieldsProps {
  draft: StandingDraft;
  side: ContractSide;
  returnFocusTo: RefObject<HTMLElement | null>;
  onClose: () => void;
}

function StandingFields({ draft, side, returnFocusTo, onClose }: StandingFieldsProps) {
  const form = useOpenedPanel<HTMLFormElement>(returnFocusTo, onClose);
  // Closing while this is true withdraws nothing, hence "Close" instead of "Cancel": the request
  // goes on and the pending notice takes the fields' place.
  const isArming = draft.pending !== null;
  const submit = (event: FormEvent) => {
    // Keeps the browser from submitting the form itself and reloading the page.
    event.preventDefault();
    void draft.arm();
  };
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
      <NoticeBox tone="warn">{draft.dueWarning}</NoticeBox>
      <div className="tavrek-actions">
        <GlassButton isSmall onClick={onClose}>
          {isArming ? "Close" : "Cancel"}
        </GlassButton>
        <GlassButton
          type="submit"
          variant="active"
          isSmall
          disabled={isArming || !draft.canArm}
          isBusy={isArming}
          {...ignoreRepeats}
        >
          Arm
        </GlassButton>
      </div>
    </form>
  );
}

/**
 * Derived from the hook, so the fields' props follow whatever it returns.
 */
type StandingDraft = ReturnType<typeof useStandingDraft>;

/** A standing instruction while it is filled in. */
function useStandingDraft(
  conditionId: string,
  market: MarketDetail | null,
  side: ContractSide,
  onArmed: () => void,
) {
  const [kind, setKind] = useState<StandingKind>("stopLoss");
  // There is one slot for both sides. With 30 typed on YES, the field is empty on NO and shows 30
  // again on YES, but typing on NO overwrites it.
  const [trigger, setTrigger] = useState({ text: "", side });
  const [sizeText, setSizeText] = useState("");
  const isClosing = standingTraits[kind].sells;
  // The other side's price is another one: the field is empty there, and filled again on return.
  const triggerText = trigger.side === side ? trigger.text : "";
  const setTriggerText = (text: string) => setTrigger({ text, side });
  const triggerCents = readNumberField(triggerText);
  // The market gives one probability, used as it is for YES and through complement for NO, so the
  // due warning compares prices of the same side.
  const priceCents = side === "yes" ? market?.probability : complement(market?.probability);
  // Null for a kind that doesn't sell, even if a size was typed under another kind before.
  const size = isClosing ? readNumberField(sizeText) : null;
  const isPaper = useIsPaper();
  // A kind that sells also needs a readable size; for the others the trigger is enough.
  const canArm = triggerCents !== null && (!isClosing || size !== null);

  // A snapshot of the inputs as text, so that two states compare by content. Switching the side
  // without typing leaves it unchanged, as the trigger carries the side it was typed for.
  const typed = JSON.stringify([kind, trigger, sizeText]);
  // Keyed by market alone: both sides and all kinds share one pending request.
  const { pending, send } = useInFlight<string>(`arm ${conditionId}`, {
    // A failure keeps the fields open and filled for another try. After a success with "30" sent
    // and "35" in the field by then, the new text stays as well.
    onSettled: ({ status, detail: armed }) => {
      // The next instruction may have been typed meanwhile.
      if (status !== "ok" || armed !== typed) return;
      setTriggerText("");
      setSizeText("");
      onArmed();
    },
  });

  // Does nothing without a market, whose title is part of the item, or while a needed number is
  // missing.
  const arm = () => {
    if (!canArm || !market) return;
    const item: StandingItem = { conditionId, title: market.title, side, kind, triggerCents, size };
    const label = standingKindLabels[kind];
    // The detail is the snapshot from the render that sent the request, so onSettled can compare
    // it with what is typed by then.
    return send(`${label} on ${side.toUpperCase()} at ${triggerCents}¢.`, async () => ({
      ...(await changeStanding({ action: "add", item }, `${label} armed at ${triggerCents}¢.`, isPaper)),
      detail: typed,
    }));
  };

  return {
    kind,
    setKind,
    triggerText,
    setTriggerText,
    sizeText,
    setSizeText,
    dueWarning: warnIfDue({ kind, triggerCents }, priceCents),
    /** Needs to know how many contracts to sell. */
    isClosing,
    canArm,
    pending,
    arm,
  };
}
