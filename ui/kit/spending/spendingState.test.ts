/*
 * Replays short histories of an order through the transitions of spendingState and checks what the
 * user would read and may confirm at the end. A row is a list of steps, applied from left to right
 * to the initial state. The helpers wrap one transition each, with its arguments filled in, so
 * that a row reads as a sequence of events. Only the state after the last step is checked.
 */
import { expect, it } from "vitest";
import {
  canSend,
  changeRequest,
  closeReview,
  failQuote,
  followMarket,
  initialSpendingState,
  openReview,
  priceAgain,
  receiveQuote,
  type SpendingState,
  settle,
  startOver,
  startSending,
} from "./spendingState";

type State = SpendingState<string, string>;
/**
 * Takes a state and returns the next one, which is what lets the test chain a row with reduce.
 */
type Step = (state: State) => State;

const HERE = "Fed paper";
/**
 * Order and context are handed over together, since the same order in another context is another
 * matter: "buy 10" moved to "Fed live" loses its review. A null request is a form without an
 * order, and leaves the last result on show.
 */
const want =
  (request: string | null, context = HERE): Step =>
  (state) =>
    changeRequest(state, request, context);
/**
 * The preview repeats request and amount, so the expected text shows which quote is under review:
 * "buy 10 for 10.02" can only come from the second price.
 */
const quote =
  (request: string, amountUsd: number | null, isBlocked = false): Step =>
  (state) =>
    receiveQuote(state, {
      request,
      preview: `${request} for ${amountUsd}`,
      amountUsd,
      blockers: isBlocked ? ["No cash."] : [],
    });
const answer =
  (result: string): Step =>
  (state) =>
    settle(state, result);
/**
 * A move of the market alone leaves the review open and confirmable; it takes a later quote to
 * withdraw it.
 */
const move: Step = (state) => followMarket(state, "62 64");
/** Priced again, with nobody who would take it. */
const abandon =
  (request: string, amountUsd: number): Step =>
  (state) =>
    receiveQuote(state, { request, preview: "", amountUsd, blockers: [], findsNobody: true });
/** Priced too late: the form goes on to the next price. */
const outrun =
  (request: string, amountUsd: number): Step =>
  (state) =>
    receiveQuote(state, { request, preview: "", amountUsd, blockers: [], isFollowed: true });
const review: Step = openReview;
const send: Step = startSending;
const miss: Step = failQuote;

/**
 * Ends with an open review that can be confirmed, as the first row proves; many rows go on from
 * here.
 */
const buyTen = [want("buy 10"), quote("buy 10", 10), review];
/** Asked to review while the price of the changed order was still on its way. */
const buyMore = [want("buy 10"), quote("buy 10", 1), want("buy 20"), review];

/**
 * Fields left out are still checked: the test fills in false and null, so such a row also claims
 * that no price has moved and no result is shown.
 */
interface Outcome {
  reads: string | null;
  mayConfirm: boolean;
  hasPriceMoved?: boolean;
  result?: string | null;
}

// Two rules carry most rows. A review asked for before its price has come waits for the order's
// own quote, and is dropped by a block, a failed price, a changed order or leaving. An open review
// survives a small change of cost and shows the new one: from 10 to 10.02 it stays, at 10.03 it is
// withdrawn and hasPriceMoved is set. Once the order is sent, a new quote no longer touches it.
it.each<[string, Step[], Outcome]>([
  ["confirms what was read", buyTen, { reads: "buy 10 for 10", mayConfirm: true }],
  [
    "refuses to review a blocked order",
    [want("buy 10"), quote("buy 10", 10, true), review],
    { reads: null, mayConfirm: false },
  ],
  [
    "withdraws a review when the order changes",
    [...buyTen, want("buy 20")],
    { reads: null, mayConfirm: false },
  ],
  [
    "withdraws a review when the market or the money changes",
    [...buyTen, want("buy 10", "Fed live"), review],
    { reads: null, mayConfirm: false },
  ],
  ["reads no price of another order", buyMore, { reads: null, mayConfirm: false }],
  [
    "waits for the order's own price",
    [...buyMore, quote("buy 10", 1), quote("buy 20", 2)],
    { reads: "buy 20 for 2", mayConfirm: true },
  ],
  [
    "waits for the first price of all",
    [want("buy 10"), review, quote("buy 10", 1)],
    { reads: "buy 10 for 1", mayConfirm: true },
  ],
  [
    "doesn't open for an order that turns out to be blocked",
    [...buyMore, quote("buy 20", 1, true), quote("buy 20", 1)],
    { reads: null, mayConfirm: false },
  ],
  [
    "doesn't open once the user has changed the order, left it or begun another",
    [
      ...[...buyMore, startOver, want("buy 30"), quote("buy 30", 3)],
      ...[want("buy 40"), review, closeReview, quote("buy 40", 4)],
      ...[want("buy 50"), review, startOver, quote("buy 50", 5)],
    ],
    { reads: null, mayConfirm: false },
  ],
  [
    "waits on while the order follows the market",
    [...buyMore, outrun("buy 20", 2), want("buy 20 dearer"), quote("buy 20 dearer", 3)],
    { reads: "buy 20 dearer for 3", mayConfirm: true },
  ],
  [
    "doesn't open by itself after the price failed to come",
    [...buyMore, miss, quote("buy 20", 1)],
    { reads: null, mayConfirm: false },
  ],
  [
    "asks again for a price that failed to come",
    [...buyMore, miss, review, quote("buy 20", 1)],
    { reads: "buy 20 for 1", mayConfirm: true },
  ],
  [
    "keeps a review whose cost moved by two cents",
    [...buyTen, quote("buy 10", 10.02)],
    { reads: "buy 10 for 10.02", mayConfirm: true },
  ],
  [
    "withdraws one whose cost moved by more",
    [...buyTen, quote("buy 10", 10.03)],
    { reads: null, mayConfirm: false, hasPriceMoved: true },
  ],
  [
    "withdraws one whose cost became unknown",
    [...buyTen, quote("buy 10", null)],
    { reads: null, mayConfirm: false, hasPriceMoved: true },
  ],
  [
    "keeps one whose cost stays unknown",
    [want("a"), quote("a", null), review, quote("a", null)],
    { reads: "a for null", mayConfirm: true },
  ],
  [
    "withdraws one that becomes blocked",
    [...buyTen, quote("buy 10", 10, true)],
    { reads: null, mayConfirm: false },
  ],
  [
    "sends nothing at an old price while the new one is awaited",
    [...buyTen, priceAgain],
    { reads: "buy 10 for 10", mayConfirm: false },
  ],
  [
    "sends nothing at an old price when there is no new one",
    [...buyTen, priceAgain, miss],
    { reads: "buy 10 for 10", mayConfirm: false },
  ],
  [
    "can be confirmed while it gets a newer price",
    [...buyTen, move],
    { reads: "buy 10 for 10", mayConfirm: true },
  ],
  [
    "withdraws one that nobody would take any more",
    [...buyTen, move, abandon("buy 10", 10)],
    { reads: null, mayConfirm: false, hasPriceMoved: true },
  ],
  ["sends one order at a time", [...buyTen, send], { reads: "buy 10 for 10", mayConfirm: false }],
  [
    "leaves an order alone that is on its way",
    [...buyTen, send, quote("buy 10", 12)],
    { reads: "buy 10 for 10", mayConfirm: false },
  ],
  [
    "wants a new review after an order without an answer",
    [...buyTen, send, answer("unknown")],
    { reads: null, mayConfirm: false, result: "unknown" },
  ],
  [
    "shows the result until there is another order",
    [...buyTen, send, answer("filled"), want(null)],
    { reads: null, mayConfirm: false, result: "filled" },
  ],
  [
    "shows it too while the order follows the market",
    [...buyTen, send, answer("unfilled"), want("buy 10 dearer")],
    { reads: null, mayConfirm: false, result: "unfilled" },
  ],
  [
    "forgets the result with the next order",
    [...buyTen, send, answer("filled"), want(null), want("buy 5")],
    { reads: null, mayConfirm: false },
  ],
  [
    "shows no result of another market",
    [...buyTen, send, answer("filled"), want("buy 10", "BTC paper")],
    { reads: null, mayConfirm: false },
  ],
])("%s", (_, steps, { reads, mayConfirm, hasPriceMoved = false, result = null }) => {
  // All rows start from the same object, so a transition that altered its argument in place would
  // leak into the rows after it.
  const state = steps.reduce((state, step) => step(state), initialSpendingState as State);
  // Without a review this gives null rather than undefined, as toBe tells the two apart.
  expect(state.reviewed?.preview ?? null).toBe(reads);
  expect(canSend(state)).toBe(mayConfirm);
  // Looks at these two fields only, so the state may hold more without breaking a row.
  expect(state).toMatchObject({ hasPriceMoved, result });
});
