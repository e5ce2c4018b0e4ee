import { fileURLToPath } from "node:url";
import { BROWSER_ADVICE, findOrInstallBrowser } from "./installBrowser.mjs";
import { prepare } from "./prepare.mjs";
import { runCommand } from "./runCommand.mjs";

process.chdir(fileURLToPath(new URL("..", import.meta.url)));
await prepare();

const browser = await findOrInstallBrowser();
if (!browser) {
  console.error(`The end-to-end tests need a browser. ${BROWSER_ADVICE}`);
  process.exit(1);
}
process.env.TAVREK_BROWSER = browser;

const TSC = "node_modules/typescript/bin/tsc";

/** Everything that must hold, quickest first. */
const checks = [
  [TSC],
  // Once more with only the globals that each runtime has.
  ...["model", "node", "browser"].map((runtime) => [TSC, "--project", `scripts/runtimes/${runtime}.json`]),
  ["node_modules/@biomejs/biome/bin/biome", "check", "--error-on-warnings"],
  ["scripts/checkLayers.mjs"],
  ["node_modules/knip/bin/knip.js", "--no-progress", "--treat-config-hints-as-errors"],
  ["node_modules/vitest/vitest.mjs", "run", "--reporter=dot", ...process.argv.slice(2)],
];

for (const check of checks) {
  try {
    await runCommand(process.execPath, check);
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(1);
  }
}
