import type { AppConfig } from "../config/appConfig";
import type { AgentRecord } from "./agentRecord";
import { agentsOfConfig } from "./normalizeAgentList";

/** Null tells a list that isn't loaded yet from one that lacks an agent. */
export function agentsOfConfigOrNull(config: AppConfig | null): AgentRecord[] | null {
  return config && agentsOfConfig(config);
}
