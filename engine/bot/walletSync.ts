import type { OrderOrigin } from "#model/engine/terminalOrders";
import type { Fill, MarketSide } from "../money/ledger";
import { sideKey } from "../money/sideKey";
import { MINUTE_MS } from "../world/time";
import type { WorldCore } from "../world/worldCore";
import { type CountElsewhere, compareWithWallet } from "./compareWithWallet";
import { holdsContracts, isSimulated } from "./positionRecord";
import type { PositionStore } from "./positionStore";

/** Keeps the positions in line with what the wallet holds, whoever trades with it. */
export interface WalletSync {
  /**
   * Returns how many positions changed. Contracts are added or removed at the price of this trade, or else at the
   * market's.
   */
  run(trade?: Fill): number;
  /** Leaves contracts to an engine that keeps a list of its own. */
  leaveOut(countHeld: CountElsewhere): void;
}

const FIRST_SYNC_AFTER_MS = 5000;
/** Trades of these were made by hand or by others, so the positions are synced from the wallet. */
const outsideOrigins: readonly OrderOrigin[] = ["manual", "ai", "external", "unknown"];

export function createWalletSync(world: WorldCore, store: PositionStore): WalletSync {
  const others: CountElsewhere[] = [];
  const countElsewhere: CountElsewhere = (...holding) =>
    others.reduce((sum, countHeld) => sum + countHeld(...holding), 0);

  const sync: WalletSync = {
    run(trade) {
      const held = store.open().filter((position) => holdsContracts(position) && !isSimulated(position));
      const { imported, changed } = compareWithWallet(world, held, countElsewhere, trade);
      for (const position of changed) store.change(position.id, position);
      for (const position of imported) store.add(position);
      return imported.length + changed.length;
    },
    leaveOut: (countHeld) => void others.push(countHeld),
  };

  /** Whoever sells what an engine's entry has bought so far doesn't want the rest of it. */
  function endEntries(sold: MarketSide): void {
    for (const order of world.exchange.working("wallet")) {
      const isEntry = order.action === "buy" && !outsideOrigins.includes(order.origin);
      if (isEntry && order.filledSize > 0 && sideKey(order) === sideKey(sold))
        world.exchange.cancel(order.id);
    }
  }

  world.ledger.onFill((account, fill) => {
    if (account !== "wallet") return;
    if (fill.action === "sell") endEntries(fill);
    if (outsideOrigins.includes(fill.origin)) sync.run(fill);
  });
  // An engine that was killed may have saved one of the two lists without the other.
  const syncSoon = () => world.after(FIRST_SYNC_AFTER_MS, () => sync.run());
  syncSoon();
  // An engine's order of the invented past may still rest, and no position waits for it.
  world.upkeep(MINUTE_MS, () => sync.run());
  world.onDelete((scope) => {
    // Contracts in the wallet are found there again.
    if (scope === "everything") syncSoon();
    return {};
  });
  return sync;
}
