/*
 * Answers requests about the agents' trading server: its status, tokens, orders, approvals, paper
 * accounts and HTTP examples. Handlers check that the engine runs and that ids make sense before
 * they ask it, and refuse with a failed result or an empty reply. Simple requests go through
 * engineCall; those with checks of their own are written out. Engine calls that may lead to orders
 * wait up to 60 seconds, so that a slow exchange isn't taken for a failure.
 */
import { clipboard } from "electron";
import { normalizeAgentId } from "#model/agents/agentId";
import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import type { McpStatus } from "#model/engine/mcp";
import { failResult } from "#model/results/resultEnvelope";
import { backendDownText } from "#model/texts/backendDownText";
import type { HostServices } from "../hostServices";
import { ownServerName } from "../mcpClients/ownServer";
import { engineCall } from "./engineCall";
import { engineErrorText, throwIfUnknown } from "./engineErrorText";
import { findAgent, unknownAgentResult } from "./findAgent";
import type { GroupHandlers } from "./handlerTable";
import { mcpClientHandlers } from "./mcpClientHandlers";
import { isOtherMode, OTHER_MODE_TEXT } from "./otherMode";
import { readLimit } from "./readLimit";

/** Live orders and sales wait for the exchange. */
const ORDER_TIMEOUT_MS = 60_000;
const SNIPPET_TIMEOUT_MS = 20_000;
const SEEN_TIMEOUT_MS = 10_000;
const PAPER_ORDER_LIMIT = 50;

const noSuchOrder = failResult("No such agent order.");

/** Requests about the server through which AI agents trade, and about their orders. */
export const agentServerHandlers = {
  mcp: {
    ...mcpClientHandlers,
    status: engineCall({ method: "mcpStatus", whenDown: describeServerDown, answer: nameServers }),
    sync: engineCall({ method: "mcpSync", whenDown: describeServerDown, answer: nameServers }),

    // This reply is the token answer itself and the refusals here are thrown, where the
    // neighbouring handlers return a failed result.
    async rotateToken({ engine, settings }, sent) {
      const agent = findAgent(settings, sent.agentId);
      if (!agent) throw new Error(unknownAgentResult.message);
      // Checked before the request, so the message can promise that the old token still works.
      if (!engine.isRunning()) {
        throw new Error(
          "The trading backend is not running, so no new token was made: the old one still works.",
        );
      }
      return engine.request("mcpRotateToken", { agentId: agent.id });
    },

    paper({ engine }, sent) {
      // `??` gives the default agent just for a missing id; an empty or malformed one goes to
      // normalizeAgentId and may be refused.
      const agentId = normalizeAgentId(sent.agentId ?? DEFAULT_AGENT_ID);
      // Null tells the page that nothing is known, which differs from an account without orders.
      if (!agentId || !engine.isRunning()) return { portfolio: null, orders: null };
      // A reset needs exactly true, so a stray truthy value such as "false" or 1 can't wipe the
      // paper account.
      return engine.request("mcpPaper", { agentId, reset: sent.reset === true, limit: PAPER_ORDER_LIMIT });
    },

    decide(host, sent) {
      const { engine } = host;
      if (!engine.isRunning()) return failResult(backendDownText("the approval"));
      const id = readOrderId(sent.id);
      if (!id) return noSuchOrder;
      // Anything but true counts as a rejection, so a malformed answer can't approve a live order.
      const approve = sent.approve === true;
      // The press may be from before the switch to Paper, which the engine may be slow to take.
      if (approve && isOtherMode(host, false)) return failResult(OTHER_MODE_TEXT);
      return engine.request("mcpDecide", { id, approve }, ORDER_TIMEOUT_MS);
    },

    settleUnknown({ engine }, sent) {
      if (!engine.isRunning()) return failResult(backendDownText("the check"));
      const id = readOrderId(sent.id);
      // The id is checked after the engine, so with the engine down a bad id is answered with the
      // text about the backend.
      return id ? engine.request("mcpSettleUnknown", { id }, ORDER_TIMEOUT_MS) : noSuchOrder;
    },

    activity: engineCall({
      method: "mcpActivity",
      params: ({ limit }) => ({ limit: readLimit(limit, 100, 500) }),
      whenDown: () => ({ orders: [], pending: [] }),
    }),
    seen: engineCall({
      method: "mcpSeen",
      timeoutMs: SEEN_TIMEOUT_MS,
      whenDown: () => ({ clients: [] }),
      // A failed request looks the same as an engine that is down: an empty list and no error for
      // the page.
      onError: () => ({ clients: [] }),
    }),

    async copyHttpSnippet({ engine, settings }, sent) {
      const agent = findAgent(settings, sent.agentId);
      if (!agent) return unknownAgentResult;
      if (!engine.isRunning()) return failResult(backendDownText("the HTTP snippet"));
      let text: string;
      try {
        // The parentheses make this an assignment to the outer `text`, which is needed after the
        // try block, and not a block statement.
        ({ text } = await engine.request("mcpHttpSnippet", { agentId: agent.id }, SNIPPET_TIMEOUT_MS));
      } catch (error) {
        return failResult(
          engineErrorText(error, "This version of the engine cannot build the HTTP snippet yet."),
        );
      }
      // An empty text is refused before the copy, so the clipboard keeps what it held.
      if (!text) return failResult("The backend returned no snippet.");
      await clipboard.writeText(text);
      return {
        ok: true,
        message: `Copied the HTTP examples for ${agent.name} — they include its token, so paste them only where you mean to.`,
      };
    },

    async closeAgentPaper({ engine }, sent) {
      // Just the form of the id is checked, not whether the agent is still in the settings, unlike
      // the token and snippet handlers.
      const agentId = normalizeAgentId(sent.agentId);
      if (!agentId) return unknownAgentResult;
      if (!engine.isRunning()) return failResult(backendDownText("its paper positions"));
      return engine.request("mcpAgentClosePaper", { agentId }, ORDER_TIMEOUT_MS).catch((error) => {
        // Comes first because the failed result below hides the error from the caller.
        throwIfUnknown(error);
        return failResult(
          engineErrorText(error, "This version of the engine cannot close an agent's paper positions yet."),
        );
      });
    },
  },
} satisfies { mcp: GroupHandlers<"mcp"> };

/** The names are those that the application writes into the clients' files. */
function nameServers(status: McpStatus, { settings }: HostServices): McpStatus {
  // Builds new objects and leaves the engine's reply untouched. An agent that the settings don't
  // know stays in the list, without a server name.
  const agents = status.agents.map((agent) => {
    const identity = findAgent(settings, agent.id);
    return { ...agent, serverName: identity && ownServerName(identity) };
  });
  return { ...status, agents };
}

/** Null for what can't be the number of an order. */
function readOrderId(value: unknown): number | null {
  // Takes numbers and numeric text: "7" and 7.9 both give 7. Null and empty text become 0 and are
  // refused, as are "abc" (NaN), negative numbers and values too large to be exact.
  const id = Math.floor(Number(value));
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}

/**
 * Has the fields of a real status, so pages need no special case. Spending is null and not 0,
 * because what was spent today can't be known without the engine.
 */
function describeServerDown(now: string): McpStatus {
  return {
    enabled: false,
    running: false,
    port: 0,
    url: "",
    lastError: backendDownText("the AI agent server"),
    hasToken: false,
    tokenMasked: null,
    sessions: [],
    toolCount: 0,
    spentTodayUsd: null,
    audit: [],
    agents: [],
    pendingApprovals: [],
    fetchedAt: now,
  };
}
