import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { runCommand } from "./runCommand.mjs";

const PACKAGE = "node_modules/electron";
/** Remembers a download that was refused; without the folder "build" it is tried again. */
const REFUSED_FILE = "build/no-electron";

/** Electron's program, downloaded at the first start; null where it can't be had. */
export async function findElectron() {
  if (!programPath() && !existsSync(REFUSED_FILE)) await download();
  return programPath();
}

function programPath() {
  const nameFile = join(PACKAGE, "path.txt");
  if (!existsSync(nameFile)) return null;
  const path = join(PACKAGE, "dist", readFileSync(nameFile, "utf8"));
  return existsSync(path) ? path : null;
}

async function download() {
  try {
    await runCommand(process.execPath, [join(PACKAGE, "install.js")]);
  } catch {
    mkdirSync("build", { recursive: true });
    writeFileSync(REFUSED_FILE, "");
  }
}
