/*
 * Lists the exchange's largest wins for a chosen period and lets the user follow a winner's
 * wallet. The period drives the flow: it is part of the data key and the argument of the bridge
 * call, and it goes to useStableOrder along with the usable winners. The table shows the rows that
 * hook returns. Following itself is left to the parent, whose list decides whether a row shows a
 * button or a label.
 */
import { memo, useState } from "react";
import type { BiggestWinner, WinnersPeriod } from "#model/engine/venueData";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { formatNumber, formatPnlUsd, missingMark } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { MarketName } from "#ui/kit/market/MarketName";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { shortAddress } from "#ui/kit/shortFormatters";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { isFollowed } from "./useCopyEngine";

export interface BiggestWinnersPanelProps {
  followed: readonly string[];
  onFollow: (address: string) => void;
}

const MAX_ROWS = 20;

const periods: SegmentOption<WinnersPeriod>[] = [
  { value: "day", label: "Day" },
  { value: "week", label: "Week" },
  { value: "month", label: "Month" },
];

/**
 * These columns depend on no props or state, so one array serves all renders; the follow column
 * needs both props and is built inside the component.
 */
const winnerColumns: TableColumn<BiggestWinner>[] = [
  { header: "Rank", kind: "time", cell: ({ rank }) => `#${formatNumber(rank)}` },
  {
    header: "Trader",
    cell: (winner) => (
      <span className="copy-winner-name tavrek-ink" title={winner.wallet}>
        {nameOf(winner)}
      </span>
    ),
  },
  {
    header: "Event",
    kind: "grow",
    cell: ({ eventTitle }) => (
      <span title={eventTitle ?? undefined}>
        <MarketName name={eventTitle ?? missingMark} />
      </span>
    ),
  },
  { header: "Won", kind: "num", cell: ({ pnl }) => <span className="tavrek-win">{formatPnlUsd(pnl)}</span> },
];

/** The exchange's largest recent wins, as wallets to follow. */
export const BiggestWinnersPanel = memo(function BiggestWinnersPanel({
  followed,
  onFollow,
}: BiggestWinnersPanelProps) {
  const [period, setPeriod] = useState<WinnersPeriod>("week");
  const { last, asOf, ...reading } = useEngineData(["biggestWinners", period], () =>
    tavrek.polydata.biggestWinners(period),
  );
  // Winners without a wallet can't be followed; they are dropped before the cut, so they don't use
  // up any of the 20 rows. A failed reply counts as an empty list.
  const winners = last?.ok ? last.winners.filter(({ wallet }) => wallet).slice(0, MAX_ROWS) : [];

  // A reload with an earlier reply at hand isn't shown as loading, so the table stays in place.
  const isLoading = reading.loading && !last;
  // Rows can differ in order from winners, so the table and the empty check use rows. The
  // pointerProps belong on the element around the table, where the pointer passes on its way to a
  // button.
  const { rows, pointerProps } = useStableOrder(winners, keyOf, period);
  const isEmpty = !isLoading && rows.length === 0;

  const followColumn: TableColumn<BiggestWinner> = {
    header: "Follow",
    kind: "icon",
    cell: (winner) => (
      <span className="copy-winner-action">
        {isFollowed(followed, winner.wallet) ? (
          <span className="tavrek-accent">following</span>
        ) : (
          <GlassButton
            isSmall
            aria-label={`Follow ${nameOf(winner)}`}
            onClick={() => onFollow(winner.wallet)}
          >
            Follow
          </GlassButton>
        )}
      </span>
    ),
  };

  return (
    <Card
      className="tavrek-section"
      header={
        <>
          <h3>Biggest winners</h3>
          <AsOf at={asOf} />
          <p className="copy-winners-note">
            largest resolved wins on Polymarket — one big win is not a track record; check a wallet before
            following it
          </p>
          <SegmentedControl size="xs" value={period} options={periods} onChange={setPeriod} />
        </>
      }
    >
      <div className={joinClasses("copy-winners", isEmpty && "is-empty")} {...pointerProps}>
        {isLoading && <LoadingNote />}
        {isEmpty && (
          <p className="tavrek-loading">
            {last?.ok ? "No wins in this period yet." : "The list isn’t available right now."}
          </p>
        )}
        {rows.length > 0 && (
          <RecordTable columns={[...winnerColumns, followColumn]} rows={rows} keyOf={keyOf} />
        )}
      </div>
    </Card>
  );
});

/** One wallet can win twice. */
function keyOf({ wallet, eventTitle, pnl }: BiggestWinner): string {
  // Rank is left out because it can change between replies, and the key has to find the same win
  // again.
  return `${wallet} ${eventTitle} ${pnl}`;
}

function nameOf({ name, wallet }: BiggestWinner): string {
  // An empty name counts as none, because || passes over it as ?? would not.
  return name || shortAddress(wallet);
}
