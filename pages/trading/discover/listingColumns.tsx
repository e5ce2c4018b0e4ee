/*
 * Builds the column descriptions for a table of markets: a row number and a watch star first, then
 * the columns that can be sorted. The numeric columns after the price come from two builders, one
 * for plain figures and one for signed price moves, and their results are spread so that a title,
 * a wide-only flag or an ascending start can be added. The Discover column changes just one thing:
 * how the 24H move is ranked.
 */
import type { DiscoverColumn, MarketListing } from "#model/engine/terminalMarkets";
import { signToneClass } from "#ui/kit/figures/figureTones";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatCents1, formatHoursToClose, formatUsdCompact, isMissing } from "#ui/kit/formatters";
import { FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { UnknownFieldsNote } from "#ui/kit/market/UnknownFieldsNote";
import type { TableColumn } from "#ui/kit/records/RecordTable";
import { formatSignedCents } from "#ui/kit/shortFormatters";
import type { ListingActions } from "./MarketList";
import { WatchStar } from "./WatchStar";

type ListingColumn = TableColumn<MarketListing>;
type FigureKey = "volume24hUsd" | "volumeTotalUsd" | "liquidityUsd" | "spread" | "hoursToClose";

/** The columns of the table that an expanded Discover column shows. */
export function listingColumns(column: DiscoverColumn, { watch, onOpen }: ListingActions): ListingColumn[] {
  return [
    { header: "#", kind: "num", cell: (_market, index) => <span className="tavrek-muted">{index + 1}</span> },
    { header: "Watchlist", kind: "icon", cell: (market) => <WatchStar market={market} watch={watch} /> },
    ...discoverSortColumns(column, onOpen),
  ];
}

/**
 * Every column here has a sort value, unlike the row number and the star that the caller puts in
 * front.
 */
function discoverSortColumns(column: DiscoverColumn, onOpen: ListingActions["onOpen"]): ListingColumn[] {
  return [
    {
      header: "Market",
      kind: "grow",
      sortBy: ({ title }) => title,
      ascendsFirst: true,
      cell: ({ conditionId, title, category, unknowns }) => (
        <>
          <button type="button" title={title} onClick={() => onOpen(conditionId)}>
            {title}
          </button>
          <p className="tavrek-hint">
            {category}
            <UnknownFieldsNote unknowns={unknowns} compact />
          </p>
        </>
      ),
    },
    {
      header: "Price",
      title: "YES probability, cents",
      kind: "num",
      sortBy: ({ probability }) => probability,
      cell: ({ sources, probability }) => (
        <>
          <FreshnessDot stamp={sources.probability} />
          <ValueCell v={probability} fmt={formatCents1} />
        </>
      ),
    },
    { ...move("1H", "priceChange1h"), title: "Signed price move over the last hour", isWideOnly: true },
    {
      ...move("24H", "priceChange24h", column === "volatility"),
      title: "Signed price move over the last day",
    },
    figure("Vol 24h", "volume24hUsd", formatUsdCompact),
    { ...figure("Vol total", "volumeTotalUsd", formatUsdCompact), isWideOnly: true },
    figure("Liquidity", "liquidityUsd", formatUsdCompact),
    {
      ...figure("Spread", "spread", formatCents1),
      title: "Ask minus bid. Never a half-spread",
      ascendsFirst: true,
    },
    { ...figure("Closes", "hoursToClose", formatHoursToClose), ascendsFirst: true },
  ];
}

/**
 * The same key feeds the sort and the cell, so a column can't sort by another figure than it
 * shows. The format touches the text alone; sorting uses the raw number.
 */
function figure(header: string, key: FigureKey, format: (value: number) => string): ListingColumn {
  return {
    header,
    kind: "num",
    sortBy: (market) => market[key],
    cell: (market) => <ValueCell v={market[key]} fmt={format} />,
  };
}

function move(header: string, key: "priceChange1h" | "priceChange24h", sortsBySize = false): ListingColumn {
  return {
    header,
    kind: "num",
    // By size, -8 counts as 8 and outranks 5; signed, it ranks below. A missing move is passed on
    // as it is, because Math.abs(null) would be 0 and pass for a price that stood still.
    sortBy: ({ [key]: cents }) => (sortsBySize && !isMissing(cents) ? Math.abs(cents) : cents),
    // Text and tone get the signed number even when the sort goes by size, so falls and rises stay
    // apart on screen.
    cell: ({ [key]: cents }) => (
      <ValueCell v={cents} fmt={formatSignedCents} className={signToneClass(cents)} />
    ),
  };
}
