import type { BotPosition, PositionStatus } from "./ledger";
import type { Maybe } from "./maybe";

const openStatuses: readonly PositionStatus[] = ["submitted", "partial", "filled"];

export function isOpenPosition({ resolved, status }: BotPosition): boolean {
  return !resolved && openStatuses.includes(status);
}

/** Only simulated: no money was at stake. */
export function isPaperPosition({ status }: { status: Maybe<string> }): boolean {
  return status === "dry_run";
}

/** Open with contracts in hand: not an order that has only been sent. */
export function isHeldPosition({ resolved, status }: BotPosition): boolean {
  return !resolved && (status === "filled" || status === "partial");
}
