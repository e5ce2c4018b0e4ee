// @vitest-environment happy-dom
import { cleanup, screen } from "@testing-library/react";
import { afterEach, beforeAll, expect, it } from "vitest";
import { defaultAgent } from "#model/agents/agentRecord";
import type { AgentScoreboard, ForecastRecord, ScoreOverall } from "#model/engine/ai";
import { setGlassQuality } from "#ui/glass/glassState";
import { formatShortDateTime } from "#ui/kit/formatters";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { ScoreboardPanel } from "./ScoreboardPanel";

beforeAll(() => setGlassQuality("frost"));
// A panel left over from an earlier test would make getByText find the same text twice and throw.
afterEach(cleanup);

/**
 * The two agent scores differ so that a test can tell which one was shown: 0.2000 is the paired
 * score, 0.3000 the fallback.
 */
const overall: ScoreOverall = {
  verdict: "agent-better",
  nPaired: 41,
  brierAgent: 0.3,
  brierAgentPaired: 0.2,
  brierMarket: 0.2123,
  diffMean: -0.0123,
  diffSe: 0.004,
  skill: 0.058,
};
/**
 * The null title makes the market cell fall back to the shortened condition id, and the time has
 * no zone, so the expected cell depends on it being read as UTC.
 */
const forecast: ForecastRecord = {
  id: 1,
  createdAt: "2026-03-05 10:00:00",
  conditionId: "0x123456789abcdef",
  title: null,
  agentId: "scout123",
  client: null,
  model: null,
  fairValueCents: 62,
  marketMidCents: null,
  outcome: null,
};
/**
 * A null minScored brings in the panel's default of 30. The agent of the one score row is absent
 * from the config used by show, and its paired score is null, so that row covers both the label of
 * a deleted agent and the fallback score. The recent forecasts take one outcome for each branch of
 * ForecastResult.
 */
const board: AgentScoreboard = {
  overall,
  minScored: null,
  totalForecasts: 60,
  scoredMarkets: 44,
  pending: 9,
  byAgent: [
    {
      ...overall,
      agentId: "gone1234",
      brierAgentPaired: null,
      n: 44,
      total: 60,
      models: [],
      clients: [],
      lastAt: null,
    },
  ],
  buckets: [{ lo: 0.6, hi: 0.7, n: 8, meanForecast: 0.644, hitRate: null }],
  recent: [null, 1, 0, 0.5].map((outcome, id) => ({ ...forecast, id, outcome })),
};

/**
 * Loading is derived: with neither a board nor an error, the first answer is still awaited.
 */
const show = (board: AgentScoreboard | null, error: string | null = null) =>
  renderInApp(<ScoreboardPanel last={board} error={error} loading={!board && !error} />, {
    config: {
      mcpAgents: [defaultAgent(), { ...defaultAgent(), id: "scout123", name: "Scout", emoji: "🦉" }],
    },
  });
/**
 * Reaches a table through its card: from the heading to the nearest section, then to the body rows
 * as lists of cell texts. A heading that is absent or matches twice throws, whereas a card without
 * rows gives an empty list.
 */
const rowsOf = (title: RegExp) =>
  [
    ...(screen.getByRole("heading", { name: title }).closest("section")?.querySelectorAll("tbody tr") ?? []),
  ].map((row) => [...row.children].map(({ textContent }) => textContent));

it("formats the engine's figures and names their authors", async () => {
  await show(board);
  expect(screen.getByText("Agent Brier").parentElement?.textContent).toContain("0.2000");
  // A skill of 0.058 is printed with one decimal, and the agent-better verdict supplies the good
  // accent.
  expect(screen.getByText("5.8%").closest(".is-good")).toBeTruthy();
  expect(rowsOf(/^By agent/)).toEqual([["Deleted agent", "41/44", "0.3000", "0.2123", "agent-better"]]);
  expect(rowsOf(/^Calibration/)).toEqual([["60–70%", "8", "64%", "—"]]);
  const forecasts = rowsOf(/^Recent forecasts/);
  expect(forecasts[0]).toEqual([
    formatShortDateTime("2026-03-05T10:00:00Z"),
    "0x12345678…",
    "🦉 Scout",
    "62¢",
    "—",
    "pending",
  ]);
  // The result is the last column, so the last cell of each row follows the order of outcomes in
  // the fixture.
  expect(forecasts.map((cells) => cells.at(-1))).toEqual(["pending", "YES", "NO", "50¢"]);
});

// The printed margin is twice the standard error, so 0.004 becomes 0.0080. A mean of exactly 0
// takes a plus sign, and without a standard error the whole phrase goes.
it.each<[Partial<ScoreOverall>, string]>([
  [{}, " · agent − market Brier -0.0123 ± 0.0080 (2 s.e.)"],
  [{ diffMean: 0 }, " · agent − market Brier +0.0000 ± 0.0080 (2 s.e.)"],
  [{ diffSe: null }, ""],
])("tells the difference to the market for %j", async (change, difference) => {
  await show({ ...board, overall: { ...overall, ...change } });
  expect(screen.getByText(`41 of 30 resolved markets needed for a verdict${difference}`)).toBeTruthy();
});

// The last case keeps its full scores, so the zero total alone is what hides the figures.
it.each<[string, AgentScoreboard | null, string | null, string]>([
  ["before the first answer", null, null, "Loading…"],
  ["when it can't be read", null, "Down.", "Unavailable."],
  ["without forecasts", { ...board, totalForecasts: 0 }, null, "No forecasts yet"],
])("shows no figures %s", async (_, board, error, text) => {
  await show(board, error);
  expect(screen.getByText(text)).toBeTruthy();
  expect(screen.queryByText("Agent Brier")).toBeNull();
});

it("reads well however little the engine sent", async () => {
  // An empty overall is still an object, and an undefined total is not 0, so the full scoreboard
  // renders. The two hints come from the agent and calibration tables.
  await show({ overall: {} } as AgentScoreboard);
  expect(screen.getAllByText("Nothing resolved yet.")).toHaveLength(2);
  expect(document.body.textContent).not.toMatch(/undefined|NaN|null/);
});

it.each([true, false])(
  "says that the record is made up only on the practice engine: %s",
  async (practice) => {
    await renderInApp(<ScoreboardPanel last={board} error={null} loading={false} />, {
      backend: { practice },
    });
    // queryByText gives null where getByText would throw, which lets one assertion cover both
    // presence and absence.
    expect(screen.queryByText(/These forecasts are made up/) !== null).toBe(practice);
  },
);
