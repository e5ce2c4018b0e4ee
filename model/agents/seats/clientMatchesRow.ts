import type { McpClientId } from "../../mcpClients/mcpClientRow";
import { clientKind } from "./clientSeat";

/** The clients that have no kind of their own, by their names. */
const namePatterns: Partial<Record<McpClientId, RegExp>> = {
  windsurf: /windsurf|codeium/i,
  vscode: /visual studio code|vscode|copilot/i,
};

/** Whether a client that reached the agent server is the one of a row of the connect panel. */
export function clientMatchesRow(name: string, row: McpClientId): boolean {
  return namePatterns[row]?.test(name) ?? clientKind(name) === row;
}
