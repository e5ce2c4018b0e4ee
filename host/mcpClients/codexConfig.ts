import { isDeepStrictEqual } from "node:util";
import { parse, type TomlTable } from "smol-toml";
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import { ClientFileRefusal } from "./clientFileRefusal";

interface StrippedConfig {
  kept: string[];
  /** Where the server's first table stood among the kept lines; null when there was none. */
  place: number | null;
}

/** The server's table, as it is written and as the user may copy it. */
export function codexServerBlock(server: string, { command, args, env }: McpLaunchSpec): string {
  const variables = Object.entries(env).map(([key, value]) => `${key} = ${JSON.stringify(value)}`);
  return [
    `[mcp_servers.${server}]`,
    `command = ${JSON.stringify(command)}`,
    `args = [${args.map((arg) => JSON.stringify(arg)).join(", ")}]`,
    `env = { ${variables.join(", ")} }`,
    "tool_timeout_sec = 600",
    "startup_timeout_sec = 30",
  ].join("\n");
}

/** Undefined also for a server that is defined without a table of its own, which can't be edited. */
export function findCodexServer(text: string, server: string): unknown {
  const { place } = stripCodexServerTables(splitLines(text), server);
  return place === null ? undefined : serverOf(readConfig(text), server);
}

/** Puts the server's table where its old one stood, else at the end. */
export function mergeCodexServerBlock(text: string, server: string, spec: McpLaunchSpec): string {
  const block = codexServerBlock(server, spec);
  const wanted = readToml(block);
  if (!wanted) throw new ClientFileRefusal("The app could not build the Codex entry. Nothing was changed.");
  const { kept, place } = stripCodexServerTables(splitLines(text), server);
  const lines = joinParagraphs(
    kept.slice(0, place ?? undefined),
    splitLines(block),
    kept.slice(place ?? kept.length),
  );
  return finishEdit(text, lines, server, serverOf(wanted, server));
}

/** Null when the file has no table of the server. */
export function removeCodexServerBlock(text: string, server: string): string | null {
  const { kept, place } = stripCodexServerTables(splitLines(text), server);
  if (place === null) return null;
  return finishEdit(text, joinParagraphs(kept.slice(0, place), kept.slice(place)), server, undefined);
}

/** Drops the server's table and its sub-tables, but not the comments that lead over to what follows. */
function stripCodexServerTables(lines: string[], server: string): StrippedConfig {
  const kept: string[] = [];
  let place: number | null = null;
  let isDropping = false;
  let comments: string[] = [];
  for (const line of lines) {
    const header = readHeader(line);
    if (header) {
      kept.push(...comments);
      comments = [];
      isDropping = serverOf(header, server) !== undefined;
      if (isDropping) place ??= kept.length;
    }
    if (!isDropping) kept.push(line);
    else if (/^\s*(#|$)/.test(line)) comments.push(line);
    else comments = [];
  }
  return { kept: [...kept, ...comments], place };
}

/** The tables that a header line opens; null for any other line. */
function readHeader(line: string): TomlTable | null {
  return line.trimStart().startsWith("[") ? readToml(line) : null;
}

/**
 * Tables are found line by line, which a server defined another way, or a text with lines that look like
 * headers, can mislead. So the edited file counts only if nothing but the server has changed its meaning.
 */
function finishEdit(text: string, lines: string[], server: string, wanted: unknown): string {
  const before = readConfig(text);
  const after = readToml(lines.join("\n"));
  const isSound =
    after !== null &&
    isDeepStrictEqual(serverOf(after, server), wanted) &&
    isDeepStrictEqual(withoutServer(after, server), withoutServer(before, server));
  if (!isSound) {
    throw new ClientFileRefusal(
      `Your Codex config already defines "${server}" in a form the app can't safely edit, so it left the file alone. Open the config folder and remove that entry, or copy the setup by hand.`,
    );
  }
  const lineEnd = text.includes("\r\n") ? "\r\n" : "\n";
  return lines.map((line) => line + lineEnd).join("");
}

function readConfig(text: string): TomlTable {
  const config = readToml(splitLines(text).join("\n"));
  if (config) return config;
  throw new ClientFileRefusal(
    "Your Codex config file is not valid TOML, so the app left it alone rather than risk your other settings. Open the config folder, fix or remove the file, and try again (or copy the setup and paste it in by hand).",
  );
}

function readToml(text: string): TomlTable | null {
  try {
    return parse(text, { integersAsBigInt: "asNeeded" });
  } catch {
    return null;
  }
}

function serverOf({ mcp_servers: servers }: TomlTable, server: string): unknown {
  return (servers as TomlTable | undefined)?.[server];
}

function withoutServer({ mcp_servers: servers, ...settings }: TomlTable, server: string): unknown {
  const { [server]: _, ...others } = (servers ?? {}) as TomlTable;
  return { settings, others };
}

function splitLines(text: string): string[] {
  return text.split(/\r?\n/);
}

/** One empty line stands between two paragraphs, and none at the end. */
function joinParagraphs(...paragraphs: string[][]): string[] {
  return paragraphs.reduce((above, below) => {
    const head = above.slice(0, above.findLastIndex(isFilled) + 1);
    const tail = below.slice(below.findIndex(isFilled), below.findLastIndex(isFilled) + 1);
    return head.length > 0 && tail.length > 0 ? [...head, "", ...tail] : [...head, ...tail];
  });
}

function isFilled(line: string): boolean {
  return line.trim() !== "";
}
