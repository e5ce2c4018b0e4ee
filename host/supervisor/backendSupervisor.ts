/*
 * Runs the engine as one child process at a time and keeps the shared state in step with it. A
 * start finds the binary, launches it and hooks its output, errors and exit to the state and the
 * handlers here. Requests go out only while the status is running, after the config gate has let
 * them pass. An exit that was asked for ends in stopped, any other in a crash that CrashRecovery
 * follows with a new start through the same method. In both cases #requestedStop decides whether a
 * start may follow.
 */
import type { ChildProcess } from "node:child_process";
import type { BackendInfo } from "#model/engine/backendInfo";
import { EngineError } from "#model/engine/engineError";
import type { EngineMethod, EngineParams, EngineResult } from "#model/engine/protocol";
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import type { EngineSupervisor } from "../hostServices";
import { reportVainRequest } from "../replies/missingMethods";
import { readReply } from "../replies/readReply";
import { type ConfigStatus, findRefusal } from "./configGate";
import { CrashRecovery } from "./crashRecovery";
import { EngineProcess } from "./engineProcess";
import { EngineState } from "./engineState";
import { type EngineEnvironment, launchEngine } from "./launchEngine";
import { type EngineCommand, type EngineLocations, resolveBackendBin } from "./resolveBackendBin";
import { PING_TIMEOUT_MS, startPingWatchdog } from "./startPingWatchdog";

export interface SupervisorOptions extends EngineLocations, EngineEnvironment {
  /** Called before each start of an engine that was found. When it throws, that start has failed. */
  beforeLaunch(engine: EngineCommand): void;
  /** Read before each request: some have to wait. */
  configStatus(): ConfigStatus;
  /** Called once in a series of crashes. */
  notifyCrashed(): void;
  /** `launchEngine`, unless a test brings an engine of its own. */
  launch?(engine: EngineCommand, environment: EngineEnvironment): ChildProcess;
}

const DEFAULT_REQUEST_TIMEOUT_MS = 30_000;
const RESTART_PAUSE_MS = 1500;
const FIRST_LINE_WAIT_MS = 10_000;
const SILENT_START_TEXT =
  "The engine hasn't reported after 10 seconds. It gets no requests until it has written a line of JSON.";

/** Starts the trading engine, talks to it and brings it back when it ends unasked. */
export class BackendSupervisor implements EngineSupervisor {
  readonly #options: SupervisorOptions;
  readonly #state = new EngineState();
  /**
   * Handed over detached, so `add` has to work without its owner as `this`.
   */
  readonly onEvent = this.#state.events.add;
  readonly onLog = this.#state.logs.add;
  readonly onStatusChange = this.#state.statuses.add;

  #child: EngineProcess | null = null;
  #childStartedAtMs = 0;
  #firstLineTimer: NodeJS.Timeout | undefined;
  /**
   * Does nothing until a first engine is launched. Both stop() and #forgetChild call it without
   * putting it back, so it has to bear repeated calls.
   */
  #stopPingWatchdog = () => {};
  #nextId = 1;

  /** Blocks every start that nobody asks for. */
  #requestedStop = false;
  #restartTimer: NodeJS.Timeout | undefined;
  readonly #recovery: CrashRecovery;

  constructor(options: SupervisorOptions) {
    this.#options = options;
    this.#recovery = new CrashRecovery(this.#state, () => this.#startChild(), options.notifyCrashed);
  }

  async start(): Promise<void> {
    // During a shutdown the status can still be running. Then the set flag lets this call through:
    // it clears the flag, #startChild returns because the old child is there, and #handleExit
    // starts the new one.
    const isUp = this.isRunning() || this.info().status === "starting";
    if (isUp && !this.#requestedStop) return;
    this.#requestedStop = false;
    clearTimeout(this.#restartTimer);
    this.#recovery.reset();
    this.#startChild();
  }

  async stop(): Promise<void> {
    this.#requestedStop = true;
    this.#stopPingWatchdog();
    clearTimeout(this.#restartTimer);
    this.#recovery.cancel();
    // With a child, stopped is told on its exit; without one no exit would come, so it is told
    // here.
    if (this.#child) this.#child.end({ type: "rpc", id: this.#takeId(), method: "shutdown", params: {} });
    else this.#state.emitStatus({ status: "stopped" });
  }

  /**
   * The pause doesn't ensure that the old engine is gone. If that takes 4 seconds to end, start()
   * runs after 1.5, clears the flag and resets the recovery, but launches nothing; the exit then
   * starts the new engine at once.
   */
  async restart(): Promise<void> {
    this.#state.emitStatus({ status: "restarting" });
    const stopping = this.stop();
    // Before any wait: a stop that follows at once must find the timer, and the next restart must not lose it.
    this.#restartTimer = setTimeout(() => this.start(), RESTART_PAUSE_MS);
    await stopping;
  }

  async request<Method extends EngineMethod>(
    method: Method,
    params: EngineParams<Method>,
    timeoutMs = DEFAULT_REQUEST_TIMEOUT_MS,
  ): Promise<EngineResult<Method>> {
    if (!this.#child || !this.isRunning()) throw new Error("Backend not running");
    // Asked before an id is taken or a line written. `setConfig` is in none of the gate's lists,
    // so a pending mode can't block the request that settles it.
    const refusal = findRefusal(method, params, this.#options.configStatus());
    if (refusal) throw new EngineError(refusal);
    const request = { type: "rpc", id: this.#takeId(), method, params } as const;
    const reply = await this.#child.request(request, timeoutMs).catch((error: Error) => {
      reportVainRequest(method, error.message);
      throw error;
    });
    const { result, lostRows } = readReply(method, params, reply);
    this.#state.setLostRows(method, lostRows);
    if (method === "credentialStatus") this.#state.readWallet(result as EngineResult<"credentialStatus">);
    return result;
  }

  info(): BackendInfo {
    return this.#state.info;
  }

  isRunning(): boolean {
    return this.info().status === "running";
  }

  setConfigError(configError: string | undefined): void {
    if (this.isRunning() && configError !== this.info().configError) this.#state.emitStatus({ configError });
  }

  recoveryState(): { gaveUp: boolean; retrying: boolean } {
    return this.#recovery.state();
  }

  relaySpec(): McpLaunchSpec | null {
    const engine = resolveBackendBin(this.#options);
    if ("missing" in engine) return null;
    return {
      command: engine.command,
      args: [...engine.args, "--mcp"],
      env: { ...engine.env, TAVREK_WENDREL_USERDATA: this.#options.dataFolder },
    };
  }

  #takeId(): string {
    // Counts on across engines, so r7 is never given to two requests of one supervisor.
    return `r${this.#nextId++}`;
  }

  #startChild(): void {
    // Two engines at once would trade the same account; the exit of the older one comes back here.
    if (this.#child) return;
    const engine = resolveBackendBin(this.#options);
    this.#state.emitStarting("missing" in engine ? undefined : engine.isPractice);
    if ("missing" in engine) {
      // No recovery is scheduled on this path, and the flag stays set until start() clears it.
      this.#requestedStop = true;
      this.#state.emitStatus({ status: "crashed", lastError: engine.missing, pythonOk: false });
      return;
    }
    try {
      const { launch = launchEngine } = this.#options;
      this.#options.beforeLaunch(engine);
      this.#child = this.#listenTo(launch(engine, this.#options));
    } catch (error) {
      this.#handleSpawnFailure(error as Error);
      return;
    }
    this.#childStartedAtMs = Date.now();
    const startedAt = new Date(this.#childStartedAtMs).toISOString();
    // A spawn can still fail after this line: Node reports a missing executable through a later
    // error event. The pid is null here in that case, and #handleSpawnFailure takes pythonOk back.
    this.#state.update({ pid: this.#child.pid, startedAt, lastError: null, pythonOk: true });
    this.#firstLineTimer = setTimeout(() => this.#reportSilentStart(), FIRST_LINE_WAIT_MS);
    this.#stopPingWatchdog = startPingWatchdog({
      isRunning: () => this.isRunning(),
      ping: () => this.request("ping", {}, PING_TIMEOUT_MS),
      onUnresponsive: (pingFails) => this.#killUnresponsive(pingFails),
    });
  }

  #listenTo(child: ChildProcess): EngineProcess {
    return new EngineProcess(child, {
      onOutput: (output) => this.#state.handleOutput(output),
      onErrorOutput: (text) => this.#reportError(text),
      onError: ({ message }) => this.#state.update({ lastError: `child error: ${message}`, pythonOk: false }),
      onSpawnFailed: (error) => this.#handleSpawnFailure(error),
      onExit: (code, signal) => this.#handleExit(`backend exited (code=${code} signal=${signal})`),
    });
  }

  /** Whoever writes an engine looks into the terminal first. */
  #reportError(text: string): void {
    if (!this.#options.isPackaged) process.stderr.write(text);
    if (text.trim()) this.#state.log("ERROR", text.trim());
  }

  #reportSilentStart(): void {
    if (this.info().status !== "starting") return;
    this.#state.log("WARN", SILENT_START_TEXT);
    this.#state.emitStatus({ lastError: SILENT_START_TEXT });
  }

  #killUnresponsive(pingFails: number): void {
    const lastError = `backend unresponsive (${pingFails} pings timed out) — force-restarting`;
    this.#state.update({ lastError });
    // Logged now because the exit replaces lastError. Nobody called end(), so #handleExit takes
    // the kill for a crash and recovery schedules a new start.
    this.#reportError(`${lastError}\n`);
    this.#child?.kill();
  }

  #handleExit(reason: string): void {
    // EngineProcess clears its end timer before this call but keeps the handle, so isEnding still
    // tells an end that was asked for. The last error line has to be read before the child is
    // forgotten: code 1 after a line `bad key` gives `backend exited (code=1 signal=null): bad
    // key`, and in a packaged app the same without the line.
    if (!this.#child?.isEnding) {
      const lastLine = this.#options.isPackaged ? "" : this.#child?.lastErrorLine;
      const lastError = lastLine ? `${reason}: ${lastLine}` : reason;
      this.#handleCrash({ lastError }, Date.now() - this.#childStartedAtMs);
      return;
    }
    // Needed before #startChild, which returns at once while a child is set.
    this.#forgetChild();
    this.#state.emitStatus({ status: "stopped" });
    if (!this.#requestedStop) this.#startChild();
  }

  #handleSpawnFailure({ message }: Error): void {
    // The uptime is 0 because the engine never ran; the restart policy gets it like that of any
    // crash.
    this.#handleCrash({ lastError: `spawn failed: ${message}`, pythonOk: false }, 0);
  }

  #handleCrash(failure: { lastError: string; pythonOk?: false }, uptimeMs: number): void {
    this.#forgetChild();
    // The status may change back before anyone sees it.
    this.#reportError(`${failure.lastError}\n`);
    this.#state.emitStatus({ status: "crashed", ...failure });
    if (!this.#requestedStop) this.#recovery.scheduleRestart(uptimeMs);
  }

  #forgetChild(): void {
    this.#child = null;
    clearTimeout(this.#firstLineTimer);
    this.#stopPingWatchdog();
    this.#state.update({ pid: null });
  }
}
