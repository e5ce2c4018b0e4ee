import { channelPatchKeys } from "#model/config/filterChannelConfigPatch";
import { createSignalFeed } from "../../bot/signalFeed";
import type { Signal } from "../../bot/signals";
import { pickCoins } from "../../markets/coinPrices";
import type { Market } from "../../markets/market";
import { MINUTE_MS } from "../../world/time";
import type { World } from "../../world/world";
import { findSeriesProblem, readWindow } from "../crypto/cryptoSnapshot";
import type { WindowReading } from "../crypto/windowReading";
import { listUsedKeys, readContext, type ScriptStanding } from "./contextFields";
import { describeMarket, describePosition, describeSignal } from "./hookRecords";
import { RunningScript, type Steps } from "./python/runningScript";
import {
  followSignal,
  readConsent,
  readOrder,
  readSale,
  readSettings,
  type ScriptOrder,
} from "./scriptAnswers";
import type { ScriptEntry } from "./scriptEntries";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { findObstacle } from "./scriptRails";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { createScriptTrader, type Offer } from "./scriptTrader";
import { coinOf } from "./sideNames";

/** Older ones are stale after a pause of the engine. */
const MAX_NEW_SIGNALS = 3;

/** What the model makes of an order, as the crypto engine would show it */
function rate({ edgeNetCents, modelProb }: WindowReading, { side }: ScriptOrder) {
  const chance = side === "yes" ? modelProb : 1 - modelProb;
  return { edgePts: Math.round(edgeNetCents * 10) / 10, confidence: Math.round(chance * 100) };
}

/** Opens a script, which then acts each time that it may look. Both throw a `ScriptError` when it can't go on. */
export function startScript(world: World, { id, code }: StoredScript) {
  const { markets } = world;
  const store = world.part(createScriptStore);
  const { list, listOpen, enter, sell } = createScriptTrader(world, id);
  const feed = world.part(createSignalFeed);
  const running = new RunningScript(code, world.config.scriptHookTimeoutSec, world.now());
  const contextKeys = listUsedKeys(code);
  let lastSignalId = feed.newest(1)[0]?.id ?? 0;
  let supervisedAt = 0;
  /** The entries that the script takes for open; null before its first look */
  let held: ScriptEntry["id"][] | null = null;

  function readStanding(): ScriptStanding {
    const account = world.ledger.account(world.config.accountMode === "live" ? "wallet" : "paper");
    const { cashUsd, totalUsd } = account.totals();
    return { openPositions: listOpen().length, portfolio: { cashUsd, totalUsd } };
  }

  /** Tells of what was bought, and of what was sold or settled, since the last look. */
  function* tell(): Steps {
    const known = held ?? listOpen().map((entry) => entry.id);
    const news = list().filter((entry) => entry.isOpen !== known.includes(entry.id));
    held = listOpen().map((entry) => entry.id);
    yield* running.askAll(
      "on_fill",
      () => news.filter(({ isOpen }) => isOpen),
      (entry) => [describe(entry)],
    );
    yield* running.askAll(
      "on_settle",
      () => news.filter(({ isOpen }) => !isOpen),
      (entry) => [describe(entry)],
    );
  }

  function describe(entry: ScriptEntry): object | null {
    const market = markets.find(entry.conditionId);
    return market && describePosition(world, market, world.now(), entry);
  }

  function* manage(): Steps {
    const standing = readStanding();
    const answers = yield* running.askAll("manage", listOpen, (entry) => {
      const market = markets.find(entry.conditionId);
      const coin = market && coinOf(market);
      const surroundings = coin
        ? readContext(readWindow(world, coin, SCRIPT_INTERVAL), contextKeys, standing)
        : market && describeMarket(world, market, standing);
      return [describe(entry), surroundings];
    });
    for (const [entry, answer] of answers) {
      const reason = readSale(answer);
      if (reason !== null) sell(entry, reason);
    }
  }

  function* supervise(): Steps {
    if (world.now() - supervisedAt < MINUTE_MS) return;
    supervisedAt = world.now();
    const listSettings = () => [Object.fromEntries(channelPatchKeys.map((key) => [key, world.config[key]]))];
    for (const [, answer] of yield* running.askAll("supervise", listSettings, (app) => [app])) {
      const patch = readSettings(answer);
      if (patch) world.emit("script:configPatch", { patch });
    }
  }

  /** The coins' windows that run now */
  function listWindows(): WindowReading[] {
    const coins = pickCoins(store.get(id).assets);
    const windows = coins.map((coin) => readWindow(world, coin, SCRIPT_INTERVAL));
    return windows.filter((reading) => !findSeriesProblem(world, reading));
  }

  function listBusiestMarkets(): Market[] {
    const { scriptMarketLimit, scriptMarketMinVolume } = world.config;
    const general = markets.listOpen().filter((market) => coinOf(market) === null);
    return general
      .filter(({ volume24hUsd }) => volume24hUsd >= scriptMarketMinVolume)
      .sort((a, b) => b.volume24hUsd - a.volume24hUsd)
      .slice(0, scriptMarketLimit);
  }

  function takeNewSignals(): Signal[] {
    const signals = feed.newest(MAX_NEW_SIGNALS).filter((signal) => signal.id > lastSignalId);
    lastSignalId = signals[0]?.id ?? lastSignalId;
    return signals.filter(({ market }) => markets.isOpen(market));
  }

  function* askForOrders(): Steps<Offer[]> {
    const standing = readStanding();
    const entered = new Set(list().map(({ conditionId }) => conditionId));
    const windows = yield* running.askAll(
      "decide",
      () => listWindows().filter(({ market }) => !entered.has(market.conditionId)),
      (reading) => [readContext(reading, contextKeys, standing)],
    );
    const general = yield* running.askAll(
      "decide_market",
      () => listBusiestMarkets().filter((market) => !entered.has(market.conditionId)),
      (market) => [describeMarket(world, market, standing)],
    );
    const signals = yield* running.askAll("decide_signal", takeNewSignals, (signal) => [
      describeSignal(signal),
    ]);
    const mostSpreadCents = world.config.scriptMarketMaxSpreadCents || undefined;
    return [
      ...windows.map(([reading, answer]) => {
        const order = readOrder("decide", answer);
        return { market: reading.market, order, ...(order && rate(reading, order)) };
      }),
      ...general.map(([market, answer]) => {
        return { market, order: readOrder("decide_market", answer), mostSpreadCents };
      }),
      ...signals.map(([signal, answer]) => {
        const { market, edgePts, confidence } = signal;
        return { market, edgePts, confidence, order: readConsent(answer) ? followSignal(signal) : null };
      }),
    ];
  }

  function* act(): Steps {
    yield* tell();
    if (!store.get(id).dryRun) {
      yield* manage();
      yield* supervise();
    }
    const offers = yield* askForOrders();
    // A daily loss keeps out entries only.
    if (findObstacle(world, store.get(id)) === null) for (const offer of offers) enter(offer);
  }

  return {
    code,
    *look(): Steps {
      running.now = world.now();
      try {
        yield* act();
      } finally {
        const lines = running.takeLines();
        if (lines.length > 0) world.emit("script:log", { id, lines });
      }
    },
  };
}
