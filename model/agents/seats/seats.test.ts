import { describe, expect, it } from "vitest";
import { defaultAgent, defaultAgentColor } from "../agentRecord";
import { agentMotto } from "./agentMotto";
import { agentSeat } from "./agentSeat";
import { clientMatchesRow } from "./clientMatchesRow";
import { clientSeat } from "./clientSeat";
import { hashIndex } from "./hashIndex";
import { modelFamily, modelShortName } from "./modelNames";
import { resolveActivitySeat } from "./resolveActivitySeat";

it.each([
  ["", 6, 0],
  ["abc", 6, 0],
  ["abc", 8, 2],
  ["careful researcher", 8, 4],
  // The one hash whose absolute value has 33 bits with its sign.
  ["polygenelubricants", 7, 2],
])("%j among %d is %d", (text, count, index) => {
  expect(hashIndex(text, count)).toBe(index);
});

it.each([
  ["anthropic/claude-3-5-Sonnet-latest", "sonnet", "Claude"],
  ["openai/gpt-4o-mini-2024-07-18-preview", "gpt-4o-mini-202…", "GPT"],
  ["openai/o1", "o1", "GPT"],
  ["llama3.1:8b", "llama3.1:8b", "llama3.1:8b"],
  ["  ", null, null],
  [null, null, null],
])("model %j is %s of %s", (model, name, family) => {
  expect([modelShortName(model), modelFamily(model)]).toEqual([name, family]);
});

describe("the seat of a client", () => {
  it.each([
    [{ client: "Claude Code 1.0" }, { id: "claude-code|", label: "Claude Code", color: "#E07A50" }],
    [
      { client: "claude-ai", model: "claude-opus-5" },
      { id: "claude-desktop|", label: "Claude Desktop · opus" },
    ],
    [
      { client: "my-bot beta", transport: "http" },
      { id: "http|my-bot", name: "my-bot", color: "#38BDF8", model: null },
    ],
    [
      { client: "unknown", transport: "mcp" },
      { id: "other|Agent", name: "Agent", color: "#FB923C" },
    ],
    [
      { client: "", model: "cursor" },
      { kind: "cursor", model: null, seatId: "cursor||" },
    ],
    [
      { client: "Autopilot (claude-sonnet-4-5)" },
      { label: "Autopilot · sonnet", seatId: "autopilot||sonnet" },
    ],
    [
      { source: "panel", model: "gpt-4o" },
      { id: "analyse", seatId: "analyse|GPT", label: "Analyse · GPT" },
    ],
    [{ source: "panel" }, { seatId: "analyse|", label: "Analyse · AI", model: null }],
  ])("%j", (trace, seat) => {
    expect(clientSeat(trace)).toMatchObject(seat);
  });

  it.each([
    ["GitHub Copilot", "vscode", true],
    ["claude-ai", "claude-desktop", true],
    ["Cursor", "windsurf", false],
    ["Codeium", "windsurf", true],
  ] as const)("%s is the row %s: %s", (client, row, isMatch) => {
    expect(clientMatchesRow(client, row)).toBe(isMatch);
  });
});

describe("the seat of an agent", () => {
  it("shortens the name and does without what is invalid", () => {
    const seat = agentSeat({ id: "abc", name: "n".repeat(25), color: "purple", emoji: "\u200E\u0007" }, "o3");
    expect(seat).toEqual({
      id: "agent|abc",
      seatId: "agent|abc|o3",
      kind: "other",
      name: `${"n".repeat(19)}…`,
      model: "o3",
      label: `${"n".repeat(19)}… · o3`,
      color: "#22C55E",
      motto: null,
    });
  });

  it.each([
    ["You are a careful researcher. Trade small.", "I'm a careful researcher"],
    ["- You’re **patient**, always", "I'm patient, always"],
    ["your job is to wait", "your job is to wait"],
    ["Go.\nBuy 10 at once\nYou read the rules, the news, and the price", "I read the rules, the news, and…"],
    ["You look at markets that moved, and wait", "I look at markets that moved…"],
    [`${"x".repeat(33)} yes. Second try`, "Second try"],
    ["1 one. 2 two. 3 three. 4 four. Five", null],
    [undefined, null],
  ])("the guide %j gives the motto %j", (guide, motto) => {
    expect(agentMotto(guide)).toBe(motto);
  });
});

describe("who acted", () => {
  const scout = { ...defaultAgent(), id: "scout", name: "Scout" };
  const named = { ...defaultAgent(), name: "Boss", color: "#123456" };
  const client = { client: "Cursor" };

  it.each([
    ["an agent", { agentId: "scout" }, [scout], { id: "agent|scout", name: "Scout", emoji: "🤖" }],
    ["a deleted agent", { agentId: "gone" }, [scout], { name: "Deleted agent", color: "#64748B" }],
    ["a deleted agent with a name", { agentId: "gone", agentName: "Old" }, [scout], { name: "Old" }],
    ["an agent, without a list", { agentId: "gone" }, null, { id: "cursor|" }],
    ["the built-in agent", { agentId: "default" }, [defaultAgent()], { id: "cursor|" }],
    [
      "the built-in agent, whatever drove it",
      { agentId: "default", client: undefined, model: "o3" },
      [defaultAgent()],
      { id: "agent|default", label: "Default · o3" },
    ],
    ["the built-in agent, renamed", { agentId: "default" }, [named], { name: "Boss", color: "#123456" }],
    [
      "the built-in agent, renamed, without a list",
      { agentId: "default", agentName: "Boss" },
      null,
      { id: "agent|default", color: defaultAgentColor },
    ],
    ["an id that agents can't have", { agentId: "ai" }, [scout], { id: "cursor|" }],
    ["the AI panel", { agentId: "scout", source: "panel" }, [scout], { id: "analyse" }],
  ])("%s", (_, trace, agents, seat) => {
    expect(resolveActivitySeat({ ...client, ...trace }, agents)).toMatchObject(seat);
  });
});
