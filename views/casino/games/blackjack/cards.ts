export const SUITS = ["S", "H", "D", "C"] as const;

export type Suit = (typeof SUITS)[number];

export interface PlayingCard {
  /** 1 is the ace, 11 to 13 are jack, queen and king. */
  readonly rank: number;
  readonly suit: Suit;
}

export interface HandTotal {
  total: number;
  /** An ace counts 11. */
  soft: boolean;
}

/** An ace is 1. */
export function cardValue(card: PlayingCard): number {
  return Math.min(card.rank, 10);
}

export function isAce(card: PlayingCard | undefined): boolean {
  return card?.rank === 1;
}

export function handTotal(cards: readonly PlayingCard[]): HandTotal {
  const sum = cards.reduce((total, card) => total + cardValue(card), 0);
  const soft = sum + 10 <= 21 && cards.some(isAce);
  return { total: soft ? sum + 10 : sum, soft };
}

export function isNatural(cards: readonly PlayingCard[]): boolean {
  return cards.length === 2 && handTotal(cards).total === 21;
}

/** What each card of a pair is worth, so a ten and a king are one. Null for any other hand. */
export function pairValue([first, second, third]: readonly PlayingCard[]): number | null {
  return first && second && !third && cardValue(first) === cardValue(second) ? cardValue(first) : null;
}
