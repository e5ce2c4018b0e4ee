import type { ReactNode, RefObject } from "react";
import { joinClasses } from "../../glass/joinClasses";
import { BusyIcon } from "../BusyIcon";
import { PaperReminder } from "./PaperReminder";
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
  canConfirm: boolean;
  isSending: boolean;
  /** Gets the focus when the panel closes with it. */
  returnFocusTo: RefObject<HTMLElement | null>;
  onCancel: () => void;
  onConfirm: () => void;
}

/** The last look before money moves. */
export function ConfirmPanel({
  isPaper,
  children,
  cancelLabel = "Cancel",
  confirmLabel = "Confirm",
  sendingLabel = "Sending…",
  danger,
  canConfirm,
  isSending,
  returnFocusTo,
  onCancel,
  onConfirm,
}: ConfirmPanelProps) {
  const panel = useOpenedPanel<HTMLElement>(returnFocusTo);

  const confirm = () => {
    // A button that is switched off loses the focus.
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
        <button type="button" className="tavrek-btn" onClick={onCancel}>
          {/* What is on its way can't be called back. */}
          {isSending ? "Close" : cancelLabel}
        </button>
        <button
          type="button"
          className={joinClasses("tavrek-btn", danger ? "tavrek-btn-danger" : "tavrek-btn-primary")}
          disabled={!canConfirm}
          onClick={confirm}
        >
          {isSending && <BusyIcon isSmall />}
          {isSending ? sendingLabel : confirmLabel}
        </button>
      </div>
    </section>
  );
}
