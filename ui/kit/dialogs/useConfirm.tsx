import { type ReactNode, useCallback, useRef, useState } from "react";
import { ConfirmDialog, type ConfirmDialogProps } from "./ConfirmDialog";

export type ConfirmQuestion = Omit<ConfirmDialogProps, "open" | "onConfirm" | "onClose">;

/** Resolves once the dialog has closed: true when the user confirmed. */
export type Confirm = (question: ConfirmQuestion) => Promise<boolean>;

interface OpenQuestion {
  question: ConfirmQuestion;
  resolve: (isConfirmed: boolean) => void;
}

/**
 * One dialog for all the questions of a component; render the second value anywhere in it.
 * `if (await confirm({ title: "Delete it?", confirmLabel: "Delete", danger: true })) remove();`
 * A question asked while another is open is declined; one whose component unmounts stays unanswered.
 */
export function useConfirm(): [confirm: Confirm, dialog: ReactNode] {
  const [open, setOpen] = useState<OpenQuestion | null>(null);
  const isAsking = useRef(false);

  const confirm = useCallback<Confirm>(async (question) => {
    if (isAsking.current) return false;
    isAsking.current = true;
    const isConfirmed = await new Promise<boolean>((resolve) => setOpen({ question, resolve }));
    isAsking.current = false;
    return isConfirmed;
  }, []);

  const answer = (isConfirmed: boolean) => {
    setOpen(null);
    open?.resolve(isConfirmed);
  };
  const dialog = open && (
    <ConfirmDialog {...open.question} open onConfirm={() => answer(true)} onClose={() => answer(false)} />
  );
  return [confirm, dialog];
}
