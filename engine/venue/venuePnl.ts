import type { VenuePnl, VenuePnlInterval } from "#model/engine/venueData";
import { roundCents, sumUsd } from "../money/dollars";
import { DAY_MS } from "../world/time";
import type { World } from "../world/world";

const POINTS = 60;

const spans: Record<VenuePnlInterval, number> = {
  "1d": DAY_MS,
  "1w": 7 * DAY_MS,
  "1m": 30 * DAY_MS,
  max: Number.POSITIVE_INFINITY,
};

/** The wallet's result as the practice exchange computes it. */
export function describeVenuePnl(world: World, interval: VenuePnlInterval): VenuePnl {
  if (!(interval in spans)) return { ok: false, message: `There are no figures for ${interval}.` };
  if (!world.wallet.isConnected()) return { ok: false, message: "No wallet is connected." };
  const wallet = world.ledger.account("wallet");
  const now = world.now();
  const from = Math.max(world.past.from, now - spans[interval]);
  const moments = Array.from({ length: POINTS }, (_, index) => from + ((now - from) * index) / (POINTS - 1));
  const totals = wallet.totalsAt(moments);
  const startUsd = totals[0] ?? 0;
  const fills = wallet.fills().filter((fill) => fill.at >= from);
  const feesUsd = sumUsd(fills, (fill) => fill.feeUsd);
  return {
    ok: true,
    economic_pnl: roundCents((totals.at(-1) ?? 0) - startUsd),
    realized_pnl: wallet.realizedSince(from),
    unrealized_pnl: wallet.totals().unrealizedUsd,
    fees_paid: feesUsd,
    maker_rebate: 0,
    taker_rebate: roundCents((feesUsd * world.config.takerRebatePct) / 100),
    reward_income: 0,
    referral_income: 0,
    volume_usdc: sumUsd(fills, (fill) => fill.amountUsd),
    series: moments.map((at, index) => [Math.round(at / 1000), roundCents((totals[index] ?? 0) - startUsd)]),
  };
}
