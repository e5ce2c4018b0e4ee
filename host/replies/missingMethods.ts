import type { EngineMethod } from "#model/engine/protocol";

const told = new Set<EngineMethod>();

/** Whether an error of the engine says that it doesn't have the method. */
export function saysMethodIsMissing(error: string): boolean {
  return /unknown method|no handler|not found: rpc/i.test(error);
}

/** Tells whoever writes the trading engine, on standard error and once for each method, what pages ask for in vain. */
export function reportVainRequest(method: EngineMethod, error: string): void {
  const isSlow = /^RPC \S+ timed out/.test(error);
  if (told.has(method) || !(isSlow || saysMethodIsMissing(error))) return;
  told.add(method);
  console.error(`the trading engine ${isSlow ? "didn't answer" : "doesn't know"} the method ${method}`);
}
