import type { AccountSnapshot, BotPosition } from "#model/engine/ledger";
import { isPositive } from "#ui/kit/formatters";
import { allTimePnlUsd } from "./allTimePnlUsd";

/** What the stats card shows. */
export interface StatsRecord {
  pnl: number;
  volume: number;
  trades: number;
}

export function statsRecord(account: AccountSnapshot | null, positions: BotPosition[]): StatsRecord {
  return {
    pnl: allTimePnlUsd(account),
    volume: positions.reduce((sum, { costUsd }) => sum + (costUsd ?? 0), 0),
    trades:
      account?.totalOpened ?? positions.filter(({ filledContracts }) => isPositive(filledContracts)).length,
  };
}
