/*
 * Prepares the project, makes sure that a browser can be found, then runs the static checks side
 * by side and after them the tests. A failed check ends the process with code 1, so the tests
 * start only when the checks have passed.
 */
import { fileURLToPath } from "node:url";
import { errorText } from "./errorText.mjs";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { prepare } from "./prepare.mjs";
import { runCommand } from "./runCommand.mjs";

// The relative paths of the tools below are resolved from the project's folder, wherever the
// script was called from.
process.chdir(fileURLToPath(new URL("..", import.meta.url)));
await prepare();

if (!(await findOrInstallBrowser())) {
  console.error(`The end-to-end tests need a browser. ${BROWSER_ADVICE}`);
  process.exit(1);
}

const TSC = "node_modules/typescript/bin/tsc";

const checks = [
  [TSC],
  // Once more with only the globals that each runtime has.
  ...["model", "node", "browser"].map((runtime) => [TSC, "--project", `scripts/runtimes/${runtime}.json`]),
  ["node_modules/@biomejs/biome/bin/biome", "check", "--error-on-warnings"],
  ["scripts/checkLayers.mjs"],
  ["node_modules/knip/bin/knip.js", "--no-progress", "--treat-config-hints-as-errors"],
];
/**
 * Arguments of this script go on to Vitest, for example a file name that narrows the run.
 */
const tests = ["node_modules/vitest/vitest.mjs", "run", "--reporter=dot", ...process.argv.slice(2)];

await runSideBySide(checks);
await runSideBySide([tests]);

/**
 * Ends this process when any of them fails, once all have had their say.
 *
 * @param {string[][]} commands
 */
async function runSideBySide(commands) {
  const runs = await Promise.allSettled(commands.map((command) => runCommand(process.execPath, command)));
  const failures = runs.flatMap((run) => (run.status === "rejected" ? [run.reason] : []));
  for (const failure of failures) console.error(errorText(failure));
  if (failures.length > 0) process.exit(1);
}
