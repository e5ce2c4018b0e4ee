import { isRecord } from "../values/isRecord";
import type { AgentRecord } from "./agentRecord";
import { newAgentId } from "./newAgentId";
import { normalizeAgent } from "./normalizeAgent";
import { normalizeAgentRules } from "./normalizeAgentRules";

/** What a shared agent consists of: nothing that names it, arms it or lets someone act as it. */
type SharedAgent = Pick<AgentRecord, "name" | "emoji" | "color" | "guide" | "rules">;

interface AgentShareFile {
  tavrekWendrelAgent: typeof SHARE_VERSION;
  agent: SharedAgent;
}

export type AgentImport = { ok: true; agent: AgentRecord } | { ok: false; error: string };

export const agentShareKey = "tavrekWendrelAgent";

const SHARE_VERSION = 1;
const MAX_FILE_LENGTH = 64 * 1024;

/** The text that brings an agent to another installation. */
export function agentShareText({ name, emoji, color, guide, rules }: AgentRecord): string {
  const file: AgentShareFile = {
    [agentShareKey]: SHARE_VERSION,
    agent: { name, emoji, color, guide, rules: normalizeAgentRules(rules) },
  };
  return JSON.stringify(file, null, 2);
}

/** Reads a shared agent. Whatever the file says, it starts as a new one on paper. */
export function parseAgentFile(
  text: string,
  takenIds: readonly string[] = [],
  now: Date = new Date(),
): AgentImport {
  if (text.length > MAX_FILE_LENGTH) return refuse("That file is too big to be an agent.");
  let file: unknown;
  try {
    file = JSON.parse(text);
  } catch {
    return refuse("Not valid JSON.");
  }
  if (!isRecord(file) || file[agentShareKey] !== SHARE_VERSION || !isRecord(file.agent)) {
    return refuse("Not a Tavrek Wendrel agent file.");
  }
  const { name, emoji, color, guide, rules } = file.agent;
  const time = now.toISOString();
  const agent = normalizeAgent({
    id: newAgentId(takenIds),
    name,
    emoji,
    color,
    guide,
    rules,
    mode: "paper",
    enabled: true,
    createdAt: time,
    updatedAt: time,
  });
  return agent ? { ok: true, agent } : refuse("The agent in that file could not be read.");
}

function refuse(error: string): AgentImport {
  return { ok: false, error };
}
