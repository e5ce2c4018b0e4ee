import type { BackendInfo } from "#model/engine/backendInfo";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { Freshness } from "#ui/kit/polling/freshness";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { type AppData, type AppRefresh, type AppStoreValue, initialAppData } from "./appStoreValue";
import { autoOffText } from "./autoOffText";
import { createBatch } from "./createBatch";
import { positionRules, signalRules } from "./listRules";
import { notifyDesktop } from "./notifyDesktop";
import { positionNotice } from "./positionNotice";
import { type Followed, Published } from "./published";
import { type AppChanges, type Question, questions } from "./questions";
import { RecordList } from "./recordList";

const BOOKS_PERIOD_MS = 60_000;
const SCANNER_PERIOD_MS = 8000;

/** The pages' one copy of what host and engine know. */
export class AppStore implements Followed<AppStoreValue> {
  readonly #refresh: AppRefresh = {
    state: () => this.#load("state"),
    account: () => this.#load("account"),
    positions: () => this.#load("positions"),
    signals: () => this.#load("signals"),
    scannerStats: () => this.#load("scannerStats"),
    credentials: () => this.#load("credentials"),
    backend: () => this.#load("backend"),
  };
  readonly #value = new Published<AppStoreValue>({ ...initialAppData, refresh: this.#refresh });
  readonly #freshness = new Freshness<AppData>();
  readonly #positions = new RecordList(positionRules);
  readonly #signals = new RecordList(signalRules);
  readonly #positionBatch = createBatch(() => this.#publish({ positions: this.#positions.newest() }));
  readonly #signalBatch = createBatch(() => this.#publish({ signals: this.#signals.newest() }));
  /** What came in while a new engine's books are being read. */
  #heldBack: AppChanges | null = null;
  readonly #showSuccess: (text: string) => void;
  #endings: (() => void)[] = [];

  readonly getSnapshot = this.#value.getSnapshot;
  readonly subscribe = this.#value.subscribe;

  constructor(showSuccess: (text: string) => void) {
    this.#showSuccess = showSuccess;
  }

  start(): void {
    for (const question of Object.keys(questions) as Question[]) void this.#load(question);
    const { account, credentials, positions, signals, scannerStats } = this.#refresh;
    this.#endings = [
      tavrek.state.onChange((state) => this.#hear({ state, config: state.config })),
      tavrek.backend.onInfo((info) => this.#hearBackend(info)),
      tavrek.data.onAccount((snapshot) => this.#hear({ account: snapshot })),
      tavrek.data.onPosition((position) => this.#hearPosition(position)),
      tavrek.data.onSignal((signal) => this.#hearSignals([signal])),
      tavrek.data.onSignalBatch((batch) => this.#hearSignals(batch?.signals)),
      tavrek.credentials.onChanged(() => void credentials()),
      tavrek.crypto15m.onAutoOff((event) => this.#showSuccess(autoOffText(event))),
      tavrek.app.onDataReset(() => {
        this.#hear({ positions: [], signals: [] });
        for (const read of [account, positions, signals, scannerStats]) void read();
      }),
      pollWhileVisible(() => Promise.all([credentials(), signals(), positions()]), BOOKS_PERIOD_MS),
      pollWhileVisible(scannerStats, SCANNER_PERIOD_MS),
      this.#positionBatch.cancel,
      this.#signalBatch.cancel,
    ];
  }

  stop(): void {
    for (const end of this.#endings.splice(0)) end();
  }

  #hearBackend(backend: BackendInfo): void {
    const wasRunning = this.getSnapshot().backend.status === "running";
    this.#hear({ backend });
    if (backend.status === "running" && !wasRunning) void this.#readNewEngine();
  }

  #hearPosition(position: BotPosition): void {
    const notice = positionNotice(this.#positions.find(position), position);
    this.#positions.put(position, this.#freshness.nextTurn());
    this.#positionBatch.schedule();
    if (notice) notifyDesktop(notice.title, notice.body);
  }

  #hearSignals(signals: SignalRecord[] | undefined): void {
    if (!Array.isArray(signals) || signals.length === 0) return;
    const turn = this.#freshness.nextTurn();
    for (const signal of signals) this.#signals.put(signal, turn);
    this.#signalBatch.schedule();
  }

  async #load(question: Question): Promise<void> {
    this.#publish(await this.#ask(question));
  }

  /** Shows all in one step: bit by bit, a new engine's old results would look as if they had just come in. */
  async #readNewEngine(): Promise<void> {
    this.#heldBack ??= {};
    const answers = await this.#ask("account", "positions", "signals", "scannerStats", "credentials");
    const heldBack = this.#heldBack;
    this.#heldBack = null;
    this.#publish({ ...heldBack, ...answers });
  }

  /** What could be read and isn't outdated yet. */
  async #ask(...asked: Question[]): Promise<AppChanges> {
    const turn = this.#freshness.nextTurn();
    const answers = await Promise.allSettled(asked.map((question) => questions[question]()));
    const read = answers.map((answer) => (answer.status === "fulfilled" ? answer.value : {}));
    return this.#take(Object.assign({}, ...read), turn);
  }

  #hear(pushed: AppChanges): void {
    this.#publish(this.#take(pushed, this.#freshness.nextTurn()));
  }

  #take(news: AppChanges, turn: number): AppChanges {
    const changes = this.#freshness.keepNewest(news, turn);
    if (changes.positions) changes.positions = this.#positions.replace(changes.positions, turn);
    if (changes.signals) changes.signals = this.#signals.replace(changes.signals, turn);
    return changes;
  }

  #publish(changes: AppChanges): void {
    const isFromHost = "state" in changes || "backend" in changes;
    if (this.#heldBack && !isFromHost) {
      Object.assign(this.#heldBack, changes);
      return;
    }
    const value = this.getSnapshot();
    const fields = Object.keys(changes) as (keyof AppData)[];
    if (fields.some((field) => changes[field] !== value[field])) {
      this.#value.publish({ ...value, ...changes });
    }
  }
}
