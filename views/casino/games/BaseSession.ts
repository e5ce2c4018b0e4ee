import type { CasinoContext, GameMessage, TableGameSession } from "./session";

/** A key's code, and the id of the click that it stands for. */
export type KeyBindings = Readonly<Record<string, string>>;

/** Minus and plus, on the main keys and on the number pad. */
export function stepKeys(less: string, more: string): KeyBindings {
  return { Minus: less, NumpadSubtract: less, Equal: more, NumpadAdd: more };
}

/** What all games share: keys are clicks by another name, and the message ages. */
export abstract class BaseSession implements TableGameSession {
  msg: GameMessage | null = null;
  protected readonly context: CasinoContext;
  readonly #keys: KeyBindings;

  constructor(context: CasinoContext, keys: KeyBindings) {
    this.context = context;
    this.#keys = keys;
  }

  get chips(): number {
    return this.context.save.chips;
  }

  abstract hint(): string;

  /** `argument` is what follows the colon in an id like "chip:25". */
  protected abstract perform(command: string, argument: string): void;

  key(code: string): boolean {
    const id = this.#keys[code];
    if (id) this.click(id);
    return id !== undefined;
  }

  click(id: string): void {
    const [command = "", argument = ""] = id.split(":");
    this.perform(command, argument);
  }

  update(dt: number): void {
    if (this.msg) this.msg.age += dt;
  }
}
