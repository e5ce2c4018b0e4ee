/**
 * Lists the page's tabs; `as const` keeps each id literal, so that TrackTab follows from this
 * list.
 */
export const trackTabs = [
  { id: "positions", label: "Positions" },
  { id: "orders", label: "Resting orders" },
  { id: "standing", label: "Standing instructions" },
  { id: "fills", label: "Fill ledger" },
  { id: "log", label: "Order log" },
  { id: "paper", label: "Paper" },
] as const;

export type TrackTab = (typeof trackTabs)[number]["id"];
