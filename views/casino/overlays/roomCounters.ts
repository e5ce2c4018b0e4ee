import { formatCount } from "#ui/kit/shortFormatters";
import type { Room } from "../../kit/beats/roomBeat";
import { countText } from "../../kit/hud/hudFormatters";
import type { HubStats } from "../../kit/session/sessionFigures";
import type { ActivityDirector } from "../director/ActivityDirector";

interface RoomFigures {
  director: ActivityDirector;
  stats: HubStats;
  /** On the sportsbook's board. */
  markets: number;
}

/**
 * What each room's sign says after its name. The engine's figures come before those counted here. Without an engine
 * nothing is counted, and a 0 would deny the open positions and the day's wins.
 */
export const ROOM_COUNTERS: Record<Room, (figures: RoomFigures) => string> = {
  research({ director, stats, markets }) {
    if (markets > 0) return formatCount(markets, "live market");
    if (!director.account) return `${countText(null)} signals`;
    return formatCount(stats.signals ?? director.signalsSeen, "signal");
  },
  forge: ({ director }) => director.forgeSign,
  backtest: ({ director }) => `practice table · ${director.backtestSign}`,
  desk: ({ director, stats }) =>
    stats.open === null && director.account
      ? formatCount(director.ordersSeen, "order")
      : `${countText(stats.open)} open`,
  vault: ({ director: { account, winsSeen } }) => {
    if (!account) return `${countText(null)} wins today`;
    const { todayWins } = account;
    return typeof todayWins === "number"
      ? `${formatCount(todayWins, "win")} today`
      : formatCount(winsSeen, "win");
  },
  optimizer: ({ director }) => director.optimizerSign,
  bridge: ({ director }) => director.bridgeSign,
};
