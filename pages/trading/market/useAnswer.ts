import { useState } from "react";
import { useAction } from "#ui/kit/useAction";

/** A request that is sent when the user asks for it. When it fails, the last answer stays. */
export function useAnswer<Answer>(request: () => Promise<Answer>) {
  const [answer, setAnswer] = useState<Answer | null>(null);
  const { isBusy, run } = useAction();
  return { answer, isBusy, run: () => run(async () => setAnswer(await request())) };
}
