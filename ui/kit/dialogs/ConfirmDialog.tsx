import type { ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { ignoreRepeats } from "../ignoreRepeats";
import { SpendingButton } from "../spending/SpendingButton";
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
  /** The answer sells or buys at once, with real money. */
  spends?: boolean;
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
  spends = false,
  requiresAnswer,
  maxWidth = 448,
  onConfirm,
  onClose,
}: ConfirmDialogProps) {
  if (!open) return null;
  const confirm = {
    variant: danger ? "danger" : "primary",
    onClick: () => onConfirm(),
    children: confirmLabel,
  } as const;
  return (
    <ModalShell label={title} maxWidth={maxWidth} onClose={requiresAnswer ? undefined : onClose}>
      <h2>{title}</h2>
      {body && <div className="tavrek-dialog-text">{toParagraphs(body)}</div>}
      {note}
      <div className="tavrek-actions">
        <GlassButton onClick={() => onClose()} {...ignoreRepeats}>
          {cancelLabel}
        </GlassButton>
        {spends ? (
          <SpendingButton mustWait amountUsd={null} {...confirm} />
        ) : (
          <GlassButton {...confirm} {...ignoreRepeats} />
        )}
      </div>
    </ModalShell>
  );
}

function toParagraphs(body: ReactNode): ReactNode {
  return typeof body === "string" ? body.split("\n\n").map((text) => <p key={text}>{text}</p>) : body;
}
