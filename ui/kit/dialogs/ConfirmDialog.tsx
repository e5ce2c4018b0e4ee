import type { ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { ignoreRepeats } from "../ignoreRepeats";
import { ModalShell } from "./ModalShell";

export interface ConfirmDialogProps {
  open: boolean;
  title: string;
  /** In a plain text, a blank line starts a new paragraph. */
  body?: ReactNode;
  /** A box below the body. */
  note?: ReactNode;
  confirmLabel?: ReactNode;
  cancelLabel?: ReactNode;
  /** For what destroys something or puts real money at risk. */
  danger?: boolean;
  /** Only its buttons close it, not a press beside it. */
  requiresAnswer?: boolean;
  /** Wider, for long button labels. */
  maxWidth?: number;
  onConfirm: () => void;
  onClose: () => void;
}

/** Asks before something happens. It stays open until the caller closes it. */
export function ConfirmDialog({
  open,
  title,
  body,
  note,
  confirmLabel = "Confirm",
  cancelLabel = "Cancel",
  danger,
  requiresAnswer,
  maxWidth = 448,
  onConfirm,
  onClose,
}: ConfirmDialogProps) {
  if (!open) return null;
  return (
    <ModalShell label={title} maxWidth={maxWidth} onClose={requiresAnswer ? undefined : onClose}>
      <h2>{title}</h2>
      {body && <div className="tavrek-dialog-text">{toParagraphs(body)}</div>}
      {note}
      <div className="tavrek-actions" {...ignoreRepeats}>
        <GlassButton onClick={() => onClose()}>{cancelLabel}</GlassButton>
        <GlassButton variant={danger ? "danger" : "primary"} onClick={() => onConfirm()}>
          {confirmLabel}
        </GlassButton>
      </div>
    </ModalShell>
  );
}

function toParagraphs(body: ReactNode): ReactNode {
  return typeof body === "string" ? body.split("\n\n").map((text) => <p key={text}>{text}</p>) : body;
}
