import type { AppConfig, ConfigPatch } from "../config/appConfig";
import { filterKeys } from "../values/filterKeys";
import type { BuiltinStrategy } from "./strategyProfile";

const keptKeyPattern = /^(crypto15m|copy|script|ai|remote|terminal|mcp|perps|account|autopilot)/;
const keptKeys = new Set([
  "statsChartWindowHours",
  "lifetimeLossLimitPct",
  "lifetimeLossLimitUsd",
  "network",
  "enableTrading",
]);

/** The strategy in place of all that the main engine had; the rest of the settings stays. */
export function applyBuiltinStrategy(current: AppConfig, strategy: BuiltinStrategy): ConfigPatch {
  const kept = filterKeys(current, (key) => keptKeyPattern.test(key) || keptKeys.has(key));
  return { ...strategy.config, ...kept };
}
