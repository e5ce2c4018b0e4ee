import { errorText } from "#model/values/errorText";
import { RandomSource } from "../../../world/randomSource";
import { listHooks } from "../listHooks";
import { scriptHooks } from "../scriptHooks";
import { MicroPython } from "./micropython";
import { orderDicts } from "./orderDicts";
import prelude from "./prelude.py?raw";
import { runWithin } from "./runWithin";

/** Why a script can't go on, in words for its author */
export class ScriptError extends Error {}

/** Calls are watched together for so long, as starting to watch takes longer than most calls. */
const WATCH_MS = 100;
const KEPT_LINES = 200;
const KEPT_CHARACTERS = 100_000;

/** Work that goes on after each `yield`, which leaves others a turn */
export type Steps<Result = void> = Generator<undefined, Result>;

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
    const withState = listHooks(code).flatMap(({ name, takesState }) => (takesState ? name : []));
    let hooks = "";
    const open = (ordered: string) => {
      hooks = this.#call("open_script", ordered, names, withState.join(" "));
    };
    this.each([orderDicts(code)], open).next();
    this.hooks = hooks.split(" ");
    this.askAll(
      "on_start",
      () => [null],
      () => [],
    ).next();
  }

  /** Visits the items in turn. `visit` may ask hooks and note their answers, no more: it can end anywhere. */
  *each<Item>(items: readonly Item[], visit: (item: Item) => void): Steps {
    const queue = items.values();
    let next = queue.next();
    const visitSome = () => {
      const end = performance.now() + WATCH_MS;
      while (!next.done) {
        visit(next.value);
        next = queue.next();
        if (performance.now() > end) return;
      }
    };
    while (!next.done) {
      if (!runWithin(this.#timeoutSec * 1000 + WATCH_MS, visitSome))
        throw new ScriptError(`${this.#activity} took longer than ${this.#timeoutSec} s`);
      if (!next.done) yield;
    }
  }

  /** Asks a hook about each item; a script without that hook gives no answers. */
  *askAll<Item>(
    hook: string,
    listItems: () => readonly Item[],
    describe: (item: Item) => readonly unknown[],
  ): Steps<[item: Item, answer: unknown][]> {
    if (!this.hooks.includes(hook)) return [];
    const questions = listItems().map((item) => ({ item, args: JSON.stringify(describe(item)) }));
    const answers: [Item, unknown][] = [];
    yield* this.each(questions, ({ item, args }) => answers.push([item, this.ask(hook, args)]));
    return answers;
  }

  /** What the hook returns for these arguments, a list in JSON; null for whatever Python takes as false. */
  ask(hook: string, args: string): unknown {
    this.#activity = `${hook}()`;
    const answer = this.#call("ask", hook, args);
    try {
      return answer === "" ? null : JSON.parse(answer);
    } catch {
      throw new ScriptError(`${hook}() returned ${answer}`);
    }
  }

  /** The last lines that it has printed since */
  takeLines(): string[] {
    const lines = this.#printed.split("\n").filter((line) => line.trim() !== "");
    this.#printed = "";
    return lines.slice(-KEPT_LINES);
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
