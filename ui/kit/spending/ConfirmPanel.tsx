import type { ReactNode, RefObject } from "react";
import type { Maybe } from "#model/engine/maybe";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { PaperReminder } from "./PaperReminder";
import { SpendingButton } from "./SpendingButton";
import { useOpenedPanel } from "./useOpenedPanel";

export interface ConfirmPanelProps {
  isPaper: boolean;
  /** A paragraph that names side, size, price and cost in one sentence. */
  children: ReactNode;
  cancelLabel?: string;
  confirmLabel?: string;
  sendingLabel?: string;
  /** For what can't be undone. */
  danger?: boolean;
  /** What it costs or brings, as the paragraph says it. */
  amountUsd: Maybe<number>;
  canConfirm: boolean;
  isSending: boolean;
  /** Gets the focus when the panel closes with it. */
  returnFocusTo: RefObject<HTMLElement | null>;
  onCancel: () => void;
  onConfirm: () => void;
}

/** The final confirmation before money moves. */
export function ConfirmPanel({
  isPaper,
  children,
  cancelLabel = "Cancel",
  confirmLabel = "Confirm",
  sendingLabel = "Sending…",
  danger,
  amountUsd,
  canConfirm,
  isSending,
  returnFocusTo,
  onCancel,
  onConfirm,
}: ConfirmPanelProps) {
  const panel = useOpenedPanel<HTMLElement>(returnFocusTo, onCancel);

  const confirm = () => {
    // Enter, pressed twice, must not send twice.
    panel.current?.focus({ preventScroll: true });
    onConfirm();
  };
  return (
    <section
      ref={panel}
      tabIndex={-1}
      aria-label="Last look"
      className={joinClasses("tavrek-confirm tavrek-lit", isPaper && "is-paper")}
    >
      {isPaper && <PaperReminder />}
      {children}
      <div className="tavrek-actions">
        <GlassButton onClick={onCancel}>
          {/* What is on its way can't be called back. */}
          {isSending ? "Close" : cancelLabel}
        </GlassButton>
        <SpendingButton
          variant={danger ? "danger" : "primary"}
          amountUsd={amountUsd}
          mustWait={!isPaper}
          disabled={!canConfirm}
          staysReachable
          isBusy={isSending}
          onClick={confirm}
        >
          {isSending ? sendingLabel : confirmLabel}
        </SpendingButton>
      </div>
    </section>
  );
}
