/*
 * Computes the wallet's profit figures and their chart over an interval. It takes the ledger's
 * figures at a list of moments and subtracts those of the first moment, so the results count from
 * the interval's start. The unrealized figure is the exception: it is the present one.
 */
import type { VenuePnl, VenuePnlInterval } from "#model/engine/venueData";
import { roundCents } from "../money/dollars";
import type { AccountFigures } from "../money/ledger";
import { listMoments } from "../world/listMoments";
import { DAY_MS, HOUR_MS, lastMidnight } from "../world/time";
import type { World } from "../world/world";

/** Each point is a result since the start, so this keeps still: for an hour, or for a day (UTC). */
const starts: Record<VenuePnlInterval, (now: number) => number> = {
  "1d": (now) => now - (now % HOUR_MS) - DAY_MS,
  "1w": (now) => lastMidnight(now) - 7 * DAY_MS,
  "1m": (now) => lastMidnight(now) - 30 * DAY_MS,
  // Zero lies before any past the world has, so the later limit at the world's first moment
  // decides.
  max: () => 0,
};

/** The wallet's result as the practice exchange computes it. */
export function describeVenuePnl(world: World, interval: VenuePnlInterval): VenuePnl {
  if (!(interval in starts)) return { ok: false, message: `There are no figures for ${interval}.` };
  if (!world.wallet.isConnected()) return { ok: false, message: "No wallet is connected." };
  const wallet = world.ledger.account("wallet");
  const now = world.now();
  // The interval cannot reach back beyond the world's own past.
  const from = Math.max(world.past.from, starts[interval](now));
  const moments = listMoments(from, now);
  const points = wallet.figuresAt(moments);
  // Without a point it takes the latest: a total of 1,530 now and 1,500 at the start give 30.
  // Missing points count as 0.
  const sinceStart = (figure: keyof AccountFigures, point = points.at(-1)) =>
    roundCents((point?.[figure] ?? 0) - (points[0]?.[figure] ?? 0));
  const feesUsd = sinceStart("feesUsd");
  return {
    ok: true,
    economic_pnl: sinceStart("totalUsd"),
    realized_pnl: sinceStart("realizedUsd"),
    unrealized_pnl: wallet.totals().unrealizedUsd,
    fees_paid: feesUsd,
    maker_rebate: 0,
    taker_rebate: roundCents((feesUsd * world.config.takerRebatePct) / 100),
    reward_income: 0,
    referral_income: 0,
    volume_usdc: sinceStart("volumeUsd"),
    series: moments.map((at, index) => [Math.round(at / 1000), sinceStart("totalUsd", points[index])]),
  };
}
