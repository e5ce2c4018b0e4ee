import { spawn } from "node:child_process";
import { once } from "node:events";

/** By which terminals and systems ask a program to end. */
export const END_SIGNALS = ["SIGINT", "SIGTERM", "SIGHUP"];

/**
 * Runs a command with its output sent to stderr, so that our stdout stays clean.
 *
 * @param {string} command
 * @param {string[]} args
 * @param {AbortSignal} [ending] Kills it.
 */
export async function runCommand(command, args, ending) {
  const child = spawn(command, args, { stdio: ["inherit", 2, 2] });
  ending?.addEventListener("abort", () => child.kill("SIGKILL"));
  const [code] = await once(child, "close");
  if (code !== 0) throw new Error(`"${command} ${args.join(" ")}" failed.`);
}
