import type { MarketDetail } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { MoneyPill } from "#ui/kit/spending/MoneyPill";
import { runningEngine } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { useEngineDownText } from "#ui/shell/store/useEngineDownText";
import { OrderEditor, type OrderEditorProps } from "./OrderEditor";
import { StandingInstructionForm } from "./StandingInstructionForm";
import "./ticket.css";

export interface OrderTicketProps extends Omit<OrderEditorProps, "isPaper" | "market"> {
  market: MarketDetail | null;
  /** Why there is no market. */
  problem?: string | null;
}

/** Trading one side of a market by hand. */
export function OrderTicket({ market, problem, ...props }: OrderTicketProps) {
  const { conditionId, side } = props;
  const isPaper = useIsPaper();
  const engine = useApp(runningEngine);
  const downText = useEngineDownText("this market");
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
        {market ? (
          <OrderEditor
            key={`${conditionId} ${side} ${isPaper} ${engine}`}
            market={market}
            isPaper={isPaper}
            {...props}
          />
        ) : engine === null ? (
          <NoticeBox tone="warn">{downText}</NoticeBox>
        ) : (
          <LoadingNote problem={problem} />
        )}
        <StandingInstructionForm key={conditionId} conditionId={conditionId} market={market} side={side} />
      </div>
    </Card>
  );
}
