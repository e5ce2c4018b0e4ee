import { enabledAgents } from "#model/agents/goLive/agentSelections";
import type { World } from "../world/world";
import { modeOf } from "./agentBooks";
import { type AgentClient, clientForAgent, listAgentClients } from "./agentClients";
import { createAgentOrderRouter } from "./agentOrderRouter";
import { createAgentServer } from "./agentServer";
import { startToolCall } from "./startToolCall";
import { continueStudy, type Study, startStudy, startTradeStudy, studyPlans } from "./studies";
import { writeMissingAgentPasts } from "./writeAgentPast";

const PAUSE_MS = [5000, 10_000] as const;
/** Several agents work side by side. */
const MAX_AT_ONCE = 2;
/** About as long as their table takes to play a hand on one. */
const FORECAST_EVERY_MS = 12_000;
const FIRST_STUDY_STEP_MS = 1000;

/** Lets simulated clients work as the user's agents, one tool call at a time. */
export function startAgents(world: World): void {
  writeMissingAgentPasts(world);
  world.onConfig(() => writeMissingAgentPasts(world));
  // Approvals expire whether or not anybody works.
  world.part(createAgentOrderRouter);
  const server = world.part(createAgentServer);
  const random = world.random.fork("agents");
  /** By agent and client. */
  const studies = new Map<string, Study>();
  let lastForecastAt = world.now();
  /** By agent and mode. */
  const firstStudies = new Map<string, Study | null>();

  const countAtOnce = () => Math.min(MAX_AT_ONCE, Math.max(1, enabledAgents(world.config).length));

  function connect(who: AgentClient): void {
    server.connect(who);
    const summary = `Connected as ${who.agent.name}`;
    world.emit("mcp:toolCall", { ...startToolCall(who), kind: "connect", summary });
  }

  function takeStep(who: AgentClient, current: Study): Study {
    const { call, study } = continueStudy(world, random, who, current);
    server.note(who, call);
    if (call.fairCents !== null) lastForecastAt = world.now();
    world.emit("mcp:toolCall", call);
    return study;
  }

  /** The steady work of all clients while agents are allowed. */
  function work(): void {
    const clients = world.config.mcpEnabled ? listAgentClients(world.config) : [];
    if (clients.length === 0) return;
    const newcomer = clients.find((who) => !server.isConnected(who));
    if (newcomer) {
      connect(newcomer);
      return;
    }
    const who = random.pick(clients);
    const isQuiet = countAtOnce() > 1 && world.now() - lastForecastAt > FORECAST_EVERY_MS;
    const quickCall = isQuiet && startStudy(world, random, who, studyPlans.call);
    if (quickCall) {
      takeStep(who, quickCall);
      return;
    }
    const key = `${who.agent.id}|${who.client}`;
    const known = studies.get(key);
    const isUnfinished = known && known.steps.length > 0 && world.markets.isOpen(known.market);
    const current = isUnfinished ? known : startStudy(world, random, who);
    if (current) studies.set(key, takeStep(who, current));
  }

  /** Takes each agent to its first order within seconds, and again when its mode changes. */
  function advanceFirstStudies(): void {
    if (!world.config.mcpEnabled) return;
    for (const [index, agent] of enabledAgents(world.config).entries()) {
      const who = clientForAgent(agent, index);
      const key = `${agent.id}|${modeOf(world, agent)}`;
      if (!firstStudies.has(key)) {
        const study =
          startTradeStudy(world, random, who) ?? startStudy(world, random, who, studyPlans.research);
        firstStudies.set(key, study);
      }
      const study = firstStudies.get(key);
      if (!study?.steps.length) continue;
      if (!server.isConnected(who)) connect(who);
      firstStudies.set(key, takeStep(who, study));
    }
  }

  world.every(() => random.between(...PAUSE_MS) / countAtOnce(), work);
  world.every(FIRST_STUDY_STEP_MS, advanceFirstStudies);
}
