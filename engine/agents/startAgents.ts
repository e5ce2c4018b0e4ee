import type { World } from "../world/world";
import { listAgentClients } from "./agentClients";
import { createAgentOrderDesk } from "./agentOrderDesk";
import { createAgentServer } from "./agentServer";
import { startToolCall } from "./startToolCall";
import { continueStudy, type Study, startStudy } from "./studies";
import { rememberAgents } from "./writeAgentPast";

const PAUSE_MS = [5000, 10_000] as const;

/** Lets AI clients work as the user's agents, a tool call at a time, while the agent server is on. */
export function startAgents(world: World): void {
  rememberAgents(world);
  world.onConfig(() => rememberAgents(world));
  // Approvals expire whether or not anybody works.
  world.part(createAgentOrderDesk);
  const server = world.part(createAgentServer);
  const random = world.random.fork("agents");
  const studies = new Map<string, Study>();

  function work(): void {
    const clients = world.config.mcpEnabled ? listAgentClients(world.config) : [];
    if (clients.length === 0) return;
    const newcomer = clients.find((who) => !server.isConnected(who));
    if (newcomer) {
      server.connect(newcomer);
      const summary = `Connected as ${newcomer.agent.name}`;
      world.emit("mcp:toolCall", { ...startToolCall(newcomer), kind: "connect", summary });
      return;
    }
    const who = random.pick(clients);
    const key = `${who.agent.id}|${who.client}`;
    const known = studies.get(key);
    const isUnfinished = known && known.steps.length > 0 && world.markets.isOpen(known.market);
    const current = isUnfinished ? known : startStudy(world, random, who);
    if (!current) return;
    const { call, study } = continueStudy(world, random, who, current);
    studies.set(key, study);
    server.note(who, call);
    world.emit("mcp:toolCall", call);
  }

  world.every(() => random.between(...PAUSE_MS), work);
}
