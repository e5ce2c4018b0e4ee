import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import { codexHasServer, mergeCodexServerBlock, removeCodexServerBlock } from "./codexConfig";
import { jsonHasServer, mergeJsonServerEntry, removeJsonServerEntry } from "./jsonConfig";

/** How servers stand in a client's file; a text that can't be edited safely is refused in the client's name. */
export interface ClientFileFormat {
  hasServer(text: string, server: string, label: string): boolean;
  addServer(text: string, server: string, spec: McpLaunchSpec, label: string): string;
  /** Null when the text has no such server. */
  removeServer(text: string, server: string, label: string): string | null;
}

export const jsonFile: ClientFileFormat = {
  hasServer: jsonHasServer,
  addServer: mergeJsonServerEntry,
  removeServer: removeJsonServerEntry,
};

export const codexFile: ClientFileFormat = {
  hasServer: codexHasServer,
  addServer: mergeCodexServerBlock,
  removeServer: removeCodexServerBlock,
};
