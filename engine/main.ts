import { writeLogLine } from "./protocol/writeRecord";

if (process.argv.includes("--mcp")) {
  // Started by an AI client, beside the engine that owns the account's files: none of them may be opened.
  const { refuseRelayRequests } = await import("./protocol/refuseRelayRequests");
  refuseRelayRequests();
} else {
  // The host counts the engine as running from its first line on, so that line is written before the rest loads.
  // Requests wait in the pipe meanwhile.
  writeLogLine(
    "INFO",
    "Practice engine: simulated markets and imaginary money. Nothing leaves this computer.",
  );
  const { runEngine } = await import("./runEngine");
  runEngine();
}
