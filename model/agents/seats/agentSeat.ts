import { agentColors } from "../agentColors";
import type { AgentRecord } from "../agentRecord";
import { cleanAgentEmoji, cleanAgentName } from "../agentText";
import { agentMotto } from "./agentMotto";
import { hashIndex } from "./hashIndex";
import { modelShortName } from "./modelNames";
import { type SeatRecord, seatOf } from "./seatRecord";

/** An agent as far as it is known: the events of a deleted one still name it. */
export type SeatedAgent = Pick<AgentRecord, "id" | "name"> &
  Partial<Pick<AgentRecord, "color" | "emoji" | "guide">>;

const NAME_MAX = 20;

export function agentSeat(agent: SeatedAgent, model?: string | null): SeatRecord {
  return seatOf({
    id: `agent|${agent.id}`,
    kind: "other",
    name: shortenName(cleanAgentName(agent.name)),
    model: modelShortName(model),
    color: colorOf(agent),
    emoji: cleanAgentEmoji(agent.emoji, "") || undefined,
    motto: agentMotto(agent.guide),
  });
}

function shortenName(name: string): string {
  const letters = [...name];
  return letters.length > NAME_MAX
    ? `${letters
        .slice(0, NAME_MAX - 1)
        .join("")
        .trimEnd()}…`
    : name;
}

function colorOf({ id, color }: SeatedAgent): string {
  if (color && /^#[0-9a-f]{6}$/i.test(color)) return color;
  return agentColors[hashIndex(id, agentColors.length)] ?? agentColors[0];
}
