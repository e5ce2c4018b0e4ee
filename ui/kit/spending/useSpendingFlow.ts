import { useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import { useToast } from "../toasts/useToast";
import { describeUnknownOutcome } from "./describeUnknownOutcome";
import {
  canSend,
  changeRequest,
  closeReview,
  initialSpendingState,
  missQuote,
  openReview,
  priceAgain,
  type SpendingState,
  settle,
  startOver,
  startSending,
  takeQuote,
} from "./spendingState";

export interface SpendingAction<Request, Preview, Result> {
  /** What would be sent; null while something is missing. Compared by value: a change withdraws the review. */
  request: Request | null;
  /** Market and account mode the review was read for; a change withdraws it. */
  context: string;
  /** Quiet time before a preview is asked for. */
  quietMs?: number;
  /**
   * The preview itself is the review, so `review()` isn't called: for forms that show it above the button that
   * sends. They have to let go of their request in `onSettled`; until then nothing can be sent again.
   */
  isReviewedAtSight?: boolean;
  askPreview(request: Request): Promise<Preview>;
  /** The amount that the user confirms, dollars. */
  amountUsd(preview: Preview): Maybe<number>;
  /** With any of them nothing can be reviewed or sent. */
  blockers(preview: Preview): string[];
  send(request: Request, reviewed: Preview): Promise<Result>;
  /** After every answer, and after none (null): tell the result, and read lists again. */
  onSettled?(result: Result | null, request: Request): void;
}

export interface SpendingFlow<Preview, Result> {
  /** The newest one; it stays while the next is awaited. */
  preview: Preview | null;
  isPricing: boolean;
  /** The current request got no preview, so `preview` may be for an earlier one. */
  isPricingFailed: boolean;
  isBlocked: boolean;
  /** Frozen while the user reads it. */
  reviewed: Preview | null;
  /** The review was withdrawn because the amount changed by more than $0.02. */
  hasPriceMoved: boolean;
  /** What was reviewed is what would be sent now. */
  canConfirm: boolean;
  isSending: boolean;
  /** Of the last request that was answered, until there is another. */
  result: Result | null;
  review(): void;
  cancel(): void;
  /** Withdraws the review and forgets the result. */
  startOver(): void;
  confirm(): Promise<void>;
}

const UNKNOWN_OUTCOME_TOAST_MS = 15_000;

/** Preview, freeze, review, confirm, send, outcome: the one road of everything that can spend money. */
export function useSpendingFlow<Request, Preview, Result>(
  action: SpendingAction<Request, Preview, Result>,
): SpendingFlow<Preview, Result> {
  const toast = useToast();
  const [state, setState] = useState<SpendingState<Preview, Result>>(initialSpendingState);
  // Two clicks may come before React renders once, so the rules read and write this one.
  const current = useRef(state);
  const newest = useRef(action);
  const requestText = action.request === null ? null : JSON.stringify(action.request);
  const { context } = action;

  const update = useCallback((change: (state: SpendingState<Preview, Result>) => typeof state) => {
    current.current = change(current.current);
    setState(current.current);
    return current.current;
  }, []);

  // Before the window is painted, so that nobody sees the review of another request.
  useLayoutEffect(() => {
    newest.current = action;
    update((state) => changeRequest(state, requestText, context));
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round or place asks again for the same request
  useEffect(() => {
    if (requestText === null) return;
    const { request, quietMs, askPreview, amountUsd, blockers, isReviewedAtSight } = newest.current;
    let isWanted = true;
    const price = async () => {
      try {
        const preview = await askPreview(request as Request);
        if (!isWanted) return;
        const isBlocked = blockers(preview).length > 0;
        const quote = { request: requestText, preview, amountUsd: amountUsd(preview) ?? null, isBlocked };
        update((state) => takeQuote(state, quote));
        if (isReviewedAtSight) update(openReview);
      } catch {
        if (isWanted) update(missQuote);
      }
    };
    const timer = setTimeout(price, quietMs);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [requestText, context, state.pricingRound, update]);

  const confirm = useCallback(async () => {
    const { request, context, send, isReviewedAtSight } = newest.current;
    const before = current.current;
    if (request === null || !before.reviewed || update(startSending) === before) return;
    let result: Result | null = null;
    try {
      result = await send(request, before.reviewed.preview);
    } catch (error) {
      toast.push(describeUnknownOutcome(error), "error", UNKNOWN_OUTCOME_TOAST_MS);
    }
    update((state) => settle(state, result, context));
    if (!isReviewedAtSight) update(priceAgain);
    newest.current.onSettled?.(result, request);
  }, [toast, update]);

  return {
    preview: state.quote?.preview ?? null,
    isPricing: state.pricing === "awaited",
    isPricingFailed: state.pricing === "failed",
    isBlocked: state.quote?.isBlocked ?? true,
    reviewed: state.reviewed?.preview ?? null,
    hasPriceMoved: state.hasPriceMoved,
    canConfirm: canSend(state),
    isSending: state.isSending,
    result: state.result,
    review: useCallback(() => void update(openReview), [update]),
    cancel: useCallback(() => void update(closeReview), [update]),
    startOver: useCallback(() => void update(startOver), [update]),
    confirm,
  };
}
