/*
 * Reads JSON-RPC messages line by line from standard input and writes a refusal for each request
 * to standard output. It handles single messages, batches and text that can't be parsed.
 */
import { readLines } from "./readLines";

const NO_AGENTS = {
  code: -32000,
  message:
    "Tavrek Wendrel runs on its practice engine, which serves no agents. Install the trading engine to connect.",
};
const PARSE_ERROR = { code: -32700, message: "Parse error" };

/** Stands in for the MCP relay: answers every JSON-RPC request with an error, until its input ends. */
export function refuseRelayRequests(): void {
  // When the reader of the output goes away, a write fails. Without this handler that error would
  // end the process with a crash.
  process.stdout.on("error", () => process.exit(0));
  readLines(process.stdin, (line) => {
    const reply = line.trim() === "" ? null : answerLine(line);
    if (reply) process.stdout.write(`${JSON.stringify(reply)}\n`);
  });
}

function answerLine(line: string): object | null {
  let message: unknown;
  try {
    message = JSON.parse(line);
  } catch {
    return { jsonrpc: "2.0", id: null, error: PARSE_ERROR };
  }
  if (!Array.isArray(message)) return answerMessage(message);
  // A batch is answered by one array that leaves out what needs no answer. If nothing is left, no
  // line is written at all, not an empty array.
  const replies = message.flatMap((item) => answerMessage(item) ?? []);
  return replies.length > 0 ? replies : null;
}

/** Notifications and responses get no answer. */
function answerMessage(message: unknown): object | null {
  const isRequest = typeof message === "object" && message !== null && "id" in message && "method" in message;
  return isRequest ? { jsonrpc: "2.0", id: message.id, error: NO_AGENTS } : null;
}
