import type { PracticeCoin } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { findSeriesProblem, readWindow } from "./cryptoSnapshot";
import { decideEntry, type EntryDecision, strategyOf } from "./entryDecision";
import { findHaltReason } from "./haltReason";
import { createCalibrationWatch } from "./modelCalibration";
import type { WindowReading } from "./windowReading";

/** Whether the engine would bet on this coin's window now, and if not, why. */
export function considerCoin(world: World, coin: PracticeCoin): EntryDecision & { reading: WindowReading } {
  const reading = readWindow(world, coin);
  const reason = findHaltReason(world) ?? findObstacle(world, reading);
  return { reading, ...(reason ? { sides: [], reason } : decideEntry(reading, world.config)) };
}

function findObstacle(world: World, reading: WindowReading): string | null {
  const { config } = world;
  const isLive = config.accountMode === "live";
  const store = world.part(createBetStore);
  const openCount = store.listOpen().filter(({ isSimulated }) => isSimulated !== isLive).length;
  if (openCount >= config.crypto15mMaxConcurrent) return "as many bets are open as you allow";
  const trouble = findSeriesProblem(world, reading);
  if (trouble) return trouble;
  const { conditionId } = reading.market;
  // One try for each window.
  const hasTried = store.list().some((bet) => bet.conditionId === conditionId && bet.isSimulated !== isLive);
  if (hasTried) return "this window had its bet";
  const isModelPaused =
    strategyOf(config) === "model" &&
    config.crypto15mModelAutopause &&
    !world.part(createCalibrationWatch).read().ok;
  return isModelPaused ? "the model was wrong too often lately" : null;
}
