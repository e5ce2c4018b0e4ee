/*
 * Runs the reprice request against a fake engine and checks which orders reach it and at what step
 * the answer says it stopped. The engine's replies come from a table that tests alter in one
 * place, and an interruption can act while a given request is under way. By default all goes well:
 * the order is listed, the preview matches the confirmed cost, and cancel and place succeed. A
 * failure below therefore comes from the one thing that its test changed.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { EngineError } from "#model/engine/engineError";
import type { OrderRequest } from "#model/engine/terminalOrders";
import { FakeHost } from "../testing/fakeHost";
import { configHandlers } from "./configHandlers";
import { engineHandlers } from "./engineHandlers";

vi.mock("electron", () => ({}));

/**
 * What remains is 10 - 4 = 6, the size of the replacement; any other remainder would stop the
 * reprice before the cancel.
 */
const resting = { orderId: "1", size: 10, filledSize: 4, bestTouchCents: 62 };
const replacement = { conditionId: "fed", size: 6, confirmUsd: 6.2 } as OrderRequest;

/**
 * The cost equals `confirmUsd`, no blocker is listed and the price crosses, so nothing stands in
 * the way of placing.
 */
const offer = { blockers: [], crossesNow: true, costUsd: 6.2 };

let host: FakeHost;
let replies: Record<string, unknown>;
/** Comes while the engine has this request, and before it answers. */
let interruption: { during: string; act: () => unknown } | null;

beforeEach(() => {
  vi.useFakeTimers();
  interruption = null;
  replies = {
    terminalOrders: { orders: [{ ...resting, orderId: "2" }, resting] },
    terminalPreview: offer,
    terminalCancel: { ok: true, message: "Cancelled." },
    terminalPlace: { ok: true, message: "Filled." },
    cancelAllOpen: { canceled: 1 },
  };
  host = new FakeHost({ ...engineHandlers, ...configHandlers });
  // Repricing gives up in Paper, so the tests start in live mode.
  host.config = { ...defaultConfig, accountMode: "live" };
  host.reply = async (method: string) => {
    // Each answer takes a second of fake time, and the interruption below falls between a request
    // and its reply.
    await vi.advanceTimersByTimeAsync(1000);
    if (interruption?.during === method) await interruption.act();
    return replies[method];
  };
});
afterEach(() => void vi.useRealTimers());

const reprice = () => host.ask("terminal.reprice", "1", replacement);
/**
 * Picks the parameters of cancels and placements by the end of the method's name; `cancelAllOpen`
 * and the reads don't match.
 */
const sentOrders = () =>
  host.sent.filter(([method]) => /Cancel$|Place$/.test(String(method))).map(([, params]) => params);
const cancel = { orderId: "1" };

// The cost shrinks with the size: 6.2 * 1.5 / 6 = 1.55. Without a size from the engine the whole
// order is placed, text counts as a number, and 0 means that nothing was left to cancel, so
// nothing is placed.
it.each([
  [undefined, { size: 6, confirmUsd: 6.2 }],
  [6, { size: 6, confirmUsd: 6.2 }],
  [1.5, { size: 1.5, confirmUsd: 1.55 }],
  ["1.5", { size: 1.5, confirmUsd: 1.55 }],
  [0, null],
])("places what the cancel took off the book: %s", async (canceledSize, left) => {
  replies.terminalCancel = { ok: true, message: "Cancelled.", canceledSize };
  const order = { ...replacement, ...left };
  expect(await reprice()).toMatchObject(
    left
      ? { step: "place", rest: order, reply: replies.terminalPlace }
      : { step: "cancel", rest: { size: 0 } },
  );
  expect(sentOrders()).toEqual(left ? [cancel, { order }] : [cancel]);
});

// Each row replaces the reply to one method; the last two columns are the orders sent by then and
// a part of the answer. In the first row 10 - 8 = 2 remain instead of 6. A failed read leaves the
// resting order alone. A cancel whose outcome is unknown ends the attempt too, as both orders
// might otherwise be on the book together.
it.each<[string, string, unknown, object[], object]>([
  ["has filled further", "terminalOrders", { orders: [{ ...resting, filledSize: 8 }] }, [], { step: "read" }],
  ["has left the book", "terminalOrders", { orders: [] }, [], { step: "read" }],
  [
    "has nobody beside it",
    "terminalOrders",
    { orders: [{ ...resting, bestTouchCents: null }] },
    [],
    { step: "read" },
  ],
  ["would find nobody", "terminalPreview", { ...offer, crossesNow: false }, [], { step: "read" }],
  ["would be refused", "terminalPreview", { ...offer, blockers: ["No cash."] }, [], { obstacle: "No cash." }],
  ["has another cost", "terminalPreview", { ...offer, costUsd: null }, [], { step: "read" }],
  ["was priced in Paper", "terminalPreview", { ...offer, paper: true }, [], { step: "read" }],
  ["can't be read again", "terminalOrders", new EngineError("busy"), [], { error: "EngineError: busy" }],
  ["isn't cancelled", "terminalCancel", { ok: false, message: "Gone." }, [cancel], { step: "cancel" }],
  ["may be cancelled", "terminalCancel", new Error("backend exited"), [cancel], { step: "cancel" }],
])("goes no further once the order %s", async (_, method, reply, sent, answer) => {
  replies[method] = reply;
  expect(await reprice()).toMatchObject(answer);
  expect(sentOrders()).toEqual(sent);
});

// The placement may have gone through, so the answer carries the shrunk order, 3 instead of 6,
// with the step at which it got stuck.
it("tells what was to be placed when no answer comes", async () => {
  replies.terminalCancel = { ok: true, message: "Cancelled.", canceledSize: 3 };
  replies.terminalPlace = new Error("backend exited");
  expect(await reprice()).toMatchObject({
    step: "place",
    rest: { size: 3 },
    error: "Error: backend exited",
  });
});

const switchTo = (accountMode: string) => host.ask("config.update", { accountMode });

// The first row changes nothing but the mode. The second ends in live mode again, so only the
// count of switches to Paper gives it away.
it.each<[string, () => unknown, RegExp]>([
  ["the switch to Paper", () => (host.config = defaultConfig), /Paper/],
  ["a visit to Paper", () => switchTo("paper").then(() => switchTo("live")), /Paper/],
  ["a change of the wallet", () => host.ask("credentials.clear"), /wallet/],
])("takes no further step after %s", async (_, act, reason) => {
  for (const [during, sent] of [
    ["terminalOrders", []],
    ["terminalCancel", [cancel]],
  ] as const) {
    host.config = { ...defaultConfig, accountMode: "live" };
    // One host serves both rounds, so the first round's requests are cleared.
    host.sent.length = 0;
    interruption = { during, act };
    expect(await reprice()).toMatchObject({ obstacle: expect.stringMatching(reason) });
    expect(sentOrders()).toEqual(sent);
  }
});

it.each([
  ["trading.cancelAllOpen", []],
  ["terminal.flattenWallet", [[]]],
  ["terminal.cancel", ["1"]],
])("places nothing that was confirmed before %s", async (member, args) => {
  // The interruption isn't awaited, so the running cancel is answered while the user's request is
  // still on its way.
  interruption = { during: "terminalCancel", act: () => void host.ask(member, ...args) };
  const order = { order: replacement };
  expect(await reprice()).toMatchObject({ step: "place", reply: { ok: false } });
  // Only the absence of the placement is checked, as the row with a cancel sends further cancels
  // of its own.
  expect(sentOrders()).not.toContainEqual(order);

  interruption = null;
  // A new reprice forgets the earlier cancel of this order and counts withdrawals from now on, so
  // it goes through to the placement.
  await reprice();
  expect(sentOrders().at(-1)).toEqual(order);
});
