import { writeLogLine } from "./protocol/writeRecord";

// The host counts the engine as running from its first line on, so this one doesn't wait for anything else to load.
// Requests wait in the pipe until the world stands.
writeLogLine("INFO", "Practice engine: simulated markets and imaginary money. Nothing leaves this computer.");

const { runEngine } = await import("./runEngine");
runEngine();
