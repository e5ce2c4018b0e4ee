import { useCallback, useEffect, useLayoutEffect, useRef, useState } from "react";
import type { Maybe } from "#model/engine/maybe";
import { onWake } from "../polling/onWake";
import { type InFlight, type InFlightOptions, useInFlight } from "./inFlight";
import type { Outcome } from "./outcome";
import {
  canReview,
  canSend,
  changeRequest,
  closeReview,
  failQuote,
  followMarket,
  initialSpendingState,
  openReview,
  priceAgain,
  type Quote,
  receiveQuote,
  renewQuote,
  type SpendingState,
  settle,
  startOver,
  startSending,
} from "./spendingState";

interface ModePreview {
  /** The mode that the engine priced it in. */
  paper?: Maybe<boolean>;
}

/** Where an order would go. */
export interface OrderRoute {
  /** The mode that the page shows. A change withdraws the review, and a preview from the other mode is blocked. */
  isPaper: boolean;
  /** Otherwise the host answers, with a blocker. What one engine priced is priced again by the next. */
  isEngineRunning: boolean;
}

export interface SpendingAction<Request, Preview, Detail> extends OrderRoute, InFlightOptions<Detail> {
  /** Names what is traded, as for `useInFlight`. A change withdraws the review. */
  key: string;
  /** What would be sent; null while something is missing. Compared by value: a change withdraws the review. */
  request: Request | null;
  /** How long the request has to stay the same before it is priced. */
  debounceMs?: number;
  /** What the market asks and bids now. A change prices the same request again. */
  marketPrice?: string;
  /**
   * The preview itself is the review, so `review()` isn't called: for forms that show it above the button that
   * sends. They have to set their request to null in `onSettled`; until then nothing can be sent again.
   */
  isPreviewTheReview?: boolean;
  fetchPreview(request: Request): Promise<Preview>;
  /** The request got no preview. Not called for one that was changed or called off meanwhile. */
  onPricingFailed?(error: unknown): void;
  /** The amount that the user confirms, dollars. */
  amountUsd(preview: Preview): Maybe<number>;
  blockers(preview: Preview): string[];
  /** True for what would be killed at this price. A review of it is withdrawn when it could be filled before. */
  findsNobody?(preview: Preview, request: Request): boolean;
  /** Whether the form will follow this price with another request by itself. An awaited review waits for that one. */
  isFollowed?(preview: Preview, request: Request): boolean;
  /** One sentence that names the request while it is on its way. */
  summarize(request: Request, reviewed: Preview): string;
  send(request: Request, reviewed: Preview): Promise<Outcome<Detail>>;
}

export interface SpendingFlow<Preview, Detail> extends InFlight<Detail> {
  /** The newest one; it stays while the next is awaited. */
  preview: Preview | null;
  /** Why the preview can't be reviewed or sent. */
  blockers: string[];
  isPricing: boolean;
  /** The current request got no preview, so `preview` may be for an earlier one. */
  isPricingFailed: boolean;
  canReview: boolean;
  /** `review` was called, and the review opens as soon as the current request has its price. `cancel` prevents it. */
  isReviewAwaited: boolean;
  /** Frozen while the user reads it. */
  reviewed: Preview | null;
  /** The review was withdrawn because the amount changed by more than $0.02, or because nobody would take it now. */
  hasPriceMoved: boolean;
  /** What was reviewed is what would be sent now. */
  canConfirm: boolean;
  isSending: boolean;
  /** Of the last request, until there is another. */
  outcome: Outcome<Detail> | null;
  /** Prices the same request once more. */
  renew(): void;
  review(): void;
  cancel(): void;
  /** Withdraws the review and forgets the outcome. */
  startOver(): void;
  confirm(): Promise<void>;
}

/** The engine may only be slow to take a new mode, so a preview from the old one is asked for again. */
const MODE_RECHECK_MS = 2000;
/** A request that got no preview is priced again, until it gets one or is changed. */
const RETRY_MS = 5000;

/** Preview, review, confirm, send, outcome: the steps of everything that can spend money. */
export function useSpendingFlow<Request, Preview extends ModePreview, Detail>(
  action: SpendingAction<Request, Preview, Detail>,
): SpendingFlow<Preview, Detail> {
  const [state, setState] = useState<SpendingState<Preview, Outcome<Detail>>>(initialSpendingState);
  // Two clicks may come before React renders once, so the rules read and write this one.
  const current = useRef(state);
  const latestAction = useRef(action);
  /** Ends the wait for further typing. */
  const priceNow = useRef(noop);
  const requestText = action.request === null ? null : JSON.stringify(action.request);
  const context = `${action.key} ${action.isPaper}`;

  const update = useCallback((change: (before: typeof state) => typeof state) => {
    current.current = change(current.current);
    setState(current.current);
    return current.current;
  }, []);

  // Before the window is painted, so that nobody sees the review of another request.
  useLayoutEffect(() => {
    latestAction.current = action;
    update((state) => followMarket(changeRequest(state, requestText, context), action.marketPrice));
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round or context prices the same request again
  useEffect(() => {
    if (requestText === null) return;
    const priced = latestAction.current;
    let isActive = true;
    const price = async () => {
      const { marketPrice } = latestAction.current;
      try {
        const preview = await priced.fetchPreview(priced.request as Request);
        if (!isActive) return;
        if (isFromOtherMode(preview, priced)) timer = setTimeout(price, MODE_RECHECK_MS);
        const quote: Quote<Preview> = {
          request: requestText,
          preview,
          amountUsd: priced.amountUsd(preview) ?? null,
          blockers: listBlockers(preview, priced),
          findsNobody: priced.findsNobody?.(preview, priced.request as Request),
          isFollowed: latestAction.current.isFollowed?.(preview, priced.request as Request),
          marketPrice,
        };
        update((state) => receiveQuote(state, quote));
        if (priced.isPreviewTheReview) update(openReview);
      } catch (error) {
        if (!isActive) return;
        update(failQuote);
        latestAction.current.onPricingFailed?.(error);
        timer = setTimeout(price, RETRY_MS);
      }
    };
    const { quote, pricing, isReviewAwaited } = current.current;
    const hasMarketMoved = quote !== null && quote.marketPrice !== priced.marketPrice;
    // Only typing is waited for.
    const isTyping = !hasMarketMoved && pricing !== "renewing" && !isReviewAwaited;
    let timer = setTimeout(startPricing, isTyping ? priced.debounceMs : 0);
    function startPricing() {
      clearTimeout(timer);
      priceNow.current = noop;
      void price();
    }
    priceNow.current = startPricing;
    return () => {
      isActive = false;
      clearTimeout(timer);
      priceNow.current = noop;
    };
  }, [requestText, context, state.pricingRound, update]);

  // A price from before the computer slept is no longer one to confirm.
  useEffect(() => onWake(() => void update(priceAgain)), [update]);
  // Nor is one of an engine that has ended.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each start and end of an engine counts
  useLayoutEffect(() => {
    update((state) => priceAgain(closeReview(state)));
  }, [action.isEngineRunning, update]);

  const { pending, send } = useInFlight<Detail>(action.key, {
    showsReply: action.showsReply,
    onSettled: (outcome) => {
      update((state) => settle(state, outcome));
      if (!action.isPreviewTheReview) update(priceAgain);
      action.onSettled?.(outcome);
    },
  });
  const isSending = pending !== null;

  const confirm = async () => {
    const { request } = action;
    // The one that was drawn: a newer quote may have come that nobody has seen yet.
    const { reviewed } = state;
    const before = current.current;
    if (isSending || request === null || !reviewed || update(startSending) === before) return;
    const { preview } = reviewed;
    await send(action.summarize(request, preview), () => action.send(request, preview));
  };

  return {
    pending,
    send,
    preview: state.quote?.preview ?? null,
    blockers: state.quote?.blockers ?? [],
    isPricing: state.pricing === "awaited",
    isPricingFailed: state.pricing === "failed",
    canReview: !isSending && canReview(state),
    isReviewAwaited: state.isReviewAwaited,
    reviewed: state.reviewed?.preview ?? null,
    hasPriceMoved: state.hasPriceMoved,
    canConfirm: !isSending && canSend(state),
    isSending,
    outcome: state.result,
    renew: useCallback(() => void update(renewQuote), [update]),
    review: () => {
      if (isSending) return;
      update(openReview);
      priceNow.current();
    },
    cancel: () => void update(closeReview),
    startOver: useCallback(() => void update(startOver), [update]),
    confirm,
  };
}

function noop() {}

type PreviewRules<Preview> = OrderRoute & Pick<SpendingAction<unknown, Preview, unknown>, "blockers">;

/** A doubtful mode outranks whatever the preview itself says. */
function listBlockers<Preview extends ModePreview>(preview: Preview, rules: PreviewRules<Preview>): string[] {
  return isFromOtherMode(preview, rules) ? [describeOtherMode(rules.isPaper)] : rules.blockers(preview);
}

function isFromOtherMode<Preview extends ModePreview>(
  preview: Preview,
  { isPaper, isEngineRunning }: OrderRoute,
): boolean {
  return isEngineRunning && preview.paper === !isPaper;
}

function describeOtherMode(isPaper: boolean): string {
  const [shown, priced] = isPaper ? ["Paper", "Live"] : ["Live", "Paper"];
  return `The app is in ${shown}, but the engine priced this in ${priced}. Nothing is sent until they agree.`;
}
