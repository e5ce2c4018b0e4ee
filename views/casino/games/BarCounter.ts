/*
 * Runs the drinks menu as a session: a choice by key, click or wheel, then an order that is paid
 * and shaken for a fixed time. Keys arrive as click ids through BaseSession and end in `perform`.
 * While `mixing` is set, choosing and ordering are blocked, and update counts the time until the
 * bartender serves.
 */
import { BaseSession, type KeyBindings } from "./BaseSession";
import { COCKTAILS, type Cocktail, orderCocktail, SHAKE_SECONDS } from "./cocktails";
import { type CasinoContext, gameMessage, MESSAGE_COLORS } from "./session";

export interface Bartender {
  name: string;
  /** Called when an order is paid. */
  mix(): void;
  /** Called when the shaking is over, unless the user has left. */
  serve(drink: Cocktail): void;
}

/**
 * Digit1 stands for "c:0", the first drink, as the digits count from one and the list from zero.
 */
const KEYS: KeyBindings = {
  ...Object.fromEntries(COCKTAILS.map((_, index) => [`Digit${index + 1}`, `c:${index}`])),
  Enter: "order",
  Space: "order",
};

export class BarCounter extends BaseSession {
  readonly bartender: Bartender;
  /** `t` is the seconds since the order. */
  mixing: { drink: Cocktail; t: number } | null = null;
  #sel = 0;

  constructor(context: CasinoContext, bartender: Bartender) {
    super(context, KEYS);
    this.bartender = bartender;
  }

  get selected(): Cocktail {
    // The cast holds because the wheel wraps around and `perform` accepts only an index that has a
    // drink.
    return COCKTAILS[this.#sel] as Cocktail;
  }

  hint(): string {
    return "Click a drink on the menu, then Order · or 1-6 and Enter · Esc or move to leave";
  }

  wheel(step: number): void {
    // Adding the length keeps the remainder from going negative: a step of 1 from the first drink
    // leads to the last.
    if (!this.mixing) this.#sel = (this.#sel - step + COCKTAILS.length) % COCKTAILS.length;
  }

  override update(dt: number): void {
    super.update(dt);
    if (!this.mixing) return;
    this.mixing.t += dt;
    if (this.mixing.t < SHAKE_SECONDS) return;
    const { drink } = this.mixing;
    // Cleared before serving, so the bar already takes orders again when the bartender's callback
    // runs.
    this.mixing = null;
    this.bartender.serve(drink);
    this.msg = gameMessage(
      `Your ${drink.name.replace(/^The /, "")}. It's in your hotbar: 6`,
      MESSAGE_COLORS.win,
    );
  }

  protected perform(command: string, argument: string): void {
    if (this.mixing) return;
    // An index without a drink is ignored and the choice stays as it was.
    if (command === "c" && COCKTAILS[Number(argument)]) this.#sel = Number(argument);
    else if (command === "order") this.#order();
  }

  /**
   * A refusal shows its reason and neither saves nor starts the shaker. A paid order is saved at
   * once, not when the drink is served, so leaving during the shaking doesn't undo it.
   */
  #order(): void {
    const order = orderCocktail(this.context.save, this.selected.id);
    if (!order.ok) {
      this.msg = gameMessage(order.reason, MESSAGE_COLORS.refusal);
      return;
    }
    this.context.persist();
    this.mixing = { drink: order.drink, t: 0 };
    this.msg = null;
    this.bartender.mix();
  }
}
