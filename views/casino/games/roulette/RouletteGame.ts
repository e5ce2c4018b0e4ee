/*
 * Runs one player's seat at the roulette wheel, from putting chips down to the payout. Keys and
 * clicks arrive as commands in `perform`, which changes the stake, the number or the chips on the
 * felt. Chips leave the stack when they are put down, not when the wheel turns. A spin draws its
 * number at once, and `update` counts the seconds until that number is settled. The list of placed
 * chips is the source for undo and payment, and the map by bet key is rebuilt from it.
 */
import { clamp } from "#model/values/clamp";
import { formatChips } from "../../hud/chipTexts";
import { BaseSession, type KeyBindings, stepKeys } from "../BaseSession";
import { creditChips, spendChips } from "../casinoSave";
import { BRAG_FROM_CHIPS, type CasinoContext, notEnoughChips, payRound } from "../session";
import { CHIP_VALUES } from "../stakes";
import { betKey, OUTSIDE_BETS, parseBetKey, rouletteReturn, type StakedBet } from "./bets";
import { rollRouletteNumber, WHEEL_ORDER } from "./wheel";

export interface RouletteOutcome {
  number: number;
  /** Seconds since it was paid. */
  age: number;
  net: number;
  /** `back` is what the bet returned, its stake included. */
  bets: { id: string; stake: number; back: number }[];
}

const SPIN_S = 5.5;
const PAID_AFTER_S = 5.7;

const KEYS: KeyBindings = {
  ...Object.fromEntries(Object.entries(OUTSIDE_BETS).map(([code, key]) => [code, `bet:${key}`])),
  ...stepKeys("step:-1", "step:1"),
  KeyN: "straight",
  Comma: "number:-1",
  Period: "number:1",
  KeyC: "clear",
  KeyU: "undo",
  Backspace: "undo",
  Space: "spin",
  Enter: "spin",
};

export class RouletteGame extends BaseSession {
  /** The chip that the next click puts down. */
  stake = 25;
  /** The number that the keyboard backs straight. */
  num = 17;
  /** The chips on the felt, by bet key. A new map after each change. */
  bets: ReadonlyMap<string, StakedBet> = new Map();
  spinning: { number: number; t: number } | null = null;
  /**
   * Stays after the payout until the next chip is put down.
   */
  outcome: RouletteOutcome | null = null;
  /** One entry for each chip put down, in order. */
  #placed: StakedBet[] = [];

  constructor(context: CasinoContext) {
    super(context, KEYS);
  }

  get staked(): number {
    return sumStakes(this.#placed);
  }

  hint(): string {
    return this.spinning
      ? "No more bets: the ball is rolling"
      : "Pick a chip on the rail (or − +) · click the felt to bet · Space spin · U undo · C clear · Esc or move to leave";
  }

  wheel(step: number): void {
    const index = clamp(CHIP_VALUES.indexOf(this.stake) + step, 0, CHIP_VALUES.length - 1);
    this.stake = CHIP_VALUES[index] as number;
  }

  override update(dt: number): void {
    super.update(dt);
    // Ages the old outcome before settling, so a new one starts its first frame at 0.
    if (this.outcome) this.outcome.age += dt;
    if (!this.spinning) return;
    this.spinning.t += dt;
    if (this.spinning.t >= PAID_AFTER_S) this.#settle(this.spinning.number);
  }

  close(): void {
    // Refunds the felt, unless the ball is rolling: `perform` then ignores the clear and the
    // stakes are lost.
    this.click("clear");
  }

  protected perform(command: string, argument: string): void {
    // NaN for a bet key such as "red", which is harmless because the bet branch reads the argument
    // itself. Stake and number commands stand above the spinning check, so they work while the
    // ball rolls. Numbers wrap: 0 stepped by -1 gives (0 - 1 + 37) % 37 = 36.
    const value = Number(argument);
    if (command === "step") this.wheel(value);
    else if (command === "chip" && CHIP_VALUES.includes(value)) this.stake = value;
    else if (command === "number") this.num = (this.num + value + WHEEL_ORDER.length) % WHEEL_ORDER.length;
    else if (this.spinning) return;
    else if (command === "bet") this.#place(argument);
    else if (command === "straight") this.#place(`n${this.num}`);
    else if (command === "undo") this.#takeBack(1);
    else if (command === "clear") this.#takeBack(this.#placed.length);
    else if (command === "spin") this.#spin();
  }

  #place(key: string): void {
    const bet = parseBetKey(key);
    if (!bet) return;
    if (!spendChips(this.context, this.stake)) {
      this.msg = notEnoughChips();
      return;
    }
    this.outcome = null;
    this.msg = null;
    this.#setPlaced([...this.#placed, { bet, stake: this.stake }]);
  }

  #takeBack(count: number): void {
    // A count of 0 comes only from clearing an empty felt. `slice(-0)` would otherwise return the
    // whole list.
    creditChips(this.context, sumStakes(this.#placed.slice(-count)));
    this.#setPlaced(this.#placed.slice(0, -count));
  }

  #spin(): void {
    if (this.#placed.length === 0 || this.context.wheelBusy()) return;
    const number = rollRouletteNumber(this.context.rng);
    this.context.spinWheel(number, SPIN_S);
    this.context.wheelJoin(number, SPIN_S);
    this.spinning = { number, t: 0 };
    this.msg = null;
  }

  #settle(number: number): void {
    // Must run while the chips are still listed. With 25 on 17 and 25 on red, a 17 returns 900 of
    // 50 staked, a net of 850.
    const net = payRound(this.context, this.staked, rouletteReturn(this.#placed, number));
    const bets = [...this.bets].map(([id, bet]) => ({
      id,
      stake: bet.stake,
      back: rouletteReturn([bet], number),
    }));
    this.outcome = { number, age: 0, net, bets };
    if (net >= BRAG_FROM_CHIPS) this.context.brag(`🎡 ${number} came in: you won ${formatChips(net)} chips`);
    this.spinning = null;
    // Drops the chips without a credit, since the return already included the winning stakes.
    this.#setPlaced([]);
  }

  #setPlaced(placed: StakedBet[]): void {
    const bets = new Map<string, StakedBet>();
    for (const { bet, stake } of placed) {
      const key = betKey(bet);
      // Two reds of 25 become one entry of 50, while `#placed` keeps both so that undo removes
      // just one.
      bets.set(key, { bet, stake: stake + (bets.get(key)?.stake ?? 0) });
    }
    this.#placed = placed;
    this.bets = bets;
  }
}

function sumStakes(bets: readonly StakedBet[]): number {
  return bets.reduce((sum, { stake }) => sum + stake, 0);
}
