import { useRef } from "react";
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { GlassButton } from "#ui/glass/GlassButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { ConfirmPanel } from "#ui/kit/spending/ConfirmPanel";
import { useApp } from "#ui/shell/store/useApp";
import { FlattenOffer } from "./FlattenOffer";
import { FlattenOutcome } from "./FlattenOutcome";
import { useFlatten } from "./useFlatten";
import { whyNotFlatten } from "./whyNotFlatten";

export interface FlattenPanelProps {
  wallet: WalletPortfolio;
  onRefresh: () => void;
}

/** Sells every open position of the wallet, once the user has seen what that brings. */
export function FlattenPanel({ wallet: { positions }, onRefresh }: FlattenPanelProps) {
  const isPaper = useApp(({ config }) => config?.terminalPaperMode !== false);
  const bar = useRef<HTMLDivElement>(null);
  const refusal = whyNotFlatten(isPaper, positions);
  const { isOpen, offered, flow, open, close } = useFlatten(positions, refusal !== null, onRefresh);
  const { preview, result } = flow;
  const isBusy = flow.isPricing || flow.isSending;
  const count = preview?.count ?? 0;
  const everything = count === 1 ? "1 position" : `${count} positions`;

  return (
    <>
      <div ref={bar} tabIndex={-1} className="tavrek-tablebar">
        <p className="tavrek-hint">
          Average cost, not FIFO; every fill on the wallet counts towards it, whatever placed it. Where our
          ledger does not reach back far enough the average is the exchange’s own, and the dot beside it says
          so. When neither can answer, the P&L is unknown and stays unknown, not zero.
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
          </ConfirmPanel>
        </div>
      )}
      {result && (
        <div className="tavrek-tabnote">
          <FlattenOutcome result={result} holdings={offered} onDismiss={flow.startOver} />
        </div>
      )}
    </>
  );
}
