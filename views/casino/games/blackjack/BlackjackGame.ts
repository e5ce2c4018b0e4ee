/*
 * Runs the user's side of a blackjack table, from building a bet to the payout. Commands reach
 * `perform`: between rounds they change the chip stack or deal, and during a round they become
 * actions on it. The rules work out an action at once, while `CardReveal` lets the cards appear
 * over time; `update` drives it and rebuilds the view as they come out. Stakes leave the save with
 * the deal or the action, but the payout and the message wait for the end of the reveal.
 */
import { formatChips, signedChips } from "../../hud/chipTexts";
import { BaseSession, type KeyBindings, stepKeys } from "../BaseSession";
import { spendChips } from "../casinoSave";
import {
  BRAG_FROM_CHIPS,
  type CasinoContext,
  gameMessage,
  MESSAGE_COLORS,
  netColor,
  payRound,
} from "../session";
import { adviseRound } from "./basicStrategy";
import { CardReveal } from "./CardReveal";
import { type HandTotal, handTotal, type PlayingCard } from "./cards";
import {
  activeHand,
  BLACKJACK_ACTIONS,
  type BlackjackAction,
  type BlackjackHand,
  type BlackjackRound,
  canDouble,
  canSplit,
  dealRound,
} from "./round";

export type BlackjackMove = BlackjackAction | "deal";

export interface ShownHand extends HandTotal, Pick<BlackjackHand, "cards" | "bet" | "doubled" | "result"> {
  /** The one in play, of two. */
  active: boolean;
}

/** The table as the user may know it: it tells nothing of cards that aren't out yet. */
export interface BlackjackView {
  phase: "bet" | "deal" | "play" | "dealer" | "done";
  /** `total` is that of the cards that lie face up. */
  dealer: { cards: (PlayingCard | null)[]; total: number | null };
  hands: ShownHand[];
  tip: BlackjackAction | null;
}

const DEFAULT_CHIP = 25;

const KEYS: KeyBindings = {
  Space: "next",
  Enter: "next",
  KeyN: "next",
  KeyH: "hit",
  KeyX: "double",
  KeyP: "split",
  KeyC: "clear",
  Backspace: "bet",
  ...stepKeys("bet", `chip:${DEFAULT_CHIP}`),
};

const EMPTY_TABLE: BlackjackView = { phase: "bet", dealer: { cards: [], total: null }, hands: [], tip: null };

export class BlackjackGame extends BaseSession {
  readonly table: number;
  /** The denominations of the bet, in the order in which they were put down. */
  #stack: number[];
  /**
   * `settled` comes later than the round's own phase "done": the rules may be through while the
   * dealer's cards are still to be shown. It marks that the payout has been made.
   */
  #play: { round: BlackjackRound; reveal: CardReveal; settled: boolean } | null = null;
  #shown = EMPTY_TABLE;

  constructor(context: CasinoContext, table: number) {
    super(context, KEYS);
    this.table = table;
    this.#stack = this.chips >= DEFAULT_CHIP ? [DEFAULT_CHIP] : [];
    this.#clearFelt();
  }

  get bet(): number {
    return this.#stack.reduce((sum, chip) => sum + chip, 0);
  }

  get busy(): boolean {
    return this.#play !== null && !this.#play.settled;
  }

  /** The same record until something on the felt changes. */
  view(): BlackjackView {
    return this.#shown;
  }

  can(move: BlackjackMove): boolean {
    if (move === "deal") return !this.busy && this.bet > 0 && this.bet <= this.chips;
    // While cards are still on their way there is no hand to act on, so a key pressed too early
    // can't play against a card that isn't visible yet.
    const hand = this.#play?.reveal.caughtUp ? activeHand(this.#play.round) : null;
    if (!this.#play || !hand) return false;
    if (move === "hit" || move === "stand") return true;
    // A double and a split both cost the hand's bet once more. With 50 on the hand and 30 chips
    // left, neither is possible.
    return hand.bet <= this.chips && (move === "double" ? canDouble : canSplit)(this.#play.round);
  }

  canAddChip(chip: number): boolean {
    return !this.busy && this.bet + chip <= this.chips;
  }

  hint(): string {
    return this.busy
      ? "H hit · Space stand · X double · P split · or click the plaques · Esc or move to leave"
      : "Click chips to bet · click your stack to take one back · Space deal · Esc or move to leave";
  }

  override update(dt: number): void {
    super.update(dt);
    if (!this.#play || this.#play.settled) return;
    const step = this.#play.reveal.advance(dt);
    if (step === "waiting") return;
    if (step === "finished") {
      // Set before `#showTable` runs, which gives results and the phase "done" only for a settled
      // play. It also makes the next `update` return early, so a round is paid once.
      this.#play.settled = true;
      this.#finish(this.#play.round);
    }
    this.#showTable();
  }

  /**
   * Returns no chips: the stake was taken at the deal, and a payout comes only from `update` when
   * the reveal is finished.
   */
  close(): void {
    this.#clearFelt();
  }

  protected perform(command: string, argument: string): void {
    if (this.busy) {
      // Space and Enter stand during a round and deal between rounds. The betting commands aren't
      // actions, so they do nothing here and the stack keeps its chips until the round is paid.
      const action = command === "next" ? "stand" : command;
      if (action in BLACKJACK_ACTIONS) this.#act(action as BlackjackAction);
    } else if (command === "deal" || command === "next") this.#deal();
    else if (command === "bet") this.#stack.pop();
    else if (command === "clear") this.#stack = [];
    else if (command === "chip" && this.canAddChip(Number(argument))) this.#stack.push(Number(argument));
  }

  #deal(): void {
    if (this.bet === 0) return;
    // The stake is taken before a card is drawn, so a refusal leaves the shoe and the felt
    // untouched.
    if (!spendChips(this.context, this.bet)) {
      this.msg = gameMessage("Not enough chips — the cashier will top you up", MESSAGE_COLORS.refusal);
      return;
    }
    const round = dealRound(this.context.shoe(this.table), this.bet);
    this.#play = { round, reveal: new CardReveal(round), settled: false };
    this.msg = null;
    this.context.dealerDeals(this.table);
    this.#showTable();
  }

  #act(action: BlackjackAction): void {
    if (!this.#play || !this.can(action)) return;
    const { round, reveal } = this.#play;
    const stakedBefore = round.staked;
    BLACKJACK_ACTIONS[action](round, this.context.shoe(this.table));
    // The round only counts what is at risk, so the difference is what this action added: 25 for a
    // double on 25, 0 for a hit. `can` has already checked that the chips cover it.
    spendChips(this.context, round.staked - stakedBefore);
    // Has to follow the action, because a split is noticed by the number of hands in the round.
    reveal.resume();
    this.context.dealerDeals(this.table);
    this.#showTable();
  }

  #finish(round: BlackjackRound): void {
    const net = payRound(this.context, round.staked, round.returned);
    this.msg = gameMessage(resultText(round, net), netColor(net));
    if (net >= BRAG_FROM_CHIPS) this.context.brag(`🃏 you won ${formatChips(net)} chips at blackjack`);
    // Takes chips off the top until the bet can be paid again: two chips of 25 with 30 left become
    // one. An empty stack is a bet of 0, which ends the loop.
    while (this.bet > this.chips) this.#stack.pop();
  }

  #showTable(): void {
    if (!this.#play) return;
    const { round, reveal, settled } = this.#play;
    const [dealer, hands] = [reveal.dealerCards(), reveal.handCards()];
    const faceUp = dealer.filter((card) => card !== null);
    const ongoing = round.phase === "player" ? "play" : "dealer";
    this.#shown = {
      phase: settled ? "done" : reveal.opened ? ongoing : "deal",
      dealer: { cards: dealer, total: faceUp.length > 0 ? handTotal(faceUp).total : null },
      hands: round.hands.map((hand, index) => ({
        ...handTotal(hands[index] ?? []),
        cards: hands[index] ?? [],
        bet: hand.bet,
        doubled: hand.doubled,
        active: hands.length > 1 && hand === activeHand(round),
        result: settled ? hand.result : null,
      })),
      tip: reveal.caughtUp ? adviseRound(round) : null,
    };
    this.context.bjCards(this.table, dealer, hands);
  }

  #clearFelt(): void {
    this.context.bjCards(this.table, [], []);
  }
}

/**
 * The order decides the text. A natural comes first, and "Bust" is kept for a single hand; a split
 * is told by its net, so one hand won and one lost at the same bet read as a push.
 */
function resultText({ hands, dealer }: BlackjackRound, net: number): string {
  const chips = signedChips(net);
  if (hands.some(({ result }) => result === "blackjack")) return `Blackjack! ${chips}`;
  if (hands.length === 1 && hands[0]?.result === "bust") return `Bust ${chips}`;
  if (net > 0) return `${handTotal(dealer).total > 21 ? "Dealer busts" : "You win"} ${chips}`;
  return net === 0 ? "Push — your bet back" : `Dealer wins ${chips}`;
}
