import { useState } from "react";

/**
 * For a button that asks something: screen readers read aloud what then changes in the element with `answerProps`,
 * and nothing of what it shows before.
 */
export function useSpokenAnswer(ask: () => unknown) {
  const [isAsked, setIsAsked] = useState(false);
  return {
    answerProps: { "aria-live": isAsked ? "polite" : "off" } as const,
    askAloud() {
      setIsAsked(true);
      ask();
    },
  };
}
