import type { EngineMethod, EngineParams, EngineResult } from "../../model/engine/protocol";
import type { Handler } from "./handlerTable";

/** One bridge request that the engine answers: a row of the handler tables. */
export interface EngineCall<Method extends EngineMethod, Args extends unknown[], Answer> {
  method: Method;
  /** What the engine receives. */
  params(...sent: NoInfer<Args>): EngineParams<Method>;
  timeoutMs?: number;
  /** Stands for the engine's reply while the engine is down; it may throw. */
  whenDown(now: string, ...sent: NoInfer<Args>): Answer;
  /** Answers a page whose input is not worth a question to the engine; undefined lets it pass. */
  refuse?(...sent: NoInfer<Args>): Answer | undefined;
  /** Bad input is refused before anything else, so also while the engine is down. */
  refusesFirst?: boolean;
  /** Turns the engine's reply into the answer; without it the reply passes unchanged. */
  answer?(reply: EngineResult<Method>, ...sent: NoInfer<Args>): Answer | Promise<Answer>;
  /** Stands for the reply of an engine that fails or stays silent; without it the request fails. */
  onError?(error: unknown, ...sent: NoInfer<Args>): Answer;
}

/** Makes the handler that a row describes; the table it stands in says what is sent and answered. */
export function engineCall<Method extends EngineMethod, Args extends unknown[], Answer>(
  row: EngineCall<Method, Args, Answer>,
): Handler<Args, Answer> {
  return async ({ engine }, ...sent) => {
    const refusal = row.refuse?.(...sent);
    if (refusal !== undefined && row.refusesFirst) return refusal;
    if (!engine.isRunning()) return row.whenDown(new Date().toISOString(), ...sent);
    if (refusal !== undefined) return refusal;
    try {
      const reply = await engine.request(row.method, row.params(...sent), row.timeoutMs);
      return row.answer ? await row.answer(reply, ...sent) : (reply as Answer);
    } catch (error) {
      if (row.onError) return row.onError(error, ...sent);
      throw error;
    }
  };
}
