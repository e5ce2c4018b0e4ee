import { readFileSync } from "node:fs";
import { findBrowser, findHeadlessShell } from "./findBrowser.mjs";
import { runCommand } from "./runCommand.mjs";

export const BROWSER_ADVICE =
  "Install Chromium, Google Chrome or Microsoft Edge, or name its program in the variable TAVREK_BROWSER.";

/** The browser's path; where it is missing and the system lets us, it is installed first. */
export function findOrInstallBrowser() {
  return findOrInstall(findBrowser, { debian: "chromium", ubuntu: "chromium-browser" });
}

/** What shows the pages of the tests: the browser named for it, else the one with the least work. */
export async function findOrInstallTestBrowser() {
  if (process.env.TAVREK_BROWSER) return process.env.TAVREK_BROWSER;
  const shell = await findOrInstall(findHeadlessShell, { debian: "chromium-headless-shell" }).catch(
    () => null,
  );
  return shell ?? findOrInstallBrowser();
}

/**
 * @param {() => string | undefined} find
 * @param {Record<string, string>} packages by the system's name in /etc/os-release
 */
async function findOrInstall(find, packages) {
  const packageName = packages[systemName()];
  if (!find() && packageName && process.getuid?.() === 0) {
    console.error(`Installing ${packageName}…`);
    process.env.DEBIAN_FRONTEND ??= "noninteractive";
    await runCommand("apt-get", ["update", "-qq"]);
    await runCommand("apt-get", ["install", "-qq", "--yes", "--no-install-recommends", packageName]);
  }
  return find();
}

function systemName() {
  try {
    return /^ID="?(\w+)/m.exec(readFileSync("/etc/os-release", "utf8"))?.[1] ?? "";
  } catch {
    return "";
  }
}
