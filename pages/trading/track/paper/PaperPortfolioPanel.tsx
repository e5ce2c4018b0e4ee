import type { PaperOrder, PaperPortfolio } from "#model/engine/terminalPortfolio";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PaperFigures } from "./PaperFigures";
import { PaperOrders } from "./PaperOrders";
import { PaperPositions } from "./PaperPositions";
import { SimulationCard } from "./SimulationCard";

export interface PaperPortfolioPanelProps {
  portfolio?: PaperPortfolio;
  orders?: PaperOrder[];
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/** The account that trades with imaginary money on the real books. */
export function PaperPortfolioPanel({ portfolio, orders, onOpen, onRefresh }: PaperPortfolioPanelProps) {
  if (!portfolio) {
    return (
      <div className="tavrek-paper">
        <LoadingNote />
      </div>
    );
  }
  return (
    <div className="tavrek-paper">
      <PaperFigures portfolio={portfolio} />
      <NoticeBox tone="warn">{portfolio.unreconciledNote}</NoticeBox>
      <div className="tavrek-thirds">
        <div className="tavrek-stack is-two">
          <PaperPositions positions={portfolio.positions} onOpen={onOpen} />
          <PaperOrders orders={orders} onOpen={onOpen} onRefresh={onRefresh} />
        </div>
        <SimulationCard onRefresh={onRefresh} />
      </div>
    </div>
  );
}
