import type { AgentMethods } from "../../model/engine/agents";
import type { MethodTable } from "./methodTable";

export const agentMethods: Partial<MethodTable<keyof AgentMethods>> = {};
