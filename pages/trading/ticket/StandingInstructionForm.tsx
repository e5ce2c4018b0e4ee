import { type FormEvent, type RefObject, useRef, useState } from "react";
import { standingTraits } from "#model/engine/standingTraits";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import type { StandingItem, StandingKind } from "#model/engine/terminalOrders";
import { CONFIG_PENDING_TEXT } from "#model/texts/configPendingText";
import { standingKindLabels, standingKinds } from "#model/texts/standingKinds";
import { GlassButton } from "#ui/glass/GlassButton";
import { Choices } from "#ui/kit/fields/Choices";
import { readNumberField } from "#ui/kit/fields/numberFieldText";
import { ignoreHeldEnter } from "#ui/kit/ignoreRepeats";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { QuietButton } from "#ui/kit/QuietButton";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { SpendingButton } from "#ui/kit/spending/SpendingButton";
import { useOpenedPanel } from "#ui/kit/spending/useOpenedPanel";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { useIsConfigPending, useIsPaper } from "#ui/shell/store/useConfig";
import { complement } from "../market/quoteSide";
import { changeStanding } from "../orderRequests";
import { warnIfDue } from "../warnIfDue";
import { TicketField } from "./TicketField";

export interface StandingInstructionFormProps {
  conditionId: string;
  /** Null while it can't be read: the form is hidden then, and keeps what was typed. */
  market: MarketDetail | null;
  /** The market's newest price is missing. */
  isOutdated?: boolean;
  side: ContractSide;
}

/** Arms a stop loss, take profit or alert, which the engine fires later by itself. */
export function StandingInstructionForm(props: StandingInstructionFormProps) {
  const { market, side } = props;
  const [isOpen, setIsOpen] = useState(false);
  const container = useRef<HTMLDivElement>(null);
  const draft = useStandingDraft(props, () => setIsOpen(false));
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
  const isPaper = useIsPaper();
  const configError = useApp(({ backend }) => backend.configError);
  const isArming = draft.pending !== null;
  const submit = (event: FormEvent) => {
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
      <p className="tavrek-hint">It acts only while this app runs and the computer is awake.</p>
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
      {!isPaper && <PracticeNote />}
      {draft.isBlocked && configError && <BlockerNotices blockers={[CONFIG_PENDING_TEXT]} />}
      <div className="tavrek-actions">
        <GlassButton isSmall onClick={onClose}>
          {isArming ? "Close" : "Cancel"}
        </GlassButton>
        <SpendingButton
          type="submit"
          variant="active"
          isSmall
          title={draft.isBlocked ? CONFIG_PENDING_TEXT : undefined}
          effect={draft.dueWarning ?? undefined}
          disabled={isArming || !draft.canArm}
          isBusy={isArming}
        >
          Arm
        </SpendingButton>
      </div>
    </form>
  );
}

type StandingDraft = ReturnType<typeof useStandingDraft>;

/** A standing instruction while it is filled in. */
function useStandingDraft(
  { conditionId, market, isOutdated, side }: StandingInstructionFormProps,
  onArmed: () => void,
) {
  const [kind, setKind] = useState<StandingKind>("stopLoss");
  const [trigger, setTrigger] = useState({ text: "", side });
  const [sizeText, setSizeText] = useState("");
  const isClosing = standingTraits[kind].sells;
  // The other side's price is another one: the field is empty there, and filled again on return.
  const triggerText = trigger.side === side ? trigger.text : "";
  const setTriggerText = (text: string) => setTrigger({ text, side });
  const triggerCents = readNumberField(triggerText);
  const probability = isOutdated ? null : market?.probability;
  const priceCents = side === "yes" ? probability : complement(probability);
  const size = isClosing ? readNumberField(sizeText) : null;
  const isPaper = useIsPaper();
  const isBlocked = useIsConfigPending() && isClosing;
  const canArm = !isBlocked && triggerCents !== null && (!isClosing || size !== null);

  const typed = JSON.stringify([kind, trigger, sizeText]);
  const { pending, send } = useInFlight<string>(`arm ${conditionId}`, {
    onSettled: ({ status, detail: armed }) => {
      // The next instruction may have been typed meanwhile.
      if (status !== "ok" || armed !== typed) return;
      setTriggerText("");
      setSizeText("");
      onArmed();
    },
  });

  const arm = () => {
    if (!canArm || !market) return;
    const item: StandingItem = { conditionId, title: market.title, side, kind, triggerCents, size };
    const label = standingKindLabels[kind];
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
    /** A stop has no preview that could tell which account it would guard. */
    isBlocked,
    canArm,
    pending,
    arm,
  };
}
