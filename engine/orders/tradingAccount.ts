import type { World } from "../world/world";

/** The two accounts that the user trades by hand. */
export type ManualAccount = "wallet" | "paper";

/** Where orders of the user go in the current account mode. */
export function tradingAccount({ config }: World): ManualAccount {
  return config.accountMode === "live" ? "wallet" : "paper";
}
