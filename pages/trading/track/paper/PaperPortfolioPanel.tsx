import type { PaperOrder, PaperPortfolio } from "#model/engine/terminalPortfolio";
import { pnlAccent } from "#ui/kit/figures/figureTones";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatRoi, formatUsdGrouped, formatUsdSigned } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { FigureTile } from "../FigureTile";
import type { Reading } from "../useTrackData";
import { PaperOrders } from "./PaperOrders";
import { PaperPositions } from "./PaperPositions";
import { SimulationCard } from "./SimulationCard";

export interface PaperPortfolioPanelProps {
  paper: EngineData<PaperPortfolio>;
  orders: Reading<PaperOrder[]>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/** The account that trades with imaginary money on the real books. */
export function PaperPortfolioPanel({ paper, orders, onOpen, onRefresh }: PaperPortfolioPanelProps) {
  const { last, standIn, error } = paper;
  const portfolio = last ?? standIn;
  if (!portfolio) {
    return (
      <div className="tavrek-paper">
        <LoadingNote problem={error} />
      </div>
    );
  }
  // Without a current reading the figures get an empty object, so their balances are undefined
  // rather than old numbers that look fresh. Positions and the notice still come from the older
  // record.
  return (
    <div className="tavrek-paper">
      <PaperFigures record={portfolio} current={paper.current ?? {}} />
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

interface PaperFiguresProps {
  /** What the account began with and has earned, as last known. */
  record: PaperPortfolio;
  /** Balances hold only now. */
  current: Partial<PaperPortfolio>;
}

function PaperFigures({ record, current }: PaperFiguresProps) {
  // When walletReadable is false, the bankroll is handed to the formatter as null instead of the
  // recorded number. The realised profit is shown from the record regardless.
  const { walletReadable, bankrollUsd, realizedPnlUsd } = record;
  const { cashUsd, totalValueUsd, equityUsd, totalUnrealizedPnlUsd, returnPct } = current;
  return (
    <div className="tavrek-fives">
      <FigureTile
        label="Paper cash"
        value={cashUsd}
        fmt={formatUsdGrouped}
        hint={`from ${formatUsdGrouped(walletReadable ? bankrollUsd : null)} bankroll`}
      />
      <FigureTile label="Position value" value={totalValueUsd} fmt={formatUsdGrouped} />
      <FigureTile label="Equity" value={equityUsd} fmt={formatUsdGrouped} hint="cash + positions" />
      <FigureTile
        label="Unrealised"
        value={totalUnrealizedPnlUsd}
        fmt={formatUsdSigned}
        accent={pnlAccent(totalUnrealizedPnlUsd)}
      />
      <FigureTile
        label="Return"
        value={returnPct}
        fmt={(pct) => formatRoi(pct, 2)}
        accent={pnlAccent(returnPct)}
        hint={
          <>
            realised <ValueCell v={realizedPnlUsd} fmt={formatUsdSigned} />
          </>
        }
      />
    </div>
  );
}
