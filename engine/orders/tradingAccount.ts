import type { World } from "../world/world";

/** The two accounts that the user trades by hand. */
export type HandAccount = "wallet" | "paper";

/** Where orders of the user go in the current account mode. */
export function tradingAccount({ config }: World): HandAccount {
  return config.accountMode === "live" ? "wallet" : "paper";
}
