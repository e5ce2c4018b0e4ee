/*
 * Lists the working limit orders of a wallet in a table, with a cancel button on each row. The
 * outer component looks at the last reading and picks either the empty state or the table, so the
 * hook that holds the row order runs just while there are orders. A press on cancel goes through
 * the in-flight tracker under a key made from the order. When the request settles, the refresh
 * callback passed down from the parent is run, so the list can catch up.
 */
import { X } from "lucide-react";
import type { WorkingOrder } from "#model/engine/terminalOrders";
import { formatCents1, formatContracts } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { ActionText, figureColumn } from "#ui/kit/records/tradeColumns";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { orderOrigins } from "../../orderOrigins";
import { CANCEL_SUMMARY, cancelKey, cancelOrder } from "../../orderRequests";
import { MarketTitle } from "../MarketTitle";
import type { Reading } from "../useTrackData";

export interface RestingOrdersProps {
  orders: Reading<WorkingOrder[]>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

export function RestingOrders({ orders, ...actions }: RestingOrdersProps) {
  // A last of null means nothing has been read yet, and an empty array means the reading found no
  // orders. Both end up here, and isLoaded tells them apart.
  if (!orders.last?.length) {
    return (
      <EmptyList
        isLoaded={orders.last !== null}
        error={orders.error}
        title="No resting orders"
        description="Limit orders you have working on the book show up here."
      />
    );
  }
  return <OrderTable orders={orders.last} {...actions} />;
}

interface OrderTableProps extends Pick<RestingOrdersProps, "onOpen" | "onRefresh"> {
  orders: WorkingOrder[];
}

function OrderTable({ orders, onOpen, onRefresh }: OrderTableProps) {
  // The rest of the hook's result stays together in held, because the table takes it whole as its
  // order while the cancel cells need its isGone.
  const { rows, ...held } = useStableOrder(orders, ({ orderId }) => orderId);
  const columns: TableColumn<WorkingOrder>[] = [
    { header: "Market", kind: "grow", cell: (order) => <MarketTitle market={order} onOpen={onOpen} /> },
    { header: "Side", cell: ActionText },
    figureColumn("Price", ({ priceCents }) => priceCents, { fmt: formatCents1 }),
    figureColumn("Size", ({ size }) => size, { fmt: formatContracts }),
    figureColumn("Filled", ({ filledSize }) => filledSize, { fmt: formatContracts }),
    { header: "Placed by", cell: ({ origin }) => orderOrigins[origin] ?? origin },
    {
      header: "",
      cell: (order) => <CancelButton order={order} isGone={held.isGone(order)} onRefresh={onRefresh} />,
    },
  ];
  return (
    <>
      <p className="tavrek-tabnote tavrek-hint">
        Every working order on your wallet, whichever engine placed it. One that this app has no record of
        shows as “Placed elsewhere”, and isn’t put down to you.
      </p>

      <RecordTable columns={columns} rows={rows} keyOf={({ orderId }) => orderId} order={held} />
    </>
  );
}

interface CancelButtonProps extends Pick<RestingOrdersProps, "onRefresh"> {
  order: WorkingOrder;
  isGone: boolean;
}

function CancelButton({ order, isGone, onRefresh }: CancelButtonProps) {
  const isEngineRunning = useBackendRunning();
  // pending is null when nothing is under way; otherwise it doubles as the tooltip, which explains
  // why the button is disabled.
  const { pending, send } = useInFlight(cancelKey(order), { onSettled: onRefresh });
  return (
    <IconButton
      icon={X}
      label="Cancel this order"
      isSmall
      title={pending ?? "Cancel this order"}
      disabled={isGone || pending !== null || !isEngineRunning}
      onClick={() => send(CANCEL_SUMMARY, () => cancelOrder(order))}
      {...ignoreRepeats}
    />
  );
}
