import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import { isRecord } from "#model/values/isRecord";
import { flattenPreviewShape, replyShapes } from "./replyShapes";
import { reportFault } from "./reportFault";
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

interface ReadReply<Method extends EngineMethod> {
  result: EngineResult<Method>;
  /** How many rows were left out, since they could not be read. */
  lostRows: number;
}

/** The reply as pages may rely on it. Throws when it is null, or lacks what its method promises. */
export function readReply<Method extends EngineMethod>(
  method: Method,
  params: EngineParams<Method>,
  reply: unknown,
): ReadReply<Method> {
  const isFlattenPreview = method === "terminalFlattenWallet" && "preview" in params;
  const shape: Shape = isFlattenPreview ? flattenPreviewShape : replyShapes[method];
  const { ok, message, error } = isRecord(reply) ? reply : {};

  // Where the reply has no `ok` of its own, a refusal would pass for an answer: a preview without blockers.
  if (ok === false && !shape.fields?.ok && method !== "ping") {
    throw new EngineError(toProse(message ?? error) || "rpc failed");
  }
  if (shape.kind === "anything") return { result: reply as EngineResult<Method>, lostRows: 0 };

  const isEmpty = isRecord(reply) ? !isFilledRecord(reply) && !mayBeEmpty.has(method) : !reply;
  const isRefusal = ok === false || (refusesByError.has(method) && toProse(error) !== "");
  const lostRows: string[] = [];
  const result = isEmpty ? new Unreadable("empty") : conform(reply, shape, { isRefusal, lostRows });
  if (result === undefined || result instanceof Unreadable) {
    const problem = result?.problem ?? "of another kind";
    reportFault(`the answer to ${method} (${problem})`);
    throw new UnreadableReplyError(`The trading engine's answer could not be read (${method}: ${problem}).`);
  }
  if (lostRows.length > 0) {
    reportFault(`rows of the answer to ${method} (${lostRows[0]}, ×${lostRows.length})`, `rows of ${method}`);
  }
  return { result: result as EngineResult<Method>, lostRows: lostRows.length };
}
