import type { BackendInfo } from "#model/engine/backendInfo";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { AccountSnapshot, BotPosition, SignalRecord } from "#model/engine/ledger";
import type { AppState } from "#model/state/appState";
import { tavrek } from "#ui/bridge";
import { Freshness } from "#ui/kit/polling/freshness";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { Store } from "#ui/state/store";
import type { AppSource } from "./appContexts";
import { type AppChanges, type AppRequest, appRequests } from "./appRequests";
import {
  type AppData,
  type AppRefresh,
  type AppStoreValue,
  initialAppData,
  type ListStatus,
  loadingList,
  runningEngine,
} from "./appStoreValue";
import { createBatch } from "./createBatch";
import { EngineAnswers } from "./engineAnswers";
import { positionRules, signalRules } from "./listRules";
import { notifyDesktop } from "./notifyDesktop";
import { positionNotice } from "./positionNotice";
import { RecordList } from "./recordList";

const LEDGER_PERIOD_MS = 60_000;
const SCANNER_PERIOD_MS = 8000;
/** How long one slow reply of a new engine may hold back the others. */
const NEW_ENGINE_WAIT_MS = 2000;
/** A refusal comes sooner. */
const SILENCE_MS = 10_000;

const engineRequests: AppRequest[] = ["account", "positions", "signals", "scannerStats", "credentials"];

/** What tells one account from another. */
const accountKeys = ["accountMode", "network"] as const;

/** The pages' one copy of what host and engine know. */
export class AppStore implements AppSource {
  readonly #refresh: AppRefresh = {
    state: () => this.#load("state"),
    account: () => this.#loadAccount(),
    positions: () => this.#load("positions"),
    signals: () => this.#load("signals"),
    scannerStats: () => this.#load("scannerStats"),
    credentials: () => this.#load("credentials"),
    backend: () => this.#load("backend"),
  };
  readonly #value = new Store<AppStoreValue>({ ...initialAppData, refresh: this.#refresh });
  readonly #freshness = new Freshness<AppData>();
  readonly #positions = new RecordList(positionRules);
  readonly #signals = new RecordList(signalRules);
  readonly #positionBatch = createBatch(() => this.#publishPositions());
  readonly #signalBatch = createBatch(() => this.#publish({ signals: this.#signals.newest() }));
  /** Changes that wait until a newly started engine's data has loaded. */
  #deferredChanges: AppChanges | null = null;
  #deferralTimer: ReturnType<typeof setTimeout> | undefined;
  /** When the engine said something last. */
  #heardAt = 0;
  /** A position has told of a fill or a payout since the account was last heard of or asked for. */
  #isAccountBehind = false;
  #accountRequest: Promise<void> | null = null;
  #cleanups: (() => void)[] = [];
  #loaded: Promise<unknown> = Promise.resolve();
  /** Settles when the host has said for the first time whether an engine runs. */
  #statusKnown: Promise<unknown> = Promise.resolve();

  readonly answers = new EngineAnswers(this);
  readonly getSnapshot = this.#value.getSnapshot;
  readonly subscribe = this.#value.subscribe;

  /** Settles when every first request has been answered or has failed. */
  get loaded(): Promise<unknown> {
    return this.#loaded;
  }

  /** Does nothing while the store is running. */
  start(): void {
    if (this.#cleanups.length > 0) return;
    this.#statusKnown = this.#load("backend");
    const others = (Object.keys(appRequests) as AppRequest[]).filter((request) => request !== "backend");
    this.#loaded = Promise.all([this.#statusKnown, ...others.map((request) => this.#load(request))]);
    const { account, credentials, positions, signals, scannerStats } = this.#refresh;
    this.#cleanups = [
      tavrek.state.onChange((state) => this.#onState(state)),
      tavrek.backend.onInfo((info) => this.#onBackendInfo(info)),
      tavrek.data.onAccount((account) => this.#onAccount(account)),
      tavrek.data.onPosition((position) => this.#onPosition(position)),
      tavrek.data.onSignal((signal) => this.#onSignals([signal])),
      tavrek.data.onSignalBatch((batch) => this.#onSignals(batch?.signals)),
      tavrek.credentials.onChanged(() => void credentials()),
      tavrek.app.onDataReset(() => {
        this.answers.forgetAll();
        this.#applyPush({
          positions: [],
          positionsStatus: loadingList,
          signals: [],
          signalsStatus: loadingList,
        });
        for (const reload of [account, positions, signals, scannerStats]) void reload();
      }),
      pollWhileVisible(() => Promise.all([credentials(), signals(), positions()]), LEDGER_PERIOD_MS),
      pollWhileVisible(() => Promise.all([scannerStats(), this.#reloadFailed()]), SCANNER_PERIOD_MS),
      this.#positionBatch.cancel,
      this.#signalBatch.cancel,
      () => clearTimeout(this.#deferralTimer),
    ];
  }

  stop(): void {
    for (const cleanup of this.#cleanups.splice(0)) cleanup();
  }

  #onState(state: AppState): void {
    const before = this.getSnapshot().config;
    this.#applyPush({ state, config: state.config });
    // Another mode or network has books of its own.
    const isOtherAccount = before && accountKeys.some((key) => before[key] !== state.config[key]);
    if (isOtherAccount) this.answers.forgetAll();
  }

  #onBackendInfo(backend: BackendInfo): void {
    const wasRunning = runningEngine(this.getSnapshot()) !== null;
    if (backend.status !== "running") {
      // Published after the engine's end, what it said would pass for current.
      this.#publishDeferred();
      this.#applyPush({ backend, ...(wasRunning && this.#datedLists()) });
    } else if (wasRunning) this.#applyPush({ backend });
    else void this.#loadNewEngine(backend);
  }

  #onAccount(account: AccountSnapshot): void {
    this.#heardAt = Date.now();
    this.#isAccountBehind = false;
    this.#applyPush({ account, isSilent: false });
  }

  #onPosition(position: BotPosition): void {
    this.#heardAt = Date.now();
    const previous = this.#positions.find(position);
    const notice = positionNotice(previous, position);
    this.#isAccountBehind ||= hasMovedMoney(previous, position);
    this.#positions.put(position, this.#freshness.nextSequence());
    this.#positionBatch.schedule();
    if (notice) notifyDesktop(notice.title, notice.body);
  }

  #publishPositions(): void {
    this.#publish({ positions: this.#positions.newest() });
    if (this.#isAccountBehind) void this.#refresh.account();
  }

  #onSignals(signals: SignalRecord[] | undefined): void {
    if (!Array.isArray(signals) || signals.length === 0) return;
    this.#heardAt = Date.now();
    const sequence = this.#freshness.nextSequence();
    for (const signal of signals) this.#signals.put(signal, sequence);
    this.#signalBatch.schedule();
  }

  /** One request for all who ask at the same instant, as the figures of a page do when it opens. */
  #loadAccount(): Promise<void> {
    this.#isAccountBehind = false;
    queueMicrotask(() => {
      this.#accountRequest = null;
    });
    this.#accountRequest ??= this.#load("account");
    return this.#accountRequest;
  }

  /** Drops a reply that a newer reply or push has overtaken. */
  async #load(request: AppRequest): Promise<void> {
    const sequence = this.#freshness.nextSequence();
    const askedAt = Date.now();
    try {
      const answer = await appRequests[request]();
      if (engineRequests.includes(request)) {
        await this.#statusKnown;
        // In place of an engine that is down the host answers, with empty records.
        if (runningEngine(this.getSnapshot()) === null) return;
        this.#heardAt = Date.now();
      }
      this.#publish(this.#merge(answer, sequence));
    } catch (error) {
      const isSilent = Date.now() - Math.max(askedAt, this.#heardAt) > SILENCE_MS;
      if (isSilent && engineRequests.includes(request)) this.#publish(this.#merge({ isSilent }, sequence));
      // The field keeps its last value; the two lists also say why.
      if (request !== "positions" && request !== "signals") return;
      const field = `${request}Status` as const;
      const status = { ...this.#datedLists()[field], error: friendlyError(error) };
      this.#publish(this.#merge({ [field]: status }, sequence));
    }
  }

  /** Their own period is long: they would pass for outdated while the engine has long come round. */
  #reloadFailed(): Promise<unknown> {
    const { isSilent, positionsStatus, signalsStatus } = this.getSnapshot();
    const { account, positions, signals } = this.#refresh;
    return Promise.all([
      isSilent && account(),
      positionsStatus.error && positions(),
      signalsStatus.error && signals(),
    ]);
  }

  /** Both lists' states, for when nobody knows whether they are up to date. */
  #datedLists(): Pick<AppData, "positionsStatus" | "signalsStatus"> {
    const { positionsStatus, signalsStatus } = this.getSnapshot();
    const date = (status: ListStatus) =>
      status.isLoaded ? { ...status, asOf: status.asOf ?? this.#heardAt } : status;
    return { positionsStatus: date(positionsStatus), signalsStatus: date(signalsStatus) };
  }

  /** Publishes in one step: loaded piece by piece, a new engine's old results would look like fresh ones. */
  async #loadNewEngine(backend: BackendInfo): Promise<void> {
    this.#publishDeferred();
    // The last engine's figures must not stand beside the new one's status.
    this.#applyPush({ backend, account: null, scannerStats: null, isSilent: false });
    const deferred: AppChanges = {};
    this.#deferredChanges = deferred;
    this.#deferralTimer = setTimeout(() => this.#publishDeferred(), NEW_ENGINE_WAIT_MS);
    await Promise.all(engineRequests.map((request) => this.#load(request)));
    if (this.#deferredChanges === deferred) this.#publishDeferred();
  }

  #publishDeferred(): void {
    const deferred = this.#deferredChanges;
    clearTimeout(this.#deferralTimer);
    this.#deferredChanges = null;
    if (deferred) this.#publish(deferred);
  }

  #applyPush(pushed: AppChanges): void {
    this.#publish(this.#merge(pushed, this.#freshness.nextSequence()));
  }

  #merge(incoming: AppChanges, sequence: number): AppChanges {
    const changes = this.#freshness.keepNewest(incoming, sequence);
    if (changes.positions) changes.positions = this.#positions.replace(changes.positions, sequence);
    if (changes.signals) changes.signals = this.#signals.replace(changes.signals, sequence);
    return changes;
  }

  #publish(changes: AppChanges): void {
    // A payout is in both. Told one after the other, it would pass for two.
    if (changes.account) this.#positionBatch.flush();
    const isFromHost = "state" in changes || "backend" in changes;
    if (this.#deferredChanges && !isFromHost) {
      Object.assign(this.#deferredChanges, changes);
      return;
    }
    const value = this.getSnapshot();
    const fields = Object.keys(changes) as (keyof AppData)[];
    if (fields.some((field) => changes[field] !== value[field])) {
      this.#value.set({ ...value, ...changes });
    }
    if (value.account && changes.account && hasTraded(value.account, changes.account)) {
      void this.#refresh.positions();
    }
  }
}

/** Something was bought, sold or settled, which not every engine also tells of the position. */
function hasTraded(previous: AccountSnapshot, current: AccountSnapshot): boolean {
  return previous.cashUsd !== current.cashUsd || previous.openCount !== current.openCount;
}

function hasMovedMoney(previous: BotPosition | undefined, current: BotPosition): boolean {
  if (isPaperPosition(current)) return false;
  const figures = ["filledContracts", "pnlUsd"] as const;
  return figures.some((figure) => (previous?.[figure] ?? 0) !== (current[figure] ?? 0));
}
