import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import type { HostServices } from "../hostServices";
import type { Handler } from "./handlerTable";

/** `NoInfer` for a list of parameters, which TypeScript does not spread out of the built-in one. */
type Settled<Args extends unknown[]> = [Args][Args extends unknown ? 0 : never];

/** One bridge request that the engine answers: a row of the handler tables. */
interface EngineCall<Method extends EngineMethod, Args extends unknown[], Answer> {
  method: Method;
  timeoutMs?: number;
  /**
   * Stands for the engine's reply while the engine is down; it may throw. Nobody has checked what the page asked
   * for, so any value may be missing.
   */
  whenDown(now: string, asked: Partial<EngineParams<Method>>): NoInfer<Answer>;
  /** For what would spend in whatever mode the engine is in: the refusal when the window that asks showed another. */
  refuse?(host: HostServices, ...sent: Settled<Args>): NoInfer<Answer> | null;
  /** Turns the engine's reply into the answer; without it the reply passes unchanged. */
  answer?(reply: EngineResult<Method>, host: HostServices): NoInfer<Answer> | Promise<NoInfer<Answer>>;
  /** Stands for the reply of an engine that fails or stays silent; without it the request fails. */
  onError?(error: unknown): NoInfer<Answer>;
}

/** Turns what the page sent into what the engine receives; without it the page's record passes unchanged. */
interface WithParams<Method extends EngineMethod, Args extends unknown[]> {
  params(...sent: Settled<Args>): EngineParams<Method>;
}

/** Makes the handler that a row describes; the table it stands in says what is sent and answered. */
export function engineCall<Method extends EngineMethod, Args extends unknown[], Answer>(
  row: EngineCall<Method, Args, Answer> & WithParams<Method, Args>,
): Handler<Args, Answer>;
export function engineCall<Method extends EngineMethod, Answer>(
  row: EngineCall<Method, [asked?: EngineParams<Method>], Answer>,
): Handler<[asked?: EngineParams<Method>], Answer>;
export function engineCall<Method extends EngineMethod, Args extends unknown[], Answer>({
  method,
  params = passRecord,
  timeoutMs,
  whenDown,
  refuse,
  answer,
  onError,
}: EngineCall<Method, Args, Answer> & Partial<WithParams<Method, Args>>): Handler<Args, Answer> {
  return async (host, ...sent) => {
    const { engine } = host;
    const asked = params(...sent);
    if (!engine.isRunning()) return whenDown(new Date().toISOString(), asked);
    const refusal = refuse?.(host, ...sent);
    if (refusal) return refusal;
    try {
      const reply = await engine.request(method, asked, timeoutMs);
      return answer ? await answer(reply, host) : (reply as Answer);
    } catch (error) {
      if (onError) return onError(error);
      throw error;
    }
  };
}

function passRecord<Params>(...[record]: unknown[]): Params {
  return (record ?? {}) as Params;
}
