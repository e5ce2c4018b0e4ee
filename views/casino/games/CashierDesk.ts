/*
 * Swaps a nearly spent stack of play chips for a full one when the refill command comes in, and
 * saves at once; anyone at or above the limit gets a refusal and keeps the save as it was.
 */
import { formatChips } from "../hud/chipTexts";
import { BaseSession, type KeyBindings } from "./BaseSession";
import { type CasinoSave, isBroke, REFILL_BELOW, STARTING_CHIPS } from "./casinoSave";
import { type CasinoContext, gameMessage, MESSAGE_COLORS } from "./session";

export interface AgentStack {
  name: string;
  color: string;
  chips: number;
}

const KEYS: KeyBindings = { KeyR: "refill", Enter: "refill", Space: "refill" };

export class CashierDesk extends BaseSession {
  /** Of the agents who are on the floor. */
  readonly agentStacks: () => readonly AgentStack[];

  constructor(context: CasinoContext, agentStacks: () => readonly AgentStack[]) {
    super(context, KEYS);
    this.agentStacks = agentStacks;
  }

  get save(): Readonly<CasinoSave> {
    return this.context.save;
  }

  hint(): string {
    return `Ring the bell (or R) for a refill under ${REFILL_BELOW} · Esc or move to leave`;
  }

  protected perform(command: string): void {
    if (command !== "refill") return;
    const { save } = this.context;
    // The limit itself counts as enough: 49 chips get a refill, 50 don't.
    if (!isBroke(save.chips)) {
      this.msg = gameMessage(`The cage tops up stacks under ${REFILL_BELOW}`, MESSAGE_COLORS.refusal);
      return;
    }
    // Set, not added, so 49 chips become 1000 and not 1049. The message below reads the new
    // amount.
    save.chips = STARTING_CHIPS;
    save.refills++;
    this.context.persist();
    this.msg = gameMessage(`Here you go: ${formatChips(save.chips)} chips`, MESSAGE_COLORS.win);
  }
}
