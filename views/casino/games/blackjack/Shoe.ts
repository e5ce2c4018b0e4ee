/*
 * Supplies cards from several decks mixed together. It shuffles itself when built and again if
 * drawn empty, but only reports that the cut is reached: the deal has to ask, so that no round is
 * interrupted.
 */
import { type Rng, randomInt } from "../../../kit/random";
import { type PlayingCard, SUITS } from "./cards";

const DECK: readonly PlayingCard[] = SUITS.flatMap((suit) =>
  Array.from({ length: 13 }, (_, index) => ({ rank: index + 1, suit })),
);
const CUT_SHARE = 0.25;

/** Lives as long as its table; the user and the agents there draw from the same one. */
export class Shoe {
  /** Drawn from the end. */
  cards: PlayingCard[] = [];
  readonly #rng: Rng;
  readonly #decks: number;
  readonly #cut: number;

  constructor(rng: Rng, decks = 6) {
    this.#rng = rng;
    this.#decks = decks;
    // Six decks give 312 × 0.25 = 78, so a shuffle is due at 78 cards left but not at 79.
    this.#cut = Math.floor(decks * DECK.length * CUT_SHARE);
    this.shuffle();
  }

  get remaining(): number {
    return this.cards.length;
  }

  get needsShuffle(): boolean {
    return this.remaining <= this.#cut;
  }

  shuffle(): void {
    const cards = Array.from({ length: this.#decks }, () => DECK).flat();
    for (let i = cards.length - 1; i > 0; i--) {
      const j = randomInt(this.#rng, i + 1);
      [cards[i], cards[j]] = [cards[j] as PlayingCard, cards[i] as PlayingCard];
    }
    this.cards = cards;
  }

  draw(): PlayingCard {
    if (this.remaining === 0) this.shuffle();
    return this.cards.pop() as PlayingCard;
  }
}
