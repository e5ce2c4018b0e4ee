import { spawn } from "node:child_process";
import { once } from "node:events";

/**
 * Runs a command with its output sent to stderr, so that our stdout stays clean.
 *
 * @param {string} command
 * @param {string[]} args
 */
export async function runCommand(command, args) {
  /** @type {import("node:child_process").StdioOptions} */
  const stdio = ["inherit", 2, 2];
  // On Windows npm is a batch file, which only a shell can run; a shell would split paths at their blanks.
  const isBatchFile = process.platform === "win32" && command === "npm";
  const child = isBatchFile
    ? spawn([command, ...args].join(" "), { stdio, shell: true })
    : spawn(command, args, { stdio });
  const [code] = await once(child, "close");
  if (code !== 0) throw new Error(`"${command} ${args.join(" ")}" failed.`);
}
