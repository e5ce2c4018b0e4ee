/*
 * Picks the content of the open tab and hands it its own part of the data. The paper panel brings
 * its own frame, while the other tabs share one card.
 */
import { Card } from "#ui/kit/Card";
import { FillLedger } from "./lists/FillLedger";
import { OrderLog } from "./lists/OrderLog";
import { RestingOrders } from "./lists/RestingOrders";
import { StandingList } from "./lists/StandingList";
import { PaperPortfolioPanel } from "./paper/PaperPortfolioPanel";
import { PositionsTab } from "./positions/PositionsTab";
import type { TrackTab } from "./trackTabs";
import type { TrackData } from "./useTrackData";

export interface TabBodyProps {
  tab: TrackTab;
  /**
   * Partial, because a list may not be there yet; each tab gets undefined then and has to cope
   * with it.
   */
  data: Partial<TrackData>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

export function TabBody({ tab, data, ...actions }: TabBodyProps) {
  if (tab === "paper") {
    return <PaperPortfolioPanel portfolio={data.paper} orders={data.paperOrders} {...actions} />;
  }
  return (
    <Card className="is-tabbed">
      {tab === "positions" && <PositionsTab wallet={data.wallet} {...actions} />}
      {tab === "orders" && <RestingOrders orders={data.orders} {...actions} />}
      {tab === "standing" && <StandingList instructions={data.standing} {...actions} />}
      {tab === "fills" && <FillLedger fills={data.fills} onOpen={actions.onOpen} />}
      {tab === "log" && <OrderLog entries={data.log} onOpen={actions.onOpen} />}
    </Card>
  );
}
