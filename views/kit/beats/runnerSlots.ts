import type { AppConfig } from "#model/config/appConfig";
import { isRecord } from "#model/values/isRecord";
import { shortStrategyName } from "./activityTexts";

/** Trades some coins by a timetable of strategies. No page writes runners; a configuration may still hold them. */
export interface CryptoRunner {
  id?: string;
  name?: string;
  enabled?: boolean;
  coins?: string[];
  /** Hours are UTC; the end is not included. */
  schedule?: { startHour: number; endHour: number; name?: string }[];
}

export interface RunnerSlot {
  runner: string;
  /** Null while the timetable has a gap. */
  name: string | null;
}

export function configRunners(config: (AppConfig & { crypto15mRunners?: unknown }) | null): CryptoRunner[] {
  return Array.isArray(config?.crypto15mRunners) ? config.crypto15mRunners.filter(isRecord) : [];
}

export function activeRunnerSlots(runners: readonly CryptoRunner[], hour: number): Map<string, RunnerSlot> {
  const slots = new Map<string, RunnerSlot>();
  for (const { id, name, enabled, coins, schedule } of runners) {
    if (!enabled || !schedule?.length) continue;
    const slot = schedule.find(({ startHour, endHour }) => startHour <= hour && hour < endHour);
    slots.set(id || name || "runner", {
      runner: coins?.join("/") || name || "runner",
      name: slot ? shortStrategyName(slot.name || "unnamed slot") : null,
    });
  }
  return slots;
}

/** A runner that is new has not changed. */
export function changedRunnerSlots(
  before: Map<string, RunnerSlot>,
  now: Map<string, RunnerSlot>,
): RunnerSlot[] {
  return [...now]
    .filter(([key, { name }]) => before.has(key) && before.get(key)?.name !== name)
    .map(([, slot]) => slot);
}

export function runnerSlotText({ runner, name }: RunnerSlot, hour: number): string {
  return `⏰ ${String(hour).padStart(2, "0")}:00 UTC ${runner} → ${name ?? "idle (no slot)"}`;
}
