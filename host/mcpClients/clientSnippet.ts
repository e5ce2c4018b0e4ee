/*
 * Builds the text that connects a client by hand. `clientSnippet` adds the agent's id to the
 * relay's arguments, then lets the client's entry in `snippets` write the result as JSON, TOML or
 * a shell command. Only the shell command depends on the platform.
 */
import type { McpClientId, McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import { type AgentIdentity, agentLaunchSpec } from "./agentLaunchSpec";
import { codexServerBlock } from "./codexConfig";
import { ownServerName } from "./ownServer";

type Snippet = (server: string, spec: McpLaunchSpec, platform: NodeJS.Platform) => string;

const jsonServers: Snippet = (server, spec) => indent({ mcpServers: { [server]: spec } });

const snippets: Record<McpClientId, Snippet> = {
  "claude-desktop": jsonServers,
  "claude-code": claudeCommand,
  cursor: jsonServers,
  codex: codexServerBlock,
  windsurf: jsonServers,
  vscode: (server, spec) => indent({ servers: { [server]: { type: "stdio", ...spec } } }),
};

/** What the user copies to connect a client by hand. It holds no token: the engine hands the agent its own. */
export function clientSnippet(
  client: McpClientId,
  relay: McpLaunchSpec,
  agent: AgentIdentity,
  platform: NodeJS.Platform = process.platform,
): string {
  return snippets[client](ownServerName(agent), agentLaunchSpec(relay, agent), platform);
}

function claudeCommand(server: string, spec: McpLaunchSpec, platform: NodeJS.Platform): string {
  const quote = (text: string) => shellQuote(text, platform);
  // The names go in unquoted, so they must be ones that a shell takes as they are.
  const env = Object.entries(spec.env).map(([key, value]) => `--env ${key}=${quote(value)}`);
  const run = [spec.command, ...spec.args].map(quote);
  // What follows the bare `--` belongs to the server; without it, `claude` would read flags such
  // as `--agent` as its own.
  return ["claude mcp add", server, "--scope user", ...env, "--", ...run].join(" ");
}

function shellQuote(text: string, platform: NodeJS.Platform): string {
  // Single quotes can't be escaped within single quotes, so the text is closed, given an escaped
  // quote and opened again: `it's` becomes `'it'\''s'`.
  return platform === "win32" ? `"${text.replaceAll('"', '\\"')}"` : `'${text.replaceAll("'", "'\\''")}'`;
}

function indent(value: unknown): string {
  return JSON.stringify(value, null, 2);
}
