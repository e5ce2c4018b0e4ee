import { createHash } from "node:crypto";
import { mcpServerName, serverNameSlug } from "#model/agents/mcpServerName";
import type { McpClientId } from "#model/mcpClients/mcpClientRow";
import { isRecord } from "#model/values/isRecord";
import { accountOfFolder } from "../accounts/accountOfFolder";
import type { AgentIdentity } from "./agentLaunchSpec";
import { mcpClients } from "./mcpClients";

/** Some clients leave out a tool whose name and its server's together have more than 60 characters. */
const SERVER_NAME_MAX = 47;

/**
 * The name that a server has in AI clients. Their files serve all accounts of this computer, so a named account
 * adds its own: under a shared name, a client would trade for the account that was added last.
 */
function serverNameInAccount(server: string, accountFolder: string): string {
  const { name } = accountOfFolder(accountFolder);
  if (!name) return server;
  // "My Bot" and "my-bot" are two accounts.
  const mark = createHash("sha256").update(name).digest("hex").slice(0, 4);
  const space = Math.max(0, SERVER_NAME_MAX - `${server}--${mark}`.length);
  const account = serverNameSlug(name).slice(0, space).replace(/-$/, "");
  return [server, account, mark].filter(Boolean).join("-");
}

export function ownServerName(agent: AgentIdentity): string {
  return serverNameInAccount(mcpServerName(agent), agent.accountFolder);
}

/** The names in a client's file whose server works for the agent's account. Earlier versions shared one name. */
export function findOwnServers(client: McpClientId, text: string, agent: AgentIdentity): string[] {
  const { label, format } = mcpClients[client];
  const names = new Set([ownServerName(agent), mcpServerName(agent)]);
  return [...names].filter((name) => {
    const server = format?.findServer(text, name, label);
    const env = isRecord(server) && isRecord(server.env) ? server.env : {};
    return env.TAVREK_WENDREL_USERDATA === agent.accountFolder;
  });
}
