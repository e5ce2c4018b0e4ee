/** What the engine said about one request. */
export interface Quote<Preview> {
  /** The request that was priced. */
  request: string;
  preview: Preview;
  /** What the user is asked to confirm. */
  amountUsd: number | null;
  /** With any of them nothing can be reviewed or sent. */
  blockers: string[];
  /** Nobody would take the other side now. */
  findsNobody?: boolean;
  /** The form will follow this price with another request by itself. */
  isFollowed?: boolean;
  /** What the market asked and bid before this answer. */
  marketPrice?: string;
}

/** Requests are serialised, so that equal records compare equal. */
export interface SpendingState<Preview, Result> {
  request: string | null;
  context: string;
  /** The newest answer. Until the next one comes it may be for an earlier request. */
  quote: Quote<Preview> | null;
  /** `renewing`: the request has a price, and gets a newer one. */
  pricing: "idle" | "renewing" | "awaited" | "failed";
  /** Goes up when the same request is to be priced once more. */
  pricingRound: number;
  /** The user has asked for a review, which opens once the request has its price. */
  isReviewAwaited: boolean;
  /** Frozen while the user reads it. */
  reviewed: Quote<Preview> | null;
  hasPriceMoved: boolean;
  /** The review has been confirmed, so no later quote withdraws it. */
  isConfirmed: boolean;
  result: Result | null;
}

type State<Preview, Result> = SpendingState<Preview, Result>;

const MAX_MOVE_USD = 0.02;
/** 1.02 - 1.00 is a little more than 0.02. */
const FLOAT_ERROR_USD = 1e-9;

export const initialSpendingState: State<never, never> = {
  request: null,
  context: "",
  quote: null,
  pricing: "idle",
  pricingRound: 0,
  isReviewAwaited: false,
  reviewed: null,
  hasPriceMoved: false,
  isConfirmed: false,
  result: null,
};

export function changeRequest<P, R>(
  state: State<P, R>,
  request: string | null,
  context: string,
): State<P, R> {
  const isSameContext = context === state.context;
  if (isSameContext && request === state.request) return state;
  // A request that only follows the market leaves what the user was told about the last one.
  const isNew = !isSameContext || (state.request === null && request !== null);
  return {
    ...state,
    request,
    context,
    quote: isSameContext && request !== null ? state.quote : null,
    pricing: request === null ? "idle" : "awaited",
    // Every change that the user makes starts over; this one follows the market.
    isReviewAwaited: state.isReviewAwaited && isSameContext && request !== null,
    reviewed: null,
    isConfirmed: false,
    ...(isNew && { hasPriceMoved: false, result: null }),
  };
}

export function priceAgain<P, R>(state: State<P, R>): State<P, R> {
  if (state.request === null || state.isConfirmed) return state;
  return { ...state, pricing: "awaited", pricingRound: state.pricingRound + 1 };
}

/** Prices the same request again once the market has moved since its quote. */
export function followMarket<P, R>(state: State<P, R>, marketPrice?: string): State<P, R> {
  return state.quote?.marketPrice === marketPrice ? state : renewQuote(state);
}

/**
 * One at a time. What is under review can still be confirmed meanwhile: its amount is checked again when it is sent.
 */
export function renewQuote<P, R>(state: State<P, R>): State<P, R> {
  const again = state.pricing === "idle" ? priceAgain(state) : state;
  return again === state ? state : { ...again, pricing: "renewing" };
}

export function receiveQuote<P, R>(state: State<P, R>, quote: Quote<P>): State<P, R> {
  // Only another price for the same request is news.
  if (quote.request !== state.request) return state;
  const priced: State<P, R> = { ...state, quote, pricing: "idle" };
  if (state.isReviewAwaited) return quote.isFollowed ? priced : openReview(closeReview(priced));
  if (!state.reviewed || state.isConfirmed) return priced;
  if (hasMoved(state.reviewed, quote)) {
    return { ...priced, reviewed: null, hasPriceMoved: true };
  }
  return { ...priced, reviewed: quote.blockers.length > 0 ? null : quote };
}

/** A review that is awaited doesn't open at a later price, when nobody expects it any more. */
export function failQuote<P, R>(state: State<P, R>): State<P, R> {
  return { ...state, pricing: "failed", isReviewAwaited: false };
}

/** False for what is known to be blocked; what has no price yet may turn out to be. */
export function canReview<P, R>(state: State<P, R>): boolean {
  return state.request !== null && !(isPriced(state) && state.quote?.blockers.length);
}

/** Opens at the price of the request itself, or waits for it. */
export function openReview<P, R>(state: State<P, R>): State<P, R> {
  if (!canReview(state)) return state;
  if (isPriced(state)) return { ...state, reviewed: state.quote, hasPriceMoved: false };
  return { ...(state.pricing === "failed" ? priceAgain(state) : state), isReviewAwaited: true };
}

/** One that is still awaited won't open. */
export function closeReview<P, R>(state: State<P, R>): State<P, R> {
  const isWanted = state.reviewed !== null || state.isReviewAwaited;
  return isWanted ? { ...state, reviewed: null, isReviewAwaited: false } : state;
}

export function startOver<P, R>(state: State<P, R>): State<P, R> {
  return { ...closeReview(state), hasPriceMoved: false, result: null };
}

/** Only at the newest price, and only once. */
export function canSend<P, R>(state: State<P, R>): boolean {
  return !state.isConfirmed && state.reviewed !== null && isPriced(state);
}

/** Changes nothing when nothing may be sent. */
export function startSending<P, R>(state: State<P, R>): State<P, R> {
  return canSend(state) ? { ...state, isConfirmed: true } : state;
}

/** Whatever the result, the review is used up. */
export function settle<P, R>(state: State<P, R>, result: R): State<P, R> {
  return { ...state, isConfirmed: false, reviewed: null, result };
}

/** The newest quote is for the request as it is now, and no other is awaited in its place. */
function isPriced<P, R>({ request, quote, pricing }: State<P, R>): boolean {
  return quote?.request === request && (pricing === "idle" || pricing === "renewing");
}

function hasMoved(reviewed: Quote<unknown>, now: Quote<unknown>): boolean {
  const [reviewedUsd, nowUsd] = [reviewed.amountUsd, now.amountUsd];
  if (now.findsNobody && !reviewed.findsNobody) return true;
  if (reviewedUsd === null || nowUsd === null) return reviewedUsd !== nowUsd;
  return Math.abs(nowUsd - reviewedUsd) > MAX_MOVE_USD + FLOAT_ERROR_USD;
}
