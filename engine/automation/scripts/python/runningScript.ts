import { errorText } from "#model/values/errorText";
import { RandomSource } from "../../../world/randomSource";
import { readScript } from "../readScript";
import { scriptHooks } from "../scriptHooks";
import { MicroPython } from "./micropython";
import prelude from "./prelude.py?raw";
import { runWithin } from "./runWithin";

const LONGEST_REASON = 300;

/** Why a script can't go on, in words for its author */
export class ScriptError extends Error {
  constructor(reason: string) {
    super(reason.slice(0, LONGEST_REASON));
  }
}

/** Calls are watched together for so long, as starting to watch takes longer than most calls. */
const WATCH_MS = 100;
/** No order needs more, and what a script returns is parsed, shown and stored. */
const LONGEST_ANSWER = 10_000;
const KEPT_LINES = 200;
const KEPT_CHARACTERS = 100_000;

/** Work that goes on after each `yield`, which leaves others a turn */
export type Steps = Generator<unknown, void>;

/** A script in an interpreter of its own, which remembers whatever the code does. After an error it can't go on. */
export class RunningScript {
  /** The time that the script sees, in milliseconds since the epoch */
  now: number;
  readonly #python: MicroPython;
  readonly #timeoutSec: number;
  readonly #decoder = new TextDecoder();
  #printed = "";
  /** Those that its code defines */
  readonly hooks: readonly string[];
  #activity = "The code outside its hooks";

  /** Each call may take `timeoutSec`. */
  constructor(code: string, timeoutSec: number, now = 0) {
    const { errors, hooks: definitions, runnable } = readScript(code);
    if (errors[0]) throw new ScriptError(errors[0]);
    this.#timeoutSec = timeoutSec;
    this.now = now;
    const random = new RandomSource(0);
    this.#python = new MicroPython(prelude, {
      now: () => this.now,
      random: () => random.whole(0, 2 ** 32 - 1),
      print: (bytes) => {
        this.#printed += this.#decoder.decode(bytes, { stream: true });
        if (this.#printed.length > 2 * KEPT_CHARACTERS) this.#printed = this.#printed.slice(-KEPT_CHARACTERS);
      },
    });
    const names = scriptHooks.map(({ name }) => name).join(" ");
    const withState = definitions.flatMap(({ name, takesState }) => (takesState ? name : [])).join(" ");
    let hooks: string[] = [];
    this.#watch(() => {
      hooks = this.#call("open_script", runnable, names, withState).split(" ");
      if (hooks.includes("on_start")) this.ask("on_start", "[]");
    });
    this.hooks = hooks;
    if (!scriptHooks.some(({ name, answer }) => answer && hooks.includes(name)))
      throw new ScriptError("decide(ctx) is missing: the engine would have nothing to ask this script");
  }

  /**
   * Visits the items in turn, and pauses after each result and now and then. `visit` may ask hooks and note their answers,
   * no more: it can end anywhere.
   */
  *each<Item, Result>(
    items: Iterable<Item>,
    visit: (item: Item) => Result | undefined,
  ): Generator<Result | undefined, void> {
    const queue = items[Symbol.iterator]();
    let next = queue.next();
    let result: Result | undefined;
    const visitSome = () => {
      const end = performance.now() + WATCH_MS;
      do {
        result = visit(next.value);
        next = queue.next();
      } while (result === undefined && !next.done && performance.now() < end);
    };
    while (!next.done) {
      this.#watch(visitSome);
      yield result;
    }
  }

  /**
   * Asks a hook about each item, and acts on an answer before the next question. An item is described only then; without
   * a description it is left out, as are all of them when the script lacks the hook.
   */
  *askAll<Item>(
    hook: string,
    listItems: () => readonly Item[],
    describe: (item: Item) => readonly unknown[] | null,
    act: (item: Item, answer: unknown) => void = () => {},
  ): Steps {
    if (!this.hooks.includes(hook)) return;
    const ask = (item: Item) => {
      const args = describe(item);
      const answer = args && this.ask(hook, JSON.stringify(args));
      return answer === null ? undefined : { item, answer };
    };
    for (const heard of this.each(listItems(), ask)) {
      if (heard) {
        // A stop that came during a long call goes first.
        yield;
        act(heard.item, heard.answer);
      }
      yield;
    }
  }

  /** What the hook returns for these arguments, a list in JSON; null for whatever Python takes as false. */
  ask(hook: string, args: string): unknown {
    this.#activity = `${hook}()`;
    const answer = this.#call("ask", hook, args);
    if (answer.length > LONGEST_ANSWER) throw new ScriptError(`${hook}() returned more than an order needs`);
    try {
      return answer === "" ? null : JSON.parse(answer);
    } catch {
      throw new ScriptError(`${hook}() returned ${answer}`);
    }
  }

  /** What it has printed since the last call, and of much only the end */
  takeLines(): string[] {
    const lines = this.#printed.split("\n").filter((line) => line.trim() !== "");
    this.#printed = "";
    return lines.slice(-KEPT_LINES);
  }

  #watch(work: () => void): void {
    if (!runWithin(this.#timeoutSec * 1000 + WATCH_MS, work))
      throw new ScriptError(`${this.#activity} took longer than ${this.#timeoutSec} s`);
  }

  #call(name: string, ...texts: string[]): string {
    let answer: string;
    try {
      answer = this.#python.call(name, ...texts);
    } catch (error) {
      throw new ScriptError(`${this.#activity} broke off: ${errorText(error)}`);
    }
    if (answer.startsWith("!")) throw new ScriptError(describeTraceback(answer));
    return answer;
  }
}

/** What the last line says, with the last place in the script's own code. */
function describeTraceback(traceback: string): string {
  const line = [...traceback.matchAll(/File "script", line (\d+)/g)].at(-1)?.[1];
  const error = traceback.trimEnd().split("\n").at(-1) ?? "";
  // Wrong code was found before: this is Python that MicroPython lacks.
  const reason = error.replace("SyntaxError: invalid syntax", "the engine's Python doesn't know this syntax");
  return line ? `line ${line}: ${reason}` : reason;
}
