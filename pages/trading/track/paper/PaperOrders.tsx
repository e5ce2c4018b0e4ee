/*
 * Lists simulated orders with their status and lets the resting part of an order be cancelled. The
 * rows come from the hook that keeps their order stable, fed with the last reading or an empty
 * array. Each row tracks its own cancel request under the order's local id and asks for a refresh
 * once it settles. The text line of a row is built separately from the sizes and prices of the
 * order.
 */
import { X } from "lucide-react";
import type { PaperOrder } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { Card } from "#ui/kit/Card";
import { formatCents1, formatCentsExact, formatContracts, isMissing, isPositive } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { ActionText } from "#ui/kit/records/tradeColumns";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { outcomeOfReply } from "#ui/kit/spending/outcome";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { CANCEL_SUMMARY } from "../../orderRequests";
import { MarketTitle } from "../MarketTitle";
import type { Reading } from "../useTrackData";

export interface PaperOrdersProps {
  orders: Reading<PaperOrder[]>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/**
 * One shared array keeps the hook's input the same from render to render while nothing has been
 * read; a literal [] in the call would be a new array each time.
 */
const noOrders: PaperOrder[] = [];

/**
 * Statuses that are absent here, such as resting and partial, fall back to the "warn" tone in the
 * row.
 */
const statusTones: Partial<Record<PaperOrder["status"], PillTone>> = {
  filled: "win",
  settled: "accent",
  unfilled: "dim",
  canceled: "dim",
};

export function PaperOrders({ orders, onOpen, onRefresh }: PaperOrdersProps) {
  // The hook must run on every render, so the check for an empty list comes after it. That check
  // looks at rows, not at the reading, so the empty state stays away while a row is still held.
  const { rows, isGone, pointerProps } = useStableOrder(orders.last ?? noOrders, ({ localId }) => localId);
  return (
    <Card header="Simulated orders">
      {rows.length === 0 && (
        <EmptyList
          isLoaded={orders.last !== null}
          error={orders.error}
          title="No paper orders yet"
          description="Turn on paper mode in Settings, then place an order from any market ticket."
        />
      )}
      <ul className="tavrek-entries" {...pointerProps}>
        {rows.map((order) => (
          <PaperOrderRow
            key={order.localId}
            order={order}
            isGone={isGone(order)}
            onOpen={onOpen}
            onRefresh={onRefresh}
          />
        ))}
      </ul>
    </Card>
  );
}

interface PaperOrderRowProps extends Pick<PaperOrdersProps, "onOpen" | "onRefresh"> {
  order: PaperOrder;
  isGone: boolean;
}

function PaperOrderRow({ order, isGone, onOpen, onRefresh }: PaperOrderRowProps) {
  const { localId, conditionId, orderType, status, restingSize, note } = order;
  const isEngineRunning = useBackendRunning();
  const { pending, send } = useInFlight(`paper order ${localId}`, { onSettled: onRefresh });
  // The engine's reply is turned into an outcome first, because that is what the tracker is given
  // to settle with.
  const cancel = () => send(CANCEL_SUMMARY, () => tavrek.terminal.paperCancel(localId).then(outcomeOfReply));
  // Just an explicit zero rules out cancelling. A partial order whose resting size is missing
  // keeps its button, although its text then names no resting part.
  const canCancel = (status === "resting" || status === "partial") && restingSize !== 0;
  return (
    <li>
      <div>
        <MarketTitle market={order} untitled={conditionId.slice(0, 20)} onOpen={onOpen} />
        <p>
          {orderType === "SETTLE" ? "settled" : <ActionText {...order} />} · {describePaperOrder(order)}
        </p>
        {note && <p className="tavrek-hint">{note}</p>}
      </div>
      <Pill tone={statusTones[status] ?? "warn"}>{status}</Pill>
      {canCancel && (
        <IconButton
          icon={X}
          label="Cancel the resting part"
          isSmall
          disabled={isGone || pending !== null || !isEngineRunning}
          onClick={cancel}
          {...ignoreRepeats}
        />
      )}
    </li>
  );
}

/** asked 100 @ 46¢ · filled 60 @ 45.5¢ · 40 resting */
export function describePaperOrder(order: PaperOrder): string {
  // A filled size of 0 drops the whole "filled" part, average included. With 60 filled and no
  // known average it reads "filled 60", without a price.
  const { requestedSize, requestedPriceCents, filledSize, avgFillPriceCents, restingSize } = order;
  const average = isMissing(avgFillPriceCents) ? "" : ` @ ${formatCents1(avgFillPriceCents)}`;
  return [
    `asked ${formatContracts(requestedSize)} @ ${formatCentsExact(requestedPriceCents)}`,
    ...(isPositive(filledSize) ? [`filled ${formatContracts(filledSize)}${average}`] : []),
    ...(isPositive(restingSize) ? [`${formatContracts(restingSize)} resting`] : []),
  ].join(" · ");
}
