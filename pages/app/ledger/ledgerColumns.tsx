/*
 * Turns fields of ledger rows into table cells that several ledger tables can share. A column is
 * either a ready object or, for the source, built by a function that is told where to read the
 * value and how to colour it. The cells pass raw values to the kit's formatters and components,
 * and absent values end up as the common missing mark. The helpers for badges, outcomes, P&L and
 * edge are exported too, so that a table can build columns of its own from them.
 */
import type { BotPosition, SettledOutcome } from "#model/engine/ledger";
import type { Maybe } from "#model/engine/maybe";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatAgo, formatFixed, formatPnlUsd, formatUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { MarketLink } from "#ui/kit/market/MarketLink";
import { MarketName } from "#ui/kit/market/MarketName";
import { Pill, type PillTone } from "#ui/kit/Pill";
import type { TableColumn } from "#ui/kit/records/RecordTable";

/**
 * Asks for no more than `createdAt`, so rows of another type than `BotPosition` can use it.
 */
export const whenColumn: TableColumn<{ createdAt: string }> = {
  header: "When",
  kind: "time",
  minWidthPx: 80,
  cell: ({ createdAt }) => formatAgo(createdAt),
};

export const marketColumn: TableColumn<BotPosition> = {
  header: "Ticker",
  cell: ({ ticker, eventTicker, network }) => (
    <MarketLink
      ticker={ticker}
      eventTicker={eventTicker}
      env={network}
      label={ticker && <span className="tavrek-ledger-text">{ticker}</span>}
    />
  ),
};

export const titleColumn: TableColumn<{ title: Maybe<string> }> = {
  header: "Title",
  kind: "grow",
  // An empty title counts as missing just as null does: `||` puts the mark in its place.
  cell: ({ title }) => (
    <span className={title ? "tavrek-ink" : "tavrek-missing"} title={title ?? undefined}>
      <MarketName name={title || missingMark} />
    </span>
  ),
};

export const directionColumn: TableColumn<{ direction: string }> = {
  header: "Side",
  minWidthPx: 54,
  // Whatever is not exactly "yes" gets the loss tone.
  cell: ({ direction }) => <Badge tone={direction === "yes" ? "win" : "loss"} text={direction} />,
};

export const costColumn: TableColumn<BotPosition> = {
  header: "Cost",
  kind: "num",
  minWidthPx: 60,
  cell: ({ costUsd }) => <ValueCell v={costUsd} fmt={formatUsd} />,
};

/**
 * `sourceOf` runs twice per cell, so it should be a cheap read without side effects.
 */
export function sourceColumn<Row>(
  sourceOf: (row: Row) => string,
  toneOf: (source: string) => PillTone = sourceTone,
): TableColumn<Row> {
  return {
    header: "Source",
    minWidthPx: 102,
    cell: (row) => <Badge tone={toneOf(sourceOf(row))} text={sourceOf(row)} />,
  };
}

export function sourceTone(source: string): PillTone {
  return source === "whale" ? "accent" : "pink";
}

/** One of the engine's words, in capitals. */
export function Badge({ tone, text }: { tone?: PillTone; text: Maybe<string> }) {
  if (!text) return <ValueCell />;
  return (
    <Pill tone={tone} caps title={text}>
      <span className="tavrek-badge-text">{text}</span>
    </Pill>
  );
}

/**
 * The comparisons are strict because 0 means lost: a truth test would mix it up with null, which
 * falls through to `undecided`.
 */
export function OutcomeText({ outcome, undecided }: { outcome: SettledOutcome; undecided: string }) {
  if (outcome === 1) return <span className="tavrek-win">won</span>;
  if (outcome === 0) return <span className="tavrek-loss">lost</span>;
  return <span className="tavrek-muted">{undecided}</span>;
}

export function PnlAmount({ usd, title }: { usd: Maybe<number>; title?: string }) {
  return (
    <span className={pnlToneClass(usd)} title={title}>
      <ValueCell v={usd} fmt={formatPnlUsd} />
    </span>
  );
}

/** Points of probability: +7.5, -2.0 */
export function formatEdge(edgePts: Maybe<number>): string {
  // The missing check comes first, since `null < 0` is false and would earn a plus sign. Zero gets
  // the plus as well.
  return isMissing(edgePts) ? missingMark : `${edgePts < 0 ? "" : "+"}${formatFixed(edgePts)}`;
}
