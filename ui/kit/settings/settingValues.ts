import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { clamp } from "#model/values/clamp";
import { dropFloatError } from "#model/values/dropFloatError";
import { toggleItem } from "#model/values/toggleItem";
import type { ChipsSetting, NumberSetting } from "./setting";

interface Conversion {
  show: (stored: number) => number;
  store: (shown: number) => number | null;
}

const conversions: Record<NonNullable<NumberSetting["storedAs"]> | "plain", Conversion> = {
  plain: { show: (stored) => stored, store: (shown) => shown },
  fraction: {
    show: (stored) => dropFloatError(stored * 100),
    store: (shown) => dropFloatError(shown / 100),
  },
  // Subtracting keeps 0 from becoming -0.
  negative: { show: Math.abs, store: (shown) => 0 - shown },
  nullForNone: { show: (stored) => stored, store: (shown) => (shown > 0 ? shown : null) },
};

/** In full: a rounded figure would pass 0.4% off as 0, which means "off" in many a field. */
export function shownNumber({ key, storedAs }: NumberSetting, config: AppConfig): number {
  return conversions[storedAs ?? "plain"].show(config[key] ?? 0);
}

export function maxOf({ max }: NumberSetting, config: AppConfig): number | undefined {
  return typeof max === "function" ? max(config) : max;
}

export function ignoresSign({ storedAs, isGuard }: NumberSetting): boolean {
  return storedAs === "negative" || isGuard === true;
}

export function numberPatch(setting: NumberSetting, typed: number, config: AppConfig): ConfigPatch {
  const { key, storedAs, isWhole, min, isGuard, alsoWrite } = setting;
  // A guard that is wanted must not be rounded to 0, which is off.
  const whole = isGuard && typed > 0 ? Math.max(1, Math.round(typed)) : Math.round(typed);
  const shown = clamp(isWhole ? whole : typed, min, maxOf(setting, config));
  const stored = conversions[storedAs ?? "plain"].store(shown);
  return { ...alsoWrite?.(stored), [key]: stored };
}

/** After a click on a chip; `clicked` is null for the one that stands for all. */
export function chipsPatch(setting: ChipsSetting, clicked: string | null, config: AppConfig): ConfigPatch {
  const { key, options, anyLabel, isSorted } = setting;
  if (clicked === null) return { [key]: null };
  const all = options.map(({ id }) => id);
  const chosen = toggleItem(config[key] ?? (anyLabel ? all : []), clicked);
  const sorted = all.filter((id) => chosen.includes(id));
  if (anyLabel && sorted.length === all.length) return { [key]: null };
  return { [key]: isSorted ? sorted : chosen };
}
