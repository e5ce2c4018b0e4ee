import { type ChildProcess, spawn } from "node:child_process";
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { build } from "vite";
import type { EngineEvent, EngineLogLine, EngineReply } from "#model/engine/protocol";
import type { Scenario } from "../protocol/scenario";

type EngineRecord = EngineReply | EngineEvent | EngineLogLine;

/** The practice engine as the host runs it: a process behind two pipes. */
export interface EngineProcess {
  readonly child: ChildProcess;
  /** The account's folder. */
  readonly folder: string;
  /** Everything that the engine wrote, oldest first. */
  readonly records: EngineRecord[];
  /** Milliseconds from the start to the first line. */
  readonly firstLineMs: Promise<number>;
  writeScenario(scenario: Scenario): void;
  writeLine(line: string): void;
  /** Sends the request and waits for its reply. */
  ask(method: string, params?: object): Promise<EngineReply>;
  /** The first record that suits, also one that is still to come. */
  find(suits: (record: EngineRecord) => boolean): Promise<EngineRecord>;
  exitCode(): Promise<number | null>;
  /** Lets it save and end; its folder stays for the next one. */
  stop(): Promise<void>;
  /** Ends it if it still runs, and removes its folder. */
  dispose(): void;
}

/** Bundles the engine into a folder of its own; returns the file to run. */
export async function buildEngine(): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), "practice-build-"));
  await build({
    configFile: false,
    logLevel: "error",
    build: { ssr: "engine/main.ts", outDir, emptyOutDir: false, copyPublicDir: false },
    ssr: { noExternal: true },
  });
  return join(outDir, "main.js");
}

export function startEngineProcess(
  program: string,
  scenario: Scenario = {},
  folder = mkdtempSync(join(tmpdir(), "practice-account-")),
): EngineProcess {
  const scenarioFile = join(folder, "scenario.json");
  mkdirSync(join(folder, "data"), { recursive: true });
  const writeScenario = (next: Scenario) => writeFileSync(scenarioFile, JSON.stringify(next));
  writeScenario(scenario);

  const startedAt = performance.now();
  const child = spawn(process.execPath, [program], {
    env: { ...process.env, TAVREK_WENDREL_USERDATA: folder, TAVREK_PRACTICE_SCENARIO: scenarioFile },
    stdio: ["pipe", "pipe", "inherit"],
  });
  const records: EngineRecord[] = [];
  const waiting = new Set<(record: EngineRecord) => void>();
  const exited = new Promise<number | null>((resolve) => child.once("exit", resolve));
  let rest = "";
  child.stdout.setEncoding("utf8").on("data", (chunk: string) => {
    const lines = (rest + chunk).split("\n");
    rest = lines.pop() ?? "";
    for (const line of lines) {
      const record = JSON.parse(line) as EngineRecord;
      records.push(record);
      for (const look of [...waiting]) look(record);
    }
  });

  const find: EngineProcess["find"] = (suits) => {
    const known = records.find(suits);
    if (known) return Promise.resolve(known);
    return new Promise((resolve) => {
      const look = (record: EngineRecord) => {
        if (!suits(record)) return;
        waiting.delete(look);
        resolve(record);
      };
      waiting.add(look);
    });
  };

  let lastId = 0;
  return {
    child,
    folder,
    records,
    firstLineMs: find(() => true).then(() => performance.now() - startedAt),
    writeScenario,
    writeLine: (line) => void child.stdin.write(`${line}\n`),
    async ask(method, params = {}) {
      lastId += 1;
      const id = `r${lastId}`;
      child.stdin.write(`${JSON.stringify({ type: "rpc", id, method, params })}\n`);
      return (await find((record) => record.type === "rpc" && record.id === id)) as EngineReply;
    },
    find,
    exitCode: () => exited,
    async stop() {
      child.kill("SIGTERM");
      await exited;
    },
    dispose() {
      if (child.exitCode === null) child.kill("SIGKILL");
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
