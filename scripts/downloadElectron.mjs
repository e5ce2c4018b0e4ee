import { spawnSync } from "node:child_process";
import { existsSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";

const MARK = "build/electron-download";

/**
 * An interrupted download isn't begun anew: over a slow line, no start would ever get past it.
 *
 * @param {string} packageFolder
 */
export function downloadElectron(packageFolder) {
  if (existsSync(MARK))
    throw new Error(`The download of Electron was interrupted; delete ${MARK} to try again`);
  console.error("Downloading Electron… If it takes long, press Ctrl+C: the next start opens a browser.");
  writeFileSync(MARK, "");
  spawnSync(process.execPath, [join(packageFolder, "install.js")], { stdio: "ignore" });
  rmSync(MARK);
}
