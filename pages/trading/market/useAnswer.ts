import { useState } from "react";

/** A question that is asked when the user wants it. Without an answer, the last one stays. */
export function useAnswer<Answer>(ask: () => Promise<Answer>) {
  const [answer, setAnswer] = useState<Answer | null>(null);
  const [isBusy, setBusy] = useState(false);
  const run = async () => {
    setBusy(true);
    try {
      setAnswer(await ask());
    } catch {
      // The panel can be asked again.
    }
    setBusy(false);
  };
  return { answer, isBusy, run };
}
