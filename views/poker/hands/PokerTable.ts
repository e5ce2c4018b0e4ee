/*
 * Runs the table frame by frame: snapshots, agenda items and analyses are taken in between frames,
 * and update turns them into hands, reactions and score repaints. Whether seats is null decides
 * the source: the personas play the queued signals and react to settlements, while the forecasters
 * play the agenda. One hand is out at a time, and it plays its own cues until doneAt. Votes filed
 * when a signal is dealt are used again when its position settles, to score the members and to
 * shape the reaction.
 */
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { signalKey } from "#model/engine/signalKey";
import { formatCents } from "#ui/kit/formatters";
import { providerName } from "../../kit/beats/activityTexts";
import type { AiAnalysisEvent } from "../../kit/beats/stagedEvents";
import type { ViewSnapshot } from "../../kit/liveView";
import { pushCapped } from "../../kit/pushCapped";
import type { Rng } from "../../kit/random";
import { posFeatures, sigFeatures } from "../cast/handFeatures";
import { ruleVotes, type Votes } from "../cast/personas";
import { type MemberId, TABLE_MEMBERS } from "../cast/tableMembers";
import { accuracyBoard, type ScoreRow } from "../seats/scoreBoards";
import type { SeatMode, TableSeat } from "../seats/tableSeats";
import { type AgendaItem, dealAgentsHand } from "./agentsHand";
import type { PokerHand } from "./PokerHand";
import { dealPersonaHand } from "./personaHand";
import { forecastersPayday, PAYDAY_S, personasPayday, reactToSettlement } from "./reactions";
import { TableActors } from "./TableActors";
import { TableIntake } from "./TableIntake";
import type { TableHost } from "./tableHost";

export interface PokerTableOptions {
  host: TableHost;
  random: Rng;
  /** Milliseconds since the epoch. */
  now(): number;
}

/** Seconds before the next hand. */
const GAPS = { first: 1.2, afterHand: 0.6, afterAbort: 0.8 };
const FIRST_REACTION_S = 6;
const REACTION_GAP_S = 5.5;
const SCORE_REPAINT_S = 0.5;
const MAX_AGENDA = 4;
const MAX_WAITING_REACTIONS = 6;
const MAX_FILED_VOTES = 300;
const MAX_ANALYSES = 50;
const ANALYSIS_MAX_AGE_MS = 24 * 3_600_000;

/** The hand engine: deals one hand after another, from the bot's signals or from the forecasters' calls. */
export class PokerTable {
  hand: PokerHand | null = null;
  /** Null while the personas play. */
  seats: readonly TableSeat[] | null = null;
  /** Seconds of payday left. */
  paydayT = 0;
  /** In seat order. */
  readonly scoreRows: readonly ScoreRow[] = TABLE_MEMBERS.map((id) => ({ id, right: 0, n: 0 }));

  readonly #actors: TableActors;
  readonly #intake: TableIntake;
  readonly #now: () => number;
  readonly #agenda: AgendaItem[] = [];
  readonly #waitingReactions: BotPosition[] = [];
  /** The members' own votes on each signal that was played. */
  readonly #filedVotes = new Map<string, Votes>();
  /** By condition id. */
  readonly #analyses = new Map<string, { event: AiAnalysisEvent; at: number }>();
  #latest: ViewSnapshot | null = null;
  #handsDealt = 0;
  #untilHand = GAPS.first;
  #untilReaction = FIRST_REACTION_S;
  #untilScore = 0;
  #isScoreStale = true;

  constructor({ host, random, now }: PokerTableOptions) {
    this.#actors = new TableActors(host, random);
    this.#intake = new TableIntake(now());
    this.#now = now;
  }

  get mode(): SeatMode {
    return this.seats ? "agents" : "personas";
  }

  get mood(): MemberId {
    return this.#actors.mood;
  }

  get currentTicker(): string | null {
    return this.hand?.ticker ?? null;
  }

  seatOf(id: MemberId): TableSeat | undefined {
    return this.seats?.find(({ member }) => member === id);
  }

  /** Whether that member's chair is taken. */
  isSeated(id: MemberId): boolean {
    return this.seats === null || this.seatOf(id) !== undefined;
  }

  /** A hand can't go on once its players have changed. */
  setSeats(seats: readonly TableSeat[] | null): void {
    // Seat ids in order, so a fresh array with the same players is no change, but a new order is.
    // Null gives undefined, which differs from any list.
    const lineUp = (list: typeof seats) => list?.map(({ forecaster }) => forecaster.seatId).join("\n");
    const hasChanged = lineUp(seats) !== lineUp(this.seats);
    this.seats = seats;
    if (!hasChanged) return;
    this.abort();
    if (seats) return;
    this.#agenda.length = 0;
    // The score isn't painted while forecasters sit, so it is due again when the personas return.
    this.#isScoreStale = true;
  }

  noteAgenda(ticker: string, title: string | null): void {
    // A hand whose card is already leaving doesn't count, so its market can be queued for another.
    const isBeingPlayed = this.currentTicker === ticker && this.hand?.phase !== "out";
    if (isBeingPlayed || this.#agenda.some((item) => item.ticker === ticker)) return;
    pushCapped(this.#agenda, { ticker, title }, MAX_AGENDA);
  }

  noteAnalysis(event: AiAnalysisEvent, at: number): void {
    setNewest(this.#analyses, event.conditionId, { event, at }, MAX_ANALYSES);
  }

  abort(): void {
    this.#endHand(GAPS.afterAbort);
    this.#actors.reset();
  }

  ingest(snapshot: ViewSnapshot): void {
    this.#latest = snapshot;
    const { isNewRun, settled } = this.#intake.take(snapshot);
    // The reset comes before the settling, so that trades settled in the same snapshot count for
    // the new run.
    if (isNewRun) {
      for (const row of this.scoreRows) row.right = row.n = 0;
      this.#isScoreStale = true;
    }
    for (const position of settled) this.#settle(position);
  }

  payday(): void {
    this.paydayT = PAYDAY_S;
    const seated = this.seats?.map(({ member }) => member);
    if (seated) forecastersPayday(this.#actors, seated);
    else personasPayday(this.#actors);
  }

  /**
   * A new hand is dealt before the advance and so gets this frame's time as well. Payday is
   * counted down before the reactions, which may then start in the frame in which it ends.
   */
  update(dt: number): void {
    this.#actors.clock.advance(dt);
    this.paydayT = Math.max(0, this.paydayT - dt);
    this.#showScore(dt);
    if (!this.hand) this.#dealWhenDue(dt);
    this.hand?.advance(dt);
    if (this.hand && this.hand.t >= this.hand.doneAt) this.#endHand(GAPS.afterHand);
    this.#reactWhenDue(dt);
  }

  #showScore(dt: number): void {
    this.#untilScore -= dt;
    if (this.#untilScore > 0 || !this.#isScoreStale || this.seats) return;
    this.#untilScore = SCORE_REPAINT_S;
    this.#isScoreStale = false;
    this.#actors.host.room.setScore(accuracyBoard(this.scoreRows));
  }

  #dealWhenDue(dt: number): void {
    // Goes on falling below 0 while there is nothing to play, so a later arrival is dealt in the
    // next frame.
    this.#untilHand -= dt;
    if (this.#untilHand > 0) return;
    const n = this.#handsDealt + 1;
    if (this.seats) {
      const item = this.#agenda.shift();
      if (item) this.hand = dealAgentsHand(this.#actors, n, item, this.seats);
    } else if (this.#latest?.account) {
      // There is none while the engine is down, and no hand may end with what the bot does then.
      const signal = this.#intake.queue.shift();
      if (signal) this.hand = this.#dealSignal(n, signal);
    }
    // An agenda item may yield no hand. The number is then kept for the next one, and the gap
    // isn't restarted.
    if (this.hand) this.#handsDealt = n;
  }

  #dealSignal(n: number, signal: SignalRecord): PokerHand {
    const features = sigFeatures(signal, this.#latest);
    const votes = ruleVotes(features);
    setNewest(this.#filedVotes, signalKey(signal), votes, MAX_FILED_VOTES);
    return dealPersonaHand(this.#actors, {
      n,
      signal,
      features,
      ruleVotes: votes,
      // Passed as functions, because snapshots and analyses go on arriving while the hand runs.
      latest: () => this.#latest,
      citation: () => this.#aiCite(signal.ticker),
    });
  }

  #endHand(gap: number): void {
    this.hand = null;
    this.#untilHand = gap;
    for (const seat of TABLE_MEMBERS.keys()) this.#actors.host.room.setBet(seat, null);
  }

  #settle(position: BotPosition): void {
    const votes = this.#votesOn(position);
    const hasWon = position.outcomeCorrect === 1;
    for (const row of this.scoreRows) {
      row.n += 1;
      // A member who stayed out has null, which equals neither result, so it counts as wrong.
      if (votes[row.id] === hasWon) row.right += 1;
    }
    this.#isScoreStale = true;
    // Scores are kept for the personas even while forecasters sit, but those settlements get no
    // reaction later.
    if (this.seats) return;
    const waiting = this.#waitingReactions;
    if (waiting.push(position) <= MAX_WAITING_REACTIONS) return;
    // The seventh makes the list sort by size, gain or loss alike, and lose its smallest; null
    // counts as 0. What remains is played largest first.
    waiting.sort((a, b) => Math.abs(b.pnlUsd ?? 0) - Math.abs(a.pnlUsd ?? 0)).splice(MAX_WAITING_REACTIONS);
  }

  /** Never into the middle of an argument, or of the payday that the same trade has caused. */
  #reactWhenDue(dt: number): void {
    this.#untilReaction -= dt;
    const isTableFree = !this.hand || this.hand.phase === "present" || this.hand.phase === "out";
    // The exact comparison works because update stops the payday at 0.
    const isDue = this.#untilReaction <= 0 && this.paydayT === 0;
    const position = isDue && !this.seats && isTableFree && this.#waitingReactions.shift();
    if (!position) return;
    this.#untilReaction = REACTION_GAP_S;
    reactToSettlement(this.#actors, position, this.#votesOn(position));
  }

  #votesOn(position: BotPosition): Votes {
    const filed = this.#filedVotes.get(signalKey({ source: position.signalSource, id: position.signalId }));
    // Signals that were never dealt, or whose votes have been pushed out, are voted on afresh from
    // the position.
    return filed ?? ruleVotes(posFeatures(position, this.#latest));
  }

  #aiCite(ticker: string): string | null {
    const filed = this.#analyses.get(ticker);
    const ageMs = this.#now() - (filed?.at ?? 0);
    if (!filed || ageMs > ANALYSIS_MAX_AGE_MS) return null;
    const { provider, fairCents, verdict } = filed.event;
    const fair = fairCents === null ? "no fair value" : `fair ${formatCents(fairCents)}`;
    return `${providerName(provider)}, ${ageText(ageMs)}: ${fair} · ${verdict}`;
  }
}

/** Beyond `limit` entries, the one that was set longest ago goes. */
function setNewest<Value>(map: Map<string, Value>, key: string, value: Value, limit: number): void {
  // Setting an existing key would leave it in its old place, so it is deleted first to move to the
  // end. The first key is then the one set longest ago.
  map.delete(key);
  map.set(key, value);
  const [oldest] = map.keys();
  if (map.size > limit && oldest !== undefined) map.delete(oldest);
}

function ageText(ageMs: number): string {
  // Rounded before comparing: 29 seconds are "just now", 30 are "1m ago", and 59.5 minutes already
  // read "1h ago". Hours are rounded too, so 89 minutes give 1 and 90 give 2.
  const minutes = Math.round(ageMs / 60_000);
  if (minutes < 1) return "just now";
  return minutes < 60 ? `${minutes}m ago` : `${Math.round(minutes / 60)}h ago`;
}
