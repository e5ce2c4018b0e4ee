/*
 * Keeps each agent's chips in the shared save and sizes its bets. Changes only mark the stacks as
 * dirty; the frame update then stores them, at most once every five seconds.
 */
import { clamp } from "#model/values/clamp";
import { type CasinoSave, STARTING_CHIPS } from "../games/casinoSave";

const BET = { shareOfStack: 0.04, step: 5, least: 5, most: 100 };
const SAVE_GAP_SEC = 5;

/** The agents' play chips in the save, by seat id. */
export class AgentStacks {
  #isDirty = false;
  #saveInSec = 0;
  readonly #host: { readonly save: CasinoSave; persist(): void };

  constructor(host: { readonly save: CasinoSave; persist(): void }) {
    this.#host = host;
  }

  chips(id: string): number {
    return this.#host.save.agents[id] ?? STARTING_CHIPS;
  }

  /** A stack that was saved earlier is kept. */
  open(id: string, chips = STARTING_CHIPS): void {
    // Asks whether the entry exists, not whether it has chips, so a saved stack of 0 isn't topped
    // up here.
    if (!Object.hasOwn(this.#host.save.agents, id)) this.#set(id, chips);
  }

  credit(id: string, amount: number): void {
    this.#set(id, Math.max(0, this.chips(id) + amount));
  }

  refill(id: string): void {
    this.#set(id, STARTING_CHIPS);
  }

  /** For the next round. */
  stake(id: string): number {
    const chips = this.chips(id);
    // About 4% in steps of 5: 1,100 chips give 44, rounded to 45; 60 give 2.4, raised to 5; 4,000
    // give 160, cut to 100. A stack of 3 then bets just its 3.
    const bet = clamp(Math.round((chips * BET.shareOfStack) / BET.step) * BET.step, BET.least, BET.most);
    return Math.min(bet, chips);
  }

  update(dt: number): void {
    // Runs on while nothing changes, so the first change after a quiet spell is stored at the next
    // update.
    this.#saveInSec -= dt;
    if (!this.#isDirty || this.#saveInSec > 0) return;
    this.#isDirty = false;
    this.#saveInSec = SAVE_GAP_SEC;
    this.#host.persist();
  }

  #set(id: string, chips: number): void {
    this.#host.save.agents[id] = chips;
    this.#isDirty = true;
  }
}
