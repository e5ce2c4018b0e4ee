/*
 * Holds the fixed choices for an order, with their labels and hints, and the values a form starts
 * with.
 */
import type { OrderType } from "#model/engine/terminalOrders";

export const orderTypes: readonly { id: OrderType; label: string; hint: string }[] = [
  {
    id: "FAK",
    label: "Marketable",
    hint: "Crosses now at your price or better; the remainder is killed, never rested.",
  },
  {
    id: "GTC",
    label: "Limit",
    hint: "Rests on the book until filled or cancelled. Fills as maker pay no fee — but nothing fills until someone takes your price.",
  },
  {
    id: "FOK",
    label: "All or none",
    hint: "Fills the whole size immediately or is killed entirely.",
  },
];

export const defaultOrderType: OrderType = "FAK";

/** How far below the best bid a position may be sold, in cents. */
export const sellSlippageChoices = [1, 2, 5, 10] as const;

/**
 * Has to be one of `sellSlippageChoices`, or nothing would appear chosen at first. With a best bid
 * of 62¢ it allows fills down to 57¢.
 */
export const defaultSellSlippageCents = 5;
