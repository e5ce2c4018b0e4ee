import type { BotPosition, PositionStatus } from "./ledger";

const openStatuses: readonly PositionStatus[] = ["submitted", "partial", "filled"];

export function isOpenPosition({ resolved, status }: BotPosition): boolean {
  return !resolved && openStatuses.includes(status);
}
