/*
 * Shows a one-line text field in a modal. The inner component is mounted only while the prompt is
 * open, so each opening starts with fresh state. Enter and the confirm button share one submit,
 * which hands the trimmed text to the caller.
 */
import { type KeyboardEvent, useEffect, useId, useRef, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { ModalShell } from "./ModalShell";

export interface PromptDialogProps {
  open: boolean;
  title: string;
  /** A line of help. */
  label?: string;
  initialValue?: string;
  placeholder?: string;
  confirmLabel?: string;
  onSubmit: (text: string) => void;
  onClose: () => void;
}

/** The dialog itself takes the focus first. */
const FOCUS_DELAY_MS = 30;

/** Asks for one line of text. It stays open until the caller closes it. */
export function PromptDialog({ open, ...props }: PromptDialogProps) {
  return open ? <OpenPrompt {...props} /> : null;
}

function OpenPrompt({
  title,
  label,
  initialValue = "",
  placeholder,
  confirmLabel = "Save",
  onSubmit,
  onClose,
}: Omit<PromptDialogProps, "open">) {
  const [text, setText] = useState(initialValue);
  const input = useRef<HTMLInputElement>(null);
  const helpId = useId();
  const trimmed = text.trim();

  useEffect(() => {
    // On mount the state already holds this value. It matters when initialValue changes while the
    // prompt is open: that replaces what was typed and selects it again.
    setText(initialValue);
    const timer = setTimeout(() => {
      input.current?.focus();
      input.current?.select();
    }, FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [initialValue]);

  const submit = () => {
    // Enter gets here even while the button is disabled, so blank text has to be stopped here too.
    if (trimmed) onSubmit(trimmed);
  };
  const handleKey = (event: KeyboardEvent) => {
    const action = { Enter: submit, Escape: onClose }[event.key];
    if (!action || event.nativeEvent.isComposing) return;
    // Marks Escape as handled. DialogLayer's window listener skips prevented events, so a Modal
    // beneath stays open even if this prompt is already gone by then.
    event.preventDefault();
    action();
  };

  return (
    <ModalShell label={title} maxWidth={384} onClose={onClose}>
      <h2>{title}</h2>
      {label && (
        <p id={helpId} className="tavrek-dialog-text">
          {label}
        </p>
      )}
      <input
        ref={input}
        className="tavrek-input tavrek-dialog-input"
        aria-label={title}
        aria-describedby={label && helpId}
        value={text}
        placeholder={placeholder}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={handleKey}
      />
      <div className="tavrek-actions">
        <GlassButton onClick={() => onClose()}>Cancel</GlassButton>
        <GlassButton variant="primary" disabled={!trimmed} onClick={submit}>
          {confirmLabel}
        </GlassButton>
      </div>
    </ModalShell>
  );
}
