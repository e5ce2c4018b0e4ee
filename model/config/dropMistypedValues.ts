import { filterKeys } from "../values/filterKeys";
import { isRecord } from "../values/isRecord";
import type { ConfigKey, ConfigPatch } from "./appConfig";
import { expectedType, isKnownConfigKey } from "./expectedType";

type Test = (value: unknown) => boolean;

const listOf = (isItem: Test) => (value: unknown) => Array.isArray(value) && value.every(isItem);

const isTextList = listOf((item) => typeof item === "string");
const isFilter: Test = (value) => value === null || isTextList(value);
const isRuleList = listOf((rule) => isRecord(rule) && typeof rule.field === "string");

/** A default doesn't tell what its list holds. */
const ownTests: Partial<Record<ConfigKey, Test>> = {
  allowedCategories: isFilter,
  allowedWhaleCategories: isFilter,
  allowedMomentumCategories: isFilter,
  allowedMomentumSignalTypes: isTextList,
  tradingDays: isTextList,
  rules: isRuleList,
  crypto15mAssets: isFilter,
  crypto15mRules: isRuleList,
  crypto15mRulesNo: isRuleList,
  perpsMarkets: isTextList,
  perpsCategories: isTextList,
  copyWallets: isTextList,
};

/** No setting comes near it. Lists in lists by the thousand could be saved, but never be read by a page again. */
const LEVELS_MAX = 20;

function nestsDeeperThan(levels: number, value: unknown): boolean {
  if (typeof value !== "object" || value === null) return false;
  return levels === 0 || Object.values(value).some((part) => nestsDeeperThan(levels - 1, part));
}

/**
 * Settings come from files that people edit, from profiles and from agents. A value of another type than the
 * default's, or a word that the setting doesn't know, could crash a page, switch an engine on ("false" is true) or switch
 * its loss stop off (null).
 */
export function dropMistypedValues(config: ConfigPatch): ConfigPatch {
  return filterKeys(
    config,
    (key, value) =>
      !nestsDeeperThan(LEVELS_MAX, value) &&
      (!isKnownConfigKey(key) || (ownTests[key]?.(value) ?? expectedType(key, value) === null)),
  );
}
