import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { MoneyPill } from "#ui/kit/spending/MoneyPill";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { OrderEditor, type OrderEditorProps } from "./OrderEditor";
import { StandingInstructionForm } from "./StandingInstructionForm";
import "./ticket.css";

export type OrderTicketProps = Omit<OrderEditorProps, "isPaper">;

/** Trading one side of a market by hand. */
export function OrderTicket(props: OrderTicketProps) {
  const { conditionId, market, side } = props;
  const isPaper = useIsPaper();
  return (
    <Card
      className={joinClasses("tavrek-ticket-card is-ticket", isPaper && "is-paper")}
      header={
        <>
          <h3>Order ticket</h3>
          <MoneyPill isPaper={isPaper} />
        </>
      }
    >
      <div className="tavrek-ticket">
        <OrderEditor key={`${conditionId} ${side} ${isPaper}`} isPaper={isPaper} {...props} />
        <StandingInstructionForm key={conditionId} conditionId={conditionId} market={market} side={side} />
      </div>
    </Card>
  );
}
