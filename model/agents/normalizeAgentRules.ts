import { asText } from "../values/asText";
import { isRecord } from "../values/isRecord";
import { type AgentCategory, type AgentRules, agentCategories } from "./agentRecord";

interface LimitRange {
  min: number;
  max: number;
  /** Only whole numbers are kept. */
  whole?: boolean;
}

/** The range of every limit that an agent can have. */
export const agentLimitRanges = {
  minPriceCents: { min: 1, max: 99, whole: true },
  maxPriceCents: { min: 1, max: 99, whole: true },
  minHoursToClose: { min: 0, max: 24 * 365 },
  maxHoursToClose: { min: 0, max: 24 * 365 },
  maxSharesPerMarket: { min: 0, max: 1_000_000, whole: true },
  maxOpenPositions: { min: 0, max: 200, whole: true },
  minEdgeCents: { min: 0, max: 50 },
  dailySpendUsd: { min: 0, max: 10_000_000 },
  maxOrderUsd: { min: 0, max: 1_000_000 },
} satisfies Partial<Record<keyof AgentRules, LimitRange>>;

export type AgentLimit = keyof typeof agentLimitRanges;

/** Valid guardrails from any value; what can't be read becomes "no limit". */
export function normalizeAgentRules(value: unknown): AgentRules {
  const given = isRecord(value) ? value : {};
  const limit = (field: AgentLimit) => clampLimit(given[field], agentLimitRanges[field]);
  return {
    categoriesAllow: normalizeCategoryList(given.categoriesAllow),
    categoriesDeny: normalizeCategoryList(given.categoriesDeny),
    minPriceCents: limit("minPriceCents"),
    maxPriceCents: limit("maxPriceCents"),
    minHoursToClose: limit("minHoursToClose"),
    maxHoursToClose: limit("maxHoursToClose"),
    sides: given.sides === "yes" || given.sides === "no" ? given.sides : "both",
    maxSharesPerMarket: limit("maxSharesPerMarket"),
    maxOpenPositions: limit("maxOpenPositions"),
    minEdgeCents: limit("minEdgeCents"),
    dailySpendUsd: limit("dailySpendUsd"),
    maxOrderUsd: limit("maxOrderUsd"),
  };
}

function clampLimit(value: unknown, { min, max, whole }: LimitRange): number | null {
  const number = readLimitNumber(value);
  if (number === null) return null;
  const clamped = Math.min(Math.max(number, min), max);
  return whole ? Math.round(clamped) : clamped;
}

function readLimitNumber(value: unknown): number | null {
  const isNumeric = typeof value === "number" || (typeof value === "string" && value !== "");
  const number = isNumeric ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : null;
}

function normalizeCategoryList(value: unknown): AgentCategory[] | null {
  if (!Array.isArray(value)) return null;
  const named = value.map((entry) => asText(entry).trim().toLowerCase());
  const known = named.filter((id): id is AgentCategory => agentCategories.some((row) => row.id === id));
  return known.length > 0 ? [...new Set(known)] : null;
}
