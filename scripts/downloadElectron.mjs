import { spawnSync } from "node:child_process";
import { join } from "node:path";
import { hasFailedLately, markFailure, unmarkFailure } from "./failureMarks.mjs";

const DOWNLOAD = "electron-download";

/**
 * An interrupted download has failed, too: over a slow line, each start would begin it anew and never end.
 *
 * @param {string} packageFolder
 */
export function downloadElectron(packageFolder) {
  if (hasFailedLately(DOWNLOAD)) return;
  console.error("Downloading Electron… If it takes long, press Ctrl+C: the next start opens a browser.");
  markFailure(DOWNLOAD);
  const { status } = spawnSync(process.execPath, [join(packageFolder, "install.js")], { stdio: "ignore" });
  if (status === 0) unmarkFailure(DOWNLOAD);
}
