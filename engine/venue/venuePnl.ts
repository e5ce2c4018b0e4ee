import type { VenuePnl, VenuePnlInterval } from "../../model/engine/venueData";
import { roundCents } from "../money/dollars";
import type { World } from "../world/world";

const DAY_MS = 86_400_000;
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
  const closed = wallet.closed().filter((holding) => holding.closedAt >= from);
  const feesUsd = roundCents(fills.reduce((sum, fill) => sum + fill.feeUsd, 0));
  return {
    ok: true,
    economic_pnl: roundCents((totals.at(-1) ?? 0) - startUsd),
    realized_pnl: roundCents(closed.reduce((sum, holding) => sum + holding.pnlUsd, 0)),
    unrealized_pnl: wallet.totals().unrealizedUsd,
    fees_paid: feesUsd,
    maker_rebate: 0,
    taker_rebate: roundCents((feesUsd * world.config.takerRebatePct) / 100),
    reward_income: 0,
    referral_income: 0,
    volume_usdc: roundCents(fills.reduce((sum, fill) => sum + fill.amountUsd, 0)),
    series: moments.map((at, index) => [Math.round(at / 1000), roundCents((totals[index] ?? 0) - startUsd)]),
  };
}
