import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs";
import { rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Scenario } from "#engine/protocol/scenario";

export interface AppOptions {
  /** As `npm start` does it, with a window, instead of only serving the pages. */
  opensWindow?: boolean;
  args?: string[];
  env?: Record<string, string>;
  /** What the practice engine does. */
  scenario?: Scenario;
  /** The home folder of another application of the test, for a second start beside it or after it. */
  home?: string;
}

export interface RunningApp {
  process: ChildProcess;
  /** Whoever opens it sees the main window; under Electron, which has one of its own, the address of its debugger. */
  address: string;
  home: string;
  /** Where the default account keeps its data. */
  dataFolder: string;
  /** Everything that it has printed so far. */
  output(): string;
  /** Changes what the engine does from its next request on. */
  setScenario(scenario: Scenario): void;
  /** Ends host and engine; gives the exit code. */
  stop(): Promise<number | null>;
}

/** Where the system keeps the data of applications, from the user's home folder. */
const APPLICATIONS_FOLDER =
  { darwin: "Library/Application Support", win32: "AppData/Roaming" }[process.platform as string] ??
  ".config";
const LOCAL_FOLDER = "AppData/Local";

const projectFolder = join(import.meta.dirname, "../..");
const ADDRESS = /(http:\/\/[\w-]+\.localhost|ws:\/\/127\.0\.0\.1):\S+/;

/** Ends with this process, whatever happens to the tests. */
const running = new Set<ChildProcess>();
process.on("exit", () => {
  for (const child of running) child.kill();
});

/** Starts the application as its own process, with settings and a home folder that belong to the test. */
export async function startApp({
  opensWindow,
  args = [],
  env = {},
  scenario,
  home,
}: AppOptions = {}): Promise<RunningApp> {
  const homeFolder = home ?? mkdtempSync(join(tmpdir(), "tavrek-e2e-"));
  const scenarioFile = join(homeFolder, "scenario.json");
  const setScenario = (next: Scenario) => writeFileSync(scenarioFile, JSON.stringify(next));
  if (scenario || !home) setScenario(scenario ?? {});
  const applicationsFolder = join(homeFolder, APPLICATIONS_FOLDER);
  const localFolder = join(homeFolder, LOCAL_FOLDER);
  // Windows finds neither of them unless it is there.
  for (const folder of [applicationsFolder, localFolder]) mkdirSync(folder, { recursive: true });

  const program = opensWindow ? ["scripts/start.mjs"] : [projectFolder, "--serve"];
  const child = spawn(process.execPath, [...program, ...args], {
    cwd: projectFolder,
    env: {
      ...process.env,
      HOME: homeFolder,
      XDG_CONFIG_HOME: applicationsFolder,
      // Windows, and the system's own parts of macOS, look for the home folder elsewhere.
      USERPROFILE: homeFolder,
      APPDATA: applicationsFolder,
      LOCALAPPDATA: localFolder,
      CFFIXED_USER_HOME: homeFolder,
      // A test goes live and places orders, which must never reach a real engine.
      TAVREK_ENGINE: "practice",
      TAVREK_PRACTICE_SCENARIO: scenarioFile,
      ...env,
    },
    stdio: ["ignore", "pipe", "pipe"],
    // Leads a group of its own, as a program does that a terminal starts. On Windows it would open a terminal.
    detached: process.platform !== "win32",
  });
  running.add(child);
  let output = "";
  for (const stream of [child.stdout, child.stderr]) {
    stream.setEncoding("utf8").on("data", (chunk: string) => (output += chunk));
  }
  return {
    process: child,
    address: await readAddress(child, () => output),
    home: homeFolder,
    dataFolder: join(applicationsFolder, "Tavrek Wendrel"),
    output: () => output,
    setScenario,
    async stop() {
      running.delete(child);
      child.kill();
      if (child.exitCode === null && child.signalCode === null) await once(child, "exit");
      if (!home) await rm(homeFolder, { recursive: true, force: true, maxRetries: 10 });
      return child.exitCode;
    },
  };
}

/** Fails with everything that the application said when it ends without an address. */
function readAddress(child: ChildProcess, output: () => string): Promise<string> {
  return new Promise((resolve, reject) => {
    const read = () => {
      const address = ADDRESS.exec(output())?.[0];
      if (address) resolve(address);
    };
    child.stdout?.on("data", read);
    child.stderr?.on("data", read);
    child.once("close", () => reject(new Error(`The application ended early:\n${output()}`)));
  });
}
