import { pickCoins } from "../../markets/coinPrices";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { createBetBook } from "./betBook";
import { createBetDesk } from "./betDesk";
import { considerCoin } from "./considerCoin";
import { sizeBet } from "./sizeBet";

/** Looks at every coin's window and bets as the settings say: with money in Live, for practice in Paper. */
export function createCryptoEngine(world: World): void {
  const book = world.part(createBetBook);
  const desk = world.part(createBetDesk);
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
    for (const coin of pickCoins(config.crypto15mAssets)) {
      const { sides, reading } = considerCoin(world, coin);
      for (const side of sides) {
        const balanceUsd = world.exchange.freeCashUsd("wallet");
        const { askCents } = reading.quote(side);
        const { estContracts } = sizeBet(config, balanceUsd, askCents, book.streak());
        if (estContracts >= SMALLEST_ORDER) desk.open(reading, side, estContracts);
      }
    }
  }

  world.onConfig((config) => {
    if (!config.crypto15mEnabled) hasReachedTarget = false;
  });
  world.every(() => Math.max(1, world.config.crypto15mPollSec) * 1000, look);
}
