import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import { isRecord } from "#model/values/isRecord";
import { flattenPreviewShape, replyShapes } from "./replyShapes";
import { conform, isFilledRecord, type Shape, toProse, Unreadable } from "./shape";

/** Every field of these replies may be left out, so that an empty record is an answer. */
const mayBeEmpty = new Set<EngineMethod>([
  "exportResearch",
  "polymarketUrl",
  "factoryReset",
  "clearHistory",
  "mcpHttpSnippet",
  "autopilotStatus",
]);

/** These refuse with a text in `error`. */
const refusesByError = new Set<EngineMethod>(["terminalStanding", "remoteAddPaired"]);

/** The reply as pages may rely on it. Throws when it is null, or lacks what its method promises. */
export function readReply<Method extends EngineMethod>(
  method: Method,
  params: EngineParams<Method>,
  reply: unknown,
): EngineResult<Method> {
  const isFlattenPreview = method === "terminalFlattenWallet" && "preview" in params;
  const shape: Shape = isFlattenPreview ? flattenPreviewShape : replyShapes[method];
  const { ok, message, error } = isRecord(reply) ? reply : {};

  // Where the reply has no `ok` of its own, a refusal would pass for an answer: a preview without blockers.
  if (ok === false && !shape.fields?.ok && method !== "ping") {
    throw new EngineError(toProse(message ?? error) || "rpc failed");
  }
  if (shape.kind === "anything") return reply as EngineResult<Method>;

  const isEmpty = isRecord(reply) ? !isFilledRecord(reply) && !mayBeEmpty.has(method) : !reply;
  const isRefusal = ok === false || (refusesByError.has(method) && toProse(error) !== "");
  const result = isEmpty ? new Unreadable("empty") : conform(reply, shape, isRefusal);
  if (result !== undefined && !(result instanceof Unreadable)) return result as EngineResult<Method>;
  throw new UnreadableReplyError(
    `The trading engine's answer could not be read (${method}: ${result?.problem ?? "of another kind"}).`,
  );
}
