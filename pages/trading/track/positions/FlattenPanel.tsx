import { useRef } from "react";
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { GlassButton } from "#ui/glass/GlassButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { BlockerNotices } from "#ui/kit/spending/BlockerNotices";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { FlattenOffer } from "./FlattenOffer";
import { FlattenOutcome } from "./FlattenOutcome";
import { countPositions, useFlatten } from "./useFlatten";
import { whyNotFlatten } from "./whyNotFlatten";

export interface FlattenPanelProps {
  wallet: WalletPortfolio;
  /** There is nothing to offer, but a flatten may be on its way or have emptied the wallet. */
  isOutcomeOnly?: boolean;
  onRefresh: () => void;
}

/** Sells every open position of the wallet, once the user has seen what that brings. */
export function FlattenPanel({ wallet: { positions }, isOutcomeOnly, onRefresh }: FlattenPanelProps) {
  const isPaper = useApp(({ config }) => config?.terminalPaperMode !== false);
  const bar = useRef<HTMLDivElement>(null);
  const refusal = whyNotFlatten(isPaper, positions);
  const { isOpen, offered, flow, open, close } = useFlatten(positions, refusal !== null, onRefresh);
  const { preview, outcome, pending } = flow;
  const isBusy = flow.isPricing || flow.isSending;
  const everything = countPositions(preview?.count ?? 0);

  return (
    <>
      {!isOutcomeOnly && (
        <div ref={bar} tabIndex={-1} className="tavrek-tablebar">
          <p className="tavrek-hint">
            Average cost, not FIFO; every fill on the wallet counts towards it, whatever placed it. Where our
            ledger does not reach back far enough the average is the exchange’s own, and the dot beside it
            says so. When neither can answer, the P&L is unknown and stays unknown, not zero.
          </p>
          <GlassButton
            variant="danger"
            isSmall
            title={refusal ?? "Preview selling every position you hold."}
            disabled={refusal !== null || isOpen || isBusy}
            isBusy={isBusy}
            onClick={open}
          >
            Flatten all
          </GlassButton>
        </div>
      )}
      {refusal && positions.length > 0 && (
        <div className="tavrek-tabnote">
          <NoticeBox>{refusal}</NoticeBox>
        </div>
      )}
      {isOpen && preview && (
        <div className="tavrek-tabnote tavrek-flatten">
          <ConfirmPanel
            isPaper={false}
            danger
            confirmLabel={`Sell ${everything}`}
            sendingLabel="Selling…"
            canConfirm={flow.canConfirm}
            isSending={flow.isSending}
            returnFocusTo={bar}
            onCancel={close}
            onConfirm={flow.confirm}
          >
            <p>Sell {everything} at the current best bid?</p>
            <FlattenOffer preview={preview} holdings={offered} />
            {preview.ok && <BlockerNotices blockers={flow.blockers} />}
            <PracticeNote />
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
