import { readFileSync, rmSync } from "node:fs";
import { dirname } from "node:path";
import { buildEngine, type EngineProcess, startEngineProcess } from "#engine/testing/engineProcess";
import type { BenchResult } from "./benchResult";
import { median } from "./median";

const STARTS = 5;
/** Code that has just started is still being compiled, and scripts start after five seconds. */
const WARM_UP_MS = 9000;
const REST_MS = 10_000;
const WAITING_REQUESTS = 500;
/** Linux counts processor time in hundredths of a second. */
const TICK_MS = 10;

/** What the practice engine costs with a month and with a year of simulated past. */
export async function benchEngine(): Promise<BenchResult[]> {
  const program = await buildEngine();
  try {
    const costs = await Promise.all([30, 365].map((pastDays) => measureEngine(program, pastDays)));
    return costs.flatMap((cost, index) => nameResults(["", ", a year of past"][index] ?? "", cost));
  } finally {
    rmSync(dirname(program), { recursive: true });
  }
}

interface EngineCost {
  firstLineMs: number;
  /** A ping's answer, as a share of the time until all requests before it were answered. */
  pingShare: number;
  /** Null where the system doesn't report it. */
  processorPct: number | null;
  memoryMb: number | null;
}

/** Measures an account whose history already exists, as at every start but the first. */
async function measureEngine(program: string, pastDays: number): Promise<EngineCost> {
  let engine = startEngineProcess(program, { pastDays });
  try {
    await engine.ask("account");
    const firstLines: number[] = [];
    for (let start = 0; start < STARTS; start += 1) {
      await engine.stop();
      engine = startEngineProcess(program, {}, engine.folder);
      firstLines.push(await engine.firstLineMs);
    }
    await engine.ask("account");
    await pause(WARM_UP_MS);
    const usedBefore = readUsage(engine);
    await pause(REST_MS);
    const usedAfter = readUsage(engine);
    return {
      firstLineMs: median(firstLines),
      pingShare: await measurePing(engine),
      processorPct: usedBefore && usedAfter && ((usedAfter.busyMs - usedBefore.busyMs) / REST_MS) * 100,
      memoryMb: usedAfter?.memoryMb ?? null,
    };
  } finally {
    engine.dispose();
  }
}

async function measurePing(engine: EngineProcess): Promise<number> {
  const startedAt = performance.now();
  const others = Array.from({ length: WAITING_REQUESTS }, () =>
    engine.ask("terminalDiscover", { limit: 25 }),
  );
  await engine.ask("ping");
  const pingMs = performance.now() - startedAt;
  await Promise.all(others);
  return pingMs / (performance.now() - startedAt);
}

function nameResults(suffix: string, cost: EngineCost): BenchResult[] {
  const rows: [name: string, value: number | null, limit: number, unit?: string][] = [
    ["Practice engine: first line", cost.firstLineMs, 400, "ms"],
    [`Practice engine: a ping among ${WAITING_REQUESTS} requests, share of their time`, cost.pingShare, 0.25],
    ["Practice engine: processor at rest", cost.processorPct, 3, "% of a core"],
    ["Practice engine: memory", cost.memoryMb, 150, "MB"],
  ];
  return rows.flatMap(([name, value, limit, unit]) =>
    value === null ? [] : [{ name: name + suffix, value, limit, mustBe: "below" as const, unit }],
  );
}

function readUsage({ child }: EngineProcess): { busyMs: number; memoryMb: number } | null {
  try {
    const stat = readFileSync(`/proc/${child.pid}/stat`, "utf8");
    const fields = stat
      .slice(stat.lastIndexOf(")") + 2)
      .split(" ")
      .map(Number);
    const [userTicks = 0, systemTicks = 0] = fields.slice(11, 13);
    const status = readFileSync(`/proc/${child.pid}/status`, "utf8");
    const memoryKb = Number(/VmRSS:\s+(\d+)/.exec(status)?.[1]);
    return { busyMs: (userTicks + systemTicks) * TICK_MS, memoryMb: memoryKb / 1024 };
  } catch {
    return null;
  }
}

function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
