import type { Complete } from "#model/engine/maybe";
import type { StandingInstruction, StandingItem, StandingKind } from "#model/engine/terminalOrders";
import type { MarketDirectory } from "../markets/marketDirectory";
import type { HandAccount } from "./tradingAccount";

/** An instruction as it is kept. */
export interface StandingRecord extends Complete<StandingInstruction> {
  /** Whose contracts it guards: those of the account mode in which it was written. */
  account: HandAccount;
}

interface StandingTraits {
  /** Which way the price has to pass the trigger. */
  direction: "up" | "down";
  sells: boolean;
}

const traits: Record<StandingKind, StandingTraits> = {
  stopLoss: { direction: "down", sells: true },
  takeProfit: { direction: "up", sells: true },
  alertAbove: { direction: "up", sells: false },
  alertBelow: { direction: "down", sells: false },
};

export function sellsContracts(kind: StandingKind): boolean {
  return traits[kind].sells;
}

export function isTriggered({ kind, triggerCents }: StandingItem, priceCents: number): boolean {
  return traits[kind].direction === "up" ? priceCents >= triggerCents : priceCents <= triggerCents;
}

/** Why this can't be armed, in words for the user. */
export function findItemFault(markets: MarketDirectory, item: Partial<StandingItem>): string | null {
  const market = markets.find(String(item.conditionId));
  if (!market || !markets.isOpen(market)) return "This market is closed, so no price can reach a trigger.";
  if (!item.kind || !Object.hasOwn(traits, item.kind))
    return "Choose a stop loss, a take profit or an alert.";
  if (!isWithin(item.triggerCents, 1, 99)) return "The trigger must lie between 1¢ and 99¢.";
  if (sellsContracts(item.kind) && !isWithin(item.size, 0.01, Number.MAX_SAFE_INTEGER)) {
    return "Say how many contracts to close.";
  }
  return null;
}

function isWithin(value: unknown, low: number, high: number): boolean {
  return typeof value === "number" && value >= low && value <= high;
}
