import { type PracticeCoin, pickCoins } from "../../markets/coinPrices";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { createBetManager } from "./betManager";
import { createBetStore } from "./betStore";
import { considerCoin } from "./considerCoin";
import { sizeBet } from "./sizeBet";

/** Looks at every coin's window and bets as the settings say: with money in Live, for practice in Paper. */
export function createCryptoEngine(world: World): void {
  const store = world.part(createBetStore);
  const manager = world.part(createBetManager);
  /** Holds until the host has turned the user's switch off. */
  let hasReachedTarget = false;

  function look(): void {
    const { config, wallet } = world;
    const isLive = config.accountMode === "live";
    if (!config.crypto15mEnabled || hasReachedTarget) return;
    if (isLive && (stopAtTarget() || !wallet.isConnected())) return;
    for (const coin of pickCoins(config.crypto15mAssets)) betOn(coin);
  }

  /** Returns whether the total has just reached what the user set as enough. */
  function stopAtTarget(): boolean {
    const reached = store.takeReachedTarget(world.config.crypto15mTakeProfitTotal);
    if (!reached) return false;
    hasReachedTarget = true;
    manager.withdrawAll();
    world.log("INFO", "trader", `Crypto engine: up $${reached.gained}, so it switches itself off`);
    world.emit("crypto15m:autoOff", reached);
    return true;
  }

  function betOn(coin: PracticeCoin): void {
    const { sides, reading } = considerCoin(world, coin);
    for (const side of sides) {
      const balanceUsd = world.exchange.freeCashUsd("wallet");
      const { askCents } = reading.quote(side);
      const { estContracts } = sizeBet(world.config, balanceUsd, askCents, store.streak());
      if (estContracts >= SMALLEST_ORDER) manager.open(reading, side, estContracts);
    }
  }

  world.onConfig((config) => {
    if (!config.crypto15mEnabled) hasReachedTarget = false;
  });
  world.every(() => Math.max(1, world.config.crypto15mPollSec) * 1000, look);
}
