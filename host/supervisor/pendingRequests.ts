/*
 * Ties each reply of the engine to the promise of the request with the same id. `add` stores the
 * request and starts its timer; a reply, the timeout or `failAll` then ends it. All of these go
 * through `#take`, which removes the entry, so whichever comes first wins and the others find
 * nothing.
 */
import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { EngineReply } from "#model/engine/protocol";
import { startAwakeTimer } from "./startAwakeTimer";

interface PendingRequest {
  resolve(result: unknown): void;
  reject(error: unknown): void;
  cancelTimeout(): void;
}

/** Requests that await the engine's reply; each of them ends exactly once. */
export class PendingRequests {
  readonly #requests = new Map<string, PendingRequest>();

  /**
   * `id` must not be in use: a second entry would displace the first, whose timer would then fail
   * the second.
   */
  add(id: string, method: string, timeoutMs: number): Promise<unknown> {
    return new Promise((resolve, reject) => {
      const cancelTimeout = startAwakeTimer(timeoutMs, () =>
        this.fail(id, new Error(`RPC ${method} timed out after ${timeoutMs}ms`)),
      );
      this.#requests.set(id, { resolve, reject, cancelTimeout });
    });
  }

  /** A reply that nobody awaits any more is dropped. */
  settle({ id, ok, result, error, fault }: EngineReply & { fault?: string }): void {
    if (ok) this.#take(id)?.resolve(result);
    else if (fault) this.fail(id, new UnreadableReplyError(`The trading engine sent ${fault}.`));
    else this.fail(id, new EngineError(error || "rpc failed"));
  }

  fail(id: string, error: unknown): void {
    this.#take(id)?.reject(error);
  }

  failAll(reason: string): void {
    for (const id of [...this.#requests.keys()]) this.fail(id, new Error(reason));
  }

  #take(id: string): PendingRequest | undefined {
    const request = this.#requests.get(id);
    request?.cancelTimeout();
    this.#requests.delete(id);
    return request;
  }
}
