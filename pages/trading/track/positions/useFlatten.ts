/*
 * Drives the sale of the whole wallet: opening it, fetching a preview, keeping that in step with
 * the holdings, and sending. While it is open, the holdings written as a string are the request of
 * `useSpendingFlow`, so a change in them makes a new request. `offered` is the snapshot that
 * belongs to the preview; it follows the wallet until the sale is being sent. `latest` remembers
 * the last good estimate for the times when a new one can't be had.
 */
import { useEffect, useRef, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import type { FlattenPreview, FlattenResult } from "#model/engine/terminalOrders";
import type { WalletPosition } from "#model/engine/terminalPortfolio";
import { tavrek } from "#ui/bridge";
import { isPositive } from "#ui/kit/formatters";
import { formatCount } from "#ui/kit/shortFormatters";
import { type Outcome, outcomeOfReply, unreadableOutcome } from "#ui/kit/spending/outcome";
import { type SpendingFlow, useSpendingFlow } from "#ui/kit/spending/useSpendingFlow";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useOrderRoute } from "../../useOrderRoute";

interface FlattenReport {
  result: FlattenResult;
  /** What the wallet held before: names for what is sold and gone. */
  holdings: readonly WalletPosition[];
}

export interface FlattenEstimate extends FlattenPreview {
  /** There was no newer one when it was asked for. */
  isOutdated?: boolean;
}

export interface Flatten {
  isOpen: boolean;
  /** What the wallet held when the preview was asked for. */
  offered: readonly WalletPosition[];
  flow: SpendingFlow<FlattenEstimate, FlattenReport>;
  open(): void;
  close(): void;
}

/** Selling everything that the wallet holds. `isBlocked` withdraws a preview that is open. */
export function useFlatten(
  positions: readonly WalletPosition[],
  isBlocked: boolean,
  onSettled: () => void,
): Flatten {
  const toast = useToast();
  const [isOpen, setIsOpen] = useState(false);
  const [offered, setOffered] = useState(positions);
  // Kept together with its request, so that an older estimate is reused only for the very same
  // holdings. It is a ref because storing it need not render anything.
  const latest = useRef<{ request: string; estimate: FlattenEstimate } | null>(null);

  // A null request means that there is nothing to price: the sale is closed or blocked. The joined
  // marks serve as the market price, so a move in any of them changes that string.
  const flow = useSpendingFlow<string, FlattenEstimate, FlattenReport>({
    request: isOpen && !isBlocked ? listHoldings(offered) : null,
    key: "flatten",
    ...useOrderRoute(),
    isPreviewTheReview: true,
    showsReply: true,
    marketPrice: positions.map(({ markCents }) => markCents).join(),
    fetchPreview: async (request) => {
      try {
        const estimate = withCount(await tavrek.terminal.flattenPreview());
        latest.current = { request, estimate };
        return estimate;
      } catch (error) {
        // The sale names no amount, so whoever wants out can still sell at an older estimate.
        if (latest.current?.request === request) return { ...latest.current.estimate, isOutdated: true };
        // With no estimate for these holdings there is nothing to fall back on, so the failure is
        // passed on to the flow.
        throw error;
      }
    },
    onPricingFailed: (error) => {
      toast.error(friendlyError(error));
      setIsOpen(false);
    },
    amountUsd: ({ proceedsUsd }) => proceedsUsd,
    blockers: listBlockers,
    summarize: (_request, { count }) => `Selling ${countPositions(count)}.`,
    // The flow passes the estimate that was shown, and its positions are what is sent. `offered`
    // just supplies the names for the report.
    send: (_request, shown) => flattenWallet(offered, shown),
    onSettled: () => {
      setIsOpen(false);
      onSettled();
    },
  });

  // A block already turns the request into null. Closing as well keeps the preview from coming
  // back by itself once the block is lifted.
  useEffect(() => {
    if (isBlocked) setIsOpen(false);
  }, [isBlocked]);
  // Compares contents, so a refresh that brings a new array with the same holdings does not start
  // another preview. While sending, the snapshot must stay as it is, because the report takes its
  // names from it.
  const isOutdated = isOpen && !flow.isSending && listHoldings(positions) !== listHoldings(offered);
  useEffect(() => {
    if (isOutdated) setOffered(positions);
  }, [isOutdated, positions]);

  return {
    isOpen,
    offered,
    flow,
    open: () => {
      // Forgets the estimate of an earlier opening, which could otherwise be offered again if the
      // first new preview failed.
      latest.current = null;
      setOffered(positions);
      setIsOpen(true);
    },
    close: () => setIsOpen(false),
  };
}

/**
 * Sorted, so that the order in which the wallet lists its positions does not matter. Market m1
 * with side yes and size 10 gives “m1 yes 10”; once 3 of them are sold it ends in 7 and counts as
 * a different holding. Settled positions are left out.
 */
function listHoldings(positions: readonly WalletPosition[]): string {
  const open = positions.filter(({ settled }) => !settled);
  return open
    .map(({ conditionId, side, size }) => `${conditionId} ${side} ${size}`)
    .sort()
    .join();
}

/** Whoever wants out must not wait for a count that the rows give too. */
function withCount(preview: FlattenPreview): FlattenPreview {
  // With no count and 5 rows of which 2 are blocked, the count becomes 3. A count of 0 is kept,
  // since `??` replaces only null and undefined.
  return { ...preview, count: preview.count ?? preview.positions.filter(({ blocked }) => !blocked).length };
}

/**
 * An empty list means that the sale may go ahead. That takes an `ok` of exactly true and a
 * positive count; an empty message falls back to the general one.
 */
function listBlockers({ ok, count, message }: FlattenPreview): string[] {
  return ok === true && isPositive(count) ? [] : [message || "Nothing can be sold."];
}

export function countPositions(count: Maybe<number>): string {
  return formatCount(count, "position");
}

async function flattenWallet(
  holdings: readonly WalletPosition[],
  { positions }: FlattenPreview,
): Promise<Outcome<FlattenReport>> {
  const { status, message, detail } = outcomeOfReply(await tavrek.terminal.flattenWallet(positions));
  // The report is built from this array, so a reply without it is treated as unreadable, whatever
  // its status says.
  if (!Array.isArray(detail?.results)) return unreadableOutcome;
  return { status, message, detail: { result: { ...detail, message }, holdings } };
}
