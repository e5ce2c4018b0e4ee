import type { PnlPoint } from "#model/engine/ledger";
import { listMoments } from "../world/listMoments";
import { HOUR_MS, lastMidnight } from "../world/time";
import type { World } from "../world/world";

/** The wallet's worth over time. */
export function createEquitySeries(world: World) {
  const section = world.saved.section("equity", { from: world.past.from });
  world.onDelete(() => {
    section.save({ from: world.now() });
    return {};
  });

  let midnight = { key: "", totalUsd: 0 };

  return {
    /** At the last midnight UTC. */
    atMidnightUsd(): number {
      const wallet = world.ledger.account("wallet");
      const today = lastMidnight(world.now());
      // Only money put in and cleared records change what was.
      const key = `${today} ${wallet.totals().depositedUsd}`;
      if (midnight.key !== key) {
        const [totalUsd = 0] = wallet.totalsAt([today]);
        midnight = { key, totalUsd };
      }
      return midnight.totalUsd;
    },
    /** Oldest first; ends with the present, or with the wallet. */
    since(hours: number): PnlPoint[] {
      const from = Math.max(section.value.from, world.now() - Math.max(0, hours) * HOUR_MS);
      const to = world.wallet.readableUntil();
      if (to < from) return [];
      const moments = listMoments(from, to);
      const totals = world.ledger.account("wallet").totalsAt(moments);
      return moments.map((at, index) => ({ at: new Date(at).toISOString(), totalUsd: totals[index] ?? 0 }));
    },
  };
}
