import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { signedUsd } from "../hud/hudFormatters";
import { finiteOrNull, forgetUnlisted, happenedBefore, sessionPnl } from "./sessionFigures";

export interface PaydayEvent {
  kind: "settlement" | "milestone";
  /** The position's P&L, or the session's. */
  amountUsd: number;
  label: string;
}

const MIN_PAYDAY_USD = 25;
const PAYDAY_SHARE_OF_EQUITY = 0.02;
const MILESTONE_STEP_USD = 100;
const PAYDAY_GAP_MS = 60_000;
const PRUNE_SIZE = 6000;

export function paydayText({ kind, amountUsd, label }: PaydayEvent): string {
  const amount = `${amountUsd < 0 ? "" : "+"}${signedUsd(amountUsd)}`;
  return kind === "milestone" ? `${amount} session P&L` : `${amount} · ${label}`;
}

function paydayThreshold(totalUsd: Maybe<number>): number {
  return Math.max(MIN_PAYDAY_USD, PAYDAY_SHARE_OF_EQUITY * (finiteOrNull(totalUsd) ?? 0));
}

/** Decides when a view celebrates: at a large win, and when the session's P&L passes another $100. */
export class MilestoneTracker {
  readonly #sinceMs: number;
  /** Whether each position was settled at the last check. */
  readonly #seen = new Map<number, boolean>();
  #isPrimed = false;
  #runId: number | null = null;
  #step: number | null = null;
  #lastAt = Number.NEGATIVE_INFINITY;

  /** What settled before `sinceMs`, by the wall clock, makes no payday, however late the list of positions arrives. */
  constructor(sinceMs = Date.now()) {
    this.#sinceMs = sinceMs;
  }

  /** The first check only primes the tracker. `nowMs` is of a clock that never goes back. */
  check(
    positions: readonly BotPosition[],
    account: AccountSnapshot | null,
    labelOf: (position: BotPosition) => string,
    nowMs: number,
  ): PaydayEvent | null {
    const best = this.#takeBestSettlement(positions);
    const milestoneUsd = this.#takeMilestone(account);
    const wasPrimed = this.#isPrimed;
    this.#isPrimed = true;
    if (!wasPrimed || nowMs - this.#lastAt < PAYDAY_GAP_MS) return null;

    let event: PaydayEvent | null = null;
    if (best && best.amountUsd >= paydayThreshold(account?.totalUsd)) {
      event = { kind: "settlement", amountUsd: best.amountUsd, label: labelOf(best.position) };
    } else if (milestoneUsd !== null) {
      event = { kind: "milestone", amountUsd: milestoneUsd, label: "session P&L" };
    }
    if (event) this.#lastAt = nowMs;
    return event;
  }

  #takeBestSettlement(positions: readonly BotPosition[]) {
    let best: { position: BotPosition; amountUsd: number } | null = null;
    for (const position of positions) {
      const isSettled = position.resolved && typeof position.outcomeCorrect === "number";
      const isNew = isSettled && !this.#seen.get(position.id) && !this.#settledEarlier(position);
      this.#seen.set(position.id, isSettled);
      const amountUsd = finiteOrNull(position.pnlUsd);
      if (!isNew || isPaperPosition(position) || amountUsd === null) continue;
      if (!best || amountUsd > best.amountUsd) best = { position, amountUsd };
    }
    forgetUnlisted(this.#seen, positions, PRUNE_SIZE);
    return best;
  }

  #settledEarlier({ resolvedAt }: BotPosition): boolean {
    return happenedBefore(resolvedAt, this.#sinceMs);
  }

  /** The session's P&L, when it has reached a higher step than ever in this run. */
  #takeMilestone(account: AccountSnapshot | null): number | null {
    const runId = account?.sessionRunId ?? this.#runId;
    if (this.#runId !== null && runId !== this.#runId) this.#step = null;
    this.#runId = runId;

    const pnl = sessionPnl(account);
    if (pnl === null) return null;
    const before = this.#step;
    this.#step = Math.max(before ?? 0, Math.floor(pnl / MILESTONE_STEP_USD));
    return before !== null && this.#step > before ? pnl : null;
  }
}
