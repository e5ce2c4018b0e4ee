/*
 * Describes each known client for one agent: where its config lies, whether it is detected,
 * whether the agent is in it, and the snippet for setting it up by hand. The files are read anew
 * on each call and nothing is cached, so a row shows the disk at that moment.
 */
import type { McpClientId, McpClientRow, McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import type { AgentIdentity } from "./agentLaunchSpec";
import { readClientFile } from "./clientFiles";
import { isFolder, placeOfClient } from "./clientPlaces";
import { clientSnippet } from "./clientSnippet";
import { mcpClients } from "./mcpClients";
import { findOwnServers, ownServerName } from "./ownServer";

/** How every client is set up for the agent at this moment. */
export function listMcpClients(relay: McpLaunchSpec | null, agent: AgentIdentity): McpClientRow[] {
  return (Object.keys(mcpClients) as McpClientId[]).map((id) => describeClient(id, relay, agent));
}

/** False also for a file that can't be read. */
export function clientHasAgent(client: McpClientId, agent: AgentIdentity): boolean {
  // One file with the agent is enough, and a client without files gives false.
  return placeOfClient(client).files.some((file) => {
    try {
      // Reading and parsing can both throw. Catching inside the loop lets the client's other files
      // still be looked at.
      return findOwnServers(client, readClientFile(file), agent).length > 0;
    } catch {
      return false;
    }
  });
}

function describeClient(id: McpClientId, relay: McpLaunchSpec | null, agent: AgentIdentity): McpClientRow {
  const { label, format, snippetKind, note } = mcpClients[id];
  const { folder, files } = placeOfClient(id);
  return {
    id,
    label,
    agentId: agent.id,
    serverName: ownServerName(agent),
    configPath: files[0] ?? null,
    ...(format && snippetKind === "json" && { configPaths: files }),
    detected: isFolder(folder),
    installed: clientHasAgent(id, agent),
    canInstall: format !== null && relay !== null,
    snippet: relay
      ? clientSnippet(id, relay, agent)
      : "The backend binary could not be located, so no launch command can be generated.",
    snippetKind,
    note,
  };
}
