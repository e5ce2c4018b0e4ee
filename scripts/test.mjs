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

/** Everything that must hold, quickest first. */
const checks = [
  ["node_modules/typescript/bin/tsc", "--noEmit"],
  ["node_modules/@biomejs/biome/bin/biome", "check", "--error-on-warnings"],
  ["scripts/checkLayers.mjs"],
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
