import { spawn } from "node:child_process";
import { once } from "node:events";

/**
 * Runs a command with its output sent to stderr, so that our stdout stays clean.
 *
 * @param {string} command
 * @param {string[]} args
 * @param {(pid: number | undefined) => void} [onStart]
 */
export async function runCommand(command, args, onStart) {
  const child = spawn(command, args, { stdio: ["inherit", 2, 2] });
  onStart?.(child.pid);
  const [code] = await once(child, "close");
  if (code !== 0) throw new Error(`"${command} ${args.join(" ")}" failed.`);
}
