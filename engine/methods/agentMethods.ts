/*
 * Answers the calls about agents, AI access, the autopilot and chat bots. Most entries fetch a
 * part of the world by its create function and pass the call on; the table itself holds no state.
 * Ids of agents, providers and platforms first go through the read functions at the end, which
 * throw on unknown values, so such a call stops before it changes anything.
 */
import { isValidAgentId } from "#model/agents/agentId";
import { type AiProviderId, normalizeAiProvider } from "#model/ai/aiProviderId";
import type { AgentMethods } from "#model/engine/agents";
import type { ChatPlatform } from "#model/engine/remote";
import { paperAccountOf } from "../agents/agentBooks";
import { createAgentOrderLog } from "../agents/agentOrderLog";
import { createAgentOrderRouter } from "../agents/agentOrderRouter";
import { createAgentServer } from "../agents/agentServer";
import { createForecastStore } from "../agents/forecastStore";
import { closePaperPositions, describePaperAccount } from "../agents/paperAccount";
import { scoreForecasts } from "../agents/scoreForecasts";
import { createAiAccess } from "../ai/aiAccess";
import { analyzeMarket } from "../ai/analyzeMarket";
import { createAutopilot } from "../ai/autopilot";
import { resetAccount } from "../money/resetAccount";
import { createChatBots } from "../remote/chatBots";
import { chatPlatforms } from "../remote/chatPlatforms";
import { EngineRefusal } from "./engineRefusal";
import type { MethodTable } from "./methodTable";

export const agentMethods: MethodTable<keyof AgentMethods> = {
  mcpStatus: (world) => world.part(createAgentServer).status(),
  // Gives the same answer as mcpStatus and changes nothing.
  mcpSync: (world) => world.part(createAgentServer).status(),
  mcpRotateToken(world, { agentId }) {
    const server = world.part(createAgentServer);
    server.rotateToken(readAgentId(agentId));
    // Read after the rotation, so the answer describes the server with the new token.
    return server.status();
  },
  mcpPaper(world, { agentId, reset, limit = 50 }) {
    const id = readAgentId(agentId);
    // The reset comes before the description, so the caller sees the account as it is afterwards.
    // An unknown agent has already been refused by then.
    if (reset) resetAccount(world, paperAccountOf(id));
    return describePaperAccount(world, id, limit);
  },
  // Only a literal true approves. A missing value, 1 or the text "true" is passed on as false, so
  // an unclear answer never approves an order.
  mcpDecide: (world, { id, approve }) => world.part(createAgentOrderRouter).decide(id, approve === true),
  mcpSettleUnknown: (world, { id }) => world.part(createAgentOrderRouter).settleUnknown(id),
  mcpActivity(world, { limit = 100 }) {
    const log = world.part(createAgentOrderLog);
    // The limit applies to the list of orders only; pending ones are requested without it, since
    // they still wait for a decision.
    return { orders: log.describe(limit), pending: log.describePending() };
  },
  mcpSeen: (world) => ({ clients: world.part(createAgentServer).listSeen() }),
  mcpHttpSnippet(world, { agentId }) {
    const token = world.part(createAgentServer).tokenOf(readAgentId(agentId));
    // The examples carry the token in their headers, so without one there is nothing useful to
    // write.
    if (!token) throw new Error("Switch the agent server on first: this agent has no token yet.");
    return { text: writeHttpSnippet(world.config.mcpPort, token) };
  },
  mcpAgentClosePaper: (world, { agentId }) => closePaperPositions(world, readAgentId(agentId)),

  aiStatus: (world) => world.part(createAiAccess).status(),
  aiAnalyze: (world, { conditionId }) => analyzeMarket(world, String(conditionId)),
  // A missing key becomes an empty text and blanks around a pasted one are cut off, so setKey gets
  // a string in every case.
  aiSetKey: (world, { provider, key }) =>
    world.part(createAiAccess).setKey(readProvider(provider), String(key ?? "").trim()),
  aiListModels: (world, { provider }) => world.part(createAiAccess).listModels(readProvider(provider)),
  aiCheckProvider: (world, { provider }) => world.part(createAiAccess).check(readProvider(provider)),
  // The whole list goes to scoreForecasts together with the number of recent ones, and is not
  // shortened here.
  aiScoreboard: (world, { recent = 40 }) => scoreForecasts(world.part(createForecastStore).list(), recent),

  autopilotStatus: (world) => world.part(createAutopilot).status(),
  autopilotRunNow: (world) => world.part(createAutopilot).runNow(),

  remoteStatus: (world) => world.part(createChatBots).status(),
  remoteSync: (world) => world.part(createChatBots).status(),
  remoteSetToken: (world, { platform, token }) =>
    world.part(createChatBots).setToken(readPlatform(platform), String(token ?? "").trim()),
  remotePairCode: (world, { platform }) => world.part(createChatBots).makePairingCode(readPlatform(platform)),
  // Chat ids may arrive as numbers, so they are turned into text: 12345 becomes "12345".
  remoteAddPaired: (world, { platform, id, label }) =>
    world.part(createChatBots).pair(readPlatform(platform), String(id).trim(), label),
  remoteUnpair: (world, { platform, id }) => ({
    paired: world.part(createChatBots).unpair(readPlatform(platform), id),
  }),
  remoteTest: (world) => world.part(createChatBots).sendTest(),
};

/**
 * Takes unknown because the id comes from the caller unchecked. After the check the compiler
 * accepts it as a string.
 */
function readAgentId(value: unknown): string {
  if (!isValidAgentId(value)) throw new EngineRefusal("not_found", "Unknown agent.");
  return value;
}

/**
 * Returns the normalised id and not the input, so the AI parts see one spelling for each provider.
 */
function readProvider(value: unknown): AiProviderId {
  const provider = normalizeAiProvider(value);
  if (!provider) throw new EngineRefusal("unsupported", "Unknown AI provider.");
  return provider;
}

function readPlatform(platform: ChatPlatform): ChatPlatform {
  // Looks at the table's own keys only. The in operator would also accept inherited names such as
  // "toString".
  if (!Object.hasOwn(chatPlatforms, platform)) throw new EngineRefusal("unsupported", "Unknown platform.");
  return platform;
}

/** Examples for programs that speak to the agent server without MCP. */
function writeHttpSnippet(port: number, token: string): string {
  // The address is the loopback one, so the examples work only on the computer that runs the
  // server.
  const base = `http://127.0.0.1:${port}/api/v1`;
  // From here to the closing backtick everything is output, including the lines that look like
  // comments. A doubled backslash is printed as one, which continues the shell command on the next
  // line.
  return `# The practice engine opens no port and this token is made up: the calls work once the real engine runs
# and the examples are copied again.

# curl
curl -H "Authorization: Bearer ${token}" ${base}/tools
curl -X POST ${base}/tools/search_markets \\
  -H "Authorization: Bearer ${token}" \\
  -H "Content-Type: application/json" \\
  -d '{"query": "inflation"}'

# Python
import json
import urllib.request

request = urllib.request.Request(
    "${base}/tools/search_markets",
    data=json.dumps({"query": "inflation"}).encode(),
    headers={"Authorization": "Bearer ${token}", "Content-Type": "application/json"},
)
print(json.load(urllib.request.urlopen(request)))
`;
}
