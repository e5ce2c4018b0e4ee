import type { McpClientId } from "#model/mcpClients/mcpClientRow";

export interface McpClientChoice {
  id: McpClientId;
  name: string;
  /** The application writes the client's settings; otherwise the user copies a text. */
  isOneClick: boolean;
  setupHint: string;
}

export const mcpClients: readonly McpClientChoice[] = [
  {
    id: "claude-desktop",
    name: "Claude Desktop",
    isOneClick: true,
    setupHint:
      "Press Add to Claude Desktop (the app edits its config for you, keeping a dated backup), then fully quit Claude Desktop — right-click its tray icon → Quit — and open it again.",
  },
  {
    id: "claude-code",
    name: "Claude Code",
    isOneClick: false,
    setupHint:
      "Paste the copied command into a terminal. It registers the server for your user account, in every project.",
  },
  {
    id: "cursor",
    name: "Cursor",
    isOneClick: true,
    setupHint:
      "Press Add to Cursor (it writes ~/.cursor/mcp.json, keeping a backup), then check Cursor Settings → MCP shows it switched on.",
  },
  {
    id: "codex",
    name: "Codex",
    isOneClick: true,
    setupHint:
      "Press Add to Codex (it replaces an older entry for this agent instead of adding a second, and keeps a backup), then restart Codex.",
  },
  {
    id: "windsurf",
    name: "Windsurf",
    isOneClick: true,
    setupHint:
      "Press Add to Windsurf (it writes its mcp_config.json, keeping a backup), then restart Windsurf.",
  },
  {
    id: "vscode",
    name: "VS Code",
    isOneClick: false,
    setupHint: 'Command Palette → "MCP: Open User Configuration", then merge the copied block in.',
  },
];

/** While the connect panel waits for a client's first call. */
export const clientSeenPollMs = 5_000;
/** From here on the connect panel helps with a client that wasn't seen. */
export const firstCallHintMs = 60_000;
