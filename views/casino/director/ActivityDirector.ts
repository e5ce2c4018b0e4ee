/*
 * Feeds two inputs into task objects, one per room plus one for agents, that share a single
 * Staging. Ledger snapshots arrive through ingest, which diffs them and hands on what is new.
 * Activity records arrive through activity, which queues them as beats or, for agent calls, gives
 * them to the avatars' tasks. Neither waits for a worker: the queued work is played out by update,
 * which has to run every frame. The config kept from the latest snapshot is what later agent calls
 * are resolved against.
 */
import { agentsOfConfigOrNull } from "#model/agents/agentsOfConfigOrNull";
import type { AppConfig } from "#model/config/appConfig";
import type { AccountSnapshot, ScannerStats } from "#model/engine/ledger";
import { activityBeat } from "../../kit/beats/activityBeat";
import type { Room, RoomBeat } from "../../kit/beats/roomBeat";
import { configRunners } from "../../kit/beats/runnerSlots";
import type { StagedRecord } from "../../kit/beats/stagedEvents";
import type { ViewSnapshot } from "../../kit/liveView";
import { pushCapped } from "../../kit/pushCapped";
import { defaultRng } from "../../kit/random";
import { madeMoney } from "../../kit/session/settledMoney";
import { agoText } from "../hud/chipTexts";
import type { DirectorHost } from "./DirectorHost";
import { type LedgerChanges, LedgerWatcher } from "./LedgerWatcher";
import { AgentTasks } from "./rooms/AgentTasks";
import { BacktestTasks } from "./rooms/BacktestTasks";
import { BridgeTasks } from "./rooms/BridgeTasks";
import { DeskTasks } from "./rooms/DeskTasks";
import { ForgeTasks } from "./rooms/ForgeTasks";
import { OptimizerTasks } from "./rooms/OptimizerTasks";
import { ResearchTasks } from "./rooms/ResearchTasks";
import { RiskTasks } from "./rooms/RiskTasks";
import { VaultTasks } from "./rooms/VaultTasks";
import { MAX_QUEUED_BEATS, Staging } from "./Staging";

/** Turns what the bot and the agents do into errands, speech, feed lines and effects, room by room. */
export class ActivityDirector {
  account: AccountSnapshot | null = null;
  stats: ScannerStats | null = null;
  /** Since the view opened or the run changed, like the three below. */
  signalsSeen = 0;
  ordersSeen = 0;
  winsSeen = 0;
  lossesSeen = 0;

  readonly #staging: Staging;
  readonly #watcher = new LedgerWatcher();
  readonly #tasks: ReturnType<typeof createTasks>;
  /**
   * Object.values keeps the key order of the literal in createTasks, so moving a key there changes
   * whose turn comes first in update.
   */
  readonly #tasksInOrder: { update(): void }[];
  /**
   * These are the very arrays that the tasks hold, not copies. A push here reaches the task
   * directly, so a task must empty its array in place and never replace it.
   */
  readonly #beatQueues: Record<Room, RoomBeat[]>;
  #config: AppConfig | null = null;

  constructor(host: DirectorHost, { now = Date.now, random = defaultRng } = {}) {
    this.#staging = new Staging(host, now, random);
    this.#tasks = createTasks(this.#staging);
    this.#tasksInOrder = Object.values(this.#tasks);
    const { research, forge, backtest, desk, risk, optimizer, bridge } = this.#tasks;
    // Beats for the vault room go to the risk tasks. The vault and agent tasks have no entry, as
    // they are fed by their own methods.
    this.#beatQueues = {
      research: research.beats,
      forge: forge.beats,
      backtest: backtest.beats,
      desk: desk.beats,
      vault: risk.beats,
      optimizer: optimizer.beats,
      bridge: bridge.beats,
    };
  }

  get backtestSign(): string {
    return this.#tasks.backtest.sign;
  }

  get optimizerSign(): string {
    return this.#tasks.optimizer.sign;
  }

  get forgeSign(): string {
    return this.#tasks.forge.sign;
  }

  get bridgeSign(): string {
    return this.#tasks.bridge.sign(this.#tasks.agents.count);
  }

  /**
   * Call it once per snapshot: the watcher remembers what it has returned, so a second pass over
   * the same data finds nothing new.
   */
  ingest(snapshot: ViewSnapshot): void {
    const { account, scannerStats, config, signals, library, autopilot } = snapshot;
    const { research, backtest, desk, vault, risk, optimizer, bridge } = this.#tasks;
    this.account = account;
    this.stats = scannerStats;
    this.#config = config;
    optimizer.runners = configRunners(config);
    backtest.setLibrary(library);
    // Undefined leaves the last known status standing, while null is passed on and replaces it.
    if (autopilot !== undefined) bridge.setAutopilot(autopilot);

    const changes = this.#watcher.take(snapshot, this.#staging.now());
    this.#count(changes);
    research.ingest(signals, changes.signals);
    desk.addOrders(changes.orders);
    // Wins and losses are split by outcome, but here they are sorted again by money. A position
    // that was right and still fails madeMoney goes to risk, although winsSeen has counted it as a
    // win.
    const settled = [...changes.wins, ...changes.losses];
    vault.addWins(settled.filter(madeMoney));
    risk.addLosses(settled.filter((position) => !madeMoney(position)));
    bridge.setAccount(account, changes.isNewRun);
  }

  /** A replayed record happened before the view opened, and its feed line says how long ago. */
  activity({ ev: event, at }: StagedRecord, isReplayed: boolean): void {
    const { desk, forge, agents } = this.#tasks;
    const nowMs = this.#staging.now();
    const age = isReplayed ? ` · ${agoText(nowMs - at)}` : "";
    // Agent calls skip the beat queues, because each seat has a queue of its own in the agent
    // tasks.
    if (event.kind === "agentCall") {
      if (event.call === "call") desk.lastToolCallAtMs = nowMs;
      agents.addCall(event, agentsOfConfigOrNull(this.#config), age);
      return;
    }
    const beat = activityBeat(event);
    // An event that yields no beat leaves no trace on the floor.
    if (!beat) return;
    if (beat.room === "forge") forge.beatsReceived += 1;
    // The age is added to a copy's feed line, so the bubble text stays as it was.
    pushCapped(this.#beatQueues[beat.room], { ...beat, log: beat.log + age }, MAX_QUEUED_BEATS);
  }

  scriptLog(name: string | null, lines: readonly string[]): void {
    this.#tasks.forge.scriptLog(name, lines);
  }

  payday(): void {
    this.#tasks.vault.payday();
    this.#tasks.bridge.payday();
  }

  update(dt: number): void {
    // The clock moves before the tasks run, so a cooldown that ends within this frame already
    // counts as over for them.
    this.#staging.clock.advance(dt);
    for (const tasks of this.#tasksInOrder) tasks.update();
  }

  #count({ isNewRun, signals, orders, wins, losses }: LedgerChanges): void {
    // The lists are empty when a new run is reported, so the totals stay at zero until the next
    // snapshot.
    if (isNewRun) this.signalsSeen = this.ordersSeen = this.winsSeen = this.lossesSeen = 0;
    this.signalsSeen += signals.length;
    this.ordersSeen += orders.length;
    this.winsSeen += wins.length;
    this.lossesSeen += losses.length;
  }
}

/** In the order in which each takes at most one unit of work in a frame. */
function createTasks(staging: Staging) {
  return {
    research: new ResearchTasks(staging),
    forge: new ForgeTasks(staging),
    backtest: new BacktestTasks(staging),
    desk: new DeskTasks(staging),
    vault: new VaultTasks(staging),
    risk: new RiskTasks(staging),
    optimizer: new OptimizerTasks(staging),
    bridge: new BridgeTasks(staging),
    agents: new AgentTasks(staging),
  };
}
