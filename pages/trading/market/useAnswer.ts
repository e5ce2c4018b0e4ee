import { useState } from "react";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";

/** A question that is asked when the user wants it. Without an answer, the last one stays. */
export function useAnswer<Answer>(ask: () => Promise<Answer>) {
  const toast = useToast();
  const [answer, setAnswer] = useState<Answer | null>(null);
  const [isBusy, setBusy] = useState(false);
  const run = async () => {
    setBusy(true);
    try {
      setAnswer(await ask());
    } catch (error) {
      toast.error(friendlyError(error));
    }
    setBusy(false);
  };
  return { answer, isBusy, run };
}
