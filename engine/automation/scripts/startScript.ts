/*
 * Runs one stored script against the markets as a chain of small generator steps. A look first
 * tells the script what became of its entries, then lets it manage open ones and patch settings,
 * then offers it coin windows, other markets and new signals. Answers are parsed into orders or
 * sales and go to the script's trader. The caller drives `look()` and may pause between steps, so
 * the clock and account figures are renewed before each step. What was told, seen and supervised
 * last is kept from one look to the next.
 */
import { channelPatchKeys } from "#model/config/filterChannelConfigPatch";
import { createSignalFeed } from "../../bot/signalFeed";
import type { Signal } from "../../bot/signals";
import { pickCoins } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { findSeriesProblem, readWindow } from "../crypto/cryptoSnapshot";
import { WindowReading } from "../crypto/windowReading";
import { type LiveFigures, readContext } from "./contextFields";
import { describeMarket, describePosition, describeSignal } from "./hookRecords";
import { RunningScript, type Steps } from "./python/runningScript";
import { readScript } from "./readScript";
import { followSignal, readOrder, readSale, readSettings, type ScriptOrder } from "./scriptAnswers";
import type { ScriptEntry } from "./scriptEntries";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { createScriptTrader, type Offer } from "./scriptTrader";
import { coinOf } from "./sideNames";

/** Older ones are stale after a pause of the engine. */
const MAX_NEW_SIGNALS = 3;

/** What the model makes of an order, as the crypto engine would show it */
function rate(reading: WindowReading, order: ScriptOrder) {
  // An edge of 4.26 points is shown as 4.3, a chance of 0.873 as 87.
  const side = order.side === "yes" ? "up" : "down";
  return {
    edgePts: Math.round(reading.edgeOf(side) * 10) / 10,
    confidence: Math.round(reading.chanceOf(side) * 100),
  };
}

/** Opens a script, which then acts each time that it may look. Both throw when it can't go on. */
export function startScript(world: World, { id, code, dryRun }: StoredScript) {
  const { markets } = world;
  const store = world.part(createScriptStore);
  const { list, listOpen, enter, sell } = createScriptTrader(world, id);
  const feed = world.part(createSignalFeed);
  const running = new RunningScript(code, world.config.scriptHookTimeoutSec, world.now());
  const { usedKeys } = readScript(code);
  // Signals that are there already when the script starts are not offered to it; with an empty
  // feed, ids count from 0.
  let lastSignalId = feed.newest(1)[0]?.id ?? 0;
  // Zero lies more than a minute back, so the first look that isn't a dry run supervises at once.
  let supervisedAt = 0;
  /** The entries that the script takes for open */
  const held = new Set(listOpen().map((entry) => entry.id));
  // Callbacks below read this variable when they run, not a copy, so they see the figures that
  // `look()` renewed last.
  let live = readLiveFigures();

  function readLiveFigures(): LiveFigures {
    // The mode is read each time, so a switch between live and paper shows in the next figures.
    const account = world.ledger.account(world.config.accountMode === "live" ? "wallet" : "paper");
    const { cashUsd, totalUsd } = account.totals();
    return { openPositions: listOpen().length, portfolio: { cashUsd, totalUsd } };
  }

  /** Tells of what was bought, and of what was sold or settled, since the last look. */
  function* tell(): Steps {
    for (const entry of list()) {
      // An entry that was opened and closed between two looks was never held, so the script hears
      // of neither.
      if (entry.isOpen === held.has(entry.id)) continue;
      // `held` changes before the hook is asked, so the same change isn't told again at a later
      // look.
      if (entry.isOpen) held.add(entry.id);
      else held.delete(entry.id);
      yield* running.askAll(
        entry.isOpen ? "on_fill" : "on_settle",
        () => [entry],
        () => [describe(entry)],
      );
    }
  }

  function describe(entry: ScriptEntry): object | null {
    const market = markets.find(entry.conditionId);
    return market && describePosition(world, market, world.now(), entry);
  }

  function manage(): Steps {
    return running.askAll(
      "manage",
      listOpen,
      (entry) => {
        const market = markets.find(entry.conditionId);
        // Checked for each entry, as its market may have closed since the entries were listed.
        if (!market || !markets.isOpen(market)) return null;
        const coin = coinOf(market);
        const surroundings = coin
          ? readContext(readNow({ coin, market }), usedKeys, live)
          : describeMarket(world, market, live);
        return [describe(entry), surroundings];
      },
      (entry, answer) => sell(entry, readSale(answer)),
    );
  }

  function* supervise(): Steps {
    if (world.now() - supervisedAt < MINUTE_MS) return;
    // Noted before the hook is asked, so the minute runs from the start of the asking, not from
    // its answer.
    supervisedAt = world.now();
    // The script sees only the settings that it may patch. Its answer is sent out as an event; the
    // config isn't written here.
    yield* running.askAll(
      "supervise",
      () => [world.config],
      (config) => [Object.fromEntries(channelPatchKeys.map((key) => [key, config[key]]))],
      (_, answer) => world.emit("script:configPatch", { patch: readSettings(answer) }),
    );
  }

  /** Asks about markets, and buys what is answered. */
  function decide<Subject extends { market: Market }>(
    hook: string,
    listSubjects: () => readonly Subject[],
    describeSubject: (subject: Subject) => object,
    readOffer: (answer: unknown, subject: Subject) => Omit<Offer, "market">,
  ): Steps {
    return running.askAll(
      hook,
      listSubjects,
      (subject) => (markets.isOpen(subject.market) ? [describeSubject(subject)] : null),
      (subject, answer) => enter({ market: subject.market, ...readOffer(answer, subject) }),
    );
  }

  /** There is one entry for each market. */
  function leaveOutEntered<Subject extends { market: Market }>(subjects: readonly Subject[]): Subject[] {
    // `list()` holds closed entries too, so a market that was sold isn't offered a second time.
    const entered = new Set(list().map(({ conditionId }) => conditionId));
    return subjects.filter(({ market }) => !entered.has(market.conditionId));
  }

  /** The coins' windows that run now */
  function listWindows(): WindowReading[] {
    // The coins are read from the store at each call, so a changed choice takes effect without a
    // restart of the script.
    const coins = pickCoins(store.get(id).assets);
    const windows = coins.map((coin) => readWindow(world, coin, SCRIPT_INTERVAL));
    return leaveOutEntered(windows.filter((reading) => !findSeriesProblem(world, reading)));
  }

  function readNow({ coin, market }: Pick<WindowReading, "coin" | "market">): WindowReading {
    // A reading belongs to one moment. The listed one may be some steps old, so questions and
    // ratings take a new one.
    return new WindowReading(markets, world.config, coin, market, world.now());
  }

  function listBusiestMarkets(): { market: Market }[] {
    const { scriptMarketLimit, scriptMarketMinVolume } = world.config;
    // The limit applies before entered markets are left out: with a limit of 10 and 3 of those
    // entered, 7 are offered and no others move up.
    const busiest = markets
      .listOpen()
      .filter((market) => coinOf(market) === null && market.volume24hUsd >= scriptMarketMinVolume)
      .sort((a, b) => b.volume24hUsd - a.volume24hUsd)
      .slice(0, scriptMarketLimit);
    return leaveOutEntered(busiest.map((market) => ({ market })));
  }

  function takeNewSignals(): Signal[] {
    const signals = feed.newest(MAX_NEW_SIGNALS).filter((signal) => signal.id > lastSignalId);
    // Relies on the feed giving the newest first. If five signals came since the last look, the
    // newest three are offered and the other two are skipped for good. Without new ones the id
    // stays.
    lastSignalId = signals[0]?.id ?? lastSignalId;
    return signals;
  }

  function* act(): Steps {
    // Comes first, so that the script knows its fills and settlements before it is asked for
    // anything. What it buys further down is told at the next look.
    yield* tell();
    // A dry run still hears of its entries and is asked what to buy, but it neither sells nor
    // changes settings.
    if (!dryRun) {
      yield* manage();
      yield* supervise();
    }
    yield* decide(
      "decide",
      listWindows,
      (window) => readContext(readNow(window), usedKeys, live),
      (answer, window) => {
        // The order is read first, because its side decides which edge and chance are rated.
        const order = readOrder("decide", answer);
        return { order, ...rate(readNow(window), order) };
      },
    );
    // These markets have no model figures, so the offer carries a spread limit instead of a
    // rating. A setting of 0 becomes undefined, which means no limit is passed on.
    yield* decide(
      "decide_market",
      listBusiestMarkets,
      ({ market }) => describeMarket(world, market, live),
      (answer) => ({
        order: readOrder("decide_market", answer),
        mostSpreadCents: world.config.scriptMarketMaxSpreadCents || undefined,
      }),
    );
    yield* decide("decide_signal", takeNewSignals, describeSignal, (answer, signal) => {
      const { edgePts, confidence } = signal;
      return { order: followSignal(answer, signal), edgePts, confidence };
    });
  }

  return {
    code,
    dryRun,
    *look(): Steps {
      const steps = act();
      try {
        for (;;) {
          // Set before each step, since time goes on while the caller pauses at the `yield`.
          running.now = world.now();
          live = readLiveFigures();
          if (steps.next().done) return;
          yield;
        }
      } finally {
        // Runs also when a hook throws or the caller ends the look early, so lines logged until
        // then still get out.
        const lines = running.takeLines();
        if (lines.length > 0) world.emit("script:log", { id, lines });
      }
    },
  };
}
