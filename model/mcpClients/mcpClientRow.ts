export type McpClientId = "claude-desktop" | "claude-code" | "cursor" | "codex" | "windsurf" | "vscode";

/** The command that an AI client runs to reach the engine's agent server. */
export interface McpLaunchSpec {
  command: string;
  args: string[];
  env: Record<string, string>;
}

/** How one AI client on this computer is set up for one agent. */
export interface McpClientRow {
  id: McpClientId;
  label: string;
  agentId: string;
  /** Key of the agent's entry in the client's configuration. */
  serverName: string;
  configPath: string | null;
  configPaths?: string[];
  detected: boolean;
  installed: boolean;
  canInstall: boolean;
  /** What the user copies to set the client up by hand. */
  snippet: string;
  snippetKind: "json" | "toml" | "shell";
  note: string;
}

/** The outcome of writing an agent's entry into a client's files, or of removing it. */
export interface McpInstallResult {
  ok: boolean;
  files: string[];
  backups: string[];
  message: string;
}
