import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import { findCodexServer, mergeCodexServerBlock, removeCodexServerBlock } from "./codexConfig";
import { findJsonServer, mergeJsonServerEntry, removeJsonServerEntry } from "./jsonConfig";

/** How servers stand in a client's file; a text that can't be edited safely is refused in the client's name. */
export interface ClientFileFormat {
  /** The server as it stands there, of any shape; undefined when there is none. */
  findServer(text: string, server: string, label: string): unknown;
  addServer(text: string, server: string, spec: McpLaunchSpec, label: string): string;
  /** Null when the text has no such server. */
  removeServer(text: string, server: string, label: string): string | null;
}

export const jsonFile: ClientFileFormat = {
  findServer: findJsonServer,
  addServer: mergeJsonServerEntry,
  removeServer: removeJsonServerEntry,
};

export const codexFile: ClientFileFormat = {
  findServer: findCodexServer,
  addServer: mergeCodexServerBlock,
  removeServer: removeCodexServerBlock,
};
