import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const PROGRAMS = [
  "chromium",
  "chromium-browser",
  "google-chrome",
  "google-chrome-stable",
  "microsoft-edge",
  "microsoft-edge-stable",
];

const { env } = process;

/**
 * Where systems keep a Chromium that is not on the PATH.
 *
 * @type {Partial<Record<NodeJS.Platform, { folders: (string | undefined)[], programs: string[] }>>}
 */
const usualPlaces = {
  linux: { folders: ["/usr/bin", "/usr/local/bin", "/snap/bin"], programs: PROGRAMS },
  darwin: {
    folders: ["/Applications", env.HOME && join(env.HOME, "Applications")],
    programs: ["Chromium", "Google Chrome", "Microsoft Edge"].map(
      (name) => `${name}.app/Contents/MacOS/${name}`,
    ),
  },
  win32: {
    folders: [env.ProgramFiles, env["ProgramFiles(x86)"], env.LOCALAPPDATA],
    programs: ["Google\\Chrome", "Microsoft\\Edge", "Chromium"].map(
      (name) => `${name}\\Application\\${name === "Microsoft\\Edge" ? "msedge" : "chrome"}.exe`,
    ),
  },
};

/** The Chromium, Chrome or Edge that TAVREK_BROWSER names, else the first one installed. */
export function findBrowser() {
  if (env.TAVREK_BROWSER) return env.TAVREK_BROWSER;
  const places = usualPlaces[process.platform];
  return [...programsOnPath(PROGRAMS), ...programsIn(places?.folders ?? [], places?.programs ?? [])].find(
    canRun,
  );
}

/** Chromium without a window of its own: it shows a page with half the work. */
export function findHeadlessShell() {
  return programsOnPath(["chromium-headless-shell"]).find(canRun);
}

/** @param {string[]} programs */
function programsOnPath(programs) {
  return programsIn((env.PATH ?? "").split(delimiter), programs);
}

/**
 * @param {(string | undefined)[]} folders
 * @param {string[]} programs
 */
function programsIn(folders, programs) {
  return folders.flatMap((folder) => (folder ? programs.map((program) => join(folder, program)) : []));
}

/** @param {string} path */
function canRun(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
