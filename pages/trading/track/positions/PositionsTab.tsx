import { useState } from "react";
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { GlassButton } from "#ui/glass/GlassButton";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable } from "#ui/kit/records/RecordTable";
import { EmptyList } from "../EmptyList";
import { useResolutionStatus } from "../venue/useResolutionStatus";
import { countWallet } from "./countWallet";
import { FlattenPanel } from "./FlattenPanel";
import { listPositionColumns } from "./positionColumns";
import { SettledRecord } from "./SettledRecord";

export interface PositionsTabProps {
  wallet?: WalletPortfolio;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/** What the wallet holds, the way out of all of it, and what became of the rest. */
export function PositionsTab({ wallet, onOpen, onRefresh }: PositionsTabProps) {
  const [isRecordShown, setIsRecordShown] = useState(false);
  const open = wallet?.positions.filter(({ settled }) => !settled) ?? [];
  const resolutions = useResolutionStatus(open.map(({ conditionId }) => conditionId));
  if (!wallet) return <LoadingNote />;
  if (wallet.positions.length === 0 && !wallet.ledgerMarkets) {
    return (
      <>
        <FlattenPanel wallet={wallet} isOutcomeOnly onRefresh={onRefresh} />
        <EmptyList
          title="No open positions"
          description="Positions you hold on Polymarket appear here, whether or not this app opened them."
        />
      </>
    );
  }

  const { hiddenCount, settledCount } = countWallet(wallet);
  const recordSize = settledCount === null ? "" : ` (${settledCount})`;
  return (
    <>
      <FlattenPanel wallet={wallet} onRefresh={onRefresh} />
      {(settledCount !== null || hiddenCount > 0) && (
        <div className="tavrek-tablebar">
          <NoticeBox>
            This table is your wallet, not a win rate: a winner leaves it the moment it is redeemed, a loser
            stays as worthless dust until the exchange clears it
            {hiddenCount > 0 &&
              ` (${hiddenCount} such ${hiddenCount === 1 ? "row is" : "rows are"} hidden here)`}
            . What you actually won is in the settled record, counted from your fill ledger.
          </NoticeBox>
          <GlassButton isSmall aria-expanded={isRecordShown} onClick={() => setIsRecordShown(!isRecordShown)}>
            {isRecordShown ? "Hide settled" : `Show settled${recordSize}`}
          </GlassButton>
        </div>
      )}
      {open.length > 0 ? (
        <RecordTable
          columns={listPositionColumns(resolutions, onOpen)}
          rows={open}
          keyOf={({ conditionId, side }) => `${conditionId} ${side}`}
          isWarned={({ unreconciled }) => unreconciled}
        />
      ) : (
        <p className="tavrek-tabnote">
          {hiddenCount > 0
            ? "No open positions. Everything in the wallet is settled."
            : "No open positions in the wallet."}
        </p>
      )}
      {isRecordShown && <SettledRecord onOpen={onOpen} />}
    </>
  );
}
