/*
 * Puts the button that sells the whole wallet above the positions, and takes the user from there
 * through a confirmation to a report of what was sold. A refusal worked out on each render decides
 * whether the button can be used. The confirmation hands back the positions it offered,
 * `flattenWallet` sends them, and the settled reply becomes the report. The summary of a running
 * sale comes from `useInFlight`, while this component's own state holds whether the confirmation
 * is open and the last report.
 */
import { type ReactNode, useRef, useState } from "react";
import type { FlattenPosition, FlattenResult, FlattenSale } from "#model/engine/terminalOrders";
import type { WalletPortfolio, WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { formatContracts, isMissing } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { type Outcome, outcomeOfReply, unreadableOutcome } from "#ui/kit/spending/outcome";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useIsPaper } from "#ui/shell/store/useConfig";
import { FlattenConfirmation } from "./FlattenConfirmation";
import { nameHolding } from "./nameHolding";

export interface FlattenPanelProps {
  /**
   * Its positions serve three ends: they decide the refusal, fill the confirmation, and go along
   * with the sale to give names to the report.
   */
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
  // The confirmation gets this element as `returnFocusTo`. The bar can take focus from script
  // through its `tabIndex` of -1, whereas the button is disabled as long as the confirmation is
  // open.
  const bar = useRef<HTMLDivElement>(null);
  // A stopped engine outranks the other reasons. That refusal shows up just as the button's title,
  // because the notice below also asks for a running engine.
  const refusal = isEngineRunning
    ? whyNotFlatten(isPaper, walletReadable, positions, isOutdated)
    : "The trading engine is not running, so nothing can be sold.";
  const [isOpen, setIsOpen] = useState(false);
  // Setting state while rendering makes React render again at once, so a confirmation does not
  // stay up after a refusal arises. The test of `isOpen` ends the loop, since the second pass
  // finds it false. If a sale is already on its way, the pending notice below takes the
  // confirmation's place.
  if (isOpen && refusal !== null) setIsOpen(false);
  const [report, setReport] = useState<FlattenReport | null>(null);
  const { pending, send } = useInFlight<FlattenReport>("flatten", {
    showsReply: true,
    // Runs for a reply without a detail too: no report is shown then, but the confirmation still
    // closes and the wallet is still read again.
    onSettled({ detail }) {
      setReport(detail ?? null);
      setIsOpen(false);
      onRefresh();
    },
  });
  const isSending = pending !== null;
  // Clears the previous report first, so that it does not stand beside the new preview as if it
  // belonged to it.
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
            onConfirm={(offered, everything) =>
              send(`Selling ${everything}.`, () => flattenWallet(offered, positions))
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

interface FlattenOutcomeProps extends FlattenReport {
  onDismiss: () => void;
}

/**
 * Sales that went through in part come first, as they are easily missed among the sold ones.
 * `toSorted` leaves the reply's own array as it was, and the sort is stable, so the other rows
 * keep their order.
 */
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

/**
 * The partial case has to be tested before `ok`, because a partial sale has `ok` set as well and
 * would read as plainly sold.
 */
function SaleOutcome({ sale }: { sale: FlattenSale }) {
  if (isPartial(sale)) return <span className="tavrek-warn">sold in part</span>;
  return sale.ok ? <span className="tavrek-win">sold</span> : <span className="tavrek-warn">not sold</span>;
}

/**
 * With a size of 10 and a sold size of 4 this is true; with 10 of 10 it is false. If either figure
 * is missing it is false too, and the row then goes by `ok` alone.
 */
function isPartial({ ok, size, soldSize }: FlattenSale): boolean {
  return ok && !isMissing(size) && !isMissing(soldSize) && soldSize < size;
}

async function flattenWallet(
  offered: FlattenPosition[],
  holdings: readonly WalletPosition[],
): Promise<Outcome<FlattenReport>> {
  // What is sold is `offered`, the list that the user confirmed; `holdings` is not sent and just
  // travels on to the report. A rejected call is not caught here and reaches the caller.
  const { status, message, detail } = outcomeOfReply(await tavrek.terminal.flattenWallet(offered));
  // The report maps over `results`, so a reply without that array can't be shown and counts as
  // unreadable.
  if (!Array.isArray(detail?.results)) return unreadableOutcome;
  return { status, message, detail: { result: { ...detail, message }, holdings } };
}

/** Null when there is something to sell. */
function whyNotFlatten(
  isPaper: boolean,
  isReadable: boolean,
  positions: readonly Pick<WalletPosition, "settled">[],
  isOutdated: boolean,
): string | null {
  // Paper mode comes first, so it refuses even when the wallet holds open positions.
  if (isPaper) {
    return "Paper mode is on — nothing here would reach the exchange. Turn it off in Settings to flatten for real.";
  }
  // The preview knows what was bought since.
  if (isOutdated || positions.some(({ settled }) => !settled)) return null;
  // Reached when the list has no open position and is not outdated. A wallet that could not be
  // read but still lists an open position has passed the test above, so it can be flattened.
  if (!isReadable) return "The wallet could not be read, so there is nothing known to sell.";
  return positions.length > 0
    ? "Nothing to sell — every position in the wallet is settled. A resolved market is closed on the exchange: a loser is worth $0 and a winner is redeemed rather than sold."
    : "Nothing to sell — the wallet holds no open positions.";
}
