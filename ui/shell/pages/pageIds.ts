/**
 * Keeps the page ids in one list that serves both the compiler, through `PageId`, and the run-time
 * check of unknown values.
 */
export const pageIds = [
  "dashboard",
  "main",
  "positions",
  "signals",
  "history",
  "profiles",
  "settings",
  "api",
  "logs",
  "guide",
  "about",
  "visualizer",
  "crypto15m",
  "perps",
  "copy",
  "accounts",
  "backtest",
  "terminal",
  "scripts",
  "strategies",
  "discover",
  "market",
  "track",
  "remote",
  "agents",
] as const;

export type PageId = (typeof pageIds)[number];

export function isPageId(value: unknown): value is PageId {
  // Compares with `===`, so a null or a value that isn't a string is simply no page id.
  return pageIds.some((id) => id === value);
}
