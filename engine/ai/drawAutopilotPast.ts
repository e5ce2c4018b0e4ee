/*
 * Makes up the runs that Autopilot seems to have had before the first start, going back from the
 * end of the world's past with one entry of `ends` for each. Draws come from a generator seeded by
 * the world, so that its past can be repeated. Besides returning the records, it adds the
 * forecasts of completed runs to the forecast store, which makes a call more than a plain
 * calculation.
 */
import { defaultAgent } from "#model/agents/agentRecord";
import type { AutopilotRun, AutopilotRunStatus } from "#model/engine/autopilot";
import type { Complete } from "#model/engine/maybe";
import { clientForAutopilot } from "../agents/agentClients";
import { createForecastStore } from "../agents/forecastStore";
import { drawFairValue, pickMarket } from "../agents/pickMarket";
import { formatCents } from "../orders/orderTexts";
import { RandomSource } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { countTokens, type TokenCounts } from "./autopilotUsage";

/** Newest first: how each of the runs before the first start ended. */
const ends: AutopilotRunStatus[] = ["ok", "ok", "steps", "ok", "error", "ok", "budget", "stopped"];
const PAUSE_HOURS = 13;
const stepsOfStudy = ["search_markets", "get_market", "get_resolution_risk", "record_forecast"] as const;

/** Runs of the built-in agent, newest first, with the forecasts that they made. */
export function drawAutopilotPast(world: World): Complete<AutopilotRun>[] {
  const { from, to } = world.past;
  const random = new RandomSource(world.seed ^ 0xa070);
  const forecasts = world.part(createForecastStore);
  const who = clientForAutopilot(defaultAgent());
  // `flatMap` lets an entry yield nothing, which happens when its time lies before the world's
  // past or no market is found for it.
  return ends.flatMap((status, index) => {
    // The newest run starts 12 to 13 hours before the end of the past, the next 25 to 26 hours,
    // and the eighth 103 to 104 hours.
    const at = to - (index + 1) * PAUSE_HOURS * HOUR_MS + random.whole(0, HOUR_MS);
    const market = at > from ? pickMarket(world, random, who.agent.rules, at) : null;
    if (!market) return [];
    // Drawn even where it goes unused, so the later draws don't depend on how a run ended or on
    // which forecasts are stored.
    const fairCents = drawFairValue(world, random, who.agent.id, market, at);
    const isFinished = status !== "error" && status !== "stopped";
    // The forecasts outlive a lost record of the runs.
    const isKnown = forecasts.findLatest(who.agent.id, market.conditionId)?.client === who.client;
    if (isFinished && !isKnown) forecasts.add([{ who, market, fairCents, at }]);
    // Two steps end before `record_forecast`, which fits a run that broke off and left no
    // forecast.
    const tools = stepsOfStudy.slice(0, isFinished ? 4 : 2);
    let used: TokenCounts = { inputTokens: 0, outputTokens: 0 };
    // Adds up tokens as a live run does, with steps counted from 0. Four steps come to 4 × 3,500 +
    // 900 × (0 + 1 + 2 + 3) = 19,400 input tokens, plus up to 600 at random for each.
    for (const steps of tools.keys()) used = countTokens({ ...used, steps }, random);
    const { midCents } = world.markets.quote(market, "yes", at);
    const forecast = `${market.title}: fair ${fairCents}¢, market ${formatCents(midCents)}`;
    return {
      id: `run-${ends.length - index}`,
      startedAt: new Date(at).toISOString(),
      finishedAt: new Date(at + tools.length * 4000).toISOString(),
      status,
      trigger: "schedule",
      steps: tools.length,
      ...used,
      tokensEstimated: true,
      costUsd: 0,
      error: status === "error" ? "The practice provider broke off its answer." : null,
      summary: isFinished ? `Practice run with 1 forecast.\n${forecast}` : "Practice run that ended early.",
      tools: tools.map((tool) => ({ tool, brief: market.title, ok: true })),
    };
  });
}
