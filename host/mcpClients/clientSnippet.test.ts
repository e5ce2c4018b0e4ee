/*
 * Compares the setup text for a client with what its reader needs: the exact command line for each
 * kind of shell, and for files the parsed content, so that their layout may change freely.
 */
import { parse } from "smol-toml";
import { expect, it } from "vitest";
import { clientSnippet } from "./clientSnippet";

/**
 * The apostrophe, the double quotes and the space are there to break a careless quoting.
 */
const relay = { command: "/opt/it's", args: ['a "b"', "--mcp"], env: { DATA: "/my data" } };
const agent = { id: "default", name: "Default", accountFolder: "/my data" };

it("quotes a command line for the shell that will read it", () => {
  expect(clientSnippet("claude-code", relay, agent, "linux")).toBe(
    `claude mcp add tavrek-wendrel --scope user --env DATA='/my data' -- '/opt/it'\\''s' 'a "b"' '--mcp' '--agent' 'default'`,
  );
  expect(clientSnippet("claude-code", relay, agent, "win32")).toBe(
    `claude mcp add tavrek-wendrel --scope user --env DATA="/my data" -- "/opt/it's" "a \\"b\\"" "--mcp" "--agent" "default"`,
  );
});

it("gives the other clients a block that their files take", () => {
  const spec = { ...relay, args: [...relay.args, "--agent", "default"] };
  const snippet = (client: "cursor" | "vscode" | "codex") => clientSnippet(client, relay, agent);
  expect(JSON.parse(snippet("cursor"))).toEqual({ mcpServers: { "tavrek-wendrel": spec } });
  expect(JSON.parse(snippet("vscode"))).toEqual({
    servers: { "tavrek-wendrel": { type: "stdio", ...spec } },
  });
  // Matched loosely, since the Codex block also holds two timeouts that are no part of the spec.
  expect(parse(snippet("codex"))).toMatchObject({ mcp_servers: { "tavrek-wendrel": spec } });
});
