/*
 * Lists the bot's positions under tabs and a source filter, with buttons to sync them and to
 * cancel open orders. The rows and their status come from the app store, and a sync changes the
 * list by asking the store to refresh. Tab and source are state of the list alone, so working the
 * buttons does not touch them. Rows pass through the filter, then through the stable order, and
 * then to the table.
 */
import { Ban, RefreshCw } from "lucide-react";
import { useMemo, useState } from "react";
import type { BotPosition } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { PageFrame } from "#ui/kit/PageFrame";
import { useAction } from "#ui/kit/useAction";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import type { ListStatus } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useLostRows } from "#ui/shell/store/useLostRows";
import { LedgerTable } from "../ledger/LedgerTable";
import { positionColumns } from "./positionColumns";
import { filterPositions, listTabOptions, type PositionTab, type SourceFilter } from "./positionFilters";
import "./positions.css";

const sourceOptions: SegmentOption<SourceFilter>[] = [
  { value: "all", label: "Both" },
  { value: "whale", label: "Whales" },
  { value: "momentum", label: "Momentum" },
];

/**
 * Stands outside the components so that it is the same function on each render. Ordering and table
 * must use the same key.
 */
const positionKey = ({ id }: BotPosition) => id;

/** The engines' own ledger of open and recent positions. */
export function PositionsPage() {
  const status = useApp(({ positionsStatus }) => positionsStatus);
  const lostRows = useLostRows("positions");
  // A read error takes precedence; lost rows are reported when there is none.
  return (
    <PageFrame
      title="Positions"
      subtitle="Live + recent positions. Tap Cancel All to flatten any working orders on Polymarket."
      problem={status.error ?? lostRows}
      asOf={status.asOf}
      actions={<PositionActions />}
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <PositionList status={status} />
      </div>
    </PageFrame>
  );
}

function PositionActions() {
  const refreshPositions = useApp(({ refresh }) => refresh.positions);
  // Two separate actions, so that a sync in progress leaves Cancel All usable.
  const syncing = useAction();
  const cancelling = useAction();
  const [confirm, dialog] = useConfirm();

  // On success the refresh is run as `onSuccess`, so the new rows are listed by the time the
  // summary is announced. On failure the refresh follows here instead, so the list is read again
  // in both cases.
  const sync = async () => {
    const isSynced = await syncing.run(() => tavrek.backend.runOnce("syncPositions"), {
      onSuccess: refreshPositions,
      // `||` rather than `??`, so that an empty summary or message falls through to the next text.
      success: ({ data, message }) => data?.summary || message || "Positions synced",
      refusal: "Sync failed",
    });
    // The engine's own list may still be newer than ours.
    if (!isSynced) await refreshPositions();
  };
  const cancelAll = async () => {
    const isConfirmed = await confirm({
      title: "Cancel ALL open orders on Polymarket?",
      body: "Also those you placed by hand. Perps quotes and paper orders stay.",
      confirmLabel: "Cancel all orders",
      cancelLabel: "Keep them",
      danger: true,
    });
    // Without a yes no request goes out. The button turns busy after this point, not while the
    // dialog is open.
    if (!isConfirmed) return;
    await cancelling.run(() => tavrek.trading.cancelAllOpen(), {
      success: ({ message }) => message || "All open orders canceled",
      refusal: "Failed",
    });
  };

  return (
    <>
      <GlassButton icon={RefreshCw} disabled={syncing.isBusy} isBusy={syncing.isBusy} onClick={sync}>
        {syncing.isBusy ? "Syncing…" : "Refresh"}
      </GlassButton>
      <GlassButton
        variant="danger"
        icon={Ban}
        disabled={cancelling.isBusy}
        isBusy={cancelling.isBusy}
        onClick={cancelAll}
      >
        Cancel All
      </GlassButton>
      {dialog}
    </>
  );
}

function PositionList({ status }: { status: ListStatus }) {
  const positions = useApp(({ positions }) => positions);
  const [tab, setTab] = useState<PositionTab>("open");
  const [source, setSource] = useState<SourceFilter>("all");
  // Before the first read the store's list says nothing about the count, so null makes the labels
  // show the missing mark instead of 0.
  const tabOptions = useMemo(() => listTabOptions(status.isLoaded ? positions : null), [positions, status]);
  const newest = useMemo(() => filterPositions(positions, tab, source), [positions, tab, source]);
  // The third argument, "open all" at the start, changes with either filter, which sets a new
  // selection apart from an update of the same one. From here on `rows` counts, not `newest`.
  const { rows, ...order } = useStableOrder(newest, positionKey, `${tab} ${source}`);
  return (
    <>
      <div className="tavrek-ledger-filters">
        <SegmentedControl options={tabOptions} value={tab} onChange={setTab} />
        <SegmentedControl options={sourceOptions} value={source} onChange={setSource} />
      </div>
      {rows.length > 0 ? (
        <LedgerTable columns={positionColumns} rows={rows} keyOf={positionKey} order={order} />
      ) : (
        <EmptyList
          isLoaded={status.isLoaded}
          error={status.error}
          title="No positions match"
          description="Switch tabs or wait for the trader to open something."
        />
      )}
    </>
  );
}
