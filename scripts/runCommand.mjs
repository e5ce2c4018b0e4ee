import { spawn } from "node:child_process";
import { once } from "node:events";

/**
 * Runs a command whose messages go to the terminal beside our own, apart from what this process answers.
 *
 * @param {string} command
 * @param {string[]} args
 */
export async function runCommand(command, args) {
  const child = spawn(command, args, { stdio: ["inherit", 2, 2], shell: process.platform === "win32" });
  const [code] = await once(child, "close");
  if (code !== 0) throw new Error(`"${command} ${args.join(" ")}" failed.`);
}
