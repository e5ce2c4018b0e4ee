/*
 * Shows what the wallet holds: the flatten panel, the table of open positions and, on request, the
 * settled record. The last wallet that was read is split by `settled`; open positions go to the
 * table, and settled ones are just counted. Before any wallet has been read there is nothing but
 * the empty list, which also carries the error. When the table would be empty, `NoPositions`
 * decides whether the tab may say so or has to admit that the wallet is unknown.
 */
import { ChevronDown } from "lucide-react";
import { type ReactNode, useState } from "react";
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { GlassButton } from "#ui/glass/GlassButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { RecordTable } from "#ui/kit/records/RecordTable";
import { EmptyList } from "#ui/shell/records/EmptyList";
import type { AppData } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import type { Reading } from "../useTrackData";
import { useResolutionStatus } from "../venue/useResolutionStatus";
import { FlattenPanel } from "./FlattenPanel";
import { listPositionColumns } from "./positionColumns";
import { SettledRecord } from "./SettledRecord";

export interface PositionsTabProps {
  wallet: Reading<WalletPortfolio>;
  onOpen: (conditionId: string) => void;
  onRefresh: () => Promise<void>;
}

/** The wallet's open positions, with flatten and the settled record. */
export function PositionsTab({ wallet: reading, onOpen, onRefresh }: PositionsTabProps) {
  const wallet = reading.last;
  const [isRecordShown, setIsRecordShown] = useState(false);
  // Falls back to an empty list because the hook below needs one even before a wallet has been
  // read. Hooks must run in the same order on each render, so that call can't move below the early
  // returns.
  const open = wallet?.positions.filter(({ settled }) => !settled) ?? [];
  const resolutions = useResolutionStatus(open.map(({ conditionId }) => conditionId));
  const emptyList = (
    <EmptyList
      isLoaded={reading.last !== null}
      error={reading.error}
      title="No open positions"
      description="Positions you hold on Polymarket appear here, whether or not this app opened them."
    />
  );
  if (!wallet) return emptyList;
  // Neither positions nor a settled record: a `ledgerMarkets` of 0 counts here just like a missing
  // one. `FlattenPanel` is the first child of the fragment both here and in the last return, so
  // React keeps its state when a sale empties the wallet, and the report survives. Moving it in
  // one of the two would lose that.
  if (wallet.positions.length === 0 && !wallet.ledgerMarkets) {
    return (
      <>
        <FlattenPanel wallet={wallet} isOutcomeOnly onRefresh={onRefresh} />
        <NoPositions wallet={wallet}>{emptyList}</NoPositions>
      </>
    );
  }

  const { hiddenCount, settledCount } = countWallet(wallet);
  // A count of 10 gives “Show settled (10)”. An unknown count leaves the brackets out, whereas a
  // known 0 is shown as (0).
  const recordSize = settledCount === null ? "" : ` (${settledCount})`;
  // A reading with an `asOf` is passed on as outdated, which lets the panel offer its preview even
  // when each position listed is settled.
  return (
    <>
      <FlattenPanel wallet={wallet} isOutdated={reading.asOf !== null} onRefresh={onRefresh}>
        {settledCount !== null || hiddenCount > 0 ? (
          <>
            <OneLineNote>
              This table is your wallet, not a win rate: a winner leaves it the moment it is redeemed, a loser
              stays as worthless dust until the exchange clears it
              {hiddenCount > 0 &&
                ` (${hiddenCount} settled ${hiddenCount === 1 ? "row is" : "rows are"} hidden here)`}
              . What you actually won is in the settled record, counted from your fill ledger.
            </OneLineNote>
            <GlassButton
              isSmall
              aria-expanded={isRecordShown}
              onClick={() => setIsRecordShown(!isRecordShown)}
            >
              {isRecordShown ? "Hide settled" : `Show settled${recordSize}`}
            </GlassButton>
          </>
        ) : (
          <span />
        )}
      </FlattenPanel>
      {open.length > 0 ? (
        <RecordTable
          columns={listPositionColumns(resolutions, onOpen)}
          rows={open}
          keyOf={({ conditionId, side }) => `${conditionId} ${side}`}
          isWarned={({ unreconciled }) => unreconciled}
        />
      ) : (
        <NoPositions wallet={wallet}>
          <p className="tavrek-tabnote">
            {hiddenCount > 0
              ? "No open positions. Everything in the wallet is settled."
              : "No open positions in the wallet."}
          </p>
        </NoPositions>
      )}
      <p className="tavrek-hint tavrek-table-footnote">
        Average cost, not FIFO; every fill on the wallet counts towards it, whatever placed it. Where our
        ledger does not reach back far enough the average is the exchange’s own, and the dot beside it says
        so. When neither can answer, the P&L is unknown and stays unknown, not zero.
      </p>
      {isRecordShown && <SettledRecord onOpen={onOpen} />}
    </>
  );
}

/** What stands in for the table. It says that there are no positions only if the wallet could be read. */
function NoPositions({ wallet, children }: { wallet: WalletPortfolio; children: ReactNode }) {
  // Read before the early return below, since a hook may not be skipped on some renders.
  const isWalletMissing = useApp(hasNoWallet);
  // Only an explicit false counts as unreadable; a wallet that doesn't say is taken as read.
  if (wallet.walletReadable !== false) return children;
  return (
    <p className="tavrek-tabnote">
      {isWalletMissing
        ? "Connect a wallet to see its positions."
        : "The wallet could not be read, so what it holds is unknown — not nothing."}
    </p>
  );
}

/**
 * Compares with false on purpose: while the credentials are absent the answer is undefined, and
 * the user is not told to connect a wallet that may well be there.
 */
export function hasNoWallet({ credentials }: AppData): boolean {
  return credentials?.hasWalletKey === false;
}

/** A long explanation that takes one line until it is clicked. */
function OneLineNote({ children }: { children: ReactNode }) {
  // Local to each note, so it is folded again whenever the note is mounted anew. The text is
  // rendered in both states; what changes is `aria-expanded`.
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <NoticeBox>
      <button
        type="button"
        className="tavrek-one-line-note"
        aria-expanded={isExpanded}
        onClick={() => setIsExpanded(!isExpanded)}
      >
        <span>{children}</span>
        <ChevronDown className="tavrek-icon tavrek-icon-sm" aria-hidden />
      </button>
    </NoticeBox>
  );
}

interface WalletCounts {
  /** Settled positions that are still in the wallet. */
  hiddenCount: number;
  /** Markets of the settled record; null when the ledger can't tell. */
  settledCount: number | null;
}

type Counted = Pick<WalletPortfolio, "positions" | "ledgerMarkets" | "unknownResolutionMarkets">;

/**
 * The two figures have different units, positions and markets, so they can't be added or compared.
 * With 12 ledger markets of which 2 have an unknown resolution, `settledCount` is 10. A missing
 * number of unknown ones counts as 0, but a missing `ledgerMarkets` makes the result null rather
 * than 0.
 */
function countWallet({ positions, ledgerMarkets, unknownResolutionMarkets }: Counted): WalletCounts {
  return {
    hiddenCount: positions.filter(({ settled }) => settled).length,
    settledCount: ledgerMarkets == null ? null : ledgerMarkets - (unknownResolutionMarkets ?? 0),
  };
}
