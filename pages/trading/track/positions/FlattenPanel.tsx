import { type ReactNode, useRef, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import type {
  FlattenPosition,
  FlattenPreview,
  FlattenResult,
  FlattenSale,
} from "#model/engine/terminalOrders";
import type { WalletPortfolio, WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatContracts, isMissing, isPositive } from "#ui/kit/formatters";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { formatCount } from "#ui/kit/shortFormatters";
import { ConfirmPanel, type ConfirmPanelProps } from "#ui/kit/spending/ConfirmPanel";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { type Outcome, outcomeOfReply, unreadableOutcome } from "#ui/kit/spending/outcome";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { usePreview } from "../../usePreview";
import { FlattenOffer } from "./FlattenOffer";
import { nameHolding } from "./nameHolding";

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

interface FlattenReport {
  result: FlattenResult;
  /** What the wallet held before: names for what is sold and gone. */
  holdings: readonly WalletPosition[];
}

/** A preview takes no terms. */
const EVERYTHING = {};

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
  const [isOpen, setIsOpen] = useState(false);
  if (isOpen && refusal !== null) setIsOpen(false);
  const [report, setReport] = useState<FlattenReport | null>(null);
  const { pending, send } = useInFlight<FlattenReport>("flatten", {
    showsReply: true,
    onSettled({ detail }) {
      setReport(detail ?? null);
      setIsOpen(false);
      onRefresh();
    },
  });
  const isSending = pending !== null;
  const open = () => {
    setReport(null);
    setIsOpen(true);
  };

  return (
    <>
      {!isOutcomeOnly && (
        <div ref={bar} tabIndex={-1} className="tavrek-tablebar">
          {children}
          <GlassButton
            variant="danger"
            isSmall
            title={refusal ?? "Preview selling every position you hold."}
            disabled={refusal !== null || isOpen || isSending}
            isBusy={isSending}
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
          <FlattenConfirmation
            holdings={positions}
            isSending={isSending}
            returnFocusTo={bar}
            onCancel={() => setIsOpen(false)}
            onConfirm={({ count, positions: offered }) =>
              send(`Selling ${countPositions(count)}.`, () => flattenWallet(offered, positions))
            }
          />
        </div>
      )}
      {pending && !isOpen && (
        <div className="tavrek-tabnote">
          <PendingNotice summary={pending} />
        </div>
      )}
      {report && (
        <div className="tavrek-tabnote">
          <FlattenOutcome {...report} onDismiss={() => setReport(null)} />
        </div>
      )}
    </>
  );
}

interface FlattenConfirmationProps
  extends Pick<ConfirmPanelProps, "isSending" | "returnFocusTo" | "onCancel"> {
  holdings: readonly WalletPosition[];
  onConfirm: (shown: FlattenPreview) => void;
}

/** No price limits this sale, so its estimate follows the market until it is confirmed. */
function FlattenConfirmation({ holdings, onConfirm, ...panel }: FlattenConfirmationProps) {
  const { current, error } = usePreview(EVERYTHING, () => tavrek.terminal.flattenPreview());
  // Whoever wants out must not wait for a count that the rows give too.
  const count = current && (current.count ?? current.positions.filter(({ blocked }) => !blocked).length);
  const everything = countPositions(count);
  return (
    <ConfirmPanel
      {...panel}
      isPaper={false}
      danger
      confirmLabel={current ? `Sell ${everything}` : "Sell"}
      sendingLabel="Selling…"
      amountUsd={current?.proceedsUsd}
      canConfirm={current?.ok === true && isPositive(count)}
      onConfirm={() => current && onConfirm({ ...current, count })}
    >
      {current ? (
        <>
          <p>Sell {everything} at the current best bid?</p>
          <FlattenOffer preview={current} isOutdated={error !== null} holdings={holdings} />
        </>
      ) : (
        <LoadingNote text="Getting the prices…" problem={error} />
      )}
    </ConfirmPanel>
  );
}

interface FlattenOutcomeProps extends FlattenReport {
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

async function flattenWallet(
  offered: FlattenPosition[],
  holdings: readonly WalletPosition[],
): Promise<Outcome<FlattenReport>> {
  const { status, message, detail } = outcomeOfReply(await tavrek.terminal.flattenWallet(offered));
  if (!Array.isArray(detail?.results)) return unreadableOutcome;
  return { status, message, detail: { result: { ...detail, message }, holdings } };
}

function countPositions(count: Maybe<number>): string {
  return formatCount(count, "position");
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
