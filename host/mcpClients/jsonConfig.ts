/*
 * Finds, sets and deletes one server in the JSON text of a client's config, text in and text out.
 * Each call parses the text into a fresh tree of Maps, and the two that edit change that tree and
 * write it out whole. A text of the wrong shape throws a `ClientFileRefusal`, so no new text
 * exists that could replace the user's file.
 */
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import { ClientFileRefusal } from "./clientFileRefusal";
import { type JsonMembers, readJsonTree, writeJsonTree } from "./jsonTree";

interface ClientJsonConfig {
  config: JsonMembers;
  /** The part of `config` that names the servers; of its own while the file has none. */
  servers: JsonMembers;
}

const SERVERS_KEY = "mcpServers";

export function findJsonServer(text: string, server: string, label: string): unknown {
  const found = parseClientJsonConfig(text, label).servers.get(server);
  // The leaves of the tree are raw tokens, strings still in their quotes, so a round trip through
  // text is needed to get plain values.
  return found === undefined ? undefined : JSON.parse(writeJsonTree(found));
}

export function mergeJsonServerEntry(
  text: string,
  server: string,
  { command, args, env }: McpLaunchSpec,
  label: string,
): string {
  const { config, servers } = parseClientJsonConfig(text, label);
  // An existing key keeps its place in the Map, but its old value goes entirely, with any extra
  // keys such as a note.
  servers.set(server, readJsonTree(JSON.stringify({ command, args, env })));
  // Matters when the file had no such section, as `servers` is then a new Map that `config`
  // doesn't hold yet.
  config.set(SERVERS_KEY, servers);
  return jsonConfigText(config, text);
}

/** Null when the file has no such entry. */
export function removeJsonServerEntry(text: string, server: string, label: string): string | null {
  const { config, servers } = parseClientJsonConfig(text, label);
  return servers.delete(server) ? jsonConfigText(config, text) : null;
}

function parseClientJsonConfig(text: string, label: string): ClientJsonConfig {
  const config = readConfig(text, label);
  if (!(config instanceof Map)) {
    throw new ClientFileRefusal(
      `Your ${label} config file is not in the shape ${label} uses, so the app left it alone.`,
    );
  }
  // Only a missing section gets the new Map. A literal null is the token "null", a string, so it
  // goes on to the refusal below.
  const servers = config.get(SERVERS_KEY) ?? new Map();
  if (!(servers instanceof Map)) {
    throw new ClientFileRefusal(
      `The "mcpServers" section of your ${label} config is not a list of servers, so the app left the file alone. Open the config folder to look at it, or copy the setup by hand.`,
    );
  }
  return { config, servers };
}

function readConfig(text: string, label: string) {
  try {
    // An empty or blank file counts as an empty config.
    return readJsonTree(text.trim() || "{}");
  } catch {
    throw new ClientFileRefusal(
      `Your ${label} config file is not valid JSON, so the app left it alone rather than risk your other settings. Open the config folder, fix or remove the file, and try again (or copy the setup and paste it in by hand).`,
    );
  }
}

/** Keeps the line ends of the text that it replaces. */
function jsonConfigText(config: JsonMembers, replaced: string): string {
  const text = `${writeJsonTree(config)}\n`;
  // Line breaks inside JSON strings are escaped, so this changes only those of the layout.
  return replaced.includes("\r\n") ? text.replaceAll("\n", "\r\n") : text;
}
