import type { AppConfig } from "#model/config/appConfig";
import type { Shape } from "../world/shape";
import type { World } from "../world/world";

/** The settings that end an engine's day, and the switch that also sells out then. */
type DayLimit =
  | "stopLossOnDay"
  | "flattenOnDailyStop"
  | "crypto15mDailyLossLimit"
  | "copyDailyLossLimit"
  | "perpsDailyLossLimit"
  | "perpsMarkoutKillBps"
  | "scriptDailyLossUsd";

interface TrippedStop {
  limit: DayLimit;
  /** The limit as it was set. */
  value: AppConfig[DayLimit];
  /** Which market it stopped; empty for a whole engine. */
  part: string;
  /** Of midnight UTC, such as 2026-03-04. */
  day: string;
}

const stopShape: Shape = { limit: "string", value: "any", part: "string", day: "string" };

/**
 * Remembers which stops have tripped today. They hold until midnight UTC, whatever is won back by then, unless the user
 * raises the limit, switches it off or deletes the records.
 */
export function createDailyStops(world: World) {
  const section = world.saved.section(
    "daily-stops",
    { tripped: [] as readonly TrippedStop[] },
    { tripped: [stopShape] },
  );

  world.onConfig((config) => {
    const { tripped } = section.value;
    if (tripped.every(({ limit, value }) => config[limit] === value)) return;
    const held = tripped.filter(({ limit, value }) => !allowsMore(config[limit], value));
    section.save({ tripped: held.map((stop) => ({ ...stop, value: config[stop.limit] })) });
  });
  world.onDelete(() => {
    section.save({ tripped: [] });
    return {};
  });

  return {
    /** Whether the stop holds; it trips with the first call that finds its limit reached. */
    holds(limit: DayLimit, isReached: boolean, part = ""): boolean {
      const day = world.nowIso().slice(0, 10);
      const value = world.config[limit];
      const ofToday = section.value.tripped.filter((stop) => stop.day === day);
      if (ofToday.some((stop) => stop.limit === limit && stop.value === value && stop.part === part))
        return true;
      if (isReached) section.save({ tripped: [...ofToday, { limit, value, part, day }] });
      return isReached;
    },
  };
}

/** Losses are stored with either sign, and 0 is no limit. */
function allowsMore(now: AppConfig[DayLimit], before: AppConfig[DayLimit]): boolean {
  if (typeof now !== "number" || typeof before !== "number") return now !== before;
  return now === 0 || Math.abs(now) > Math.abs(before);
}
