/*
 * Decides whether a bet may be made on a coin's current window, and gives the first reason against
 * it. The checks that hold for any window come first, then those on this window, and only a window
 * that passes both reaches the entry rules. Stored bets are matched to the account mode, so
 * simulated bets don't use up the places or the single try of real ones, nor the other way round.
 */
import type { PracticeCoin } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { findSeriesProblem, readWindow } from "./cryptoSnapshot";
import { decideEntry, type EntryDecision, isInsideHours } from "./entryDecision";
import { findHaltReason } from "./haltReason";
import { createCalibrationWatch } from "./modelCalibration";
import type { WindowReading } from "./windowReading";

const TOO_MANY = "as many bets are open as you allow";

/** Whether the engine would bet on this coin's window now, and if not, why. */
export function considerCoin(world: World, coin: PracticeCoin): EntryDecision & { reading: WindowReading } {
  const reading = readWindow(world, coin);
  const reason = findBetRefusal(world) ?? findObstacle(world, reading);
  if (reason) return { reading, sides: [], reason };
  const decision = decideEntry(reading, world.config);
  // A pair needs two free places. With 2 bets open and a limit of 3 a single bet still fits, but 2
  // + 2 is more than 3, so the pair is refused whole and not cut down to one side.
  const isPairTooMuch =
    decision.sides.length > 1 && countOpenBets(world) + 2 > world.config.crypto15mMaxConcurrent;
  return { reading, ...(isPairTooMuch ? { sides: [], reason: TOO_MANY } : decision) };
}

/** Why no bet may be sent at this moment, whatever its window. `betId` is its own, once it has one. */
export function findBetRefusal(world: World, betId?: number): string | null {
  const { config } = world;
  const halt = findHaltReason(world, betId);
  if (halt) return halt;
  if (!isInsideHours(config, new Date(world.now()).getUTCHours())) return "outside the trading hours";
  return countOpenBets(world, betId) >= config.crypto15mMaxConcurrent ? TOO_MANY : null;
}

/**
 * Leaves out `exceptId`, because a stored bet that is checked again would otherwise count against
 * itself: with a limit of 1 it would be refused on its own account.
 */
function countOpenBets(world: World, exceptId?: number): number {
  const isLive = world.config.accountMode === "live";
  const open = world.part(createBetStore).listOpen();
  return open.filter(({ isSimulated, id }) => isSimulated !== isLive && id !== exceptId).length;
}

function findObstacle(world: World, reading: WindowReading): string | null {
  const { config } = world;
  const isLive = config.accountMode === "live";
  const store = world.part(createBetStore);
  const trouble = findSeriesProblem(world, reading);
  if (trouble) return trouble;
  const { conditionId } = reading.market;
  // One try for each window.
  const hasTried = store.list().some((bet) => bet.conditionId === conditionId && bet.isSimulated !== isLive);
  if (hasTried) return "this window had its bet";
  const isModelPaused =
    config.crypto15mDirectionMode === "model" &&
    config.crypto15mModelAutopause &&
    !world.part(createCalibrationWatch).read().ok;
  return isModelPaused ? "the model was wrong too often lately" : null;
}
