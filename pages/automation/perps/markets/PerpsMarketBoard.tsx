/*
 * Shows the markets open to new orders as a sortable table, cut to the first rows until the user
 * asks for all. Rows pass through a filter, then the sort, then the cut, and last through
 * useStableOrder, which supplies the order that the table displays. The select mode in the config
 * decides whether a column of tick boxes is added. Ticking a box changes the stored market list
 * directly, and the box reads its state back from that same config.
 */
import { useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import type { PerpsBoard, PerpsBoardMarket } from "#model/engine/perps";
import { Card } from "#ui/kit/Card";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { formatFixed, formatUsd, isMissing } from "#ui/kit/formatters";
import { QuietButton } from "#ui/kit/QuietButton";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { useTableSort } from "#ui/kit/records/useTableSort";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { useConfig } from "#ui/shell/store/useConfig";
import { formatLargeUsd, formatSignedNumber, lossClass, withUnit } from "../perpsFormatters";

const TOP_ROWS = 20;
/**
 * Serves as the column's header and as the initial sort, which names a column by its header.
 * Sharing the constant keeps the two equal.
 */
const REWARD_HEADER = "Est. reward/d";

/**
 * Competing and Spread ask to start from their lowest value. Market and Index gap have no sortBy,
 * so they give the sort nothing to compare.
 */
const columns: readonly TableColumn<PerpsBoardMarket>[] = [
  {
    header: "Market",
    kind: "grow",
    cell: ({ displaySymbol, category }) => (
      <>
        <span className="tavrek-ink">{displaySymbol}</span> <span className="tavrek-hint">{category}</span>
      </>
    ),
  },
  {
    header: REWARD_HEADER,
    kind: "num",
    sortBy: (row) => row.estRewardUsd,
    cell: (row) => formatSampled(row.estRewardUsd, formatUsd),
  },
  {
    header: "Competing",
    kind: "num",
    sortBy: (row) => row.competingScore,
    ascendsFirst: true,
    cell: (row) => formatSampled(row.competingScore, formatLargeUsd),
  },
  {
    header: "Spread",
    kind: "num",
    sortBy: (row) => row.spreadBps,
    ascendsFirst: true,
    cell: (row) => formatSampled(row.spreadBps, formatFixed),
  },
  {
    header: "Avg vol/d",
    kind: "num",
    sortBy: (row) => row.avgDailyVolUsd,
    cell: (row) => formatLargeUsd(row.avgDailyVolUsd),
  },
  {
    header: "OI",
    kind: "num",
    sortBy: (row) => row.openInterestUsd,
    cell: (row) => formatLargeUsd(row.openInterestUsd),
  },
  {
    header: "Funding APR",
    kind: "num",
    sortBy: (row) => row.fundingAprPct,
    cell: ({ fundingAprPct }) => (
      <span className={lossClass(fundingAprPct)}>{withUnit(formatFixed(fundingAprPct), "%")}</span>
    ),
  },
  { header: "Index gap", kind: "num", cell: (row) => formatSignedNumber(row.indexDevBps) },
];

/**
 * Kept apart from the sortable columns: the sort is given the plain list in both modes, so
 * changing the mode leaves the chosen column alone.
 */
const manualColumns: typeof columns = [
  { header: "Quoted", kind: "icon", cell: (row) => <MarketTickBox market={row} /> },
  ...columns,
];

/** Every market that takes new orders. In manual selection the user ticks the ones to quote here. */
export function PerpsMarketBoard({ board, isAdvanced }: { board: PerpsBoard; isAdvanced: boolean }) {
  const markets = board.markets.filter(({ closeOnly }) => !closeOnly);
  const isManual = useConfig(({ perpsSelectMode }) => perpsSelectMode === "manual");
  const [isExpanded, setExpanded] = useState(false);
  const { rows: sorted, ...sorting } = useTableSort(columns, markets, {
    initial: REWARD_HEADER,
    isReversible: false,
  });
  // Advanced users see the full list at once, and the button that expands it is left out for them.
  const showsAll = isAdvanced || isExpanded;
  // The cut follows the sort, so the short list holds the first 20 by the chosen column. The last
  // argument changes when the user picks another column or expands the list, but not when fresh
  // figures arrive.
  const { rows, ...order } = useStableOrder(
    showsAll ? sorted : sorted.slice(0, TOP_ROWS),
    keyOf,
    `${sorting.sort?.header} ${showsAll}`,
  );
  // Tests the filtered list, so a board with nothing but close-only markets shows no card. It has
  // to stay below the hooks, which must run on each render.
  if (markets.length === 0) return null;

  return (
    <Card
      header={
        <>
          <h3>Market board</h3>
          <span className="tavrek-hint">
            click a column to sort · competing = everyone else's reward-weighted depth near mid
          </span>
        </>
      }
      footer="“…” = depth not sampled yet (the board samples a few books every refresh). Estimates use your current size and distance."
    >
      <RecordTable
        columns={isManual ? manualColumns : columns}
        rows={rows}
        keyOf={keyOf}
        order={{ ...order, isGone: () => false }}
        {...sorting}
      />
      {!isAdvanced && markets.length > TOP_ROWS && (
        <QuietButton isWide onClick={() => setExpanded(!isExpanded)}>
          {isExpanded ? `Show top ${TOP_ROWS}` : `Show all ${markets.length} markets`}
        </QuietButton>
      )}
    </Card>
  );
}

function MarketTickBox({ market: { symbol, displaySymbol } }: { market: PerpsBoardMarket }) {
  // Ignores case, so a stored "btc" still ticks the box of "BTC".
  const isThisMarket = (stored: string) => stored.toUpperCase() === String(symbol).toUpperCase();
  const isTicked = useConfig(({ perpsMarkets }) => perpsMarkets.some(isThisMarket));
  const change = useConfigChange();
  // Looks at the list handed to the callback, not at isTicked from the last render. With ["btc",
  // "ETH"] stored, toggling "BTC" leaves ["ETH"]; toggling it again gives ["ETH", "BTC"]. Removing
  // drops each spelling that matches, so duplicates go together.
  const toggle = () =>
    change(({ perpsMarkets }) => ({
      perpsMarkets: perpsMarkets.some(isThisMarket)
        ? perpsMarkets.filter((stored) => !isThisMarket(stored))
        : [...perpsMarkets, symbol],
    }));
  return (
    <input
      type="checkbox"
      className="tavrek-check"
      aria-label={`Quote ${displaySymbol ?? symbol}`}
      checked={isTicked}
      onChange={toggle}
    />
  );
}

/**
 * The stable order and the table share this key, so both mean the same row by it.
 */
function keyOf({ instrumentId }: PerpsBoardMarket): string {
  return instrumentId;
}

/**
 * The check comes first so that format can take a plain number and needn't handle a missing one.
 */
function formatSampled(value: Maybe<number>, format: (value: number) => string): string {
  return isMissing(value) ? "…" : format(value);
}
