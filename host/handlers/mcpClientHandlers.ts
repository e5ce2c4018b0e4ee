/*
 * Lists, writes, removes and copies the settings that link an AI client to one of the configured
 * agents. The handlers that change or copy something check the client first, then the agent, and
 * return a failed result at the first that is unknown. The work on the clients' files is done by
 * the `mcpClients` modules, which get the agent's identity and, for adding or copying, the
 * engine's relay spec.
 */
import { clipboard, shell } from "electron";
import { normalizeAgentId } from "#model/agents/agentId";
import { DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { failResult } from "#model/results/resultEnvelope";
import { clientConfigFolder, isFolder } from "../mcpClients/clientPlaces";
import { clientSnippet } from "../mcpClients/clientSnippet";
import { installMcpClient, uninstallMcpClient } from "../mcpClients/installMcpClient";
import { listMcpClients } from "../mcpClients/listMcpClients";
import { normalizeClientId } from "../mcpClients/mcpClients";
import { findAgent, identifyAgent, unknownAgentResult } from "./findAgent";
import type { GroupHandlers } from "./handlerTable";
import { logFromApp } from "./logFromApp";

const noClient = failResult("No client selected.");

/** Connects AI clients on this computer to an agent; none of it needs a running engine. */
export const mcpClientHandlers = {
  clients({ engine, settings }, sent) {
    // Only a missing id falls back to the default agent; an unknown one gives an empty list.
    const agent = findAgent(settings, sent.agentId ?? DEFAULT_AGENT_ID);
    return agent ? listMcpClients(engine.relaySpec(), agent) : [];
  },

  install({ engine, settings, logs }, sent) {
    const client = normalizeClientId(sent.clientId);
    if (!client) return noClient;
    const agent = findAgent(settings, sent.agentId);
    if (!agent) return unknownAgentResult;
    const result = installMcpClient(client, engine.relaySpec(), agent);
    const written = result.files.length > 0 ? `written: ${result.files.join(", ")}` : "not written";
    const backups = result.backups.length > 0 ? ` (backup: ${result.backups.join(", ")})` : "";
    // Logged for failures too, with the files and backups named, so a user can find what was
    // changed on disk.
    logFromApp(
      logs,
      result.ok ? "INFO" : "WARN",
      `${client} config for agent ${agent.id} ${written}${backups}`,
    );
    return result;
  },

  uninstall({ settings }, sent) {
    const client = normalizeClientId(sent.clientId);
    if (!client) return noClient;
    const id = normalizeAgentId(sent.agentId);
    if (!id) return unknownAgentResult;
    // An agent that is gone from the settings can still be removed from a client, so a valid id is
    // enough here. The empty name fills the identity's shape.
    return uninstallMcpClient(client, findAgent(settings, id) ?? identifyAgent({ id, name: "" }));
  },

  async copyConfig({ engine, settings }, sent) {
    const client = normalizeClientId(sent.clientId);
    if (!client) return noClient;
    const agent = findAgent(settings, sent.agentId);
    if (!agent) return unknownAgentResult;
    const relay = engine.relaySpec();
    // Checked before the clipboard is touched, so a failure leaves what the user had copied.
    if (!relay) return failResult("The backend binary could not be located.");
    await clipboard.writeText(clientSnippet(client, relay, agent));
    return { ok: true, message: "Copied. It holds no token: the app hands the agent its token itself." };
  },

  async openConfigFolder(_host, sent) {
    const client = normalizeClientId(sent.clientId);
    if (!client) return noClient;
    const folder = clientConfigFolder(client);
    // Checked first because the client may never have run here, and the advice helps more than the
    // system's error.
    if (!isFolder(folder)) {
      return failResult("That app has not created its settings folder yet. Open it once first, or use Add.");
    }
    const message = await shell.openPath(folder);
    // `openPath` resolves with an error text, or an empty one on success.
    return message ? failResult(message) : { ok: true };
  },
} satisfies Partial<GroupHandlers<"mcp">>;
