import { appendFileSync, readFileSync } from "node:fs";
import type { EngineEvents } from "#model/engine/events";
import type { EngineMethod, EngineRequest } from "#model/engine/protocol";
import { errorText } from "#model/values/errorText";
import type { Trigger } from "../triggers";

/** What a test wants of the practice engine; engine/README.md explains each key. */
export interface Scenario {
  seed?: number;
  /** ISO time. */
  startTime?: string;
  pastDays?: number;
  rhythm?: boolean;
  methods?: Partial<Record<EngineMethod, MethodOverride>>;
  /** For every method that pages ask and `methods` doesn't name. */
  otherMethods?: MethodOverride;
  events?: { afterMs?: number; name: keyof EngineEvents; data: unknown }[];
  /** Writes the lines "{text} #1" to "{text} #{count}". */
  logLines?: { text: string; count: number; perSec: number };
  triggers?: Trigger[];
  /** Gets every request received, one JSON line each. */
  requestLog?: string;
}

export interface MethodOverride {
  delayMs?: number;
  /** Never answer. */
  silent?: boolean;
  error?: string;
  reply?: unknown;
  /** Every figure of the reply, and every field that is null, is sent as null or left out. */
  figures?: "null" | "absent";
}

export interface ScenarioReader {
  /** Reads the file again, so a test may change it at any moment. */
  current(): Scenario;
  logRequest(request: EngineRequest): void;
}

/** Without a path the scenario is empty. */
export function createScenarioReader(
  path: string | undefined,
  report: (problem: string) => void,
): ScenarioReader {
  let text = "";
  let scenario: Scenario = {};

  return {
    current() {
      if (!path) return scenario;
      try {
        const next = readFileSync(path, "utf8");
        if (next === text) return scenario;
        text = next;
        scenario = JSON.parse(next);
      } catch (error) {
        report(`The scenario ${path} can't be read: ${errorText(error)}`);
      }
      return scenario;
    },
    logRequest(request) {
      const file = scenario.requestLog;
      if (file) appendFileSync(file, `${JSON.stringify(request)}\n`);
    },
  };
}
