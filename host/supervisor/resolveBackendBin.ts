import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { dirname, join, resolve } from "node:path";

/** Where an engine may be. */
export interface EngineLocations {
  isPackaged: boolean;
  /** The folder that a packaged application ships its resources in. */
  resourcesFolder: string;
  workingFolder: string;
  /** The folder of the host's own bundle; the practice engine is built beside it. */
  hostFolder: string;
}

/** How to start an engine. */
export interface EngineCommand {
  command: string;
  args: string[];
  /** The working folder. */
  folder: string;
  /** What this engine needs in its environment besides what every engine gets. */
  env: Record<string, string>;
  isPractice?: boolean;
}

/** Why there is no engine to start. */
export interface MissingEngine {
  missing: string;
}

/** The value of `TAVREK_ENGINE` that leaves a real engine alone, whatever the folder `python` holds. */
const PRACTICE_ENGINE = "practice";

const isWindows = process.platform === "win32";

const SYSTEM_PYTHONS = isWindows ? ["py", "python", "python3"] : ["python3", "python"];
const VIRTUAL_ENVIRONMENTS = [".venv", "venv"];
const PYTHON_OF_ENVIRONMENT = isWindows ? "Scripts/python.exe" : "bin/python";
const VERSION_QUERY_TIMEOUT_MS = 5000;

export function resolveBackendBin(locations: EngineLocations): EngineCommand | MissingEngine {
  if (locations.isPackaged) return findBundledEngine(locations.resourcesFolder);
  const { TAVREK_ENGINE } = process.env;
  if (TAVREK_ENGINE === PRACTICE_ENGINE) return findPracticeEngine(locations.hostFolder);
  if (TAVREK_ENGINE) return findNamedEngine(TAVREK_ENGINE, locations.workingFolder);
  const sourceFolder = join(locations.workingFolder, "python");
  return existsSync(sourceFolder) ? findSourceEngine(sourceFolder) : findPracticeEngine(locations.hostFolder);
}

function findBundledEngine(resourcesFolder: string): EngineCommand | MissingEngine {
  const command = join(resourcesFolder, "python", `tavrek-wendrel-backend${isWindows ? ".exe" : ""}`);
  if (!existsSync(command)) return { missing: `bundled backend binary missing at ${command}` };
  return { command, args: [], folder: dirname(command), env: {} };
}

function findNamedEngine(file: string, folder: string): EngineCommand | MissingEngine {
  const command = resolve(folder, file);
  if (!existsSync(command)) return { missing: `backend named by TAVREK_ENGINE missing at ${command}` };
  return { command, args: [], folder, env: {} };
}

function findSourceEngine(folder: string): EngineCommand | MissingEngine {
  const script = join(folder, "main.py");
  if (!existsSync(script)) return { missing: `backend script missing at ${script}` };
  const command = findPython(folder);
  if (!command) return { missing: `no Python interpreter found to run ${script}` };
  return { command, args: [script], folder, env: {} };
}

function findPython(folder: string): string | undefined {
  const ownPython = VIRTUAL_ENVIRONMENTS.map((name) => join(folder, name, PYTHON_OF_ENVIRONMENT));
  return ownPython.find(existsSync) ?? SYSTEM_PYTHONS.find(answersVersionQuery);
}

function answersVersionQuery(command: string): boolean {
  const options = { timeout: VERSION_QUERY_TIMEOUT_MS, windowsHide: true };
  return spawnSync(command, ["--version"], options).status === 0;
}

/** Runs in the host's own runtime, so that a development build needs nothing else. */
function findPracticeEngine(hostFolder: string): EngineCommand | MissingEngine {
  const script = resolve(hostFolder, "../engine/main.mjs");
  if (!existsSync(script)) return { missing: `practice engine missing at ${script}` };
  const env: Record<string, string> = process.versions.electron ? { ELECTRON_RUN_AS_NODE: "1" } : {};
  return { command: process.execPath, args: [script], folder: dirname(script), env, isPractice: true };
}
