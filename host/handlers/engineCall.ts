import type { NoParams } from "#model/engine/noParams";
import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import type { Handler } from "./handlerTable";

/** `NoInfer` for a list of parameters, which TypeScript does not spread out of the built-in one. */
type Settled<Args extends unknown[]> = [Args][Args extends unknown ? 0 : never];

/** One bridge request that the engine answers: a row of the handler tables. */
interface EngineCall<Method extends EngineMethod, Args extends unknown[], Answer> {
  method: Method;
  timeoutMs?: number;
  /** Stands for the engine's reply while the engine is down; it may throw. */
  whenDown(now: string, ...sent: Settled<Args>): NoInfer<Answer>;
  /** Turns the engine's reply into the answer; without it the reply passes unchanged. */
  answer?(reply: EngineResult<Method>, ...sent: Settled<Args>): NoInfer<Answer> | Promise<NoInfer<Answer>>;
  /** Stands for the reply of an engine that fails or stays silent; without it the request fails. */
  onError?(error: unknown, ...sent: Settled<Args>): NoInfer<Answer>;
}

/** What the engine receives; only a method without parameters does without it. */
interface WithParams<Method extends EngineMethod, Args extends unknown[]> {
  params(...sent: Settled<Args>): EngineParams<Method>;
}

type PlainMethod = {
  [Method in EngineMethod]: EngineParams<Method> extends NoParams ? Method : never;
}[EngineMethod];

/** Makes the handler that a row describes; the table it stands in says what is sent and answered. */
export function engineCall<Method extends PlainMethod, Args extends unknown[], Answer>(
  row: EngineCall<Method, Args, Answer>,
): Handler<Args, Answer>;
export function engineCall<Method extends EngineMethod, Args extends unknown[], Answer>(
  row: EngineCall<Method, Args, Answer> & WithParams<Method, Args>,
): Handler<Args, Answer>;
export function engineCall<Method extends EngineMethod, Args extends unknown[], Answer>(
  row: EngineCall<Method, Args, Answer> & Partial<WithParams<Method, Args>>,
): Handler<Args, Answer> {
  return async ({ engine }, ...sent) => {
    if (!engine.isRunning()) return row.whenDown(new Date().toISOString(), ...sent);
    try {
      const params = row.params?.(...sent) ?? ({} as EngineParams<Method>);
      const reply = await engine.request(row.method, params, row.timeoutMs);
      return row.answer ? await row.answer(reply, ...sent) : (reply as Answer);
    } catch (error) {
      if (row.onError) return row.onError(error, ...sent);
      throw error;
    }
  };
}
