import type { CSSProperties } from "react";
import { type AgentRecord, defaultAgentEmoji } from "#model/agents/agentRecord";
import "./agentAvatar.css";

/** The agent's emoji on a tile tinted with its color. */
export function AgentAvatar({ emoji, color }: Pick<AgentRecord, "emoji" | "color">) {
  return (
    <span className="tavrek-agent-avatar" style={{ "--agent": color } as CSSProperties} aria-hidden>
      {emoji || defaultAgentEmoji}
    </span>
  );
}
