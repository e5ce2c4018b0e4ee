/*
 * Keeps track of the simulated clients: their sessions, the calls they made and the token of each
 * agent. Sessions, audit entries and seen clients live in memory, while the token counts go to a
 * saved section. A client has to connect before its calls are noted, since a call without a
 * session is dropped. Each change of the settings ends the sessions of clients that are no longer
 * listed and brings the tokens in line with the agents.
 */
import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import type { ToolCallEvent } from "#model/engine/events";
import type { Complete } from "#model/engine/maybe";
import type {
  AgentAuditEntry,
  AgentServerSession,
  McpAgentState,
  McpStatus,
  SeenMcpClient,
} from "#model/engine/mcp";
import { hashText } from "../world/randomSource";
import type { World } from "../world/world";
import { modeOf, readLiveBook } from "./agentBooks";
import { type AgentClient, listAgentClients } from "./agentClients";
import { createAgentOrderLog } from "./agentOrderLog";
import { type AgentTool, countTools, traitsOf } from "./agentTools";
import { maskSecret } from "./maskSecret";

/** The server that AI clients connect to. In practice nothing listens: its clients are simulated as well. */
interface AgentServer {
  status(): McpStatus;
  isConnected(who: AgentClient): boolean;
  connect(who: AgentClient): void;
  /** Keeps a tool call in the client's record. */
  note(who: AgentClient, call: Complete<ToolCallEvent>): void;
  /** Clients since the engine started. */
  listSeen(): SeenMcpClient[];
  /** Made up: it opens nothing. Null for an agent that never had one. */
  tokenOf(agentId: string): string | null;
  /** Ends the sessions of clients that hold the old token. */
  rotateToken(agentId: string): void;
}

/**
 * The agentId ties a session to its agent inside this server; status strips it before handing
 * sessions out.
 */
interface Session extends Complete<AgentServerSession> {
  agentId: string;
}

export const NOT_LISTENING =
  "The practice engine opens no port, so no real client can connect. The clients that you see are simulated.";

const KEPT_ENTRIES = 60;

export function createAgentServer(world: World): AgentServer {
  /** How often each agent's token was changed. */
  const tokens = world.saved.section(
    "agentTokens",
    { changes: {} as Record<string, number> },
    { changes: { "*": "number" } },
  );
  let sessions: Session[] = [];
  let audit: AgentAuditEntry[] = [];
  const seen = new Map<string, SeenMcpClient>();
  // An agent and a client name together identify a connection, so two agents may use the same
  // client, as in "scout|x" and "third|x".
  const keyOf = ({ agent, client }: AgentClient) => `${agent.id}|${client}`;
  const findSession = ({ agent, client }: AgentClient) =>
    sessions.find((session) => session.agentId === agent.id && session.client === client);

  /** Agents get their token when the server first runs, and lose it when they are deleted. */
  function applySettings(): void {
    const { config } = world;
    // With the server switched off the list is empty, which ends all sessions below.
    const clients = config.mcpEnabled ? listAgentClients(config) : [];
    const isAllowed = ({ agentId, client }: Session) =>
      clients.some((who) => who.agent.id === agentId && who.client === client);
    sessions = sessions.filter(isAllowed);
    const { changes } = tokens.value;
    const ids = agentsOfConfig(config).map(({ id }) => id);
    // Switched on, each agent in the settings holds a token. Switched off, agents keep the one
    // they have but new ones get none. A deleted agent is missing from ids and so loses its token
    // either way.
    const held = ids.filter((id) => config.mcpEnabled || id in changes);
    // Saves only when the list of holders differs, not at each change of an unrelated setting.
    if (held.join() !== Object.keys(changes).join()) {
      tokens.save({ changes: Object.fromEntries(held.map((id) => [id, changes[id] ?? 0])) });
    }
  }

  // Uses the server constant declared further down, so it must not run before that is assigned;
  // status is its only caller.
  function describeAgents(): McpAgentState[] {
    return agentsOfConfig(world.config).map((agent) => ({
      id: agent.id,
      mode: modeOf(world, agent),
      hasToken: server.tokenOf(agent.id) !== null,
      sessions: sessions.filter(({ agentId }) => agentId === agent.id).length,
      spentTodayUsd: world.part(createAgentOrderLog).spentTodayUsd(agent.id),
    }));
  }

  // Until the host has sent the user's settings, their agents would count as deleted.
  if (world.config.mcpEnabled) applySettings();
  world.onConfig(applySettings);

  const server: AgentServer = {
    status() {
      const { mcpEnabled: enabled, mcpPort: port, accountMode } = world.config;
      const log = world.part(createAgentOrderLog);
      const token = server.tokenOf(DEFAULT_AGENT_ID);
      // In live mode without a connected wallet the loss is reported as null, not as 0, which
      // would read as a day without losses.
      const isReadable = accountMode === "paper" || world.wallet.isConnected();
      return {
        enabled,
        running: false,
        port,
        url: "",
        lastError: enabled ? NOT_LISTENING : null,
        hasToken: token !== null,
        tokenMasked: token && maskSecret(token),
        sessions: sessions.map(({ agentId: _, ...session }) => session),
        toolCount: countTools(world.config),
        spentTodayUsd: log.spentTodayUsd(),
        lossToday: {
          lossUsd: isReadable ? readLiveBook(world).lossTodayUsd : null,
          positionsUnreadable: !isReadable,
        },
        audit,
        agents: describeAgents(),
        pendingApprovals: log.describePending(),
        fetchedAt: world.nowIso(),
      };
    },

    isConnected: (who) => findSession(who) !== undefined,

    // Meant for a client without a session: it always adds one, and findSession returns the first
    // match, so calls would go on counting on the older session.
    connect(who) {
      const { agent, client, version } = who;
      const now = world.nowIso();
      const counts = { reads: 0, writes: 0, refused: 0 };
      const id = `${keyOf(who)}|${now}`;
      sessions = [
        ...sessions,
        { id, agentId: agent.id, connectedAt: now, client, version, ...counts, lastSeen: now },
      ];
      // A client that comes back keeps its entry, and with it the fact that it has called before.
      if (!seen.has(keyOf(who))) seen.set(keyOf(who), { client, agentId: agent.id, called: false });
    },

    // Each call raises exactly one counter. A refusal counts as refused whatever the tool; an
    // error counts as a read or a write.
    note(who, { tool, outcome, summary, reason }) {
      const session = findSession(who);
      if (!session || !tool) return;
      const { kind } = traitsOf(tool as AgentTool);
      session.lastSeen = world.nowIso();
      if (outcome === "refused") session.refused += 1;
      else if (kind === "read") session.reads += 1;
      else session.writes += 1;
      seen.set(keyOf(who), { client: who.client, agentId: who.agent.id, called: true });
      // Orders have a log of their own.
      if (kind === "order" || (kind === "read" && outcome !== "refused")) return;
      // What gets this far are acts with any outcome and reads that were refused.
      const verdict = outcome === "ok" ? "accepted" : outcome;
      const entry = {
        at: session.lastSeen,
        client: who.client,
        tool,
        detail: reason ?? summary,
        outcome: verdict,
      };
      // Newest first. The new array leaves one that status has already handed out unchanged.
      audit = [entry, ...audit].slice(0, KEPT_ENTRIES);
    },

    listSeen: () => [...seen.values()],

    // Computed from the count and the agent's id, so the same count gives the same token again. A
    // count of 0 is a valid token, hence the test for undefined.
    tokenOf(agentId) {
      const changes = tokens.value.changes[agentId];
      return changes === undefined ? null : `practice-${hashText(changes, agentId).toString(16)}`;
    },

    // The count goes from 2 to 3, and from nothing to 0 for an agent without a token. Other agents
    // keep their sessions.
    rotateToken(agentId) {
      const { changes } = tokens.value;
      tokens.save({ changes: { ...changes, [agentId]: (changes[agentId] ?? -1) + 1 } });
      sessions = sessions.filter((session) => session.agentId !== agentId);
    },
  };
  return server;
}
