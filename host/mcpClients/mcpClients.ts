import type { McpClientId, McpClientRow } from "#model/mcpClients/mcpClientRow";
import { type ClientFileFormat, codexFile, jsonFile } from "./clientFileFormat";

interface McpClient extends Pick<McpClientRow, "label" | "snippetKind" | "note"> {
  /** Null for a client that is set up by copy and paste. */
  format: ClientFileFormat | null;
}

/** The AI clients that an agent can be connected to, in the order in which pages list them. */
export const mcpClients: Record<McpClientId, McpClient> = {
  "claude-desktop": {
    label: "Claude Desktop",
    format: jsonFile,
    snippetKind: "json",
    note: "Restart Claude Desktop after adding (right-click its tray icon → Quit, then open it). The tools appear under the connectors (plug) menu.",
  },
  "claude-code": {
    label: "Claude Code",
    format: null,
    snippetKind: "shell",
    note: "Run this once in a terminal. Claude Code picks it up in new sessions.",
  },
  cursor: {
    label: "Cursor",
    format: jsonFile,
    snippetKind: "json",
    note: "Cursor → Settings → MCP shows the server once added. Cursor uses at most 40 tools across all servers.",
  },
  codex: {
    label: "Codex (OpenAI)",
    format: codexFile,
    snippetKind: "toml",
    note: "Used by the Codex CLI and the Codex IDE extension. Restart Codex after adding.",
  },
  windsurf: {
    label: "Windsurf",
    format: jsonFile,
    snippetKind: "json",
    note: "Restart Windsurf after adding.",
  },
  vscode: {
    label: "VS Code (Copilot agent mode)",
    format: null,
    snippetKind: "json",
    note: 'Command Palette → "MCP: Open User Configuration", then merge this in.',
  },
};

/** The client that a value names, with blanks around it ignored. */
export function normalizeClientId(value: unknown): McpClientId | null {
  const id = String(value ?? "").trim();
  return Object.hasOwn(mcpClients, id) ? (id as McpClientId) : null;
}
