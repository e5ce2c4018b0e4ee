import type { ResolutionCheck, ResolutionRiskReport, RiskLevel } from "../../model/engine/terminalMarkets";
import type { Market } from "../markets/market";
import { hashFraction } from "../world/randomSource";
import type { World } from "../world/world";
import { OFFLINE_NOTE } from "./describeMarket";
import { describeRelated } from "./relatedMarkets";

type Verdict = [level: RiskLevel, detail: string];

interface RiskCheck {
  id: string;
  label: string;
  /** What the practice wording says when all is well, and when it is not. */
  calm: string;
  doubtful: string;
  /** Overrides the wording with something that the market itself shows. */
  judge?(world: World, market: Market): Verdict;
}

/** Checks that must have been made before a score means anything. */
const LEAST_CHECKS = 4;
const levelPoints: Record<RiskLevel, number> = { ok: 0, watch: 50, risk: 100, unknown: 0 };
const HOUR_MS = 3_600_000;

const riskChecks: RiskCheck[] = [
  { id: "resolver", label: "Who decides", calm: "A named resolver.", doubtful: "The resolver is not named." },
  {
    id: "source",
    label: "Resolution source",
    calm: "One public source.",
    doubtful: "Several sources may differ.",
  },
  {
    id: "wording",
    label: "Wording",
    calm: "The terms are defined.",
    doubtful: "A key term is left undefined.",
  },
  { id: "deadline", label: "Deadline", calm: "Date and time are given.", doubtful: "The hour is left open." },
  { id: "timezone", label: "Time zone", calm: "The time zone is named.", doubtful: "No time zone is named." },
  { id: "early", label: "Early resolution", calm: "Only at the close.", doubtful: "May resolve early." },
  {
    id: "ties",
    label: "Ties and cancellation",
    calm: "Both are covered.",
    doubtful: "A tie is not covered.",
  },
  {
    id: "disputes",
    label: "Past disputes",
    calm: "None in this series.",
    doubtful: "The series was disputed before.",
  },
  {
    id: "siblings",
    label: "Sibling markets",
    calm: "",
    doubtful: "",
    judge(world, market) {
      const { negRisk, sumProbability } = describeRelated(world, market);
      if (!negRisk || sumProbability === null) return ["ok", "No sibling market can contradict this one."];
      const gap = Math.abs(sumProbability - 100);
      return [
        gap > 12 ? "risk" : gap > 4 ? "watch" : "ok",
        `The legs add up to ${sumProbability.toFixed(1)}¢.`,
      ];
    },
  },
  {
    id: "spread",
    label: "Spread",
    calm: "",
    doubtful: "",
    judge(world, market) {
      const { spreadCents } = world.markets.quote(market, "yes");
      return [spreadCents > 2 ? "watch" : "ok", `Quoted ${spreadCents.toFixed(1)}¢ wide.`];
    },
  },
  {
    id: "time",
    label: "Time left",
    calm: "",
    doubtful: "",
    judge(world, market) {
      const hours = (market.closesAt - world.now()) / HOUR_MS;
      return hours < 1
        ? ["watch", "Closes within the hour."]
        : ["ok", `Closes in ${Math.round(hours)} hours.`];
    },
  },
];

export function assessResolution(world: World, market: Market): ResolutionRiskReport {
  const isOffline = world.config.terminalOfflineMode;
  const checks = isOffline ? [] : riskChecks.map((check) => runCheck(world, market, check));
  const resolved = checks.filter((check) => check.resolved);
  const points = resolved.reduce((sum, { level }) => sum + levelPoints[level], 0);
  const isScored = resolved.length >= LEAST_CHECKS;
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

function runCheck(world: World, market: Market, check: RiskCheck): ResolutionCheck {
  const { id, label, calm, doubtful, judge } = check;
  const draw = hashFraction(market.seed, riskChecks.indexOf(check), 31);
  if (judge) {
    const [level, detail] = judge(world, market);
    return { id, label, detail, level, resolved: true };
  }
  if (draw < 0.08) {
    return { id, label, detail: "The practice provider gave no answer.", level: "unknown", resolved: false };
  }
  const level = draw < 0.14 ? "risk" : draw < 0.3 ? "watch" : "ok";
  return { id, label, detail: level === "ok" ? calm : doubtful, level, resolved: true };
}
