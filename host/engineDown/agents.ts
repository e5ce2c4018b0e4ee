/*
 * Holds the replies for AI, autopilot, remote and agent server calls while the trading backend is
 * down. They have the shapes of the real replies, so a caller can handle them alike, with empty
 * data and often a text that names what is unavailable. Most are constants; those that must carry
 * the current time or repeat a value from the request are functions.
 */
import type { AgentMethods } from "#model/engine/agents";
import type { AiAnalysis, AiModelList, AiStatus, ProviderCheck } from "#model/engine/ai";
import { emptyAnalysis } from "#model/engine/emptyReplies";
import type { AgentActivityLog, AgentPaperAccount, McpStatus } from "#model/engine/mcp";
import type {
  ChatBotStatus,
  PairingCode,
  PairingResult,
  RemoteStatus,
  RemoteTestResult,
} from "#model/engine/remote";
import { failResult } from "#model/results/resultEnvelope";
import { backendDownText } from "#model/texts/backendDownText";

/**
 * `satisfies` checks a reply against its type without widening it to that type.
 */
export const aiDown = {
  status: {
    enabled: false,
    provider: "anthropic",
    model: "",
    webSearch: false,
    offline: false,
    models: {},
    keys: {},
  } satisfies AiStatus,
  // The empty analysis is spread first, so that the fields after it win. `askedAt` comes from the
  // caller, as no clock is read here.
  analyze: (now: string): AiAnalysis => ({
    ...emptyAnalysis(),
    provider: "anthropic",
    model: "",
    askedAt: now,
    reason: backendDownText("the analysis"),
  }),
  setKey: failResult("The trading backend is not running, so the key could not be verified."),
  listModels: { ok: false, models: [], message: backendDownText("the model list") } satisfies AiModelList,
  // Repeats the provider from the request, so the answer still tells which one was asked about.
  checkProvider: ({ provider }: AgentMethods["aiCheckProvider"]["params"]): ProviderCheck => ({
    ok: false,
    provider,
    message: backendDownText("the provider check"),
  }),
};

export const autopilotDown = {
  runNow: failResult(backendDownText("Autopilot")),
};

/**
 * The two functions named here are declared further down. That works because function declarations
 * are hoisted; as `const` arrow functions they would fail while this module loads.
 */
export const remoteDown = {
  status: describeRemoteDown,
  sync: describeRemoteDown,
  setToken: failResult(backendDownText("the bot token")),
  pairCode: { code: "", expiresAt: "", ttlSec: 0 } satisfies PairingCode,
  addPaired: { paired: [], error: backendDownText("the pairing") } satisfies PairingResult,
  unpair: { paired: [] } satisfies AgentMethods["remoteUnpair"]["reply"],
  test: { sent: 0, message: backendDownText("the test message") } satisfies RemoteTestResult,
};

/**
 * `rotateToken` is a bare text, unlike the failure results beside it. `paper` holds null instead
 * of an empty portfolio, so a reader has to handle null.
 */
export const mcpDown = {
  status: describeAgentServerDown,
  sync: describeAgentServerDown,
  rotateToken: "The trading backend is not running, so no new token was made: the old one still works.",
  paper: { portfolio: null, orders: null } satisfies AgentPaperAccount,
  decide: failResult(backendDownText("the approval")),
  settleUnknown: failResult(backendDownText("the check")),
  activity: { orders: [], pending: [] } satisfies AgentActivityLog,
  seen: { clients: [] } satisfies AgentMethods["mcpSeen"]["reply"],
  copyHttpSnippet: failResult(backendDownText("the HTTP snippet")),
  closeAgentPaper: failResult(backendDownText("its paper positions")),
};

/**
 * Discord and Telegram share one object within a reply, so changing one in place would change the
 * other. Each call makes a new one.
 */
function describeRemoteDown(now: string): RemoteStatus {
  const bot: ChatBotStatus = { connected: false, lastError: null, paired: [], hasToken: false };
  return { discord: bot, telegram: bot, audit: [], fetchedAt: now };
}

/**
 * The reason for the outage travels in `lastError`. `spentTodayUsd` is null and not 0, which would
 * claim that nothing was spent.
 */
function describeAgentServerDown(now: string): McpStatus {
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
