/*
 * Checks how a scoreboard and paper accounts become a verdict, a tone and a need to acknowledge.
 * Cases start from a winning record and override what they are about. The first table runs both
 * entry points, the second only the one over all agents.
 */
import { expect, it } from "vitest";
import type { AgentScore, AgentScoreboard } from "../../engine/ai";
import type { AgentPaperAccount } from "../../engine/mcp";
import { agentRecordVerdict, agentsRecordVerdict } from "./recordVerdict";

/** A board on which agent "a" is the only one. */
function boardWith(change: Partial<AgentScore> = {}): AgentScoreboard {
  // Wins by default: 40 paired forecasts exceed the fallback minimum of 30, which applies because
  // the board's minScored is null.
  const score = { agentId: "a", verdict: "agent-better", total: 50, nPaired: 40, skill: 0.1, ...change };
  const board: object = { overall: score, byAgent: [score], totalForecasts: score.total, minScored: null };
  return board as AgentScoreboard;
}

const paper = (realizedPnlUsd: number, totalUnrealizedPnlUsd: number | null = 0): AgentPaperAccount => ({
  portfolio: { realizedPnlUsd, totalUnrealizedPnlUsd, positions: [] },
  orders: null,
});

// The paper gain is known and positive here, so needsAck depends on the verdict alone. The row
// with 40 of 30 has enough forecasts but no verdict, which still counts as too few. Each pattern
// must fit the wording of both headline sets.
it.each([
  ["unavailable", "bad", null, /scoreboard/],
  ["none", "bad", boardWith({ total: 0 }), /forecasts? yet/],
  ["too-few", "warn", boardWith({ nPaired: 29 }), /\(29 of 30/],
  ["too-few", "warn", boardWith({ nPaired: null }), /\(0 of 30/],
  ["too-few", "warn", boardWith({ verdict: undefined }), /\(40 of 30/],
  ["worse", "bad", boardWith({ verdict: "market-better" }), /n=40/],
  ["no-edge", "warn", boardWith({ verdict: "indistinguishable" }), /measurable/],
  ["beats", "good", boardWith({ nPaired: 30 }), /n=30/],
])("judges a record as %s (%#)", (verdict, tone, board, headline) => {
  const expected = {
    verdict,
    tone,
    needsAck: verdict !== "beats",
    headline: expect.stringMatching(headline),
  };
  expect(agentsRecordVerdict(board, { a: paper(1) })).toMatchObject(expected);
  expect(agentRecordVerdict(board, paper(1), "a")).toMatchObject(expected);
});

it.each([
  [null, null, "good", "Paper accounts not loaded, so paper P&L is unknown."],
  [{ a: paper(50), b: null }, null, "good", "Paper accounts not loaded, so paper P&L is unknown."],
  [{ a: paper(-50), b: null }, -50, "warn", "Paper is DOWN $50.00 (realised + open, net of fees)."],
  [{ a: paper(0), b: paper(0) }, null, "good", "No paper trades yet."],
  [
    { a: paper(9), b: paper(1, null) },
    null,
    "good",
    "Paper P&L unknown: a paper position has no bid to mark it at.",
  ],
  [
    { a: paper(2), b: paper(-1, -4.5), idle: paper(0, null) },
    -3.5,
    "warn",
    "Paper is DOWN $3.50 (realised + open, net of fees).",
  ],
])(
  "good forecasts without a known paper gain still need the tick (%#)",
  (papers, paperPnlUsd, tone, note) => {
    expect(agentsRecordVerdict(boardWith(), papers)).toMatchObject({
      verdict: "beats",
      needsAck: true,
      paperPnlUsd,
      tone,
      notes: [note],
    });
  },
);

it("does not credit an agent with another's record", () => {
  // The board exists but has no row for "b", so settled is 0 and not null.
  expect(agentRecordVerdict(boardWith(), null, "b")).toMatchObject({
    verdict: "none",
    settled: 0,
    skill: null,
  });
});
