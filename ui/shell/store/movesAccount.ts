import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition } from "#model/engine/ledger";

/** Whether the balance or the account's counts change with the position: real money, and more than a new price. */
export function movesAccount(previous: BotPosition | undefined, current: BotPosition): boolean {
  const isMoreThanPrice =
    !previous ||
    previous.status !== current.status ||
    previous.filledContracts !== current.filledContracts ||
    previous.resolved !== current.resolved;
  return isMoreThanPrice && !isPaperPosition(current);
}
