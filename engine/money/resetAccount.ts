import type { World } from "../world/world";
import type { AccountName } from "./ledger";

/** Starts again with the bankroll of the settings; answers how many orders and fills went. */
export function resetAccount({ exchange, ledger }: World, name: AccountName): number {
  return exchange.clear(name) + ledger.account(name).reset();
}
