/*
 * Shows how each settled market ended, as the fill ledger has it, with totals and a filter by
 * outcome. The record comes from the engine through `useEngineData`; until there is one, a problem
 * or a loading note takes its place. After that, `pick` serves both the table and the number on
 * each chip, while the totals line uses the engine's own totals and does not follow the filter.
 */
import { useState } from "react";
import type { RecordOutcome, SettledRow, SettledTotals } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { AsOf } from "#ui/kit/AsOf";
import { Chips } from "#ui/kit/fields/Chips";
import { formatNumber, formatUsdGrouped, isMissing, isPositive } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable } from "#ui/kit/records/RecordTable";
import { PnlText } from "#ui/kit/records/tradeColumns";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { listSettledColumns } from "./settledColumns";
import { settledOutcomeLabels } from "./settledOutcomeLabels";

type Filter = "all" | RecordOutcome;

/**
 * The order of the chips. `all` is no outcome, so it has no entry in `settledOutcomeLabels` and
 * gets its label where the chips are built.
 */
const filters: Filter[] = ["all", "won", "lost", "closedOut", "unknown"];

/** The outcome of every settled market, from the fill ledger. Read once each time it is shown. */
export function SettledRecord({ onOpen }: { onOpen: (conditionId: string) => void }) {
  const {
    last: record,
    asOf,
    error,
    standIn,
  } = useEngineData(["settledRecord"], () => tavrek.terminal.settled());
  const [filter, setFilter] = useState<Filter>("all");
  // Problems are reported here just while there is no record. Once one has been read it stays on
  // screen, and `asOf` goes to the totals line.
  if (!record) {
    const problem = error ? `Could not read your settled record: ${error}` : standIn?.note;
    if (!problem) return <LoadingNote text="Reading your fill ledger…" />;
    return (
      <div className="tavrek-tabnote">
        <NoticeBox tone="warn">{problem}</NoticeBox>
      </div>
    );
  }

  const { rows, totals, walletReadable, note } = record;
  const shown = pick(rows, filter);
  return (
    <section className="tavrek-settled" aria-label="Settled record">
      <NoticeBox>
        This is your <b>record</b>, counted from your fill ledger and not from your wallet. The Positions
        table above is the wallet: a winner leaves it the moment it is redeemed while a loser sits there as
        worthless dust, so that table can never be a win rate. {note}
      </NoticeBox>
      <SettledTotalsLine totals={totals} asOf={asOf} />
      <Chips
        options={filters.map((id) => ({
          id,
          label: `${id === "all" ? "All" : settledOutcomeLabels[id].label} (${pick(rows, id).length})`,
        }))}
        chosen={[filter]}
        onToggle={setFilter}
        isSmall
      />
      {!walletReadable && (
        <NoticeBox tone="warn">
          Your wallet could not be read, so whether each of these is still held as dust is unknown — not “no”.
        </NoticeBox>
      )}
      {shown.length > 0 ? (
        <div className="tavrek-box tavrek-longtable">
          <RecordTable
            columns={listSettledColumns(onOpen)}
            rows={shown}
            keyOf={({ conditionId, side }) => `${conditionId} ${side}`}
          />
        </div>
      ) : (
        <p className="tavrek-hint">Nothing in this category.</p>
      )}
    </section>
  );
}

/**
 * For `all` this hands back the very array of the record, not a copy, so callers must not change
 * it. With 5 rows of which 2 were won, the chips read “All (5)” and “Won (2)”, whichever is
 * chosen.
 */
function pick(rows: SettledRow[], filter: Filter): SettledRow[] {
  return filter === "all" ? rows : rows.filter(({ outcome }) => outcome === filter);
}

function SettledTotalsLine({ totals, asOf }: { totals: SettledTotals; asOf: number | null }) {
  // The counts of unknown, two-sided and unvalued rows appear only when positive, so an ordinary
  // record stays short. Fees are tested for being missing instead.
  const { won, lost, closedOut, unknown, bothSides, pnlUsd, feesUsd, pnlMissingRows } = totals;
  return (
    <p className="tavrek-settled-totals">
      <AsOf at={asOf} />
      <span>
        {formatNumber(won)} won · {formatNumber(lost)} lost · {formatNumber(closedOut)} closed out
        {isPositive(unknown) && <span className="tavrek-warn"> · {unknown} unknown</span>}
        {isPositive(bothSides) && ` · ${bothSides} held both sides`}
      </span>
      <span>
        Net <PnlText value={pnlUsd} />
        {!isMissing(feesUsd) && ` after ${formatUsdGrouped(feesUsd)} of fees`}
        {isPositive(pnlMissingRows) && ` — ${pnlMissingRows} row(s) could not be valued and are left out`}
      </span>
    </p>
  );
}
