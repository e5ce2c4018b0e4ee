import { cardValue, handTotal, isAce, type PlayingCard, pairValue } from "./cards";
import {
  activeHand,
  BLACKJACK_ACTIONS,
  type BlackjackAction,
  type BlackjackRound,
  canDouble,
  canSplit,
  dealRound,
} from "./round";
import type { Shoe } from "./Shoe";

/**
 * A row has one letter for each upcard, 2 to 10 and then the ace.
 * P split, S stand, H hit, D double or else hit, d double or else stand.
 */
type Chart = Readonly<Record<number, string>>;

/** By the value of one card, with the ace as 1. */
const PAIRS: Chart = {
  1: "PPPPPPPPPP",
  2: "PPPPPP----",
  3: "PPPPPP----",
  4: "---PP-----",
  6: "PPPPP-----",
  7: "PPPPPP----",
  8: "PPPPPPPPPP",
  9: "PPPPP-PP--",
};

const SOFT_TOTALS: Chart = {
  12: "HHHDDHHHHH",
  13: "HHHDDHHHHH",
  14: "HHHDDHHHHH",
  15: "HHDDDHHHHH",
  16: "HHDDDHHHHH",
  17: "HDDDDHHHHH",
  18: "dddddSSHHH",
  19: "SSSSdSSSSS",
};

const HARD_TOTALS: Chart = {
  9: "HDDDDHHHHH",
  10: "DDDDDDDDHH",
  11: "DDDDDDDDDD",
  12: "HHSSSHHHHH",
  13: "SSSSSHHHHH",
  14: "SSSSSHHHHH",
  15: "SSSSSHHHHH",
  16: "SSSSSHHHHH",
};

const MAX_AUTOMATIC_ACTIONS = 40;

export function basicStrategy(
  cards: readonly PlayingCard[],
  upcard: PlayingCard,
  allowed: { canDouble: boolean; canSplit: boolean },
): BlackjackAction {
  const column = (isAce(upcard) ? 11 : cardValue(upcard)) - 2;
  const pair = allowed.canSplit ? pairValue(cards) : null;
  if (pair && PAIRS[pair]?.[column] === "P") return "split";

  const { total, soft } = handTotal(cards);
  const letter = (soft ? SOFT_TOTALS : HARD_TOTALS)[total]?.[column] ?? (total < 17 ? "H" : "S");
  if (allowed.canDouble && (letter === "D" || letter === "d")) return "double";
  return letter === "H" || letter === "D" ? "hit" : "stand";
}

/** The best action for the hand in play; null when there is none. */
export function adviseRound(
  round: BlackjackRound,
  canAfford: (chips: number) => boolean = () => true,
): BlackjackAction | null {
  const hand = activeHand(round);
  if (!hand) return null;
  return basicStrategy(hand.cards, round.dealer[0], {
    canDouble: canDouble(round) && canAfford(hand.bet),
    canSplit: canSplit(round) && canAfford(hand.bet),
  });
}

/** Plays a whole round. `canAfford` is asked for all that would be at risk beyond the first bet. */
export function autoPlayHand(shoe: Shoe, bet: number, canAfford: (chips: number) => boolean): BlackjackRound {
  const round = dealRound(shoe, bet);
  for (let count = 0; count < MAX_AUTOMATIC_ACTIONS; count++) {
    const action = adviseRound(round, (more) => canAfford(round.staked - bet + more));
    if (!action) break;
    BLACKJACK_ACTIONS[action](round, shoe);
  }
  return round;
}
