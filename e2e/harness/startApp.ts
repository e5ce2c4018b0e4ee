import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, writeFileSync } from "node:fs";
import { rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Scenario } from "#engine/protocol/scenario";

export interface AppOptions {
  args?: string[];
  env?: Record<string, string>;
  /** What the practice engine does. */
  scenario?: Scenario;
  /** The home folder of another application of the test, for a second start beside it or after it. */
  home?: string;
}

export interface RunningApp {
  process: ChildProcess;
  /** Whoever opens it sees the main window. */
  address: string;
  home: string;
  /** Everything that it has printed so far. */
  output(): string;
  /** Changes what the engine does from its next request on. */
  setScenario(scenario: Scenario): void;
  /** Ends host and engine; gives the exit code. */
  stop(): Promise<number | null>;
}

const projectFolder = join(import.meta.dirname, "../..");
const PAGE_ADDRESS = /http:\/\/127\.0\.0\.1:\S+/;

/** Ends with this process, whatever happens to the tests. */
const running = new Set<ChildProcess>();
process.on("exit", () => {
  for (const child of running) child.kill();
});

/** Starts the application as its own process, with settings and a home folder that belong to the test. */
export async function startApp({
  args = [],
  env = {},
  scenario,
  home,
}: AppOptions = {}): Promise<RunningApp> {
  const homeFolder = home ?? mkdtempSync(join(tmpdir(), "tavrek-e2e-"));
  const scenarioFile = join(homeFolder, "scenario.json");
  const setScenario = (next: Scenario) => writeFileSync(scenarioFile, JSON.stringify(next));
  if (scenario || !home) setScenario(scenario ?? {});
  mkdirSync(join(homeFolder, ".config"), { recursive: true });

  const child = spawn(process.execPath, [projectFolder, "--serve", ...args], {
    cwd: projectFolder,
    env: {
      ...process.env,
      HOME: homeFolder,
      XDG_CONFIG_HOME: join(homeFolder, ".config"),
      APPDATA: join(homeFolder, ".config"),
      TAVREK_PRACTICE_SCENARIO: scenarioFile,
      ...env,
    },
    stdio: ["ignore", "pipe", "pipe"],
    // Leads a group of its own, as a program does that a terminal starts.
    detached: true,
  });
  running.add(child);
  let output = "";
  child.stdout.on("data", (chunk) => (output += chunk));
  return {
    process: child,
    address: await readAddress(child),
    home: homeFolder,
    output: () => output,
    setScenario,
    async stop() {
      running.delete(child);
      child.kill();
      if (child.exitCode === null && child.signalCode === null) await once(child, "exit");
      if (!home) await rm(homeFolder, { recursive: true, force: true, maxRetries: 5 });
      return child.exitCode;
    },
  };
}

/** Fails with everything that the application said when it ends without an address. */
function readAddress(child: ChildProcess): Promise<string> {
  return new Promise((resolve, reject) => {
    let output = "";
    const read = (chunk: string) => {
      output += chunk;
      const address = PAGE_ADDRESS.exec(output)?.[0];
      if (address) resolve(address);
    };
    child.stdout?.setEncoding("utf8").on("data", read);
    child.stderr?.setEncoding("utf8").on("data", read);
    child.once("close", () => reject(new Error(`The application ended early:\n${output}`)));
  });
}
