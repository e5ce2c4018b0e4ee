import { AsOf } from "#ui/kit/AsOf";
import { Card } from "#ui/kit/Card";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { usePendingRequests } from "#ui/kit/spending/inFlight";
import { MoneyPill } from "#ui/kit/spending/MoneyPill";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useStableOrder } from "#ui/kit/useStableOrder";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { restingOrderKey, restingOrdersKey } from "../orderRequests";
import { PositionSellRow } from "./holding/PositionSellRow";
import { usePositionHere } from "./usePositionHere";
import { WorkingOrderRow } from "./workingOrder/WorkingOrderRow";

export interface PositionHerePanelProps {
  conditionId: string;
  /** Goes up with each order result, so that its effect shows at once. */
  refreshKey: number;
  onOpenTrack: () => void;
}

/** What the user holds in a market and what still works there. Without either it takes no room. */
export function PositionHerePanel(props: PositionHerePanelProps) {
  const isPaper = useIsPaper();
  // With both in its key, the panel never offers to sell or cancel what belongs to another market or account.
  return <PositionHere key={`${props.conditionId} ${isPaper}`} isPaper={isPaper} {...props} />;
}

interface PositionHereProps extends PositionHerePanelProps {
  isPaper: boolean;
}

function PositionHere({ conditionId, isPaper, refreshKey, onOpenTrack }: PositionHereProps) {
  const { positions, orders, note, asOf, reload } = usePositionHere(conditionId, isPaper, refreshKey);
  const { rows, isGone, pointerProps } = useStableOrder(orders, ({ orderId }) => orderId);
  // A reprice is still on its way when the order that it replaces has left the list.
  const unlisted = usePendingRequests(restingOrdersKey(conditionId)).filter(
    ({ key }) => !isPaper && !orders.some((order) => key.startsWith(restingOrderKey(order))),
  );
  if (positions.length === 0 && rows.length === 0 && unlisted.length === 0 && !note) return null;
  return (
    <Card
      header={
        <>
          <h3>{positions.length > 0 ? "Your position here" : "Working here"}</h3>
          <MoneyPill isPaper={isPaper} />
        </>
      }
    >
      <div className="tavrek-card-body tavrek-position-here">
        {positions.map((position) => (
          <PositionSellRow
            key={`${position.conditionId} ${position.side}`}
            position={position}
            isPaper={isPaper}
            onSold={reload}
            onOpenTrack={onOpenTrack}
          />
        ))}
        {rows.length > 0 && (
          <div className="tavrek-working-orders" {...pointerProps}>
            <h4>Working orders</h4>
            {rows.map((order) => (
              <WorkingOrderRow key={order.orderId} order={order} isGone={isGone(order)} onChanged={reload} />
            ))}
          </div>
        )}
        {unlisted.map(({ key, summary }) => (
          <PendingNotice key={key} summary={summary} />
        ))}
        {/* They may come late, and move no button from here. */}
        <NoticeBox tone="warn">{note}</NoticeBox>
        <AsOf at={asOf} />
      </div>
    </Card>
  );
}
