import { describeTooSmall, findIdleReason, lowestBetCents } from "#model/engine/idleReason";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { World } from "../../world/world";
import { createBetStore } from "./betStore";
import { isInsideHours } from "./entryDecision";
import { sizeBet } from "./sizeBet";

/** Why no window can pass at this time, whatever its prices, in words that follow "Enabled — ". */
export function findCryptoIdleReason(world: World): string | null {
  const { config, exchange } = world;
  const balanceUsd = exchange.freeCashUsd("wallet");
  const reason = findIdleReason("crypto", config, balanceUsd);
  if (reason) return reason;
  if (!isInsideHours(config, new Date(world.now()).getUTCHours())) return "outside the trading hours";
  // A streak can shrink the bets until none is left.
  const streak = world.part(createBetStore).streak();
  const { estContracts } = sizeBet(config, balanceUsd, lowestBetCents(config), streak);
  return estContracts < SMALLEST_ORDER ? describeTooSmall("a bet") : null;
}
