/*
 * Looks up a handler by name and runs it; being async, it turns a handler's throw into a rejected
 * promise.
 */
import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import type { World } from "../world/world";
import { allMethods } from "./allMethods";
import type { MethodHandler } from "./methodTable";

/** Fails with "unknown method: …" for a method that is not served. */
export async function callMethod<Method extends EngineMethod>(
  world: World,
  method: Method,
  params: EngineParams<Method>,
): Promise<EngineResult<Method>> {
  // Own keys only, or "toString" would find an inherited function.
  const handler = Object.hasOwn(allMethods, method) ? allMethods[method] : undefined;
  if (!handler) throw new Error(`unknown method: ${method}`);
  return (handler as MethodHandler<Method>)(world, params);
}
