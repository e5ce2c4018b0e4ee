import { practiceCoins } from "../../markets/coinPrices";
import { SMALLEST_ORDER } from "../../money/exchange";
import type { World } from "../../world/world";
import { createBetBook } from "./betBook";
import { createBetDesk } from "./betDesk";
import { findTrouble, isCoinChosen, readWindow } from "./cryptoSnapshot";
import { decideEntry, strategyOf } from "./entryDecision";
import { findHaltReason } from "./haltReason";
import { createCalibrationWatch } from "./modelCalibration";
import { sizeBet } from "./sizeBet";

/** Looks at every coin's window and bets as the settings say: with money in Live, for practice in Paper. */
export function createCryptoEngine(world: World): void {
  const book = world.part(createBetBook);
  const desk = world.part(createBetDesk);
  const calibration = world.part(createCalibrationWatch);
  /** Holds until the user's switch is off, which the host sees to. */
  let hasReachedTarget = false;

  function look(): void {
    const { config, wallet } = world;
    const isLive = config.accountMode === "live";
    if (!config.crypto15mEnabled || hasReachedTarget) return;
    const reached = isLive ? book.takeReachedTarget(config.crypto15mTakeProfitTotal) : null;
    if (reached) {
      hasReachedTarget = true;
      world.log("INFO", "trader", `Crypto engine: up $${reached.gained}, so it switches itself off`);
      world.emit("crypto15m:autoOff", reached);
      return;
    }
    if (isLive && !wallet.isConnected()) return;
    if (!isModelPaused()) enterSignals(isLive);
  }

  function isModelPaused(): boolean {
    const { config } = world;
    return strategyOf(config) === "model" && config.crypto15mModelAutopause && !calibration.read().ok;
  }

  /** One try for each window. */
  function hasTried(conditionId: string, isLive: boolean): boolean {
    return book.list().some((bet) => bet.conditionId === conditionId && bet.isSimulated !== isLive);
  }

  function enterSignals(isLive: boolean): void {
    const { config } = world;
    for (const coin of practiceCoins) {
      const open = book.listOpen().filter(({ isSimulated }) => isSimulated !== isLive);
      // Asked again for each coin, as every bet takes some of what may still be lost.
      if (open.length >= config.crypto15mMaxConcurrent || findHaltReason(world)) return;
      const reading = readWindow(world, coin);
      if (!isCoinChosen(config, coin) || findTrouble(world, reading)) continue;
      if (hasTried(reading.market.conditionId, isLive)) continue;
      for (const side of decideEntry(reading, config).sides) {
        const { askCents } = reading.quote(side);
        const { estContracts } = sizeBet(
          config,
          world.exchange.freeCashUsd("wallet"),
          askCents,
          book.streak(),
        );
        if (estContracts >= SMALLEST_ORDER) desk.open(reading, side, estContracts);
      }
    }
  }

  world.onConfig((config) => {
    if (!config.crypto15mEnabled) hasReachedTarget = false;
  });
  world.every(() => Math.max(1, world.config.crypto15mPollSec) * 1000, look);
}
