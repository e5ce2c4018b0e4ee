import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition } from "#model/engine/ledger";

/** Whether the balance or the account's counts change with the position: real money, and more than a new price. */
export function movesAccount(previous: BotPosition | undefined, current: BotPosition): boolean {
  const { status, filledContracts, resolved } = current;
  const isPriceOnly =
    previous !== undefined &&
    previous.status === status &&
    previous.filledContracts === filledContracts &&
    previous.resolved === resolved;
  return !isPriceOnly && !isPaperPosition(current);
}
