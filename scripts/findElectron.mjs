import { spawnSync } from "node:child_process";
import { existsSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { isNodeAtLeast } from "./isNodeAtLeast.mjs";

const PACKAGE_FOLDER = "node_modules/electron";
/** Left behind by a download that failed, so that the next starts don't wait for another one. */
const FAILURE_MARK = "build/electron-download-failed";
const RETRY_AFTER_MS = 24 * 60 * 60 * 1000;

/** The program of Electron's runtime, downloaded when it is missing; undefined when it can't be had. */
export function findElectron() {
  // Electron refuses to run for the system's administrator.
  if (process.getuid?.() === 0) return undefined;
  const found = installedProgram();
  if (found || !mayDownload()) return found;
  console.error("Downloading Electron…");
  const { status } = spawnSync(process.execPath, [join(PACKAGE_FOLDER, "install.js")], { stdio: "ignore" });
  if (status !== 0) writeFileSync(FAILURE_MARK, "");
  return installedProgram();
}

function installedProgram() {
  const pathFile = join(PACKAGE_FOLDER, "path.txt");
  if (!existsSync(pathFile)) return undefined;
  const program = join(PACKAGE_FOLDER, "dist", readFileSync(pathFile, "utf8"));
  return existsSync(program) ? program : undefined;
}

function mayDownload() {
  const failedAt = statSync(FAILURE_MARK, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  return isNodeAtLeast(22, 12) && Date.now() - failedAt > RETRY_AFTER_MS;
}
