import { makeAgents } from "#e2e/harness/makeAgents";
import { MAX_AGENTS } from "#model/agents/agentRecord";
import type { ToolCallEvent } from "#model/engine/events";
import type { BenchResult } from "./benchResult";
import { measureLongestTask } from "./longestTask";
import { openWindow } from "./openWindow";

/** Long enough for every poll but the scoreboard's. */
const SECONDS = 21;
const CALLS_PER_SEC = 20;

const mcpAgents = makeAgents(MAX_AGENTS);

const events = Array.from({ length: SECONDS * CALLS_PER_SEC }, (_, index) => ({
  afterMs: (index * 1000) / CALLS_PER_SEC,
  name: "mcp:toolCall" as const,
  data: {
    kind: "call",
    client: "Bench client",
    tool: "get_market",
    outcome: "ok",
    summary: `Read market ${index}`,
    agentId: mcpAgents[index % MAX_AGENTS]?.id,
  } as ToolCallEvent,
}));

/** The AI Agents page with every seat taken and a stream of tool calls. */
export async function benchAgentCalls(): Promise<BenchResult[]> {
  const { app, browser, page, close } = await openWindow("agents");
  try {
    await page.evaluate(
      (mcpAgents) => window.tavrek.config.update({ mcpAgents, mcpEnabled: true }),
      mcpAgents,
    );
    await page.getByRole("article", { name: `Agent ${MAX_AGENTS - 1}` }).waitFor();
    await page.waitForTimeout(2000);
    const value = await measureLongestTask(browser, page, async () => {
      app.setScenario({ events });
      await page.waitForTimeout(SECONDS * 1000);
    });
    await page
      .getByText(/^Read market \d{3}$/)
      .first()
      .waitFor();
    return [
      {
        name: "Longest task with 12 agents and 20 calls a second",
        value,
        limit: 100,
        mustBe: "below",
        unit: "ms",
      },
    ];
  } finally {
    await close();
  }
}
