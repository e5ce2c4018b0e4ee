import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig } from "#model/config/appConfig";
import type { ScriptStatusEvent } from "#model/engine/events";
import { mayTradeByOldConfig } from "#model/engine/isConfigPending";
import type { ScriptRecord, ScriptSaveResult } from "#model/engine/scripts";
import type { ResultEnvelope } from "#model/results/resultEnvelope";
import { CONFIG_PENDING_TEXT } from "#model/texts/configPendingText";
import { tavrek } from "#ui/bridge";
import { formatNumber } from "#ui/kit/formatters";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import type { ToastApi } from "#ui/kit/toasts/useToast";
import { Store } from "#ui/state/store";
import type { LintMarker } from "./editor/ScriptEditor";
import { keptDrafts } from "./keptDrafts";
import { noteWish, scriptRequests, sendUnlessTakenBack, tellIfUnknown, trackRequest } from "./scriptRequests";
import { switchCoin, toLintMarkers } from "./scriptRules";
import {
  armingOf,
  editorCode,
  hasDraft,
  initialScriptsState,
  isUnderWay,
  knownCodes,
  type ScriptSelection,
  type ScriptsState,
  type ScriptTab,
  savedCode,
  selectionOf,
  startOf,
  withDraft,
  withEngineState,
  withLogLines,
  withoutDraft,
  withSavedDraft,
  withScript,
  withScripts,
  withSentDraft,
  withStatus,
  withUnreadCode,
} from "./scriptsState";

export interface SelectedScriptProps {
  store: ScriptsStore;
  script: ScriptRecord;
}

const MAX_NOTICE_ERROR_LENGTH = 140;

const UNANSWERED_SAVE_TEXT =
  "Not discarded — your last save got no answer, so it may have gone through. Try again when the engine is running.";
const SAVED_AFTER_ALL_TEXT =
  "Your last save went through after all: the script now has the code that you see in the editor.";

const ARMED_ELSEWHERE_TEXT =
  "Nothing was changed — this script was armed or given other coins elsewhere. Look at it once more, then try again.";

const LAST_COIN_TEXT =
  "Not taken away — without its last coin, this armed script would trade all of them. Disarm it, or add another coin first.";

/** The operations that stop a script from trading. */
const stops = /^(disable|disarm) /;

function describeArming(config: AppConfig): string {
  if (!config.scriptsLiveEnabled) return 'ARMED. This script places real orders once "Scripts live" is on.';
  return isAccountLive(config)
    ? "ARMED. This script now places real orders when it fires."
    : "ARMED. The app is in Paper, so this script sends nothing until you switch to Live.";
}

/** The state of one visit to the Scripts page, and the operations on it. None of them rejects: failures are toasts. */
export class ScriptsStore extends Store<ScriptsState> {
  /** For the visit that is open: it shows also what an earlier one asked for. */
  static #reloadScripts: () => Promise<void> = async () => {};
  static #scopeChanges: Promise<unknown> = Promise.resolve();
  readonly #toast: ToastApi;
  /** The script that the page was opened for, until a list has it: the last one may be older. */
  #wantedId: string | undefined;
  #changeCount = 0;

  constructor(toast: ToastApi, firstScriptId?: string) {
    super({ ...initialScriptsState, selection: firstScriptId ? selectionOf({ id: firstScriptId }) : null });
    this.#toast = toast;
    this.#wantedId = firstScriptId;
  }

  /** Takes up the last visit's drafts and follows the engine's pushes, until the returned function is called. */
  connect(reloadScripts: () => Promise<void>): () => void {
    ScriptsStore.#reloadScripts = reloadScripts;
    const showRequests = () => this.#update(scriptRequests.getSnapshot());
    this.#update({ drafts: keptDrafts.getSnapshot() });
    showRequests();
    const stopRequests = scriptRequests.subscribe(showRequests);
    const stopStatus = tavrek.scripts.onStatus((event) => this.#applyStatus(event));
    const stopKeeping = this.subscribe(() => keptDrafts.set(this.#state.drafts));
    const stopLog = tavrek.scripts.onLog(({ id, lines }) => this.set(withLogLines(this.#state, id, lines)));
    return () => {
      stopRequests();
      stopStatus();
      stopLog();
      stopKeeping();
      // The next visit's "Cancel" couldn't call off what this one has yet to arm.
      if (this.#state.selection) this.closeArmDialog(this.#state.selection.id);
    };
  }

  /** The engine's list, never one from before a change that was made here. */
  async readScripts(): Promise<ScriptRecord[]> {
    const changeCount = this.#changeCount;
    const { scripts } = await tavrek.scripts.list();
    return changeCount === this.#changeCount ? scripts : this.readScripts();
  }

  /** Null when they are unknown. */
  showScripts(scripts: ScriptRecord[] | null): void {
    this.set(scripts ? withScripts(this.#state, scripts) : { ...this.#state, scripts });
    const wanted = scripts?.find(({ id }) => id === this.#wantedId);
    if (wanted) this.select(wanted);
  }

  /** Until the returned function is called. */
  showEngineDown(): () => void {
    this.set(withEngineState(this.#state, false));
    return () => this.set(withEngineState(this.#state, true));
  }

  select(script: ScriptRecord): void {
    this.#wantedId = undefined;
    if (script.id !== this.#state.selection?.id) this.#update({ selection: selectionOf(script) });
  }

  edit(id: string, code: string): void {
    this.set(withDraft(this.#state, id, code));
    // A question that opened under the typing could be answered by it.
    if (this.#selectionWith(id)?.codesToArm) this.#dropArming(id);
  }

  /** After a save without an answer, only the engine knows which version is the saved one. */
  discardDraft(id: string): Promise<boolean> {
    return this.#run(`discard ${id}`, async () => {
      const sent = this.#state.drafts[id]?.sent;
      if (sent) {
        const current = await this.#readScript(id);
        if (!current) return this.#toast.warn(UNANSWERED_SAVE_TEXT);
        this.#showChange(withScript(this.#state, current));
        if (sent.includes(current.code)) this.#toast.warn(SAVED_AFTER_ALL_TEXT);
      }
      this.set(withoutDraft(this.#state, id));
      this.#updateSelection(id, { errors: [], warnings: [] });
    });
  }

  openTab(tab: ScriptTab): void {
    this.#update({ tab, tabRequests: this.#state.tabRequests + 1 });
  }

  setBacktestDays(backtestDays: number): void {
    this.#update({ backtestDays });
  }

  /** Rejects when the engine fails; the editor then shows no markers. */
  async lintScript(id: string, code: string): Promise<LintMarker[]> {
    if (code.trim() === "") return [];
    const validation = await tavrek.scripts.validate(code);
    if (editorCode(this.#state, id) === code)
      this.#updateSelection(id, { scan: { code, audit: validation.audit } });
    return toLintMarkers(validation);
  }

  saveScript(id: string): Promise<boolean> {
    return this.#run("save", async () => {
      // What is typed while the engine is slow hasn't been saved.
      const code = editorCode(this.#state, id);
      const edits = this.#state.drafts[id];
      const replaceable = edits && [...knownCodes(this.#state, id), edits.code, edits.unread ?? edits.base];
      const shown = this.#shownScript(id);
      const current = await this.#readScript(id);
      if (replaceable && this.#isReplaced(current, replaceable)) {
        this.set(withUnreadCode(this.#state, id));
        return this.#toast.warn(
          "Not saved — this script's saved code was changed elsewhere after you began to edit. Save again to replace it, or discard your changes to see it.",
        );
      }
      if (this.#isArmedUnseen(shown, current) || (await this.#isChangeHeldBack(current ?? shown))) return;
      this.set(withSentDraft(this.#state, id, code));
      const result = await this.#changeScript(tellIfUnknown(tavrek.scripts.save({ id, code })));
      const { script, errors, warnings, audit } = result;
      this.set(withSavedDraft(this.#state, id, code));
      this.#updateSelection(id, { errors, warnings, scan: { code: script.code, audit } });
      this.#reportSave(id, result);
    });
  }

  validateScript(id: string): Promise<boolean> {
    return this.#run("validate", async () => {
      const code = editorCode(this.#state, id);
      const { ok, errors, warnings, audit } = await tavrek.scripts.validate(code);
      if (!this.#selectionWith(id)) return;
      this.#updateSelection(id, { errors, warnings, scan: { code, audit } });
      if (!ok) return;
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

  setScriptEnabled(shown: ScriptRecord, enabled: boolean, isMasterOn: boolean): Promise<boolean> {
    const { id, dryRun } = shown;
    const set = (isOn: boolean) => tavrek.scripts.setEnabled(id, isOn);
    noteWish(startOf(id), enabled);
    return this.#run(enabled ? startOf(id) : `disable ${id}`, async () => {
      if (enabled) {
        // Refused by the engine, the save would leave the code from before to trade.
        if (!dryRun && scriptRequests.getSnapshot().pending.includes("save")) {
          return this.#toast.info(
            "Not enabled — this armed script is still being saved. Try again after that.",
          );
        }
        const codes = knownCodes(this.#state, id);
        const current = await this.#readScript(id);
        if (this.#isArmedUnseen(shown, current)) return;
        if (!dryRun && this.#isReplaced(current, codes)) {
          return this.#toast.warn(
            `Not enabled — this armed script's saved code was changed elsewhere. ${this.#howToReadIt(id)}`,
          );
        }
        if (!dryRun && (await this.#isHeldBack())) return;
        if (!isUnderWay(scriptRequests.getSnapshot(), startOf(id))) return;
      }
      const { script } = await this.#changeScript(
        enabled ? tellIfUnknown(sendUnlessTakenBack(startOf(id), set)) : set(false),
      );
      if (!enabled || !script.enabled) return;
      if (dryRun) this.#toast.success("Script enabled — it starts recording shadow orders on the next tick.");
      else if (!isMasterOn) {
        this.#toast.info(
          'Script enabled, but it is ARMED and the master "Scripts live" switch is off — it will not run until you turn that on.',
        );
      }
    });
  }

  /** Reloads first, so that the dialog shows a fresh shadow record. */
  openArmDialog(id: string): Promise<boolean> {
    return this.#run(`review ${id}`, async () => {
      const codesToArm = knownCodes(this.#state, id);
      const code = editorCode(this.#state, id);
      await ScriptsStore.#reloadScripts();
      if (hasDraft(this.#state, id) && editorCode(this.#state, id) !== code) return this.#dropArming(id);
      this.#updateSelection(id, { codesToArm });
    });
  }

  closeArmDialog(id: string): void {
    this.#updateSelection(id, { codesToArm: null });
  }

  /** Also takes back what was sent: the engine may be slow to answer, or have armed it and given no readable answer. */
  cancelArming(id: string): void {
    this.closeArmDialog(id);
    if (scriptRequests.getSnapshot().wanted[armingOf(id)]) void this.setScriptMode(id, true);
  }

  /** Arms only the code that the user had before them. */
  armScript(id: string): Promise<boolean> {
    return this.#run(`arm ${id}`, async () => {
      const codes = this.#selectionWith(id)?.codesToArm;
      const isReplaced = this.#isReplaced(await this.#readScript(id), codes ?? []);
      if (await this.#isHeldBack()) return;
      // The user may have canceled meanwhile, and be reading the question once more.
      if (!codes || this.#selectionWith(id)?.codesToArm !== codes) return;
      if (!isReplaced) return void (await this.setScriptMode(id, false));
      this.cancelArming(id);
      this.#toast.warn(
        `Not armed — this script's saved code was changed elsewhere. ${this.#howToReadIt(id)}`,
      );
    });
  }

  setScriptMode(id: string, dryRun: boolean): Promise<boolean> {
    const arm = (isArmed: boolean) => tavrek.scripts.setDryRun(id, !isArmed);
    noteWish(armingOf(id), !dryRun);
    return this.#run(dryRun ? `disarm ${id}` : armingOf(id), async () => {
      const { script } = await this.#changeScript(
        dryRun ? arm(false) : tellIfUnknown(sendUnlessTakenBack(armingOf(id), arm)),
      );
      // A later question's "Cancel" has nothing to take back.
      if (!dryRun) noteWish(armingOf(id), false);
      this.closeArmDialog(id);
      this.#toast.info(
        script.dryRun
          ? "Back to shadow — this script records intents instead of ordering."
          : describeArming(await tavrek.config.get()),
      );
    });
  }

  /**
   * Queued, so that each of several quick clicks starts from the scope that the one before left. The engine is asked for
   * it: another window may have taken away coins that this one still shows.
   */
  setScriptScope(id: string, coin: string, isOn: boolean): void {
    const shown = this.#shownScript(id);
    ScriptsStore.#scopeChanges = ScriptsStore.#scopeChanges.then(() =>
      this.#run("scope", async () => {
        const current = (await this.#readScript(id)) ?? this.#shownScript(id);
        if (!current) return;
        if (
          isOn &&
          (this.#isArmedUnseen(shown, current, current.assets) || (await this.#isChangeHeldBack(current)))
        )
          return;
        const assets = switchCoin(current.assets, coin, isOn);
        if (!isOn && !assets && !current.dryRun) return this.#toast.info(LAST_COIN_TEXT);
        await this.#changeScript(tellIfUnknown(tavrek.scripts.setAssets(id, assets)));
      }),
    );
  }

  deleteScript(id: string): Promise<boolean> {
    return this.#run(`delete ${id}`, async () => {
      const reply = await this.#orReload(tavrek.scripts.delete(id));
      if (!reply.ok) return this.#toast.error(friendlyError(reply, "Delete failed"));
      const remaining = this.#state.scripts?.filter((script) => script.id !== id) ?? [];
      this.#showChange(withScripts(withoutDraft(this.#state, id), remaining));
      this.#toast.success("Script deleted.");
    });
  }

  runScriptBacktest(id: string): Promise<boolean> {
    return this.#run("backtest", async () => {
      const sinceDays = this.#state.backtestDays;
      this.openTab("backtest");
      this.#updateSelection(id, { isReplaying: true });
      try {
        // The engine replays the code that it holds.
        if (hasDraft(this.#state, id)) await this.saveScript(id);
        const code = savedCode(this.#state, id);
        const report = await tavrek.scripts.backtest({ id, sinceDays });
        this.#updateSelection(id, { backtest: report && { code, sinceDays, report } });
        if (!report) this.#toast.error("Engine not running — start the backend first.");
      } finally {
        this.#updateSelection(id, { isReplaying: false });
      }
    });
  }

  get #state(): ScriptsState {
    return this.getSnapshot();
  }

  #update(change: Partial<ScriptsState>): void {
    this.set({ ...this.#state, ...change });
  }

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
    this.#changeCount += 1;
    this.set(changed);
    void ScriptsStore.#reloadScripts();
  }

  async #changeScript<Reply extends { script: ScriptRecord }>(request: Promise<Reply>): Promise<Reply> {
    const reply = await this.#orReload(request);
    this.#showChange(withScript(this.#state, reply.script));
    return reply;
  }

  /** A request that failed, by a time-out for instance, may have taken effect all the same. */
  async #orReload<Reply>(request: Promise<Reply>): Promise<Reply> {
    try {
      return await request;
    } catch (error) {
      void ScriptsStore.#reloadScripts();
      throw error;
    }
  }

  async #addScript(code: string): Promise<void> {
    const { script, errors, warnings } = await this.#changeScript(tavrek.scripts.save({ code }));
    // The id may have been a deleted script's.
    this.set(withoutDraft(this.#state, script.id));
    this.#update({ selection: { ...selectionOf(script), errors, warnings } });
    if (errors.length > 0) this.#toast.warn("Imported with validation errors — fix before enabling.");
  }

  /** Whether what makes a script trade has to wait, since the engine may go by older settings. The user is told. */
  async #isHeldBack(): Promise<boolean> {
    const isPending = mayTradeByOldConfig(await tavrek.backend.info());
    if (isPending) this.#toast.warn(CONFIG_PENDING_TEXT);
    return isPending;
  }

  /** An armed script that is on trades by a change at once. */
  async #isChangeHeldBack(script?: ScriptRecord): Promise<boolean> {
    return script?.enabled === true && !script.dryRun && this.#isHeldBack();
  }

  #dropArming(id: string): void {
    this.cancelArming(id);
    this.#toast.info("Not armed — you went on editing. Press “Shadow” again once the code is ready.");
  }

  #howToReadIt(id: string): string {
    return hasDraft(this.#state, id) ? "Discard your changes to read it first." : "Read it again first.";
  }

  #shownScript(id: string): ScriptRecord | undefined {
    return this.#state.scripts?.find((script) => script.id === id);
  }

  /** As the engine has it now. It refuses a change of one that it doesn't list, and says why. */
  async #readScript(id: string): Promise<ScriptRecord | undefined> {
    const { scripts } = await tavrek.scripts.list();
    return scripts.find((script) => script.id === id);
  }

  /** Whether the saved code is none that the user knows: an agent may have replaced it. The page then shows it. */
  #isReplaced(current: ScriptRecord | undefined, knownCodes: string[]): boolean {
    if (!current || knownCodes.includes(current.code)) return false;
    this.#showChange(withScript(this.#state, current));
    return true;
  }

  /**
   * Whether another window has armed a script that read "shadow" at the press, or changed the coins of an armed one. The
   * user is told, and the page shows it.
   */
  #isArmedUnseen(
    shown: ScriptRecord | undefined,
    current: ScriptRecord | undefined,
    knownAssets = shown?.assets,
  ): boolean {
    if (!shown || !current || current.dryRun) return false;
    if (!shown.dryRun && String(knownAssets) === String(current.assets)) return false;
    this.#showChange(withScript(this.#state, current));
    this.#toast.warn(ARMED_ELSEWHERE_TEXT);
    return true;
  }

  /**
   * Resolves to whether the task ran to its end. A second one of the same name is ignored while the first waits, but for
   * a stop: the script may have been started again since. What stops it has a name of its own, too: the answer to its
   * start may come late or never.
   */
  async #run(operation: string, task: () => Promise<void>): Promise<boolean> {
    if (!stops.test(operation) && scriptRequests.getSnapshot().pending.includes(operation)) return false;
    try {
      await trackRequest(operation, task);
      return true;
    } catch (error) {
      this.#toast.error(friendlyError(error));
      return false;
    }
  }

  #applyStatus(event: ScriptStatusEvent): void {
    this.set(withStatus(this.#state, event));
    // The push lacks the run state, and a stopped script must not go on reading "RUNNING".
    void ScriptsStore.#reloadScripts();
    if (event.enabled === false && event.lastError) {
      this.#toast.warn(`Script disabled: ${event.lastError.slice(0, MAX_NOTICE_ERROR_LENGTH)}`);
    }
  }

  #reportSave(id: string, { errors, disarmed, audit }: ScriptSaveResult): void {
    if (errors.length > 0) this.#toast.warn("Saved, but the script does not validate — it was disabled.");
    else if (disarmed)
      this.#warnOfRisk(id, "Saved and DISABLED — the new code trips the risk audit. Check the Risk tab.");
    else if (audit?.ok === false)
      this.#warnOfRisk(id, `Saved. Risk audit: ${formatNumber(audit.critical)} critical finding(s).`);
    else this.#toast.success("Script saved.");
  }

  #warnOfRisk(id: string, message: string): void {
    if (this.#selectionWith(id) && this.#state.tab !== "risk") this.openTab("risk");
    this.#toast.warn(message);
  }

  #reportRefusal({ message }: ResultEnvelope<string>, fallback: string): void {
    if (message !== "canceled") this.#toast.error(message || fallback);
  }
}
