/*
 * Rates how doubtful a market's resolution looks. Eight checks of the wording are drawn from the
 * market's seed, so they stay the same for its whole life; three more are judged from its event,
 * its quote and the clock, so they can change between calls. The score is the average of the
 * points of those checks that gave an answer. Offline, no check is made and the score is null.
 */
import type { Complete } from "#model/engine/maybe";
import type { ResolutionCheck, ResolutionRiskReport, RiskLevel } from "#model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { hashFraction } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";
import { describeRelated } from "./relatedMarkets";

type Verdict = [level: RiskLevel, detail: string];

/** Checks that must have been made before a score means anything. */
const MIN_CHECKS = 4;
/**
 * The 0 for `unknown` lowers no average: such checks are listed as unresolved and dropped before
 * the points are summed.
 */
const levelPoints: Record<RiskLevel, number> = { ok: 0, watch: 50, risk: 100, unknown: 0 };

/** What the wording of the rules is read for, with what it says when all is well, and when it is not. */
const wordingChecks: [id: string, label: string, calm: string, doubtful: string][] = [
  ["resolver", "Who decides", "A named resolver.", "The resolver is not named."],
  ["source", "Resolution source", "One public source.", "Several sources may differ."],
  ["wording", "Wording", "The terms are defined.", "A key term is left undefined."],
  ["deadline", "Deadline", "Date and time are given.", "The hour is left open."],
  ["timezone", "Time zone", "The time zone is named.", "No time zone is named."],
  ["early", "Early resolution", "Only at the close.", "May resolve early."],
  ["ties", "Ties and cancellation", "Both are covered.", "A tie is not covered."],
  ["disputes", "Past disputes", "None in this series.", "The series was disputed before."],
];

/** What the market itself shows. */
const marketChecks: [id: string, label: string, judge: (world: World, market: Market) => Verdict][] = [
  [
    "siblings",
    "Sibling markets",
    (world, market) => {
      const { negRisk, sumProbability } = describeRelated(world, market);
      // Only when exactly one leg can win must the prices add up to 100. Other events may sum to
      // anything, so they pass.
      if (!negRisk || sumProbability === null) return ["ok", "No sibling market can contradict this one."];
      // A sum of 104.0 is still ok, 105.3 is a watch and 113.0 a risk; too low a sum counts the
      // same as too high.
      const gap = Math.abs(sumProbability - 100);
      return [
        gap > 12 ? "risk" : gap > 4 ? "watch" : "ok",
        `The legs add up to ${sumProbability.toFixed(1)}¢.`,
      ];
    },
  ],
  [
    "spread",
    "Spread",
    (world, market) => {
      const { spreadCents } = world.markets.quote(market, "yes");
      return [spreadCents > 2 ? "watch" : "ok", `Quoted ${spreadCents.toFixed(1)}¢ wide.`];
    },
  ],
  [
    "time",
    "Time left",
    (world, market) => {
      const hours = (market.closesAt - world.now()) / HOUR_MS;
      return hours < 1
        ? ["watch", "Closes within the hour."]
        : ["ok", `Closes in ${Math.round(hours)} hours.`];
    },
  ],
];

export function assessResolution(world: World, market: Market): ResolutionRiskReport {
  const isOffline = world.config.terminalOfflineMode;
  const checks = isOffline ? [] : listChecks(world, market);
  const resolved = checks.filter((check) => check.resolved);
  // With ten answers, one at risk and two at watch, the points are 200 and the score is 20.
  const points = resolved.reduce((sum, { level }) => sum + levelPoints[level], 0);
  // The three market checks always answer, so at least one wording check must answer too before
  // there is a score.
  const isScored = resolved.length >= MIN_CHECKS;
  return {
    conditionId: market.conditionId,
    checks,
    resolvedCount: resolved.length,
    totalCount: checks.length,
    score: isScored ? Math.round(points / resolved.length) : null,
    scoreNote: isOffline
      ? OFFLINE_NOTE
      : "0 is calm, 100 is risky. The wording of practice markets is invented.",
    resolverName: isOffline ? null : "Practice resolver",
    resolutionSource: isOffline ? null : "the practice world's own record",
    fetchedAt: world.nowIso(),
  };
}

function listChecks(world: World, market: Market): Complete<ResolutionCheck>[] {
  const ofWording = wordingChecks.map(([id, label, calm, doubtful], index): Complete<ResolutionCheck> => {
    // The index is part of the draw, so reordering `wordingChecks` gives existing markets other
    // verdicts.
    const draw = hashFraction(market.seed, index, 31);
    if (draw < 0.08) {
      return {
        id,
        label,
        detail: "The practice provider gave no answer.",
        level: "unknown",
        resolved: false,
      };
    }
    // Draws below 0.08 have already left as unanswered. Of the rest, 0.1 is a risk, 0.2 a watch
    // and 0.3 ok.
    const level = draw < 0.14 ? "risk" : draw < 0.3 ? "watch" : "ok";
    // Watch and risk share the doubtful text; only the level tells them apart.
    return { id, label, detail: level === "ok" ? calm : doubtful, level, resolved: true };
  });
  const ofMarket = marketChecks.map(([id, label, judge]): Complete<ResolutionCheck> => {
    const [level, detail] = judge(world, market);
    return { id, label, detail, level, resolved: true };
  });
  return [...ofWording, ...ofMarket];
}
