import type { CryptoSide } from "#model/engine/crypto";
import type { OrderPlan } from "../../bot/draftPosition";
import { type PracticeCoin, pickCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { findSeriesProblem, readWindow } from "../crypto/cryptoSnapshot";
import { contractSides, type WindowReading } from "../crypto/windowReading";
import { findBlockingLine } from "./checkScript";
import { SCRIPT_INTERVAL } from "./scriptInterval";
import { findObstacle, findRailRefusal } from "./scriptRails";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { chooseSide, isWanted, readTradingPlan, sizeEntry, type TradingPlan } from "./tradingPlan";

/** Lets the enabled scripts look at the crypto windows: in shadow they only record, armed they place orders. */
interface ScriptEngine {
  /** Null when it has no prices and minutes that can be played. */
  planOf(script: StoredScript): TradingPlan | null;
  isStarting(script: StoredScript): boolean;
  /** Switches a script, with the reason when that is an error, and emits its status. */
  setEnabled(id: string, enabled: boolean, lastError?: string | null): StoredScript;
}

/** A script at work */
interface Run {
  code: string;
  plan: TradingPlan | null;
  isBlocking: boolean;
  polls: number;
  /** The windows whose order wasn't sent, as the price had left the plan: it may come back. */
  missed: Set<string>;
}

const POLLS_PER_HEARTBEAT = 8;

export function createScriptEngine(world: World): ScriptEngine {
  const { positions } = world;
  const store = world.part(createScriptStore);
  const runs = new Map<string, Run>();

  function runOf({ id, code }: StoredScript): Run {
    const known = runs.get(id);
    if (known?.code === code) return known;
    const run = {
      code,
      plan: readTradingPlan(code),
      isBlocking: findBlockingLine(code) !== null,
      polls: 0,
      missed: new Set<string>(),
    };
    runs.set(id, run);
    return run;
  }

  function poll(): void {
    for (const script of store.list()) {
      if (!script.enabled || findObstacle(world, script)) continue;
      const run = runOf(script);
      if (run.isBlocking) {
        const error = `A hook took longer than ${world.config.scriptHookTimeoutSec} s, so the script was stopped.`;
        engine.setEnabled(script.id, false, error);
        continue;
      }
      if (run.polls % POLLS_PER_HEARTBEAT === 0) emitLog(script, describeView(script));
      run.polls += 1;
      if (run.plan) scanWindows(script, run.plan, run.missed);
    }
  }

  function scanWindows(script: StoredScript, plan: TradingPlan, missed: Set<string>): void {
    const source = `script:${script.name}` as const;
    const entered = [
      ...store.orders(script.id),
      ...positions.records().filter(({ signalSource }) => signalSource === source),
    ].flatMap(({ conditionId }) => (missed.has(conditionId) ? [] : conditionId));
    for (const coin of pickCoins(script.assets)) {
      const reading = readWindow(world, coin, SCRIPT_INTERVAL);
      if (entered.includes(reading.market.conditionId) || findSeriesProblem(world, reading)) continue;
      const side = chooseSide(plan, reading);
      if (!side) continue;
      missed.delete(reading.market.conditionId);
      enter(script, plan, reading, side);
    }
  }

  /** The order as the rails allow it at this moment, or why they don't. */
  function planOrder(
    id: string,
    coin: PracticeCoin,
    side: CryptoSide,
    positionId: number,
  ): OrderPlan | string {
    const script = store.find(id);
    if (!script?.enabled || script.dryRun) return "the script was switched off";
    if (!pickCoins(script.assets).includes(coin)) return "its coin was switched off";
    const reading = readWindow(world, coin, SCRIPT_INTERVAL);
    const { plan, missed } = runOf(script);
    if (!plan || !isWanted(plan, reading, side)) {
      missed.add(reading.market.conditionId);
      return "its price or time has passed";
    }
    const { askCents } = reading.quote(side);
    const refusal =
      findObstacle(world, script) ?? findRailRefusal(world, script, reading, askCents, positionId);
    return refusal ?? priceOrder(script, plan, askCents);
  }

  function priceOrder({ code }: StoredScript, { cents }: TradingPlan, askCents: number): OrderPlan {
    const { scriptMaxContracts, scriptMaxEntryCents } = world.config;
    return {
      contracts: sizeEntry(code, askCents, scriptMaxContracts),
      limitCents: Math.min(scriptMaxEntryCents, cents[1], Math.ceil(askCents) + 1),
    };
  }

  function enter(script: StoredScript, plan: TradingPlan, reading: WindowReading, side: CryptoSide): void {
    const { coin, market, minsLeft } = reading;
    const { askCents } = reading.quote(side);
    const order = priceOrder(script, plan, askCents);
    const { contracts } = order;
    const refusal = findRailRefusal(world, script, reading, askCents);
    // Coins move together, so one refusal speaks for the rest of the window.
    if (refusal && store.orders(script.id).some((o) => o.refused && Date.parse(o.at) >= market.opensAt))
      return;
    const reason = `${minsLeft.toFixed(1)} min left`;
    emitLog(script, `${coin} ${side} ${contracts} @ ${askCents}¢: ${refusal ?? reason}`);
    if (!script.dryRun && refusal === null) {
      positions.open({
        source: `script:${script.name}`,
        market,
        side: contractSides[side],
        ...order,
        plan: (positionId) => planOrder(script.id, coin, side, positionId),
        edgePts: Math.round(reading.edgeNetCents * 10) / 10,
        confidence: Math.round((side === "up" ? reading.modelProb : 1 - reading.modelProb) * 100),
      });
    } else {
      store.addOrder(script.id, { reading, side, contracts, refusal, reason });
    }
    emitStatus(script);
  }

  function describeView({ assets }: StoredScript): string {
    const coin = pickCoins(assets)[0];
    if (!coin) return "No coin is switched on.";
    const { favorite, entryCost, minsLeft } = readWindow(world, coin, SCRIPT_INTERVAL);
    return `${coin}: ${favorite} costs ${Math.round(entryCost * 100)}¢, ${minsLeft.toFixed(1)} min left`;
  }

  /** Also tells that its records have changed. */
  function emitStatus({ id, enabled, lastError }: StoredScript): void {
    world.emit("script:status", { id, enabled, lastError });
  }

  function emitLog({ id }: StoredScript, line: string): void {
    world.emit("script:log", { id, lines: [line] });
  }

  world.upkeep(1000, () => {
    for (const script of store.list()) findObstacle(world, script);
  });
  world.every(() => Math.max(1, world.config.scriptPollSec) * 1000, poll);

  const engine: ScriptEngine = {
    planOf: (script) => runOf(script).plan,
    isStarting: (script) => (runs.get(script.id)?.polls ?? 0) === 0,
    setEnabled(id, enabled, lastError = null) {
      runs.delete(id);
      const script = store.change(id, { enabled, lastError });
      emitStatus(script);
      return script;
    },
  };
  return engine;
}
