/*
 * Turns forecast scores and paper accounts into one verdict that tells the user how far the record
 * supports trading with real money. Two entry points, one over all agents and one for a single
 * agent, each prepare a score, a paper record and a set of headlines, and hand them to the same
 * judge. The forecasts alone choose the verdict; the paper result can only soften a good tone and
 * demand an acknowledgement. A missing board, an agent without forecasts and unreadable accounts
 * are kept apart, since each is told to the user differently.
 */
import type { AgentScore, AgentScoreboard } from "../../engine/ai";
import type { Maybe } from "../../engine/maybe";
import type { AgentPaperAccount } from "../../engine/mcp";
import { formatUsdAbs } from "../../values/formatUsdAbs";
import { hasPaperActivity, markedPaperPnl, sumIfAllKnown } from "../paperAccount";

export type VerdictTone = "good" | "warn" | "bad";

type Verdict = "unavailable" | "none" | "too-few" | "worse" | "no-edge" | "beats";

/** What the agents' forecasts and paper trades say about them. */
export interface RecordVerdict {
  verdict: Verdict;
  tone: VerdictTone;
  headline: string;
  /** The user must acknowledge it before real money is at stake. */
  needsAck: boolean;
  /** Resolved forecasts needed for a verdict. */
  minScored: number;
  /** Realised and open. */
  paperPnlUsd: number | null;
  /** Remarks on the paper P&L. */
  notes: string[];
  forecasts: number | null;
  /** Resolved forecasts that are paired with a market price; null without a scoreboard. */
  settled: number | null;
  /** Against the market, as a fraction. */
  skill: number | null;
}

type PaperRecord = Pick<RecordVerdict, "paperPnlUsd" | "notes">;
/**
 * Optional throughout, because an agent without a row is judged from a total of 0 alone.
 */
type Score = Partial<Pick<AgentScore, "verdict" | "total" | "nPaired" | "skill">>;
type Headlines = (settled: number, minScored: number) => Record<Verdict, string>;

const DEFAULT_MIN_SCORED = 30;

const verdictTones: Record<Verdict, VerdictTone> = {
  unavailable: "bad",
  none: "bad",
  "too-few": "warn",
  worse: "bad",
  "no-edge": "warn",
  beats: "good",
};

const allAgentsHeadlines: Headlines = (settled, minScored) => ({
  unavailable: "The scoreboard is unavailable, so there is no evidence your agents beat the market.",
  none: "Your agents have not recorded a single forecast yet. There is no evidence they beat the market.",
  "too-few": `Not enough resolved forecasts yet to tell if they beat the market (${settled} of ${minScored} needed).`,
  worse: `So far they do NOT beat the market price: the market was more accurate (n=${settled}).`,
  "no-edge": `So far they do NOT beat the market price: no measurable difference (n=${settled}).`,
  beats: `So far they beat the market (n=${settled}). Past markets, not a promise.`,
});

const oneAgentHeadlines: Headlines = (settled, minScored) => ({
  unavailable: "No scoreboard for this agent.",
  none: "No forecasts yet.",
  "too-few": `Too few resolved (${settled} of ${minScored}).`,
  worse: `The market beat it (n=${settled}).`,
  "no-edge": `No measurable edge (n=${settled}).`,
  beats: `Beat the market so far (n=${settled}). Not a promise.`,
});

/** Over all agents. `papers` is by agent id, and null while the accounts are not loaded. */
export function agentsRecordVerdict(
  board: AgentScoreboard | null,
  papers: Record<string, AgentPaperAccount | null> | null,
): RecordVerdict {
  const paper = papers ? paperRecord(Object.values(papers), "a paper position") : unknownPaperRecord;
  // The count of all forecasts replaces the overall row's own total, so it decides whether the
  // verdict is "none".
  const score = board && { ...board.overall, total: board.totalForecasts };
  return judgeRecord(score, board?.minScored, paper, allAgentsHeadlines);
}

export function agentRecordVerdict(
  board: AgentScoreboard | null,
  account: AgentPaperAccount | null,
  agentId: string,
): RecordVerdict {
  // Without rows there is nothing to judge by and the verdict is "unavailable". With rows but none
  // for this agent, a total of 0 makes it "none".
  const score = board?.byAgent
    ? (board.byAgent.find((row) => row.agentId === agentId) ?? { total: 0 })
    : null;
  return judgeRecord(score, board?.minScored, paperRecord([account], "a position"), oneAgentHeadlines);
}

function judgeRecord(
  score: Score | null,
  boardMinScored: Maybe<number>,
  paper: PaperRecord,
  headlines: Headlines,
): RecordVerdict {
  // Only a null or undefined minimum falls back to 30; a board that says 0 keeps it.
  const minScored = boardMinScored ?? DEFAULT_MIN_SCORED;
  const settled = score?.nPaired ?? 0;
  const verdict = verdictOf(score, settled >= minScored);
  // An unknown result counts as not down here, so it leaves the tone alone; needsAck tests for
  // null itself.
  const isPaperDown = (paper.paperPnlUsd ?? 0) < 0;
  // The acknowledgement is skipped only when the forecasts beat the market and the paper result is
  // known and not negative. A paper loss turns "good" into "warn" but never lightens a "bad"
  // verdict.
  return {
    ...paper,
    verdict,
    tone: verdict === "beats" && isPaperDown ? "warn" : verdictTones[verdict],
    headline: headlines(settled, minScored)[verdict],
    needsAck: verdict !== "beats" || isPaperDown || paper.paperPnlUsd === null,
    minScored,
    forecasts: score?.total ?? null,
    settled: score && settled,
    skill: score?.skill ?? null,
  };
}

/**
 * The order matters: no forecasts at all comes before too few, and the minimum comes before the
 * board's own verdict. With 29 of 30 settled, even "agent-better" stays "too-few".
 */
function verdictOf(score: Score | null, hasEnoughSettled: boolean): Verdict {
  if (!score) return "unavailable";
  if (score.total === 0) return "none";
  if (!hasEnoughSettled || !score.verdict || score.verdict === "too-few") return "too-few";
  if (score.verdict === "market-better") return "worse";
  return score.verdict === "indistinguishable" ? "no-edge" : "beats";
}

/**
 * The notes array is shared by the verdicts that use this record, so it must not be changed in
 * place.
 */
const unknownPaperRecord: PaperRecord = {
  paperPnlUsd: null,
  notes: ["Paper accounts not loaded, so paper P&L is unknown."],
};

function paperRecord(accounts: (AgentPaperAccount | null)[], positionName: string): PaperRecord {
  const known = knownPaperRecord(accounts, positionName);
  // An account that could not be read may hold losses, which a known loss doesn't need.
  const isComplete = accounts.every((account) => account?.portfolio);
  // With one account unreadable, a known -50 is still reported, while a known +50 becomes unknown
  // because the other account could outweigh it.
  return isComplete || (known.paperPnlUsd ?? 0) < 0 ? known : unknownPaperRecord;
}

function knownPaperRecord(accounts: (AgentPaperAccount | null)[], positionName: string): PaperRecord {
  // Accounts without activity are left out first, so an idle one can't make the sum unknown.
  const active = accounts.filter(hasPaperActivity);
  if (active.length === 0) return { paperPnlUsd: null, notes: ["No paper trades yet."] };
  // One active account that can't be marked makes the whole sum null, rather than a partial figure
  // that looks complete.
  const paperPnlUsd = sumIfAllKnown(active.map(markedPaperPnl));
  if (paperPnlUsd === null) {
    return { paperPnlUsd, notes: [`Paper P&L unknown: ${positionName} has no bid to mark it at.`] };
  }
  // The amount is printed without its sign, so "DOWN" carries it: -3.5 reads as $3.50.
  const loss = `Paper is DOWN ${formatUsdAbs(paperPnlUsd)} (realised + open, net of fees).`;
  return { paperPnlUsd, notes: paperPnlUsd < 0 ? [loss] : [] };
}
