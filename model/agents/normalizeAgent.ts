/*
 * Builds a complete agent from an unknown value, such as stored settings. Only the id can reject
 * it; each other field is cleaned or replaced on its own, so one bad field doesn't cost the user
 * the agent.
 */
import { asText } from "../values/asText";
import { isRecord } from "../values/isRecord";
import { normalizeAgentId } from "./agentId";
import { type AgentRecord, DEFAULT_AGENT_ID, defaultAgentColor, defaultAgentEmoji } from "./agentRecord";
import { cleanAgentEmoji, cleanAgentGuide, cleanAgentName, cleanAgentTimestamp } from "./agentText";
import { normalizeAgentRules } from "./normalizeAgentRules";

/**
 * Six digits are required, so the short form "#FFF" falls back to the default color.
 */
const agentColorPattern = /^#[0-9A-Fa-f]{6}$/;

/** A valid agent from any value; null when it has no valid id. */
export function normalizeAgent(value: unknown): AgentRecord | null {
  if (!isRecord(value)) return null;
  const id = normalizeAgentId(asText(value.id));
  if (id === null) return null;
  const color = asText(value.color);
  // Mode and enabled lean to the cautious side: only the exact text "live" trades live, and only
  // true or a missing value switches the agent on.
  return {
    id,
    name: cleanAgentName(value.name, id === DEFAULT_AGENT_ID ? "Default" : "Agent"),
    emoji: cleanAgentEmoji(value.emoji, defaultAgentEmoji),
    color: agentColorPattern.test(color) ? color : defaultAgentColor,
    createdAt: cleanAgentTimestamp(value.createdAt),
    updatedAt: cleanAgentTimestamp(value.updatedAt),
    guide: cleanAgentGuide(value.guide),
    rules: normalizeAgentRules(value.rules),
    mode: value.mode === "live" ? "live" : "paper",
    enabled: value.enabled === undefined || value.enabled === true,
  };
}
