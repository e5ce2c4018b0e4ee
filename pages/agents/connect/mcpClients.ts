/*
 * Lists the AI clients a user can connect, with the instructions for each, and words the hint for
 * one that stays silent. The panel draws its tiles in this order and puts `where` among the steps;
 * FirstCallStatus passes the name on to connectHint.
 */
import type { McpClientId } from "#model/mcpClients/mcpClientRow";

export interface McpClientChoice {
  id: McpClientId;
  /**
   * Also the key into restartHints: a client renamed only here would get the general hint.
   */
  name: string;
  /** The application writes the client's settings; otherwise the user copies a text. */
  oneClick: boolean;
  /**
   * The one-click texts quote the button's label, "Add to" and the name, so they have to change
   * together.
   */
  where: string;
}

/**
 * Each id must be unique, as it is the tile's React key and what the panel finds the choice by.
 */
export const mcpClients: readonly McpClientChoice[] = [
  {
    id: "claude-desktop",
    name: "Claude Desktop",
    oneClick: true,
    where:
      "Press Add to Claude Desktop (the app edits its config for you, keeping a dated backup), then fully quit Claude Desktop — right-click its tray icon → Quit — and open it again.",
  },
  {
    id: "claude-code",
    name: "Claude Code",
    oneClick: false,
    where:
      "Paste the copied command into a terminal. It registers the server for your user account, in every project.",
  },
  {
    id: "cursor",
    name: "Cursor",
    oneClick: true,
    where:
      "Press Add to Cursor (it writes ~/.cursor/mcp.json, keeping a backup), then check Cursor Settings → MCP shows it switched on.",
  },
  {
    id: "codex",
    name: "Codex",
    oneClick: true,
    where:
      "Press Add to Codex (it replaces an older entry for this agent instead of adding a second, and keeps a backup), then restart Codex.",
  },
  {
    id: "windsurf",
    name: "Windsurf",
    oneClick: true,
    where: "Press Add to Windsurf (it writes its mcp_config.json, keeping a backup), then restart Windsurf.",
  },
  {
    id: "vscode",
    name: "VS Code",
    oneClick: false,
    where: 'Command Palette → "MCP: Open User Configuration", then merge the copied block in.',
  },
];

/**
 * Keys are plain strings, so the compiler does not report a client without an entry.
 */
const restartHints: Record<string, (server: string) => string> = {
  "Claude Desktop": (server) =>
    `Restart Claude Desktop after adding — fully quit it (right-click its tray icon → Quit), open it again, then ask it to use ${server}.`,
  Codex: (server) => `Restart Codex after adding, then ask it to use ${server}.`,
  Cursor: (server) =>
    `Check Cursor Settings → MCP shows it switched on and green, then ask it to use ${server}.`,
};

/** What to try when a client that was set up stays silent. */
export function connectHint(clientName: string, serverName: string): string {
  // Windsurf has no entry, for example: the optional call gives undefined and the general text
  // takes over.
  return (
    restartHints[clientName]?.(serverName) ??
    `Restart ${clientName} after adding, then ask it to use ${serverName}. The app has to stay open while an agent uses it.`
  );
}
