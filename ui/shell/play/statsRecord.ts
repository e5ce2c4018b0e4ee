/*
 * Condenses account and positions into the three figures of the stats card. Paper positions are
 * dropped before anything is summed or counted. An engine's own trade count is preferred, even
 * when it is 0; otherwise positions with filled contracts are counted.
 */
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import { isPositive } from "#ui/kit/formatters";
import { allTimePnlUsd } from "./allTimePnlUsd";

/** What the stats card shows: real money only, as in the account's own figures. */
export interface StatsRecord {
  pnl: number;
  volume: number;
  trades: number;
}

export function statsRecord(account: AccountSnapshot | null, positions: BotPosition[]): StatsRecord {
  const real = positions.filter((position) => !isPaperPosition(position));
  return {
    pnl: allTimePnlUsd(account),
    volume: real.reduce((sum, { costUsd }) => sum + (costUsd ?? 0), 0),
    trades: account?.totalOpened ?? real.filter(({ filledContracts }) => isPositive(filledContracts)).length,
  };
}
