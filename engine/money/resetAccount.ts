import type { World } from "../world/world";
import type { AccountName } from "./ledger";

/** Starts again with the bankroll of the settings; returns how many orders and fills were removed. */
export function resetAccount({ exchange, ledger }: World, name: AccountName): number {
  return exchange.clear(name) + ledger.account(name).reset();
}
