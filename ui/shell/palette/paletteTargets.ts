/*
 * Lists the screens that the palette offers and filters them by plain text, keeping their order.
 */
import type { PageId } from "../pages/pageIds";

export interface PaletteTarget {
  id: PageId;
  label: string;
  /**
   * Shown in the row but not searched: "happening" doesn't find Discover.
   */
  hint: string;
  /** What people may look for besides the label. */
  words: string;
}

/** The screens that a trader visits most. */
const paletteTargets: PaletteTarget[] = [
  {
    id: "discover",
    label: "Discover",
    hint: "What is happening",
    words: "discover markets new closing volume",
  },
  { id: "market", label: "Market", hint: "The market you have open", words: "market chart book ticket" },
  {
    id: "track",
    label: "Track",
    hint: "Positions, orders, fills, paper",
    words: "track positions pnl paper fills orders",
  },
  { id: "strategies", label: "Strategies", hint: "Automation presets", words: "strategies presets" },
  {
    id: "remote",
    label: "Remote",
    hint: "Discord / Telegram control from your phone",
    words: "remote phone discord telegram bot pair mobile",
  },
  {
    id: "settings",
    label: "Settings",
    hint: "Preferences, privacy, paper mode",
    words: "settings privacy paper offline preferences",
  },
  { id: "api", label: "Wallet", hint: "Keys and connection", words: "wallet api keys credentials" },
];

/**
 * Finds the query as one unbroken piece of label and words. " PA " becomes "pa" and matches Track,
 * Remote and Settings, while "paper track" matches nothing, as the words stand in another order.
 * An empty query is part of any text and returns all the targets.
 */
export function findPaletteTargets(query: string): PaletteTarget[] {
  const wanted = query.trim().toLowerCase();
  return paletteTargets.filter(({ label, words }) => `${label} ${words}`.toLowerCase().includes(wanted));
}
