/*
 * Builds the object through which the engine's parts reach one another: clock, settings, markets,
 * accounts, exchange, wallet and saved records. Order matters here: the ledger needs the markets
 * and the saved sections, and the exchange needs the ledger. The position manager comes last,
 * because it is handed the world itself. Two timers then start, one matching resting orders and
 * one flushing the saved records.
 */
import { join } from "node:path";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import type { EngineEvent, EngineLogLine } from "#model/engine/protocol";
import { createPositionManager } from "../bot/positionManager";
import { createMarketDirectory } from "../markets/marketDirectory";
import { createLedger } from "../money/createLedger";
import { createExchange } from "../money/exchange";
import type { AccountName } from "../money/ledger";
import { createPracticeWallet } from "../money/practiceWallet";
import { RandomSource } from "./randomSource";
import { createSavedSections } from "./savedSections";
import { type Clock, Scheduler } from "./scheduler";
import { DAY_MS } from "./time";
import type { World } from "./world";
import type { DeletionScope } from "./worldCore";

interface WorldOptions {
  clock: Clock;
  /** The account's folder; null keeps nothing. */
  accountFolder: string | null;
  seed?: number;
  pastDays?: number;
  config?: AppConfig;
  /**
   * Asked at every tick of a task registered with "every", so the rhythm can be paused and resumed
   * while the engine runs.
   */
  isRhythmOn?(): boolean;
  send(record: EngineEvent | EngineLogLine): void;
  /** Another engine has taken over the account's records, so this one has to end. */
  onReplaced?(): void;
}

/** Every account sees the same markets, as traders of one exchange do. */
const DEFAULT_SEED = 20_260_101;
const DEFAULT_PAST_DAYS = 30;
const WALLET_START_USD = 1500;
const SAVE_EVERY_MS = 3000;

export function createWorld(options: WorldOptions): World {
  const { clock, send, accountFolder, isRhythmOn = () => true, onReplaced = () => {} } = options;
  const { seed = DEFAULT_SEED, pastDays = DEFAULT_PAST_DAYS } = options;
  const now = () => clock.now();
  const nowIso = () => new Date(clock.now()).toISOString();
  const log: World["log"] = (level, source, msg) => send({ type: "log", ts: nowIso(), level, source, msg });
  const scheduler = new Scheduler(clock, (error) => log("ERROR", "backend", describeFailure(error)));
  // A null folder stays null instead of being joined into a path.
  const saved = createSavedSections({
    folder: accountFolder && join(accountFolder, "data", "practice"),
    now,
    report: (problem) => log("ERROR", "backend", problem),
    onReplaced,
  });
  const markets = createMarketDirectory(seed, now);
  const wallet = createPracticeWallet(saved, now);
  let config = options.config ?? defaultConfig;

  const birth = saved.section("world", { bornAt: 0, pastDays });
  // A bornAt of 0 marks a world that has not begun. Once set, it fixes the end of the invented
  // past: a birth on day 100 with 30 past days gives a past from day 70 to day 100.
  if (birth.value.bornAt === 0) birth.save({ bornAt: now() });

  // Reads the settings at each call, so a changed Paper bankroll is seen by the next caller.
  function bankrollUsd(name: AccountName): number {
    if (name === "wallet") return WALLET_START_USD;
    return name === "paper" ? config.terminalPaperBankrollUsd : config.mcpPaperBankrollUsd;
  }

  // Returns why the exchange must refuse an account's orders, or null. The two Paper accounts are
  // not refused; for the wallet, the mode is checked before the connection.
  function refusalFor(name: AccountName): string | null {
    if (name !== "wallet") return null;
    if (config.accountMode !== "live") return "The app is in Paper, so nothing is sent to the exchange.";
    return wallet.isConnected() ? null : "No wallet is connected.";
  }

  const ledger = createLedger({ markets, saved, now, bankrollUsd });
  const exchange = createExchange({ markets, ledger, saved, now, refusalFor });
  const configListeners: Parameters<World["onConfig"]>[0][] = [];
  const deletions: Parameters<World["onDelete"]>[0][] = [];
  const parts = new Map<unknown, unknown>();

  const world: Omit<World, "positions"> = {
    now,
    nowIso,
    seed,
    random: new RandomSource(seed ^ (now() / 1000)),
    past: { from: birth.value.bornAt - birth.value.pastDays * DAY_MS, to: birth.value.bornAt },
    // A getter, because applyConfig replaces the object. Code that keeps a destructured config
    // goes on seeing the old settings.
    get config() {
      return config;
    },
    applyConfig(next) {
      const previous = config;
      // Set before the listeners run, so that one reading world.config already finds the new
      // settings.
      config = next;
      for (const listen of configListeners) listen(next, previous);
    },
    onConfig: (listener) => void configListeners.push(listener),
    markets,
    ledger,
    exchange,
    wallet,
    saved,
    accountFolder,
    emit: (name, data) => send({ type: "event", name, data }),
    log,
    every: (period, task) =>
      scheduler.every(period, () => {
        // A tick that falls in a pause is skipped, not made up for later. Tasks under "upkeep" run
        // regardless.
        if (isRhythmOn()) task();
      }),
    upkeep: (period, task) => scheduler.every(period, task),
    after: (delayMs, task) => scheduler.after(delayMs, task),
    // Makes a part on first request and then returns the same one. The function itself is the key,
    // so callers must pass the same function; an inline arrow would create a new part each time.
    part<Part>(create: (world: World) => Part): Part {
      if (!parts.has(create)) parts.set(create, create(complete));
      return parts.get(create) as Part;
    },
    onDelete: (remove) => void deletions.push(remove),
    deleteRecords(scope: DeletionScope) {
      // The removers run before the saved sections forget what was deleted. Their counts are
      // merged by key, so of two equal keys the later one wins.
      const counts = deletions.map((remove) => remove(scope));
      saved.forgetDeleted();
      return Object.assign({}, ...counts);
    },
  };
  // The position manager reads the world that it belongs to.
  const complete = world as World;
  // The manager receives the world before "positions" is on it, so it must not read that field
  // while it is being created.
  Object.assign(world, { positions: createPositionManager(complete) });

  // These use the scheduler directly, so matching and saving go on while the rhythm is off.
  scheduler.every(1000, exchange.matchResting);
  scheduler.every(SAVE_EVERY_MS, saved.flush);
  return complete;
}

function describeFailure(error: unknown): string {
  return error instanceof Error ? (error.stack ?? error.message) : String(error);
}
