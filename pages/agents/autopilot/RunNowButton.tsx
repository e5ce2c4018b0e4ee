/*
 * Starts one run at once, outside the schedule, and reports how the request ended. A click first
 * passes the question about unasked orders, then sends the request as a busy action, and hands the
 * caller a single result. Errors arrive as a result too, so the caller needs no error handling.
 */
import { Play } from "lucide-react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useAction } from "#ui/kit/useAction";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { useUnaskedOrdersQuestion } from "../useUnaskedOrdersQuestion";

export interface RunNowResult {
  outcome: "started" | "refused" | "failed";
  message: string;
}

interface RunNowButtonProps {
  isRunning?: boolean;
  disabled?: boolean;
  onSend?: () => void;
  onResult: (result: RunNowResult) => void;
}

export function RunNowButton({ isRunning, disabled, onSend, onResult }: RunNowButtonProps) {
  const { isBusy, run } = useAction();
  const { mayRun, question } = useUnaskedOrdersQuestion();
  const isPaper = useIsPaper();
  // Busy covers the request itself, `isRunning` the run that the engine reports afterwards; either
  // one blocks another start.
  const isWorking = isBusy || isRunning;
  const send = async () => {
    onSend?.();
    onResult(await requestRun(isPaper));
  };
  // The question comes before `run`, so declining it sends nothing and does not call `onSend`.
  const start = async () => {
    if (await mayRun()) await run(send);
  };
  return (
    <>
      <GlassButton
        {...ignoreRepeats}
        icon={isWorking ? undefined : Play}
        isBusy={isWorking}
        disabled={isWorking || disabled}
        onClick={start}
      >
        Run now
      </GlassButton>
      {question}
    </>
  );
}

/**
 * Turns a thrown error into the outcome "failed", which keeps it apart from an engine that
 * answered but refused. An empty message is replaced by a default text.
 */
async function requestRun(isPaper: boolean): Promise<RunNowResult> {
  try {
    const { ok, message } = await tavrek.autopilot.runNow(isPaper);
    return ok
      ? { outcome: "started", message: message || "A run has started." }
      : { outcome: "refused", message: message || "The run did not start." };
  } catch (error) {
    return { outcome: "failed", message: friendlyError(error) };
  }
}
