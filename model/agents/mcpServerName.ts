import { type AgentRecord, DEFAULT_AGENT_ID } from "./agentRecord";

const PRODUCT_NAME = "tavrek-wendrel";
const SLUG_MAX = 20;

/** The key under which AI clients list an agent's server; a renamed agent gets another one. */
export function mcpServerName({ id, name }: Pick<AgentRecord, "id" | "name">): string {
  if (id === DEFAULT_AGENT_ID) return PRODUCT_NAME;
  const slug = serverNameSlug(name);
  return slug ? `${PRODUCT_NAME}-${slug}-${id.slice(0, 6)}` : `${PRODUCT_NAME}-${id}`;
}

/** What of a name every AI client takes in the name of a server; empty when nothing is left. */
export function serverNameSlug(name: string): string {
  const words = name.toLowerCase().match(/[a-z0-9]+/g) ?? [];
  return words.join("-").slice(0, SLUG_MAX).replace(/-$/, "");
}
