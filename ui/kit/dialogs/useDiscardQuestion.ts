import type { ReactNode } from "react";
import { useConfirm } from "./useConfirm";

const discardQuestion = {
  title: "Close without saving?",
  body: "What you changed here is lost.",
  confirmLabel: "Discard",
  cancelLabel: "Keep editing",
  danger: true,
};

/** For every way out of a dialog but saving: asks if it holds something that was typed. Render the second value. */
export function useDiscardQuestion(): [
  mayClose: (isTyped: boolean) => Promise<boolean>,
  question: ReactNode,
] {
  const [ask, question] = useConfirm();
  return [async (isTyped) => !isTyped || ask(discardQuestion), question];
}
