/*
 * Turns a market's recent price change into one of four fixed readings and adds notes from the
 * resolution check. Refusals come first, from the settings to the market: AI switched off,
 * provider not usable, market closed. Refusals and readings alike build on `nothing`, so each
 * reply names the provider, the model and the time of asking. The reading bets against a large
 * move: a steep fall counts as cheap, a steep rise as rich.
 */
import type { AiAnalysis, AnalysisLean } from "#model/engine/ai";
import { emptyAnalysis } from "#model/engine/emptyReplies";
import type { Maybe } from "#model/engine/maybe";
import { changeOver } from "../marketData/describeMarket";
import { assessResolution } from "../marketData/resolutionRisk";
import type { Market } from "../markets/market";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { createAiAccess } from "./aiAccess";

interface Leaning {
  lean: AnalysisLean;
  summary: string;
  reasoning: string;
}

/** Cents within a day that make a price look carried away. */
const LARGE_MOVE_CENTS = 6;

/**
 * The `Record` type makes a new leaning fail to compile until it has its texts. Keep digits out of
 * them, since the tests reject any digit in a summary or a reason.
 */
const leanings: Record<AnalysisLean, Leaning> = {
  cheap: {
    lean: "cheap",
    summary: "YES has fallen a good way lately, and the question has not changed.",
    reasoning: "Falls this large often overshoot while nothing about the rules is new.",
  },
  rich: {
    lean: "rich",
    summary: "YES has risen a good way lately, and the question has not changed.",
    reasoning: "Rises this large often overshoot while nothing about the rules is new.",
  },
  fair: {
    lean: "fair",
    summary: "The price has kept its place, so nothing speaks against it.",
    reasoning: "A price that many traders leave alone is usually about right.",
  },
  no_view: {
    lean: "no_view",
    summary: "This market closes too soon or is too young for a reading.",
    reasoning: "There is no record to compare the price with.",
  },
};

/** A reading of the market's own record in place of an AI's. It names no probability, as a real one must not. */
export function analyzeMarket(world: World, conditionId: string): AiAnalysis {
  const access = world.part(createAiAccess);
  const { id: provider, model } = access.current();
  const nothing = { ...emptyAnalysis(), provider, model: model.id, askedAt: world.nowIso() };
  if (!world.config.aiEnabled) {
    return { ...nothing, reason: "AI analysis is off.", fix: "Turn it on in Settings → AI analysis." };
  }
  const obstacle = access.findObstacle(provider);
  // The obstacle's `reason` and `fix` are named like the reply's own fields, so the spread fills
  // both.
  if (obstacle) return { ...nothing, ...obstacle };
  const market = world.markets.find(conditionId);
  // An unknown id gets the same answer as a closed market.
  if (!market || !world.markets.isOpen(market)) {
    return { ...nothing, reason: "This market is closed, so there is nothing left to read." };
  }

  const { lean, summary, reasoning } = leanings[findLean(world, market)];
  // Only doubts are passed on; of these, the ones whose detail contains a digit are dropped below.
  const doubts = assessResolution(world, market).checks.filter(({ level }) => level !== "ok");
  return {
    ...nothing,
    ok: true,
    lean,
    confidence: "low",
    summary: `Practice reading, made without an AI: ${summary}`,
    resolutionNotes: doubts.filter(isInWords).map(({ label, detail }) => `${label}: ${detail}`),
    drivers: ["News that bears on the question", "An early word from whoever resolves it"],
    unknowns: ["Anything outside the practice world: no source was read"],
    reasoning: [reasoning],
  };
}

function findLean(world: World, market: Market): AnalysisLean {
  // A market with no change over 24 to show falls back to the shorter span of 1. If that is null
  // too, there is no view.
  const changeCents = changeOver(world, market, 24) ?? changeOver(world, market, 1);
  if (changeCents === null || market.closesAt - world.now() < HOUR_MS) return "no_view";
  // The limit itself counts as large: a change of -6 gives "cheap", 5 gives "fair" and 8 gives
  // "rich".
  if (Math.abs(changeCents) < LARGE_MOVE_CENTS) return "fair";
  return changeCents > 0 ? "rich" : "cheap";
}

/** Figures could be taken for an estimate. */
function isInWords({ detail }: { detail: Maybe<string> }): boolean {
  return !/\d/.test(detail ?? "");
}
