import { spawn } from "node:child_process";
import { once } from "node:events";

/**
 * Runs a command with its output sent to stderr, so that our stdout stays clean.
 *
 * @param {string} command
 * @param {string[]} args
 */
export async function runCommand(command, args) {
  // On Windows npm is a batch file, which only a shell can run; a shell would split paths at their blanks.
  const shell = process.platform === "win32" && command === "npm";
  const child = spawn(command, args, { stdio: ["inherit", 2, 2], shell });
  const [code] = await once(child, "close");
  if (code !== 0) throw new Error(`"${command} ${args.join(" ")}" failed.`);
}
