import { existsSync, readFileSync, rmSync } from "node:fs";
import { homedir } from "node:os";
import { basename, join, resolve } from "node:path";
import { getPath } from "./app/folders";
import { leaveNote } from "./app/leaveNote";

const { TAVREK_WINDOW_BROWSER, TAVREK_RESOURCES } = process.env;

/** The resources folder of a packaged build; null runs as a development build. */
export const resourcesFolder = TAVREK_RESOURCES ? resolve(TAVREK_RESOURCES) : null;

/** The Chromium that shows the window; null when the pages are only served. */
export function windowBrowser(): string | null {
  if (TAVREK_WINDOW_BROWSER) return TAVREK_WINDOW_BROWSER;
  return existsSync(browserFile()) ? readFileSync(browserFile(), "utf8") : null;
}

/** Only `npm start` looks for a browser. It leaves its choice for a process that was started without one, as at login. */
export function saveWindowBrowser(): void {
  if (TAVREK_WINDOW_BROWSER) leaveNote(browserFile(), TAVREK_WINDOW_BROWSER);
  else if (process.argv.includes("--serve")) rmSync(browserFile(), { force: true });
}

/** Chromium's snap, which newer Ubuntu releases also start as `/usr/bin/chromium-browser`. */
const CHROMIUM_SNAP = "/snap/bin/chromium";

/** Where the window's browser keeps its profile. A snap may write neither to hidden folders nor below them. */
export function browserProfile(program: string): string {
  const folder = join(getPath("userData"), "browser");
  const isSnap = existsSync(CHROMIUM_SNAP) && basename(program).startsWith("chromium");
  return isSnap ? join(homedir(), "snap/chromium/common", folder) : folder;
}

function browserFile(): string {
  return join(getPath("userData"), "window-browser");
}
