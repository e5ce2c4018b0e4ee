/*
 * Keeps the engine's bets in step with contracts that the user sells by hand. It listens to the
 * ledger's fills, works out how much of a sale has to come from real, held bets, and books that
 * part on them in the order of the store.
 */
import type { ContractSide } from "#model/engine/terminalMarkets";
import { partOf } from "../../money/dollars";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { type CryptoBet, isHeld, sellBet } from "./cryptoBet";
import { contractSides } from "./windowReading";

/** The user can sell the engine's contracts by hand: its bets follow, after the positions of the others. */
export function trackManualSales(world: World): void {
  const store = world.part(createBetStore);
  const wallet = world.ledger.account("wallet");

  function listHeld(conditionId: string, side: ContractSide): CryptoBet[] {
    return store
      .listOpen()
      .filter((bet) => bet.conditionId === conditionId && contractSides[bet.side] === side)
      .filter((bet) => !bet.isSimulated && isHeld(bet));
  }

  world.positions.walletSync.leaveOut((conditionId, side) => countHeld(listHeld(conditionId, side)));

  world.ledger.onFill((account, { conditionId, side, ...sale }) => {
    if (account !== "wallet" || sale.origin === "crypto15m" || sale.action !== "sell") return;
    const bets = listHeld(conditionId, side);
    const netUsd = sale.amountUsd - sale.feeUsd;
    // If the bets hold 10 and the wallet keeps 7 after a sale of 8, only 3 come from the bets; the
    // other 5 came from other positions.
    let restSize = countHeld(bets) - (wallet.holding(conditionId, side)?.size ?? 0);
    for (const bet of bets) {
      const size = Math.min(restSize, bet.filledContracts);
      if (size <= 0) break;
      // The bets take adjoining stretches at the end of the proceeds. With 3 of 8 left and bets of
      // 2 and 1, they are 0.625 to 0.875 and 0.875 to 1.
      const proceedsUsd = partOf(netUsd, 1 - restSize / sale.size, 1 - (restSize - size) / sale.size);
      restSize -= size;
      store.replace(sellBet(bet, { at: world.now(), size, proceedsUsd, reason: null }));
    }
  });
}

function countHeld(bets: readonly CryptoBet[]): number {
  return bets.reduce((sum, { filledContracts }) => sum + filledContracts, 0);
}
