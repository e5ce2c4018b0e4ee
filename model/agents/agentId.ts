const agentIdPattern = /^[a-z0-9]{1,24}$/;

/** The ledger uses these as names of its own. */
export const reservedAgentIds: readonly string[] = ["account", "manual", "ai"];

/** True only for an id as it is stored, so without blanks or capitals. */
export function isValidAgentId(value: unknown): value is string {
  return typeof value === "string" && agentIdPattern.test(value) && !reservedAgentIds.includes(value);
}

/** The id that a text names, whatever its letter case and the blanks around it. */
export function normalizeAgentId(value: unknown): string | null {
  if (typeof value !== "string") return null;
  const id = value.trim().toLowerCase();
  return isValidAgentId(id) ? id : null;
}
