import { type AgentRules, agentCategories } from "./agentRecord";

const HOURS_PER_DAY = 24;
/** Up to here a window is given in hours. */
const MIN_DAYS_IN_HOURS = 72;

/** An agent's rules, a line each; those about money are covered by its rails. */
export function summarizeAgentRules(rules: AgentRules): string[] {
  const { minHoursToClose, maxHoursToClose, minEdgeCents } = rules;
  const lines = [
    rules.categoriesAllow?.length && `Only ${joinCategoryLabels(rules.categoriesAllow)}`,
    rules.categoriesDeny?.length && `Never ${joinCategoryLabels(rules.categoriesDeny)}`,
    describeEntryPrice(rules),
    maxHoursToClose !== null && `Closes within ${formatHoursWindow(maxHoursToClose)}`,
    minHoursToClose !== null && `≥ ${formatHoursWindow(minHoursToClose)} to close`,
    rules.sides !== "both" && `${rules.sides.toUpperCase()} only`,
    ...describeSize(rules),
    minEdgeCents !== null && `Edge ≥ ${minEdgeCents}¢`,
  ];
  return lines.filter((line) => typeof line === "string");
}

/** Sports, Politics or Crypto */
export function joinCategoryLabels(ids: readonly string[]): string {
  const labels = ids.map((id) => agentCategories.find((category) => category.id === id)?.label ?? id);
  const last = labels.pop() ?? "";
  return labels.length > 0 ? `${labels.join(", ")} or ${last}` : last;
}

/** 48h, 3 days */
export function formatHoursWindow(hours: number): string {
  const days = Math.round(hours / HOURS_PER_DAY);
  const isInDays = hours >= MIN_DAYS_IN_HOURS && Math.abs(hours / HOURS_PER_DAY - days) < 1e-9;
  return isInDays ? `${days} days` : `${hours}h`;
}

function describeEntryPrice({ minPriceCents: min, maxPriceCents: max }: AgentRules): string | null {
  if (min !== null && max !== null) return `${min}–${max}¢ entries`;
  if (min !== null) return `Entries ≥ ${min}¢`;
  return max === null ? null : `Entries ≤ ${max}¢`;
}

function describeSize({ maxOpenPositions: positions, maxSharesPerMarket: shares }: AgentRules) {
  if (positions === 0 || shares === 0) return ["Forecasts only — no orders"];
  return [shares !== null && `≤ ${shares} shares/market`, positions !== null && `≤ ${positions} positions`];
}
