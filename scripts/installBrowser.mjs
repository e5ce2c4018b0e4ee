import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { errorText } from "./errorText.mjs";
import { findBrowser, findHeadlessShell } from "./findBrowser.mjs";
import { runCommand } from "./runCommand.mjs";

export const BROWSER_ADVICE =
  "Install Chromium, Google Chrome or Microsoft Edge, or name its program in the variable TAVREK_BROWSER.";

/** Without it, the faces of agents are empty boxes. */
const EMOJI_FONT = "fonts-noto-color-emoji";
const EMOJI_FONT_FILE = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
const FONT_MARK = "build/no-emoji-font";

/** The browser's path; where it is missing and the system lets us, it is installed first. */
export function findOrInstallBrowser() {
  return findOrInstall(findBrowser, { debian: "chromium", ubuntu: "chromium-browser" });
}

/** What shows the pages of the tests: the browser named for it, else the one with the least work. */
export async function findOrInstallTestBrowser() {
  if (process.env.TAVREK_BROWSER) return process.env.TAVREK_BROWSER;
  const shell = await findOrInstall(findHeadlessShell, { debian: "chromium-headless-shell" });
  return shell ?? findOrInstallBrowser();
}

/**
 * @param {() => string | undefined} find
 * @param {Record<string, string>} packages by the system's name in /etc/os-release
 */
async function findOrInstall(find, packages) {
  const browser = packages[systemName()];
  if (browser && process.getuid?.() === 0) {
    if (!find()) await install(browser);
    if (!existsSync(EMOJI_FONT_FILE) && !existsSync(FONT_MARK) && !(await install(EMOJI_FONT))) {
      writeFileSync(FONT_MARK, "");
      console.error(`Agents stay without faces; delete ${FONT_MARK} to try again.`);
    }
  }
  return find();
}

/**
 * @param {string} packageName
 * @returns {Promise<boolean>} Whether it is there now.
 */
async function install(packageName) {
  console.error(`Installing ${packageName}…`);
  process.env.DEBIAN_FRONTEND ??= "noninteractive";
  try {
    await runCommand("apt-get", ["update", "-qq"]);
    await runCommand("apt-get", ["install", "-qq", "--yes", "--no-install-recommends", packageName]);
    return true;
  } catch (error) {
    console.error(errorText(error));
    return false;
  }
}

function systemName() {
  try {
    return /^ID="?(\w+)/m.exec(readFileSync("/etc/os-release", "utf8"))?.[1] ?? "";
  } catch {
    return "";
  }
}
