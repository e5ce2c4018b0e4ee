import type { World } from "../world/world";
import { createStandingInstructions } from "./standingInstructions";

/** What goes on in the user's own trading without a request. */
export function startHandTrading(world: World): void {
  world.part(createStandingInstructions);
  world.onConfig(() => followBankroll(world));
  world.onDelete(() => ({ orders: world.exchange.clearFinished("wallet") }));
}

/** A new starting balance moves the cash by the difference, so that what was won or lost stays as it is. */
function followBankroll({ ledger, config }: World): void {
  const paper = ledger.account("paper");
  const differenceUsd = config.terminalPaperBankrollUsd - paper.totals().depositedUsd;
  if (differenceUsd !== 0) paper.deposit(differenceUsd);
}
