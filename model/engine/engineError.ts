/** The engine answered a request with an error, as opposed to not answering it. */
export class EngineError extends Error {
  override readonly name = "EngineError";
}

/** No refusal: the engine may well have done what was asked. */
export class UnreadableReplyError extends Error {
  override readonly name = "UnreadableReplyError";
}

const ERROR_NAME = /^(?:Error invoking remote method '[^']*':\s*)?(\w+):/;

/** Only an error's text crosses the bridge, so pages tell the classes above by the name at its start. */
export function classifyFailure(text: string): "errorReply" | "unreadableReply" | "noReply" {
  const name = ERROR_NAME.exec(text)?.[1];
  if (name === "EngineError") return "errorReply";
  return name === "UnreadableReplyError" ? "unreadableReply" : "noReply";
}

/** The code of an error reply to a request that was carried out, but whose result isn't on the disk. */
export const NOT_SAVED_CODE = "not_saved";
