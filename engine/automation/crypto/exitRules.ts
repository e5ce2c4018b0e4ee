import type { AppConfig } from "#model/config/appConfig";
import type { CryptoExitReason } from "#model/engine/crypto";

/** What a bet was bought at and what it could be sold at now, in cents. */
interface HeldPrice {
  entryCents: number;
  bidCents: number;
}

type ExitRule = [reason: CryptoExitReason, isReached: (config: AppConfig, price: HeldPrice) => boolean];

const gainOf = ({ entryCents, bidCents }: HeldPrice) => (bidCents - entryCents) / entryCents;

const exitRules: ExitRule[] = [
  [
    "stop_loss",
    // A bet bought below the stop, such as a long shot, has no fall to be stopped.
    ({ crypto15mExitThreshold: stop }, { entryCents, bidCents }) =>
      stop > 0 && entryCents > stop * 100 && bidCents <= stop * 100,
  ],
  [
    "stop_loss",
    (config, price) => config.crypto15mStopLossPct > 0 && gainOf(price) <= -config.crypto15mStopLossPct,
  ],
  [
    "take_profit",
    (config, { bidCents }) => config.crypto15mTakeProfit > 0 && bidCents >= config.crypto15mTakeProfit * 100,
  ],
  [
    "take_profit",
    (config, price) => config.crypto15mTakeProfitPct > 0 && gainOf(price) >= config.crypto15mTakeProfitPct,
  ],
  [
    "take_profit",
    (config, { entryCents, bidCents }) =>
      config.crypto15mSellIntoStrength &&
      entryCents < config.crypto15mSellStrengthCents &&
      bidCents >= config.crypto15mSellStrengthCents,
  ],
];

/** Why a held bet is to be sold now, or null to hold it. */
export function findExit(config: AppConfig, price: HeldPrice): CryptoExitReason | null {
  return exitRules.find(([, isReached]) => isReached(config, price))?.[0] ?? null;
}
