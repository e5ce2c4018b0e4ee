import { normalizeConfig } from "../config/normalizeConfig";
import { asText } from "../values/asText";
import { isRecord } from "../values/isRecord";
import { normalizeScope } from "./profileScopes";
import type { StrategyProfile } from "./strategyProfile";

/** A whole profile from any value; null when it lacks an id, a name or settings. */
export function normalizeProfile(value: unknown): StrategyProfile | null {
  if (!isRecord(value) || !value.id || !value.name || !value.config) return null;
  const now = new Date().toISOString();
  return {
    id: asText(value.id),
    name: asText(value.name),
    description: asText(value.description) || undefined,
    scope: normalizeScope(value.scope),
    createdAt: asText(value.createdAt) || now,
    updatedAt: asText(value.updatedAt) || now,
    builtin: Boolean(value.builtin),
    config: normalizeConfig(value.config),
  };
}

/** The time keeps ids in order, the random part keeps two of one millisecond apart. */
export function newProfileId(): string {
  const random = Math.floor(Math.random() * 1_000_000);
  return `p_${Date.now().toString(36)}_${random.toString(36)}`;
}
