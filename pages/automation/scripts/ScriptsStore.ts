/*
 * Holds the state behind the scripts page in one module-level store and performs the engine calls
 * that change it. Most actions go through `#run` or `#stop` into `#track`, which lists the
 * operation as pending, runs it, turns a failure into a toast and removes it again. Replies that
 * carry a script are merged by `#changeScript`, which also raises a change counter so that
 * `readScripts` discards lists requested earlier. `open` must come before any action, because it
 * supplies the toasts and the reload function. Drafts and pending operations outlast a visit; the
 * rest of the state is reset when it ends.
 */
import type { ShownScript } from "#model/bridge/desktopBridge";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import type { ScriptStatusEvent } from "#model/engine/events";
import type { ScriptRecord, ScriptSaveResult } from "#model/engine/scripts";
import type { ResultEnvelope } from "#model/results/resultEnvelope";
import { SCRIPT_CHANGED_TEXT } from "#model/texts/scriptChangedText";
import { tavrek } from "#ui/bridge";
import { formatNumber } from "#ui/kit/formatters";
import { friendlyError, unknownOutcomeText } from "#ui/kit/toasts/friendlyError";
import type { ToastApi } from "#ui/kit/toasts/useToast";
import { Store } from "#ui/state/store";
import type { LintMarker } from "./editor/ScriptEditor";
import { keepDrafts, readStoredDrafts } from "./keptDrafts";
import { toggleCoin, toLintMarkers } from "./scriptRules";
import {
  editorCode,
  hasDraft,
  initialScriptsState,
  isPending,
  type PendingOperation,
  type ScriptChange,
  type ScriptSelection,
  type ScriptsState,
  type ScriptTab,
  savedCode,
  selectionOf,
  shownScript,
  withDraft,
  withEngineState,
  withKnownCode,
  withLogLines,
  withoutDraft,
  withSavedDraft,
  withScript,
  withScripts,
  withStatus,
} from "./scriptsState";

export interface SelectedScriptProps {
  store: ScriptsStore;
  script: ScriptRecord;
}

/**
 * Engine errors can be long, so the toast about a disabled script shows at most this many
 * characters of one.
 */
const MAX_NOTICE_ERROR_LENGTH = 140;
const LAST_COIN_TEXT = "An armed script needs at least one coin.";

/**
 * Arming succeeds whatever these two settings are; they only decide what the notice says. Both
 * must be on for the first text.
 */
function describeArming(config: AppConfig): string {
  return isAccountLive(config) && config.scriptsLiveEnabled
    ? "ARMED. This script now places real orders when it fires."
    : 'ARMED. It needs Live and "Scripts live" to trade.';
}

/**
 * What the Scripts page shows, and all that it does. It outlives a visit, so that what is on its way can be stopped on the
 * next one. No operation rejects: failures are toasts.
 */
export class ScriptsStore extends Store<ScriptsState> {
  /**
   * Unset until the first `open`. It is kept after a visit ends, so an operation that finishes
   * later still reports through the toasts of the last visit.
   */
  #toast!: ToastApi;
  #reloadScripts: () => Promise<void> = async () => {};
  /** The script that the user has come to arm, until a list has it: the last one may be older. */
  #wantedId?: string;
  /**
   * Counts the changes shown here. Only whether it moved during a read matters, not its value.
   */
  #changeCount = 0;

  /** A visit to the page, until the returned function is called. */
  open(toast: ToastApi, reloadScripts: () => Promise<void>, scriptId?: string): () => void {
    this.#toast = toast;
    this.#reloadScripts = reloadScripts;
    this.#wantedId = scriptId;
    const stopStatus = tavrek.scripts.onStatus((event) => this.#applyStatus(event));
    const stopLog = tavrek.scripts.onLog(({ id, lines }) => this.set(withLogLines(this.#state, id, lines)));
    return () => {
      stopStatus();
      stopLog();
      // Read at closing time, so drafts typed during the visit are included. Pending operations
      // must stay: their requests still run, `#run` needs them to ignore repeats, and `#stop`
      // looks for them by name.
      const { drafts, pending } = this.#state;
      this.set({ ...initialScriptsState, drafts, pending });
    };
  }

  /** The engine's list, never one from before a change that was made here. */
  async readScripts(): Promise<ScriptRecord[]> {
    // Taken before the request. If it was 3 and a save raises it to 4 while the list is on its
    // way, the reply may lack that save, so it is thrown away and the list is read again with a
    // fresh count.
    const changeCount = this.#changeCount;
    const { scripts } = await tavrek.scripts.list();
    return changeCount === this.#changeCount ? scripts : this.readScripts();
  }

  /** Null when they are unknown. */
  showScripts(scripts: ScriptRecord[] | null): void {
    this.set(scripts ? withScripts(this.#state, scripts) : { ...this.#state, scripts });
    // Tried with each list until one contains the id. `select` then clears it, so later lists do
    // not pull the user back to that script.
    const wanted = scripts?.find(({ id }) => id === this.#wantedId);
    if (wanted) this.select(wanted, true);
  }

  /** Until the returned function is called. */
  showEngineDown(): () => void {
    // The two calls are a pair: the state counts the engine as down from here until the caller
    // runs the returned function, typically as an effect's clean-up.
    this.set(withEngineState(this.#state, false));
    return () => this.set(withEngineState(this.#state, true));
  }

  select(script: ScriptRecord, isToArm = false): void {
    // Any choice ends the wait for the wanted script; otherwise a list that arrives later would
    // override what the user picked.
    this.#wantedId = undefined;
    // Choosing the script that is already selected keeps its findings, backtest and open arming
    // question, and ignores `isToArm`.
    if (script.id !== this.#state.selection?.id) this.#update({ selection: selectionOf(script, isToArm) });
  }

  edit(id: string, code: string): void {
    this.set(withDraft(this.#state, id, code));
  }

  discardDraft(id: string): void {
    this.set(withoutDraft(this.#state, id));
    // The errors and warnings may be about the text just thrown away, so they go with it.
    this.#updateSelection(id, { errors: [], warnings: [] });
  }

  openTab(tab: ScriptTab): void {
    // The counter makes a request for the tab that is already open visible as a change: "risk" to
    // "risk" still goes from, say, 4 to 5.
    this.#update({ tab, tabRequests: this.#state.tabRequests + 1 });
  }

  setBacktestDays(backtestDays: number): void {
    this.#update({ backtestDays });
  }

  /** Rejects when the engine fails; the editor then shows no markers. */
  async lintScript(id: string, code: string): Promise<LintMarker[]> {
    // Blank code is not sent to the engine and gets no markers.
    if (code.trim() === "") return [];
    const validation = await tavrek.scripts.validate(code);
    // The user may have typed on while the engine was checking. An audit of older text is then not
    // stored, though its markers are still returned to the caller.
    if (editorCode(this.#state, id) === code)
      this.#updateSelection(id, { scan: { code, audit: validation.audit } });
    return toLintMarkers(validation);
  }

  /**
   * Code and shown script are taken at the press, before the task starts, so one save sends a
   * consistent pair. The name "save" carries no id: while one script is being saved, a save of
   * another is ignored too and resolves to false.
   */
  saveScript(id: string): Promise<boolean> {
    const code = editorCode(this.#state, id);
    const shown = shownScript(this.#state, id);
    const save = async () => {
      const result = await this.#changeScript(tavrek.scripts.save({ id, code }, shown));
      const { script, errors, warnings, audit } = result;
      // Gets the code that was sent, not what the editor holds now, because the user may have
      // typed on during the request.
      this.set(withSavedDraft(this.#state, id, code));
      // The scan is filed under the code in the engine's reply, which is the code that the audit
      // is about.
      this.#updateSelection(id, { errors, warnings, scan: { code: script.code, audit } });
      this.#reportSave(id, result);
    };
    return this.#run("save", save, { id, code });
  }

  validateScript(id: string): Promise<boolean> {
    return this.#run("validate", async () => {
      const code = editorCode(this.#state, id);
      const { ok, errors, warnings, audit } = await tavrek.scripts.validate(code);
      // With another script selected meanwhile, neither the findings nor a toast would have
      // anything on screen to refer to.
      if (!this.#selectionWith(id)) return;
      this.#updateSelection(id, { errors, warnings, scan: { code, audit } });
      if (!ok) return;
      // A missing audit counts as passed; only an explicit `ok: false` leads to the risk warning.
      // Validation errors have returned above without a toast, since the selection already shows
      // them.
      if (audit?.ok !== false) return this.#toast.success("Script is valid.");
      this.#warnOfRisk(
        id,
        `Runs, but the risk audit found ${formatNumber(audit.critical)} critical issue(s).`,
      );
    });
  }

  /** Resolves to whether the script was saved. */
  createScript(code: string): Promise<boolean> {
    return this.#run("create", () => this.#addScript(code));
  }

  /**
   * A refused or canceled file dialog is handled here and not thrown, so this resolves to true
   * even then. A failing save does throw, which skips the success toast.
   */
  importScript(): Promise<boolean> {
    return this.#run("import", async () => {
      const file = await tavrek.scripts.importFile();
      if (!file.ok) return this.#reportRefusal(file, "Import failed");
      await this.#addScript(file.data ?? "");
      this.#toast.success("Imported. Review it, then validate and backtest before arming.");
    });
  }

  exportScript({ id, name }: ScriptRecord): Promise<boolean> {
    return this.#run("export", async () => {
      // Takes the same text that saving would send, so the file can differ from what the engine
      // holds.
      const file = await tavrek.scripts.exportFile(name, editorCode(this.#state, id));
      if (!file.ok) this.#reportRefusal(file, "Export failed");
    });
  }

  exportContextPack(): Promise<boolean> {
    return this.#run("export pack", async () => {
      const file = await tavrek.scripts.exportPack();
      if (file.ok) this.#toast.success("Saved — the file window should pop up.");
      else this.#reportRefusal(file, "Export failed");
    });
  }

  setScriptEnabled(id: string, enabled: boolean, isMasterOn: boolean): Promise<boolean> {
    const shown = shownScript(this.#state, id);
    const set = async () => {
      const { script } = await this.#changeScript(tavrek.scripts.setEnabled(id, enabled, shown));
      // The engine's reply decides, not the request: if the script did not end up enabled, no
      // notice claims that it did.
      if (!enabled || !script.enabled) return;
      if (script.dryRun)
        this.#toast.success("Script enabled — it starts recording shadow orders on the next tick.");
      else if (!isMasterOn) {
        this.#toast.info(
          'Script enabled, but it is ARMED and the master "Scripts live" switch is off — it will not run until you turn that on.',
        );
      }
    };
    // Enabling twice is ignored while the first waits, but disabling goes out at once even then.
    // Both use the same name, so that the stop finds the pending enable.
    return enabled ? this.#run(`enable ${id}`, set, { id, enabled }) : this.#stop(`enable ${id}`, set);
  }

  /** The question is about the script as it shows now; the newest shadow record joins it. */
  openArmDialog(id: string): void {
    // Code and coins are fixed when the question opens and are later sent along with the answer.
    // The reload may change the list behind the dialog, but not what the user is agreeing to.
    const { code, assets } = shownScript(this.#state, id);
    this.#updateSelection(id, { arming: { shown: { code, assets }, isSent: false } });
    void this.#reloadScripts();
  }

  async armScript(id: string): Promise<void> {
    const arming = this.#selectionWith(id)?.arming;
    if (!arming) return;
    // Marked before the request leaves. `cancelArming` relies on it to tell a question that can
    // simply be closed from one that needs a disarm as well.
    this.#updateSelection(id, { arming: { ...arming, isSent: true } });
    await this.#run(`arm ${id}`, () => this.#setMode(id, false, arming.shown), { id, dryRun: false });
  }

  /** Once it was sent, only the engine knows whether the script is armed. */
  cancelArming(id: string): void {
    // Must be read before the next line, which clears the arming question and this flag with it.
    const isSent = this.#selectionWith(id)?.arming?.isSent;
    this.#updateSelection(id, { arming: null });
    if (isSent) void this.disarmScript(id);
  }

  /**
   * Uses the name of arming, so an arming still on its way no longer counts as pending. Unlike
   * arming, it sends no shown code or coins along.
   */
  disarmScript(id: string): Promise<boolean> {
    return this.#stop(`arm ${id}`, () => this.#setMode(id, true));
  }

  async toggleCoin(id: string, coin: string): Promise<void> {
    // Joining the coins as text makes the check below match only a single one: `["BTC"]` gives
    // "BTC" and refuses its removal, while `["BTC", "ETH"]` gives "BTC,ETH" and lets it pass. A
    // script in shadow mode may drop its last coin.
    const shown = shownScript(this.#state, id);
    // Without any, it would trade all of them.
    if (!shown.dryRun && String(shown.assets) === coin) return this.#toast.info(LAST_COIN_TEXT);
    const assets = toggleCoin(shown.assets ?? null, coin);
    // Tracked directly and not through `#run`, so a second coin pressed before the first answer
    // arrives is sent as well instead of being ignored.
    await this.#track({ name: "coins", change: { id, assets } }, async () => {
      await this.#changeScript(tavrek.scripts.setAssets(id, assets, shown));
    });
  }

  deleteScript(id: string): Promise<boolean> {
    return this.#run(`delete ${id}`, async () => {
      // The reply carries no script to merge, so this bypasses `#changeScript` and updates the
      // list itself below. A refusal leaves list and draft as they were.
      const reply = await this.#orReload(tavrek.scripts.delete(id));
      if (!reply.ok) return this.#toast.error(friendlyError(reply, "Delete failed"));
      const remaining = this.#state.scripts?.filter((script) => script.id !== id) ?? [];
      // The draft goes together with the script, because a later script may get the same id and
      // would open with this text.
      this.#showChange(withScripts(withoutDraft(this.#state, id), remaining));
      this.#toast.success("Script deleted.");
    });
  }

  runScriptBacktest(id: string): Promise<boolean> {
    return this.#run("backtest", async () => {
      // Fixed at the start, because the user can choose other days while the replay runs and the
      // report must keep the number it was made with.
      const sinceDays = this.#state.backtestDays;
      this.openTab("backtest");
      this.#updateSelection(id, { isReplaying: true });
      try {
        // The engine replays the code that it holds.
        if (hasDraft(this.#state, id)) await this.saveScript(id);
        // Read after the save, so that the report is stored with the code held at that point and
        // not with the earlier one.
        const code = savedCode(this.#state, id);
        const report = await tavrek.scripts.backtest({ id, sinceDays });
        // Without a report this stores the empty reply, which also removes the result of an
        // earlier backtest from view.
        this.#updateSelection(id, { backtest: report && { code, sinceDays, report } });
        if (!report) this.#toast.error("Engine not running — start the backend first.");
      } finally {
        // Runs after a failure as well, or the selection would go on showing a replay that has
        // ended.
        this.#updateSelection(id, { isReplaying: false });
      }
    });
  }

  /**
   * A getter, so code that continues after an `await` sees the current state. Spreading a copy
   * taken before the wait would undo whatever changed meanwhile.
   */
  get #state(): ScriptsState {
    return this.getSnapshot();
  }

  #update(change: Partial<ScriptsState>): void {
    this.set({ ...this.#state, ...change });
  }

  /**
   * Replies can arrive after the user has moved on; asking by id keeps one script's results out of
   * another's selection.
   */
  #selectionWith(id: string): ScriptSelection | null {
    return this.#state.selection?.id === id ? this.#state.selection : null;
  }

  /** Does nothing when another script has been selected meanwhile. */
  #updateSelection(id: string, change: Partial<ScriptSelection>): void {
    const selection = this.#selectionWith(id);
    if (selection) this.#update({ selection: { ...selection, ...change } });
  }

  /** Reads the list again too: what is remembered of it must not lack the change. */
  #showChange(changed: ScriptsState): void {
    // Raised before the reload, so that reads already on their way, and the reload itself, compare
    // against a count that includes this change.
    this.#changeCount += 1;
    this.set(changed);
    void this.#reloadScripts();
  }

  /**
   * Takes a request that has already been started. The new script is in the state before this
   * resolves, so callers can build on it straight away; a failed request changes nothing here.
   */
  async #changeScript<Reply extends { script: ScriptRecord }>(request: Promise<Reply>): Promise<Reply> {
    const reply = await this.#orReload(request);
    this.#showChange(withScript(this.#state, reply.script));
    return reply;
  }

  /** Without an answer, nobody knows yet whether the engine has changed something. */
  async #orReload<Reply>(request: Promise<Reply>): Promise<Reply> {
    try {
      return await request;
    } catch (error) {
      void this.#reloadScripts();
      // The reload runs for every rejection, but the text is replaced only where
      // `unknownOutcomeText` has one. Either way the error is thrown on, so that the caller stops
      // and `#track` shows it.
      const text = unknownOutcomeText(error, "Scripts");
      throw text ? new Error(text) : error;
    }
  }

  async #setMode(id: string, dryRun: boolean, shown?: ShownScript): Promise<void> {
    const { script } = await this.#changeScript(tavrek.scripts.setDryRun(id, dryRun, shown));
    // Taken back meanwhile, which has its own notice.
    if (script.dryRun !== dryRun) return;
    // The settings are fetched only after arming, so that the notice goes by their values at that
    // moment.
    this.#toast.info(
      dryRun
        ? "Back to shadow — this script records intents instead of ordering."
        : describeArming(await tavrek.config.get()),
    );
  }

  async #addScript(code: string): Promise<void> {
    const { script, errors, warnings } = await this.#changeScript(tavrek.scripts.save({ code }));
    // The id may have been a deleted script's.
    this.set(withoutDraft(this.#state, script.id));
    // Replaces the whole selection, so nothing found for the previously selected script carries
    // over to the new one.
    this.#update({ selection: { ...selectionOf(script), errors, warnings } });
    if (errors.length > 0) this.#toast.warn("Imported with validation errors — fix before enabling.");
  }

  /** Ignored while an earlier one of the same name waits for its answer. */
  async #run(name: string, task: () => Promise<void>, change?: ScriptChange): Promise<boolean> {
    // There is no wait between the check and the entry that `#track` makes, so two quick presses
    // cannot both get through. An ignored call resolves to false, just like a failed one.
    return !isPending(this.#state, name) && this.#track({ name, change }, task);
  }

  /** Takes back what is on its way under that name, and is never ignored. */
  #stop(name: string, task: () => Promise<void>): Promise<boolean> {
    // This does not abort the earlier request, which still runs to its end. It only stops counting
    // as pending, so the same action can be started again without waiting for it.
    this.#update({ pending: this.#state.pending.filter((operation) => operation.name !== name) });
    return this.#track({ name: "stop" }, task);
  }

  /** Resolves to whether the task ran to its end. */
  async #track(operation: PendingOperation, task: () => Promise<void>): Promise<boolean> {
    // The entry is added before the task is called, so the operation already counts as pending
    // when its request starts.
    this.#update({ pending: [...this.#state.pending, operation] });
    try {
      await task();
      return true;
    } catch (error) {
      const text = friendlyError(error);
      // Awaited before the toast, so by the time the user reads that the script was changed, the
      // page shows what it was changed to. Operations without a `change` skip this and only
      // report.
      if (text === SCRIPT_CHANGED_TEXT && operation.change) await this.#takeAsSeen(operation.change.id);
      this.#toast.error(text);
      return false;
    } finally {
      // Compares the object and not the name, because several operations called "coins" or "stop"
      // can be pending together and each must remove only itself. If `#stop` has already taken it
      // out, nothing happens.
      this.#update({ pending: this.#state.pending.filter((other) => other !== operation) });
    }
  }

  /** The user is told that the script was changed, so their next press may replace what it is now. */
  async #takeAsSeen(id: string): Promise<void> {
    // If the list cannot be read, the one held here is used, so the original error still gets its
    // toast instead of a second one replacing it.
    const scripts = await this.readScripts().catch(() => this.#state.scripts ?? []);
    this.set(withScripts(this.#state, scripts));
    // Has to follow the new list: `savedCode` looks the code up in the state, and before that it
    // would give the outdated one.
    this.set(withKnownCode(this.#state, id, savedCode(this.#state, id)));
    // An open arming question still holds the old code and coins, so it is closed and must be
    // asked anew.
    this.#updateSelection(id, { arming: null });
  }

  #applyStatus(event: ScriptStatusEvent): void {
    this.set(withStatus(this.#state, event));
    // The push lacks the run state, and a stopped script must not go on reading "RUNNING".
    void this.#reloadScripts();
    // Warns only when the event says outright that the script is disabled and also gives an error.
    // An event without `enabled`, or a disabling without an error, passes silently.
    if (event.enabled === false && event.lastError) {
      this.#toast.warn(`Script disabled: ${event.lastError.slice(0, MAX_NOTICE_ERROR_LENGTH)}`);
    }
  }

  /**
   * The first match wins, so one save gives one toast. Validation errors come first, which means
   * that a script that is both invalid and disarmed is reported as invalid and the Risk tab is not
   * opened.
   */
  #reportSave(id: string, { errors, disarmed, audit }: ScriptSaveResult): void {
    if (errors.length > 0) this.#toast.warn("Saved, but the script does not validate — it was disabled.");
    else if (disarmed)
      this.#warnOfRisk(id, "Saved and DISABLED — the new code trips the risk audit. Check the Risk tab.");
    else if (audit?.ok === false)
      this.#warnOfRisk(id, `Saved. Risk audit: ${formatNumber(audit.critical)} critical finding(s).`);
    else this.#toast.success("Script saved.");
  }

  #warnOfRisk(id: string, message: string): void {
    // Skipped when the tab is already open, as each request counts, and when another script is
    // selected, whose risks are not meant. The warning itself appears in both cases.
    if (this.#selectionWith(id) && this.#state.tab !== "risk") this.openTab("risk");
    this.#toast.warn(message);
  }

  #reportRefusal({ message }: ResultEnvelope<string>, fallback: string): void {
    // Canceling is the user's own choice and needs no toast. An empty message falls back to the
    // given text, hence `||`.
    if (message !== "canceled") this.#toast.error(message || fallback);
  }
}

/**
 * One instance for the whole module, starting with the drafts read from storage, so the state does
 * not depend on a mounted page.
 */
export const scriptsStore = new ScriptsStore({ ...initialScriptsState, drafts: readStoredDrafts() });
// Comes after the store has been built with the stored drafts, so that keeping them starts from
// those and not from an empty set.
keepDrafts(scriptsStore);
