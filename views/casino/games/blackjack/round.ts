import { handTotal, isAce, isNatural, type PlayingCard, pairValue } from "./cards";
import type { Shoe } from "./Shoe";

type HandResult = "bust" | "push" | "blackjack" | "lose" | "win";

export type BlackjackAction = "split" | "double" | "stand" | "hit";

export interface BlackjackHand {
  cards: PlayingCard[];
  bet: number;
  doubled: boolean;
  /** It takes no more actions. */
  done: boolean;
  /** One of the two hands of a split. */
  split: boolean;
  /** Null until the round is settled. */
  result: HandResult | null;
}

/** Only reports chips: the caller takes each bet before the action, and pays `returned` at the end. */
export interface BlackjackRound {
  /** The upcard, the hole card, then what the dealer draws. */
  dealer: [PlayingCard, PlayingCard, ...PlayingCard[]];
  hands: BlackjackHand[];
  /** Index of the hand in play. */
  active: number;
  phase: "player" | "done";
  /** Doubles and the split included. */
  staked: number;
  /** Stakes included. */
  returned: number;
}

const DEALER_STANDS_ON = 17;

const WINNINGS_PER_CHIP: Record<HandResult, number> = { blackjack: 1.5, win: 1, push: 0, lose: -1, bust: -1 };

export const BLACKJACK_ACTIONS: Record<BlackjackAction, (round: BlackjackRound, shoe: Shoe) => void> = {
  hit: hitHand,
  stand: standHand,
  double: doubleDown,
  split: splitHand,
};

export function dealRound(shoe: Shoe, bet: number): BlackjackRound {
  if (shoe.needsShuffle) shoe.shuffle();
  const [first, upcard, second, hole] = [shoe.draw(), shoe.draw(), shoe.draw(), shoe.draw()];
  const hand = newHand(bet, [first, second]);
  const round: BlackjackRound = {
    dealer: [upcard, hole],
    hands: [hand],
    active: 0,
    phase: "player",
    staked: bet,
    returned: 0,
  };
  if (isNatural(hand.cards) || isNatural(round.dealer)) settleRound(round);
  return round;
}

export function activeHand(round: BlackjackRound): BlackjackHand | null {
  return round.phase === "player" ? (round.hands[round.active] ?? null) : null;
}

/** A split ace never gets here: it is done with its second card. */
export function canDouble(round: BlackjackRound): boolean {
  return activeHand(round)?.cards.length === 2;
}

export function canSplit(round: BlackjackRound): boolean {
  const hand = activeHand(round);
  return hand !== null && round.hands.length === 1 && pairValue(hand.cards) !== null;
}

function hitHand(round: BlackjackRound, shoe: Shoe): void {
  const hand = activeHand(round);
  if (!hand) return;
  hand.cards.push(shoe.draw());
  if (handTotal(hand.cards).total >= 21) standHand(round, shoe);
}

function standHand(round: BlackjackRound, shoe: Shoe): void {
  const hand = activeHand(round);
  if (!hand) return;
  hand.done = true;
  advanceHands(round, shoe);
}

function doubleDown(round: BlackjackRound, shoe: Shoe): void {
  const hand = activeHand(round);
  if (!hand || !canDouble(round)) return;
  round.staked += hand.bet;
  hand.bet *= 2;
  hand.doubled = true;
  hand.cards.push(shoe.draw());
  standHand(round, shoe);
}

function splitHand(round: BlackjackRound, shoe: Shoe): void {
  const hand = activeHand(round);
  if (!hand || !canSplit(round)) return;
  round.staked += hand.bet;
  hand.split = true;
  round.hands.push(newHand(hand.bet, hand.cards.splice(1), true));
  advanceHands(round, shoe);
}

/** Won or lost beyond the stake; 0 before the settlement. A natural's 3 to 2 is rounded down. */
export function handWinnings({ bet, result }: Pick<BlackjackHand, "bet" | "result">): number {
  return result ? Math.floor(bet * WINNINGS_PER_CHIP[result]) : 0;
}

function newHand(bet: number, cards: PlayingCard[], split = false): BlackjackHand {
  return { cards, bet, doubled: false, done: false, split, result: null };
}

/** A split hand gets its second card only when play reaches it. */
function advanceHands(round: BlackjackRound, shoe: Shoe): void {
  for (let hand = activeHand(round); hand; hand = activeHand(round)) {
    if (hand.cards.length === 1) {
      hand.cards.push(shoe.draw());
      hand.done = isAce(hand.cards[0]) || handTotal(hand.cards).total === 21;
    }
    if (!hand.done) return;
    round.active++;
  }
  if (round.hands.some((hand) => handTotal(hand.cards).total <= 21)) {
    while (handTotal(round.dealer).total < DEALER_STANDS_ON) round.dealer.push(shoe.draw());
  }
  settleRound(round);
}

function settleRound(round: BlackjackRound): void {
  for (const hand of round.hands) {
    hand.done = true;
    hand.result = resultOf(hand, round.dealer);
    round.returned += hand.bet + handWinnings(hand);
  }
  round.phase = "done";
}

function resultOf(hand: BlackjackHand, dealer: readonly PlayingCard[]): HandResult {
  const { total } = handTotal(hand.cards);
  const dealerTotal = handTotal(dealer).total;
  if (total > 21) return "bust";
  if (!hand.split && isNatural(hand.cards)) return isNatural(dealer) ? "push" : "blackjack";
  if (isNatural(dealer)) return "lose";
  if (dealerTotal > 21 || total > dealerTotal) return "win";
  return total === dealerTotal ? "push" : "lose";
}
