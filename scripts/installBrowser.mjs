import { readFileSync } from "node:fs";
import { findBrowser } from "./findBrowser.mjs";
import { runCommand } from "./runCommand.mjs";

export const BROWSER_ADVICE =
  "Install Chromium, Google Chrome or Microsoft Edge, or name its program in the variable TAVREK_BROWSER.";

/** Chromium's package, by the system's name in /etc/os-release. */
const packages = new Map([
  ["debian", "chromium"],
  ["ubuntu", "chromium-browser"],
]);

/** The browser's path; where it is missing and the system lets us, it is installed first. */
export async function findOrInstallBrowser() {
  const packageName = packages.get(systemName());
  if (!findBrowser() && packageName && process.getuid?.() === 0) {
    console.error("Installing Chromium…");
    process.env.DEBIAN_FRONTEND ??= "noninteractive";
    await runCommand("apt-get", ["update", "-qq"]);
    await runCommand("apt-get", ["install", "-qq", "--yes", "--no-install-recommends", packageName]);
  }
  return findBrowser();
}

function systemName() {
  try {
    return /^ID="?(\w+)/m.exec(readFileSync("/etc/os-release", "utf8"))?.[1] ?? "";
  } catch {
    return "";
  }
}
