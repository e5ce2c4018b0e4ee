import { type ReactNode, useRef } from "react";
import type { FlattenResult, FlattenSale } from "#model/engine/terminalOrders";
import type { WalletPortfolio, WalletPosition } from "#model/engine/terminalPortfolio";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatContracts, isMissing } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { FlattenOffer } from "./FlattenOffer";
import { nameHolding } from "./nameHolding";
import { countPositions, useFlatten } from "./useFlatten";

export interface FlattenPanelProps {
  wallet: WalletPortfolio;
  /** There is nothing to offer, but a flatten may be on its way or have emptied the wallet. */
  isOutcomeOnly?: boolean;
  onRefresh: () => void;
  /** The engine has yet to say what the wallet holds now. */
  isOutdated?: boolean;
  /** The rest of the toolbar that holds the button. */
  children?: ReactNode;
}

/** Sells every open position of the wallet, once the user has seen what that brings. */
export function FlattenPanel({
  wallet: { positions, walletReadable },
  isOutcomeOnly,
  isOutdated = false,
  onRefresh,
  children,
}: FlattenPanelProps) {
  const isPaper = useIsPaper();
  const isEngineRunning = useBackendRunning();
  const bar = useRef<HTMLDivElement>(null);
  const refusal = isEngineRunning
    ? whyNotFlatten(isPaper, walletReadable, positions, isOutdated)
    : "The trading engine is not running, so nothing can be sold.";
  const { isOpen, offered, flow, open, close } = useFlatten(positions, refusal !== null, onRefresh);
  const { preview, outcome, pending } = flow;
  const everything = countPositions(preview?.count ?? null);

  return (
    <>
      {!isOutcomeOnly && (
        <div ref={bar} tabIndex={-1} className="tavrek-tablebar">
          {children}
          <GlassButton
            variant="danger"
            isSmall
            title={refusal ?? "Preview selling every position you hold."}
            disabled={refusal !== null || isOpen || flow.isSending}
            isBusy={flow.isSending}
            onClick={open}
          >
            Flatten all
          </GlassButton>
        </div>
      )}
      {isEngineRunning && refusal && positions.length > 0 && (
        <div className="tavrek-tabnote">
          <NoticeBox>{refusal}</NoticeBox>
        </div>
      )}
      {isOpen && (
        <div className="tavrek-tabnote tavrek-flatten">
          <ConfirmPanel
            isPaper={false}
            danger
            confirmLabel={preview ? `Sell ${everything}` : "Sell"}
            sendingLabel="Selling…"
            amountUsd={preview?.proceedsUsd}
            canConfirm={flow.canConfirm}
            isSending={flow.isSending}
            returnFocusTo={bar}
            onCancel={close}
            onConfirm={flow.confirm}
          >
            {preview ? (
              <>
                <p>Sell {everything} at the current best bid?</p>
                <FlattenOffer preview={preview} holdings={offered} />
                {preview.ok && <BlockerNotices blockers={flow.blockers} />}
              </>
            ) : (
              <LoadingNote text="Getting the prices…" />
            )}
          </ConfirmPanel>
        </div>
      )}
      {pending && !isOpen && (
        <div className="tavrek-tabnote">
          <PendingNotice summary={pending} />
        </div>
      )}
      {outcome?.detail && (
        <div className="tavrek-tabnote">
          <FlattenOutcome {...outcome.detail} onDismiss={flow.startOver} />
        </div>
      )}
    </>
  );
}

interface FlattenOutcomeProps {
  result: FlattenResult;
  holdings: readonly WalletPosition[];
  onDismiss: () => void;
}

function FlattenOutcome({ result, holdings, onDismiss }: FlattenOutcomeProps) {
  return (
    <NoticeBox tone={result.ok ? "info" : "warn"}>
      {result.message}
      <ul>
        {result.results
          .toSorted((a, b) => Number(isPartial(b)) - Number(isPartial(a)))
          .map((sale) => (
            <li key={`${sale.conditionId} ${sale.side}`}>
              <SaleOutcome sale={sale} /> {nameHolding(sale, holdings)} {sale.side.toUpperCase()}{" "}
              {formatContracts(sale.size)} — {sale.message}
            </li>
          ))}
      </ul>
      <button type="button" className="tavrek-link" onClick={onDismiss}>
        Dismiss
      </button>
    </NoticeBox>
  );
}

function SaleOutcome({ sale }: { sale: FlattenSale }) {
  if (isPartial(sale)) return <span className="tavrek-warn">sold in part</span>;
  return sale.ok ? <span className="tavrek-win">sold</span> : <span className="tavrek-warn">not sold</span>;
}

function isPartial({ ok, size, soldSize }: FlattenSale): boolean {
  return ok && !isMissing(size) && !isMissing(soldSize) && soldSize < size;
}

/** Null when there is something to sell. */
function whyNotFlatten(
  isPaper: boolean,
  isReadable: boolean,
  positions: readonly Pick<WalletPosition, "settled">[],
  isOutdated: boolean,
): string | null {
  if (isPaper) {
    return "Paper mode is on — nothing here would reach the exchange. Turn it off in Settings to flatten for real.";
  }
  // The preview knows what was bought since.
  if (isOutdated || positions.some(({ settled }) => !settled)) return null;
  if (!isReadable) return "The wallet could not be read, so there is nothing known to sell.";
  return positions.length > 0
    ? "Nothing to sell — every position in the wallet is settled. A resolved market is closed on the exchange: a loser is worth $0 and a winner is redeemed rather than sold."
    : "Nothing to sell — the wallet holds no open positions.";
}
