import { type ReadableStore, Store } from "#ui/state/store";
import { type AppStoreValue, runningEngine } from "./appStoreValue";

export interface EngineAnswer<Data> {
  question: string;
  data: Data;
  /** When it came, in milliseconds since the epoch. */
  at: number;
  /** Counts the requests of this window, whatever happens to the clock. */
  order: number;
  /** The engine that gave it. Null for the empty record with which the host stands in for one that is down. */
  engine: string | null;
}

const MAX_ANSWERS = 300;

/** What the engine said last to each question. It outlives the page that asked, and the engine. */
export class EngineAnswers {
  readonly #app: ReadableStore<AppStoreValue>;
  readonly #answers = new Map<string, EngineAnswer<unknown>>();
  #askedCount = 0;
  /** Counts how often everything was forgotten; pages then ask anew. */
  readonly forgettings = new Store(0);
  /** Counts what changed without a question; pages then draw it. */
  readonly amendments = new Store(0);

  constructor(app: ReadableStore<AppStoreValue>) {
    this.#app = app;
  }

  async ask<Data>(question: string, request: () => Promise<Data>): Promise<EngineAnswer<Data>> {
    const forgettings = this.forgettings.getSnapshot();
    const order = ++this.#askedCount;
    const data = await request();
    // That an engine is down, the host says before it stands in for it.
    const engine = runningEngine(this.#app.getSnapshot());
    const answer = { question, data, at: Date.now(), order, engine };
    if (answer.engine !== null && forgettings === this.forgettings.getSnapshot()) this.#keep(answer);
    return answer;
  }

  find<Data>(question: string): EngineAnswer<Data> | null {
    return (this.#answers.get(question) as EngineAnswer<Data> | undefined) ?? null;
  }

  /** For what is known of a change before the question has been asked again. */
  amend<Data>(question: string, change: (data: Data) => Data): void {
    const last = this.find<Data>(question);
    if (last) this.#keep({ ...last, data: change(last.data), order: ++this.#askedCount });
    this.amendments.set(this.amendments.getSnapshot() + 1);
  }

  /** For when the records were deleted, or others take their place. */
  forgetAll(): void {
    this.#answers.clear();
    this.forgettings.set(this.forgettings.getSnapshot() + 1);
  }

  #keep(answer: EngineAnswer<unknown>): void {
    // An engine may answer in any order.
    const last = this.#answers.get(answer.question);
    if (last && last.order > answer.order) return;
    // The newest come last.
    this.#answers.delete(answer.question);
    this.#answers.set(answer.question, answer);
    const [oldest] = this.#answers.keys();
    if (this.#answers.size > MAX_ANSWERS && oldest !== undefined) this.#answers.delete(oldest);
  }
}
