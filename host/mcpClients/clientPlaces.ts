/*
 * Works out, from the platform and a few environment variables, in which folder a client lives and
 * which of its files name servers. `placeOfClient` looks the client up in `places` and hands it a
 * `ClientEnv`, taken afresh for each call that brings none. Paths are given whether or not they
 * exist; the disk is only consulted to choose among the several folders that Claude Desktop may
 * have.
 */
import { readdirSync, statSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import type { McpClientId } from "#model/mcpClients/mcpClientRow";
import { mcpClients } from "./mcpClients";

/** What decides where clients keep their files. */
export interface ClientEnv {
  platform: NodeJS.Platform;
  home: string;
  appData?: string;
  localAppData?: string;
  xdgConfigHome?: string;
  codexHome?: string;
}

export interface ClientPlace {
  /** Exists once the client has run. */
  folder: string | null;
  /** Those that name its servers. */
  files: string[];
}

function clientEnvSnapshot(): ClientEnv {
  const { APPDATA, LOCALAPPDATA, XDG_CONFIG_HOME, CODEX_HOME } = process.env;
  return {
    platform: process.platform,
    home: homedir(),
    appData: APPDATA,
    localAppData: LOCALAPPDATA,
    xdgConfigHome: XDG_CONFIG_HOME,
    codexHome: CODEX_HOME,
  };
}

/**
 * The `Record` type makes a new client id a compile error until it has a place here. An empty
 * `files` means that there is a folder to look for but no file to edit.
 */
const places: Record<McpClientId, (env: ClientEnv) => ClientPlace> = {
  "claude-desktop": placeOfClaudeDesktop,
  "claude-code": ({ home }) => ({ folder: join(home, ".claude"), files: [] }),
  cursor: ({ home }) => placeOfFile(join(home, ".cursor", "mcp.json")),
  codex: (env) => placeOfFile(join(codexHomeDir(env), "config.toml")),
  windsurf: ({ home }) => placeOfFile(join(home, ".codeium", "windsurf", "mcp_config.json")),
  vscode: () => ({ folder: null, files: [] }),
};

export function placeOfClient(client: McpClientId, env: ClientEnv = clientEnvSnapshot()): ClientPlace {
  return places[client](env);
}

/** The folder to show a user who wants to edit the client's file; null for clients without one. */
export function clientConfigFolder(client: McpClientId): string | null {
  // The folder may not exist yet, as `placeOfClient` does not check that.
  return mcpClients[client].format ? placeOfClient(client).folder : null;
}

export function isFolder(path: string | null): path is string {
  try {
    // `statSync` follows links, so a link to a folder counts as one. It throws for a missing path,
    // which ends as false below.
    return path !== null && statSync(path).isDirectory();
  } catch {
    return false;
  }
}

function placeOfFile(file: string): ClientPlace {
  return { folder: dirname(file), files: [file] };
}

/** Installed from the store and from the web side by side, it reads one file in each of its folders. */
function placeOfClaudeDesktop(env: ClientEnv): ClientPlace {
  const candidates = claudeDesktopDirs(env);
  const existing = candidates.filter(isFolder);
  // With two existing folders both files are listed, and the first folder stands for the client.
  // With none, only the first candidate is kept, so that a file can still be created in the usual
  // place.
  const folders = existing.length > 0 ? existing : candidates.slice(0, 1);
  return {
    folder: folders[0] ?? null,
    files: folders.map((folder) => join(folder, "claude_desktop_config.json")),
  };
}

function claudeDesktopDirs({ platform, home, appData, localAppData, xdgConfigHome }: ClientEnv): string[] {
  if (platform === "darwin") return [join(home, "Library", "Application Support", "Claude")];
  // `||` rather than `??`, so a variable that is set but empty counts as unset.
  if (platform !== "win32") return [join(xdgConfigHome || join(home, ".config"), "Claude")];
  return [
    join(appData || join(home, "AppData", "Roaming"), "Claude"),
    ...(localAppData ? storePackageDirs(join(localAppData, "Packages")) : []),
  ];
}

/**
 * Gives candidates only: a match without the inner folder is dropped later by `isFolder`. An
 * unreadable or missing `Packages` folder gives none, and the usual folder remains.
 */
function storePackageDirs(packages: string): string[] {
  try {
    return readdirSync(packages)
      .filter((entry) => /^claude_/i.test(entry))
      .map((entry) => join(packages, entry, "LocalCache", "Roaming", "Claude"));
  } catch {
    return [];
  }
}

function codexHomeDir({ home, codexHome }: ClientEnv): string {
  // A value of nothing but spaces counts as unset; any other is used as it is, untrimmed.
  return codexHome?.trim() ? codexHome : join(home, ".codex");
}
