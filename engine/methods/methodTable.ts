/*
 * Ties each method name to its parameters and result, so that tables of handlers are checked
 * against the protocol.
 */
import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import type { World } from "../world/world";

/**
 * Handlers may answer directly or with a promise; callers should await either.
 */
export type MethodHandler<Method extends EngineMethod> = (
  world: World,
  params: EngineParams<Method>,
) => EngineResult<Method> | Promise<EngineResult<Method>>;

/** One family of methods. */
export type MethodTable<Method extends EngineMethod = EngineMethod> = {
  /**
   * Every name in Method needs its own handler.
   */
  [M in Method]: MethodHandler<M>;
};
