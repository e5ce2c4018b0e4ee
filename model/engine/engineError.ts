/**
 * The engine answered a request with an error, as opposed to not answering it. Only text crosses the bridge, so
 * pages recognise it by the name in front of the message.
 */
export class EngineError extends Error {
  override readonly name = "EngineError";
}

const ERROR_REPLY = /^(?:Error invoking remote method '[^']*':\s*)?EngineError:/;

/** For the text of a request that failed in a page. */
export function isErrorReply(text: string): boolean {
  return ERROR_REPLY.test(text);
}
