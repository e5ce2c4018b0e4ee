import type { OrderOrigin } from "#model/engine/terminalOrders";
import type { Fill } from "../money/ledger";
import type { WorldCore } from "../world/worldCore";
import { type CountElsewhere, compareWithWallet } from "./compareWithWallet";
import type { PositionBook } from "./positionBook";
import { holdsContracts, isSimulated } from "./positionRecord";

/** Keeps the positions in line with what the wallet holds, whoever trades with it. */
export interface WalletSync {
  /**
   * Answers how many positions changed. Contracts came and went at the price of this trade, or else at the
   * market's.
   */
  run(trade?: Fill): number;
  /** Leaves contracts to an engine that keeps a list of its own. */
  leaveOut(countHeld: CountElsewhere): void;
}

const FIRST_LOOK_AFTER_MS = 5000;
/** Trades of these were made by hand or by others, so the wallet tells what became of the positions. */
const outsideOrigins: readonly OrderOrigin[] = ["manual", "ai", "external", "unknown"];

export function createWalletSync(world: WorldCore, book: PositionBook): WalletSync {
  const others: CountElsewhere[] = [];
  const countElsewhere: CountElsewhere = (...holding) =>
    others.reduce((sum, countHeld) => sum + countHeld(...holding), 0);

  const sync: WalletSync = {
    run(trade) {
      const held = book.all().filter((position) => holdsContracts(position) && !isSimulated(position));
      const { imported, changed } = compareWithWallet(world, held, countElsewhere, trade);
      for (const position of changed) book.change(position.id, position);
      for (const position of imported) book.add(position);
      return imported.length + changed.length;
    },
    leaveOut: (countHeld) => void others.push(countHeld),
  };

  world.ledger.onFill((account, fill) => {
    if (account === "wallet" && outsideOrigins.includes(fill.origin)) sync.run(fill);
  });
  // An engine that was killed may have saved one of the two lists without the other.
  const lookSoon = () => world.after(FIRST_LOOK_AFTER_MS, () => sync.run());
  lookSoon();
  world.onDelete((scope) => {
    // Contracts in the wallet are found there again.
    if (scope === "everything") lookSoon();
    return {};
  });
  return sync;
}
