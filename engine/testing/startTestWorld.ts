import { vi } from "vitest";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import type { EngineEvents } from "#model/engine/events";
import type { Complete } from "#model/engine/maybe";
import type { EngineLogLine, EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import { callMethod } from "../methods/callMethod";
import { startEngines } from "../startEngines";
import { createWorld } from "../world/createWorld";
import type { World } from "../world/world";
import { createManualClock } from "./manualClock";

export interface TestWorld {
  world: World;
  /** Lets the practice world live on for this long, at once. */
  advance(ms: number): void;
  /** Lets it live on until this holds, one step after the other; fails when that never happens. */
  advanceUntil(holds: () => boolean | Promise<boolean>, stepMs?: number): Promise<void>;
  /** What was sent so far under this name, oldest first. */
  events<Name extends keyof EngineEvents>(name: Name): EngineEvents[Name][];
  /** In a long life, so that they don't fill the memory. */
  forgetEvents(): void;
  logs: EngineLogLine[];
  call<Method extends EngineMethod>(
    method: Method,
    params: EngineParams<Method>,
  ): Promise<Complete<EngineResult<Method>>>;
}

interface TestWorldOptions {
  /** Laid over the default settings. */
  config?: Partial<AppConfig>;
  /** Without a folder nothing is written. */
  folder?: string;
  pastDays?: number;
  startAt?: number;
  rhythm?: boolean;
  seed?: number;
}

// A practice hour is a second of work, and many of them on a busy machine.
vi.setConfig({ testTimeout: 60_000 });

/** No test waits longer, whatever its steps. */
const MAX_STEPS = 5000;

/** A whole practice world on a clock that stands still until it is moved. */
export function startTestWorld(options: TestWorldOptions = {}): TestWorld {
  const clock = createManualClock(options.startAt ?? Date.UTC(2026, 2, 4, 15, 0, 30));
  const sent: { name: string; data: unknown }[] = [];
  const logs: EngineLogLine[] = [];
  const world = createWorld({
    clock,
    accountFolder: options.folder ?? null,
    seed: options.seed,
    pastDays: options.pastDays,
    config: { ...defaultConfig, ...options.config },
    isRhythmOn: () => options.rhythm ?? true,
    send: (record) => (record.type === "event" ? sent.push(record) : logs.push(record)),
  });
  startEngines(world);
  return {
    world,
    advance: clock.advance,
    async advanceUntil(holds, stepMs = 1000) {
      for (let step = 0; !(await holds()); step += 1) {
        if (step === MAX_STEPS) throw new Error(`Nothing came of ${MAX_STEPS} steps of ${stepMs} ms`);
        clock.advance(stepMs);
      }
    },
    events: <Name extends keyof EngineEvents>(name: Name) =>
      sent.filter((event) => event.name === name).map((event) => event.data as EngineEvents[Name]),
    forgetEvents() {
      sent.length = 0;
    },
    logs,
    call: ((method, params) => callMethod(world, method, params)) as TestWorld["call"],
  };
}
