import type { PlayingCard } from "./cards";
import type { BlackjackRound } from "./round";

const PAUSE_S = { action: 0.05, card: 0.32, holeCard: 0.45, dealerCard: 0.5 };

/** What of a round lies on the felt. The rules run ahead; this follows them one card at a time. */
export class CardReveal {
  readonly #round: BlackjackRound;
  #shownPlayer = [0];
  #shownDealer = 0;
  #holeOpen = false;
  #wait = PAUSE_S.action;

  constructor(round: BlackjackRound) {
    this.#round = round;
  }

  /** The first four cards are out. */
  get opened(): boolean {
    return this.#shownDealer >= 2;
  }

  get caughtUp(): boolean {
    return this.opened && this.#laggingHand() < 0;
  }

  /** The hole card is null while it lies face down. */
  dealerCards(): (PlayingCard | null)[] {
    return this.#round.dealer
      .slice(0, this.#shownDealer)
      .map((card, index) => (index === 1 && !this.#holeOpen ? null : card));
  }

  handCards(): PlayingCard[][] {
    return this.#round.hands.map(({ cards }, index) => cards.slice(0, this.#shownPlayer[index]));
  }

  /** To be called after each action. The two hands of a split start anew, with one card each. */
  resume(): void {
    if (this.#round.hands.length > this.#shownPlayer.length) this.#shownPlayer = [1, 1];
    this.#wait = PAUSE_S.action;
  }

  /** "finished" once the round is over and its last card has had its moment. */
  advance(dt: number): "waiting" | "changed" | "finished" {
    this.#wait -= dt;
    if (this.#wait > 0) return "waiting";
    const pause = this.#showNext();
    if (pause === null) return this.#round.phase === "done" ? "finished" : "waiting";
    this.#wait = pause;
    return "changed";
  }

  /** Returns the pause that follows, or null when there is nothing to show. */
  #showNext(): number | null {
    if (!this.opened && (this.#shownPlayer[0] ?? 0) > this.#shownDealer) {
      this.#shownDealer++;
      return PAUSE_S.card;
    }
    const hand = this.#laggingHand();
    if (hand >= 0) {
      this.#shownPlayer[hand] = (this.#shownPlayer[hand] ?? 0) + 1;
      return PAUSE_S.card;
    }
    if (this.#round.phase !== "done") return null;
    if (!this.#holeOpen) {
      this.#holeOpen = true;
      return PAUSE_S.holeCard;
    }
    if (this.#shownDealer === this.#round.dealer.length) return null;
    this.#shownDealer++;
    return PAUSE_S.dealerCard;
  }

  #laggingHand(): number {
    return this.#round.hands.findIndex(({ cards }, index) => (this.#shownPlayer[index] ?? 0) < cards.length);
  }
}
