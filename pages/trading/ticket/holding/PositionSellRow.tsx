/*
 * Shows one holding and lets the user sell it. A click opens the sell panel, the panel hands back
 * a finished order, and `sell` sends it through `useInFlight`. Once that settles, the outcome is
 * stored, the panel closes and the parent is told through `onSold`. A settled market offers no
 * sale: it gets a sentence about the result and a link to the record instead.
 */
import { useRef, useState } from "react";
import type { BasisSource, SellRequest, SellResult } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { endSentence } from "#model/texts/endSentence";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import {
  formatCents1,
  formatContracts,
  formatUsdGrouped,
  formatUsdSigned,
  isMissing,
} from "#ui/kit/formatters";
import { FreshnessDot } from "#ui/kit/market/FreshnessDot";
import { TicketRow } from "#ui/kit/market/TicketRow";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useInFlight } from "#ui/kit/spending/inFlight";
import { type Outcome, outcomeOfReply } from "#ui/kit/spending/outcome";
import { PendingNotice } from "#ui/kit/spending/PendingNotice";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { ResultNotice } from "../ResultNotice";
import { PnlRow } from "./PnlRow";
import { SellPanel } from "./SellPanel";

/**
 * `isPaper` decides which account the order goes to and is part of the in-flight key. `onSold` is
 * called for each outcome that settles, a refused one too, so it must not be read as proof of a
 * sale.
 */
export interface PositionSellRowProps {
  position: WalletPosition;
  isPaper: boolean;
  onSold: () => void;
  onOpenTrack: () => void;
}

/**
 * Shown as the tooltip of the average cost. The `Record` type makes the compiler demand a text for
 * each `BasisSource`.
 */
const basisTexts: Record<BasisSource, string> = {
  "data-api": "Polymarket’s own average for this wallet — your fill ledger does not reach back this far.",
  ledger: "Average cost computed here from your reconciled fills.",
};

/** One holding with its sell panel. */
export function PositionSellRow({ position, isPaper, onSold, onOpenTrack }: PositionSellRowProps) {
  const { side, sideLabel, size, avgCostCents, basisSource, markCents, valueUsd, unrealizedPnlUsd } =
    position;
  const [isOpen, setIsOpen] = useState(false);
  // Handed to the panel as the place for the focus to return to. The section has `tabIndex={-1}`
  // so that a script can focus it, while the Tab key passes it by.
  const row = useRef<HTMLElement>(null);
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  const isEngineRunning = useBackendRunning();
  const { conditionId } = position;
  // The key joins market, side and kind of money, so a paper sell and a live sell of the same
  // holding are told apart, and so are the two sides of one market.
  const { pending, send } = useInFlight(`sell ${conditionId} ${side} ${isPaper ? "paper" : "live"}`, {
    // Status is not looked at here: a failed sell closes the panel as well, and its message stands
    // in the notice below the row.
    onSettled(outcome) {
      setOutcome(outcome);
      setIsOpen(false);
      onSold();
    },
  });
  // Clears the last outcome first, so that an old result does not stand under a new order.
  const open = () => {
    setOutcome(null);
    setIsOpen(true);
  };

  // The order of the branches matters. Settled wins over an open panel, and an open panel wins
  // over a pending sell, so the panel stays in view while its order is under way. If the user
  // closes it meanwhile, the pending notice takes the place of the button, and no second sell can
  // be started from this row.
  return (
    <section ref={row} tabIndex={-1}>
      <p className="tavrek-holding">
        <b>{sideLabel || side.toUpperCase()}</b> {formatContracts(size)} contracts
      </p>
      <dl className="tavrek-figures">
        <TicketRow label="Avg cost">
          <span title={basisSource ? basisTexts[basisSource] : undefined}>
            <FreshnessDot stamp={position.sources.avgCost} />{" "}
            <ValueCell v={avgCostCents} fmt={formatCents1} />
          </span>
        </TicketRow>
        {!position.settled && (
          <>
            <TicketRow label="Mark" value={markCents} fmt={formatCents1} />
            <TicketRow label="Value" value={valueUsd} fmt={formatUsdGrouped} />
          </>
        )}
        <PnlRow label={position.settled ? "Result" : "Unrealised P&L"} value={unrealizedPnlUsd} />
      </dl>
      {position.settled ? (
        <NoticeBox>
          {describeResult(position)}{" "}
          <button type="button" className="tavrek-link" onClick={onOpenTrack}>
            See the settled record
          </button>
        </NoticeBox>
      ) : isOpen ? (
        <SellPanel
          position={position}
          isPaper={isPaper}
          isSending={pending !== null}
          onSell={(order) =>
            send(`Selling ${formatContracts(order.size)} ${side.toUpperCase()}.`, () => sell(order, isPaper))
          }
          returnFocusTo={row}
          onClose={() => setIsOpen(false)}
        />
      ) : pending ? (
        <PendingNotice summary={pending} />
      ) : (
        <GlassButton isSmall isWide disabled={!isEngineRunning} onClick={open}>
          {isPaper ? "Sell paper" : "Sell · real money"}
        </GlassButton>
      )}
      {outcome && (
        <ResultNotice isOk={outcome.status === "ok"} isPaper={isPaper} onOpenTrack={onOpenTrack}>
          {outcome.message}
        </ResultNotice>
      )}
    </section>
  );
}

async function sell(order: SellRequest, isPaper: boolean): Promise<Outcome> {
  // `isPaper` goes along as an argument of its own, since the order does not say which account it
  // is for.
  const outcome = outcomeOfReply(await tavrek.terminal.sellPosition(order, isPaper));
  const { detail, message } = outcome;
  // All of it in the toast too: the row that shows it goes with the last contract.
  return detail ? { ...outcome, message: describeSale({ ...detail, message }) } : outcome;
}

/** Sold for paper money. Filled 80 at 61.0¢ for $48.80; 20 killed (still yours). */
function describeSale(result: SellResult): string {
  // Here `message` is the one from the outcome, which `sell` lays over the one in the detail.
  const { ok, message, filledSize, avgPriceCents, proceedsUsd, killedSize } = result;
  // Without a known filled size there are no figures to tell, so the message stands alone.
  if (!ok || isMissing(filledSize)) return message;
  const price = isMissing(avgPriceCents) ? "" : ` at ${formatCents1(avgPriceCents)}`;
  const proceeds = isMissing(proceedsUsd) ? "" : ` for ${formatUsdGrouped(proceedsUsd)}`;
  // A plain truth test: zero killed contracts drop this clause just as an unknown number does.
  const rest = killedSize ? `; ${formatContracts(killedSize)} killed (still yours)` : "";
  return `${endSentence(message)} Filled ${formatContracts(filledSize)}${price}${proceeds}${rest}.`;
}

/** This market has resolved YES, in your favour: +$9.00. A won position is redeemed, not sold. */
function describeResult(position: WalletPosition): string {
  const { side, sideLabel, resolvedOutcome, redeemable, unrealizedPnlUsd } = position;
  if (!resolvedOutcome) {
    // A cancelled market, or one that ended 50:50, pays both sides.
    return redeemable
      ? "This market has resolved. What this position pays is redeemed, not sold."
      : "This market has resolved; which side won is not known yet.";
  }
  // `||` also replaces an empty label, so a side without a name of its own reads YES or NO.
  const outcome = sideLabel || side.toUpperCase();
  // The colon belongs to the amount, so an unknown result leaves no stray mark before the full
  // stop.
  const amount = isMissing(unrealizedPnlUsd) ? "" : `: ${formatUsdSigned(unrealizedPnlUsd)}`;
  // Compares with `side`, not with the label, which is only for display.
  return resolvedOutcome === side
    ? `This market has resolved ${outcome}, in your favour${amount}. A won position is redeemed, not sold.`
    : `This market has resolved against ${outcome}${amount}. This side lost, so there is nothing to sell.`;
}
