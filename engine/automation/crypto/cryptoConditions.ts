/*
 * Runs the entry checks for each chosen coin and gathers the refusals, next to whether the engine
 * is on and can bet with money.
 */
import type { CryptoTradingStatus } from "../../../model/engine/tradingStatus";
import { practiceCoins } from "../../markets/coinPrices";
import type { World } from "../../world/world";
import { considerCoin } from "./considerCoin";
import { isCoinChosen } from "./cryptoSnapshot";

/** Why the crypto engine holds each coin back at this moment. */
export function describeCryptoConditions(world: World): CryptoTradingStatus {
  const { config } = world;
  const authed = world.wallet.isConnected();
  const blockReasons: Record<string, string> = {};
  for (const coin of practiceCoins.filter((each) => isCoinChosen(config, each))) {
    const { reason } = considerCoin(world, coin);
    // A coin that passes gets no entry, so an empty record means that no chosen coin is held back,
    // or that none is chosen.
    if (reason) blockReasons[coin] = reason;
  }
  return {
    enabled: config.crypto15mEnabled,
    live: config.crypto15mEnabled && authed && config.accountMode === "live",
    authed,
    env: config.network,
    blockReasons,
  };
}
