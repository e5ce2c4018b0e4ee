/*
 * Tells for each configured coin whether the favorite of its current window is still too cheap for
 * an entry, and whether the crypto engine is switched on and live. Coins that reach the threshold
 * get no entry.
 */
import type { CryptoTradingStatus } from "../../model/engine/tradingStatus";
import { practiceCoins } from "../markets/coinPrices";
import type { World } from "../world/world";

/** Why the crypto engine holds each coin back at this moment. */
export function describeCryptoConditions(world: World): CryptoTradingStatus {
  const { config, markets } = world;
  const authed = world.wallet.isConnected();
  const blockReasons: Record<string, string> = {};
  for (const coin of practiceCoins) {
    // Null means no restriction, so every practice coin is looked at.
    if (config.crypto15mAssets !== null && !config.crypto15mAssets.includes(coin)) continue;
    const window = markets.cryptoWindow(coin, config.crypto15mInterval);
    const upCents = markets.quote(window, "yes").midCents;
    // Up at 35 cents makes down the favorite at 65; a threshold of 0.7 needs 70, so the coin gets
    // a reason.
    const favoriteCents = Math.max(upCents, 100 - upCents);
    const neededCents = config.crypto15mEntryThreshold * 100;
    if (favoriteCents < neededCents) {
      blockReasons[coin] = `favorite at ${favoriteCents.toFixed(0)}¢, below ${neededCents.toFixed(0)}¢`;
    }
  }
  return {
    enabled: config.crypto15mEnabled,
    live: config.crypto15mEnabled && authed && config.accountMode === "live",
    authed,
    env: config.network,
    blockReasons,
  };
}
