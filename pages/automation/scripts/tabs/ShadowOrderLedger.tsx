/*
 * Loads the orders that a script would have placed in shadow, and shows them as a table under a
 * summary. Loading and showing are separate: the caller runs the hook and passes its reading in,
 * and so can use the orders elsewhere too. Refused orders stay out of the summary's counts and
 * sum, apart from a count of their own, but the table lists them with the reason.
 */
import { RefreshCw } from "lucide-react";
import type { ShadowOrder } from "#model/engine/scripts";
import { asText } from "#model/values/asText";
import { tavrek } from "#ui/bridge";
import { AsOf } from "#ui/kit/AsOf";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatContracts, formatPnlUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { QuietButton } from "#ui/kit/QuietButton";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ScrollRegion } from "#ui/kit/ScrollRegion";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";

interface ShadowOrderLedgerProps {
  orders: EngineData<ShadowOrder[]>;
  isInShadow: boolean;
}

/**
 * The summary is worked out from the returned rows, so this also bounds its counts and its sum.
 */
const ORDER_LIMIT = 200;
const REFRESH_MS = 15_000;

/**
 * For an ISO time, the slice of the first column drops the year and the seconds, and leaves month,
 * day, hour and minute.
 */
const columns: TableColumn<ShadowOrder>[] = [
  // Cut from the text, so that the time stays in the engine's zone.
  { header: "When", kind: "time", cell: ({ at }) => asText(at).replace("T", " ").slice(5, 16) },
  {
    header: "Market",
    cell: ({ asset, ticker }) => (
      <span className="script-ledger-market" title={ticker}>
        {asset || ticker}
      </span>
    ),
  },
  { header: "Side", cell: ({ side }) => asText(side).toUpperCase() },
  {
    header: "Size",
    kind: "num",
    // A refused order was not taken even in simulation, so it shows no size, and below no entry
    // price either.
    cell: ({ refused, contracts }) => formatContracts(refused ? null : contracts),
  },
  {
    header: "Entry",
    kind: "num",
    // Tested with `isMissing` and not for truth, so that a price of 0 would still be shown.
    cell: ({ refused, entryCents }) => (refused || isMissing(entryCents) ? missingMark : `${entryCents}c`),
  },
  { header: "Result", cell: describeResult },
  {
    header: "P&L",
    kind: "num",
    cell: ({ pnlUsd }) => <span className={pnlToneClass(pnlUsd)}>{formatPnlUsd(pnlUsd)}</span>,
  },
  {
    header: "Why",
    kind: "grow",
    // A refused order is explained by its note, any other by the reason given for it. The title
    // repeats the text in case the cell cuts it off.
    cell({ refused, note, reason }) {
      const why = asText(refused ? note : reason);
      return <span title={why}>{why}</span>;
    },
  },
];

/** Read when the script is selected, and again while they are shown. */
export function useShadowOrders(scriptId: string, isShown: boolean): EngineData<ShadowOrder[]> {
  const loadShadowOrders = async () => (await tavrek.scripts.shadowOrders(scriptId, ORDER_LIMIT)).orders;
  // The script's id is part of the key, so that each script has a reading of its own and does not
  // show another's orders.
  return useEngineData(["shadowOrders", scriptId], loadShadowOrders, {
    everyMs: isShown ? REFRESH_MS : 0,
  });
}

export function ShadowOrderLedger({ orders: reading, isInShadow }: ShadowOrderLedgerProps) {
  const { last: orders, error, asOf, reload } = reading;
  // Only a missing answer ends here. An empty list goes on to the text below, which depends on
  // whether the script is in shadow.
  if (!orders) return <EmptyList error={error} />;
  // Of 10 orders with 2 refused, 8 count. If 5 of those are resolved and 3 won, the summary says 8
  // would-be orders, 5 settled, 3W/2L and 2 refused.
  const counted = orders.filter(({ refused }) => !refused);
  const settled = counted.filter(({ resolved }) => resolved);
  const wins = settled.filter(({ won }) => won).length;
  // A settled order without a P&L adds 0, as one missing value could otherwise spoil the whole
  // sum. It still counts as a win or a loss.
  const totalUsd = settled.reduce((sum, { pnlUsd }) => sum + (isMissing(pnlUsd) ? 0 : pnlUsd), 0);
  const refusedCount = orders.length - counted.length;
  return (
    <>
      <div className="script-ledger-summary">
        <AsOf at={asOf} />
        <b>{counted.length} would-be order(s)</b>
        <span>
          {settled.length} settled · {wins}W/{settled.length - wins}L
        </span>
        <span>
          simulated <span className={`tavrek-num ${pnlToneClass(totalUsd)}`}>{formatPnlUsd(totalUsd)}</span>
        </span>
        {refusedCount > 0 && <span className="tavrek-muted">{refusedCount} refused by rails</span>}
        <QuietButton onClick={reload}>
          <RefreshCw className="tavrek-icon tavrek-icon-sm" aria-hidden />
          Refresh
        </QuietButton>
      </div>
      {orders.length > 0 ? (
        <ScrollRegion label="Shadow orders" className="script-ledger-rows">
          <RecordTable columns={columns} rows={orders} keyOf={({ id }, index) => id ?? index} />
        </ScrollRegion>
      ) : (
        <p className="script-tab-note">
          {isInShadow
            ? "Nothing yet. The script is in shadow, so this fills in as it finds entries — a selective strategy can legitimately go hours or days without firing. Entries settle automatically once the market resolves."
            : "This script is armed for real orders, so its trades appear in Positions and History rather than here. The shadow ledger only records what a script in Shadow mode would have done."}
        </p>
      )}
    </>
  );
}

/**
 * The order of the checks matters: a refused order has no outcome, and `won` means something only
 * once the market is resolved. What is resolved and not won is a loss, as in the summary.
 */
function describeResult({ refused, resolved, won }: ShadowOrder) {
  if (refused) return <span className="tavrek-missing">refused</span>;
  if (!resolved) return "open";
  return won ? <span className="tavrek-win">won</span> : <span className="tavrek-loss">lost</span>;
}
