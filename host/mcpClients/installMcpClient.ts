/*
 * Adds an agent's server to the config files of one AI client or takes it out, and reports the
 * outcome as a result object. Both ways look up the client's format, get its files from
 * `placeOfClient` and pass `editClientFiles` a function from old text to new text, where null
 * means nothing to change. What can be refused beforehand returns through `refuse` before any file
 * is touched.
 */
import type { McpClientId, McpInstallResult, McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import { type AgentIdentity, agentLaunchSpec } from "./agentLaunchSpec";
import { editClientFiles } from "./clientFiles";
import { isFolder, placeOfClient } from "./clientPlaces";
import { clientHasAgent } from "./listMcpClients";
import { mcpClients } from "./mcpClients";
import { findOwnServers, ownServerName } from "./ownServer";

const SET_UP_BY_HAND = "This client is set up by copy/paste.";

/** Puts the agent's server into the client's files, in place of the one it may have there. */
export function installMcpClient(
  client: McpClientId,
  relay: McpLaunchSpec | null,
  agent: AgentIdentity,
): McpInstallResult {
  if (!relay) return refuse("The backend binary could not be located.");
  const { label, format } = mcpClients[client];
  if (!format) return refuse(SET_UP_BY_HAND);
  const { folder, files } = placeOfClient(client);
  // Only this client has to have its folder already. For another one, such as Cursor, the folder
  // is made along with the file.
  if (client === "claude-desktop" && !isFolder(folder)) {
    return refuse(
      "Claude Desktop doesn't seem to be installed on this computer (its settings folder isn't there). Install it, open it once, then press Add again.",
    );
  }
  const server = ownServerName(agent);
  // Has to be asked before the edit, since afterwards the agent would be found either way.
  const wasThere = clientHasAgent(client, agent);
  const spec = agentLaunchSpec(relay, agent);
  const { failure, ...written } = editClientFiles(files, (text) => {
    // The current name is left out so that `addServer` can replace that entry where it stands.
    // What remains is an entry for the same account under the older, shared name.
    const older = findOwnServers(client, text, agent).filter((name) => name !== server);
    return format.addServer(removeServers(client, text, older) ?? text, server, spec, label);
  });
  // A failure can come with files that were already written, so those are reported in both cases.
  return { ok: !failure, ...written, message: failure ?? describeInstall(client, server, wasThere) };
}

/** An agent that is no longer configured has an empty name. */
export function uninstallMcpClient(client: McpClientId, agent: AgentIdentity): McpInstallResult {
  const { label, format } = mcpClients[client];
  if (!format) return refuse(SET_UP_BY_HAND);
  const { failure, ...written } = editClientFiles(placeOfClient(client).files, (text) =>
    removeServers(client, text, findOwnServers(client, text, agent)),
  );
  // No written file means that no edit found an entry, unless there was a failure, whose message
  // takes precedence below.
  const success =
    written.files.length > 0
      ? `Removed "${ownServerName(agent)}" from ${label}. A backup of the old file was kept.`
      : "Nothing to remove.";
  return { ok: !failure, ...written, message: failure ?? success };
}

/** Null when there is none to remove. */
function removeServers(client: McpClientId, text: string, servers: string[]): string | null {
  const { label, format } = mcpClients[client];
  // Each removal works on the text that the one before left. A name that isn't there gives null
  // and keeps the earlier result, so null comes out only if no name was found.
  return servers.reduce<string | null>(
    (edited, server) => format?.removeServer(edited ?? text, server, label) ?? edited,
    null,
  );
}

function describeInstall(client: McpClientId, server: string, wasThere: boolean): string {
  const { label } = mcpClients[client];
  if (client === "codex") {
    return `${wasThere ? "Updated" : "Added"} "${server}" in Codex's config. Restart Codex so it picks it up.`;
  }
  const restart =
    client === "claude-desktop"
      ? "Now fully quit Claude Desktop (right-click its tray icon → Quit) and open it again — it only reads this file when it starts."
      : `Restart ${label} to pick it up.`;
  return `Added "${server}" to ${label}. ${restart}`;
}

function refuse(message: string): McpInstallResult {
  return { ok: false, files: [], backups: [], message };
}
