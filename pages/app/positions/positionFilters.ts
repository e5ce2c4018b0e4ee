import { isHeldPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SignalSource } from "#model/engine/ledger";
import { missingMark } from "#ui/kit/formatters";
import { firstTime } from "#ui/shell/store/listRules";

export type PositionTab = keyof typeof positionTabs;
export type SourceFilter = SignalSource | "all";

/** A position may lie in two tabs, or in none but All. */
const positionTabs = {
  open: {
    label: "Open",
    holds: isHeldPosition,
  },
  pending: { label: "Pending", holds: ({ resolved, status }) => !resolved && status === "submitted" },
  won: { label: "Won", holds: ({ resolved, outcomeCorrect }) => resolved && outcomeCorrect === 1 },
  lost: { label: "Lost", holds: ({ resolved, outcomeCorrect }) => resolved && outcomeCorrect === 0 },
  errors: { label: "Errors", holds: ({ status }) => status === "error" },
  all: { label: "All", holds: (_position) => true },
} satisfies Record<string, { label: string; holds: (position: BotPosition) => boolean }>;

/** The counts ignore the source filter; null stands for a list that has not been read. */
export function listTabOptions(positions: readonly BotPosition[] | null) {
  return Object.entries(positionTabs).map(([tab, { label, holds }]) => ({
    value: tab as PositionTab,
    label: `${label} (${positions?.filter(holds).length ?? missingMark})`,
  }));
}

/** Last opened first, as their column "When" has it: an update moves no row. */
export function filterPositions(positions: readonly BotPosition[], tab: PositionTab, source: SourceFilter) {
  return positions
    .filter(positionTabs[tab].holds)
    .filter(({ signalSource }) => source === "all" || signalSource === source)
    .sort((a, b) => firstTime(b.createdAt) - firstTime(a.createdAt));
}
