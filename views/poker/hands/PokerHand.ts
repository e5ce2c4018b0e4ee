import { type MemberId, TABLE_MEMBERS } from "../cast/tableMembers";

export type HandPhase = "present" | "argue" | "vote" | "verdict" | "out";

/** The lettering of a hand's card. */
export interface HandTexts {
  kicker: string;
  title: string;
  dir: "YES" | "NO";
  dirLine: string;
  /** May be empty. */
  facts: string;
}

export interface HandStamp {
  text: string;
  sub: string;
  color: string;
  /** Its age in seconds. */
  t: number;
}

export interface HandDeal {
  /** Hands count from 1. */
  n: number;
  /** The market of a forecasters' hand; null in one of the personas. */
  ticker: string | null;
  texts: HandTexts;
  /** True bets YES, false NO; null stays out. */
  votes: Record<MemberId, boolean | null>;
  /** The hand time at which it ends. */
  doneAt: number;
}

const EXIT_S = 0.7;

/** One hand, and the cues that play it out. Times are seconds since it began. */
export class PokerHand implements HandDeal {
  readonly n: number;
  readonly ticker: string | null;
  readonly texts: HandTexts;
  readonly votes: HandDeal["votes"];
  readonly doneAt: number;
  readonly yes: number;
  readonly no: number;

  phase: HandPhase = "present";
  t = 0;
  /** How many members have laid their bet. */
  shownVotes = 0;
  /** Whether the bot traded. Null before the verdict, and throughout a forecasters' hand. */
  approved: boolean | null = null;
  stamp: HandStamp | null = null;
  /** From 0 to 1 while the card leaves. */
  outT = 0;

  readonly #cues: { at: number; isDone: boolean; run: () => void }[] = [];

  constructor({ n, ticker, texts, votes, doneAt }: HandDeal) {
    this.n = n;
    this.ticker = ticker;
    this.texts = texts;
    this.votes = votes;
    this.doneAt = doneAt;
    this.yes = TABLE_MEMBERS.filter((id) => votes[id] === true).length;
    this.no = TABLE_MEMBERS.filter((id) => votes[id] === false).length;
  }

  get areVotesOpen(): boolean {
    return this.phase !== "present" && this.phase !== "argue";
  }

  /** "4–2" */
  get tallyText(): string {
    return `${this.yes}–${this.no}`;
  }

  at(time: number, run: () => void): void {
    this.#cues.push({ at: time, isDone: false, run });
  }

  advance(dt: number): void {
    this.t += dt;
    for (const cue of this.#cues) {
      if (cue.isDone || cue.at > this.t) continue;
      cue.isDone = true;
      cue.run();
    }
    if (this.stamp) this.stamp.t += dt;
    if (this.phase === "out") this.outT = Math.min(1, this.outT + dt / EXIT_S);
  }
}
