/*
 * Runs one seat at a slot machine. A spin takes the bet, draws the result and starts the reels,
 * and `update` settles that stored result once enough time has passed. While `spinning` is set,
 * neither another spin nor a change of bet gets through.
 */
import { formatChips } from "../../hud/chipTexts";
import { BaseSession, type KeyBindings, stepKeys } from "../BaseSession";
import { spendChips } from "../casinoSave";
import { BRAG_FROM_CHIPS, type CasinoContext, notEnoughChips, payRound } from "../session";
import { MIN_BET, stepBet } from "../stakes";
import { rollSlotReels, SLOT_SYMBOL_NAMES, type SlotSpin, TWO_CHERRY_PAY } from "./reels";

const SPIN_S = 2.2;
const PAID_AFTER_S = 2.35;

const KEYS: KeyBindings = { Space: "spin", Enter: "spin", ...stepKeys("less", "more") };

export class SlotsGame extends BaseSession {
  readonly machine: number;
  bet = 10;
  spinning: { result: SlotSpin; t: number } | null = null;
  /** What the last spin paid, until the next one. */
  win: { amount: number; age: number } | null = null;

  constructor(context: CasinoContext, machine: number) {
    super(context, KEYS);
    this.machine = machine;
  }

  hint(): string {
    return "Pull the lever, press SPIN or Space · BET − + (or the wheel) · Esc or move to leave";
  }

  wheel(step: number): void {
    // The payout multiplies the current bet, so it must still be the one that was charged.
    if (!this.spinning) this.bet = stepBet(this.bet, step, this.chips);
  }

  override update(dt: number): void {
    super.update(dt);
    if (this.win) this.win.age += dt;
    if (!this.spinning) return;
    this.spinning.t += dt;
    if (this.spinning.t >= PAID_AFTER_S) this.#settle(this.spinning.result);
  }

  protected perform(command: string): void {
    if (command === "spin" || command === "lever") this.#spin();
    else if (command === "less") this.wheel(-1);
    else if (command === "more") this.wheel(1);
  }

  #spin(): void {
    if (this.spinning) return;
    if (!spendChips(this.context, this.bet)) {
      this.msg = notEnoughChips();
      return;
    }
    // Drawn only after the bet is paid, so a refused spin uses up no random numbers.
    const result = rollSlotReels(this.context.rng);
    this.context.spinSlot(this.machine, result.stops, SPIN_S);
    this.spinning = { result, t: 0 };
    this.msg = null;
    this.win = null;
  }

  #settle(result: SlotSpin): void {
    const paid = result.pays * this.bet;
    const net = payRound(this.context, this.bet, paid);
    this.spinning = null;
    if (paid > 0) {
      this.win = { amount: paid, age: 0 };
      this.context.slotWin(this.machine);
    }
    if (net >= BRAG_FROM_CHIPS) this.context.brag(`🎰 ${winName(result)}: you won ${formatChips(net)} chips`);
    // Fits the bet to what is left, but not under the minimum: 7 chips turn a bet of 10 into 7,
    // while 3 chips make it 5, which the next spin refuses.
    this.bet = Math.max(MIN_BET, Math.min(this.bet, this.chips));
  }
}

function winName({ line: [symbol], pays }: SlotSpin): string {
  // Anything above the two-cherry pay is three of a kind, so the first symbol names it.
  return symbol && pays > TWO_CHERRY_PAY ? `3 × ${SLOT_SYMBOL_NAMES[symbol]}` : "two cherries";
}
