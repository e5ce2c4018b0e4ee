// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { afterEach, beforeEach, describe, expect, it, type Mock, onTestFinished, vi } from "vitest";
import type { RepriceResult } from "#model/bridge/desktopBridge";
import { withDefaultConfig } from "#model/config/appConfig";
import type { OrderRequest } from "#model/engine/terminalOrders";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { setCurrentMarket } from "#ui/shell/currentMarket";
import { AppContext } from "#ui/shell/store/appContexts";
import type { AppStoreValue } from "#ui/shell/store/appStoreValue";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { MarketPage } from "./market/MarketPage";
import { TradingApp } from "./testing/tradingApp";
import { TrackPage } from "./track/TrackPage";

/**
 * The fake engine's usual answers. Tests spread them into a new record to vary a field, so a
 * change stays within its test.
 */
const market = { conditionId: "fed", title: "Fed", bid: 61, ask: 62, sources: {}, unknowns: [] };
const holding = { conditionId: "fed", title: "Fed", side: "yes", size: 80, sources: {}, unknowns: [] };
/**
 * Overrides the size of the holding it spreads: 6 contracts bid at 42¢ with the touch at 46¢, a
 * gap that a reprice can close.
 */
const resting = {
  ...holding,
  orderId: "1",
  action: "buy",
  size: 6,
  remainingSize: 6,
  priceCents: 42,
  bestTouchCents: 46,
};
/**
 * Market, side, kind and trigger equal what the `arm` flow submits, so `findAdded` takes a copy of
 * this for the instruction just added.
 */
const stop = { ...holding, id: "a", kind: "stopLoss", triggerCents: 40, armed: false };
const orderPreview = { costUsd: 6.2, warnings: [], blockers: [] };
/**
 * The whole holding can be sold: 80 contracts for $40, or 50¢ each.
 */
const sellPreview = { ...orderPreview, fillableSize: 80, maxSlippageCents: 5, proceedsUsd: 40 };
const flattenPreview = { ok: true, count: 1, proceedsUsd: 40, positions: [], message: "" };

/**
 * Made once for the module, because `flows` and the test tables hold these very functions;
 * `beforeEach` resets them and makes no new ones. `changeStanding` is no bridge method: the faked
 * `standing` hands it each request that isn't a `list`.
 */
const engine = {
  market: vi.fn(),
  portfolio: vi.fn(),
  paperPortfolio: vi.fn(),
  orders: vi.fn(),
  preview: vi.fn(),
  sellPreview: vi.fn(),
  flattenPreview: vi.fn(),
  place: vi.fn(),
  reprice: vi.fn(),
  paperPlace: vi.fn(),
  sellPosition: vi.fn(),
  flattenWallet: vi.fn(),
  cancel: vi.fn(),
  changeStanding: vi.fn(),
};
/**
 * `other` renders nothing, which unmounts the open page. That is how a test leaves a page while
 * its request is in flight.
 */
const pages = {
  market: <MarketPage title="" onNav={noop} />,
  track: <TrackPage onNav={noop} />,
  other: null,
} satisfies Record<string, ReactNode>;

let app: TradingApp;
let open: (page: keyof typeof pages) => Promise<void>;

beforeEach(() => {
  vi.useFakeTimers();
  // Takes away what the last test made the mocks answer, so the usual answers have to be set after
  // it.
  vi.resetAllMocks();
  app = new TradingApp({ accountMode: "live" });
  setCurrentMarket("fed");
  engine.market.mockResolvedValue({ market });
  engine.portfolio.mockResolvedValue({ walletReadable: true, positions: [holding] });
  engine.paperPortfolio.mockResolvedValue({ walletReadable: true, positions: [holding] });
  engine.orders.mockResolvedValue({ orders: [resting] });
  engine.preview.mockResolvedValue(orderPreview);
  engine.sellPreview.mockResolvedValue(sellPreview);
  engine.flattenPreview.mockResolvedValue(flattenPreview);
  engine.cancel.mockResolvedValue({ ok: true, message: "Cancelled." });
  // Acts as if the cancel had gone well and sends the replacement through `engine.place`, so a
  // test steers a reprice by what `place` does. A failure comes back as text in `error`, not as a
  // rejection, beside the step that it ended in.
  engine.reprice.mockImplementation(async (_orderId, rest) => {
    const end = { step: "place", rest };
    try {
      return { ...end, reply: await engine.place(rest) };
    } catch (error) {
      return { ...end, error: (error as Error).message };
    }
  });
  // A `list` gives the disarmed stop whatever was changed before, so a page that shows it armed
  // can't have that from a read. The mock counts changes, not reads.
  const standing = async (request: { action: string }, isPaper?: boolean) =>
    request.action === "list" ? { instructions: [stop] } : engine.changeStanding(request, isPaper);
  // These three fail in every round. `readFeed` settles its requests one by one, so the market
  // still arrives.
  const feed = { book: noAnswer, tape: noAnswer, micro: noAnswer };
  window.tavrek = new FakeBridge({ terminal: { ...engine, ...feed, standing } }).tavrek;
  // One root for the whole test. `open` swaps the page inside the same providers, so a toast
  // outlives the page that caused it.
  const { rerender } = render(null);
  open = async (page) => {
    rerender(
      <ToastProvider>
        <AppContext value={app}>{pages[page]}</AppContext>
      </ToastProvider>,
    );
    await wait();
  };
});
afterEach(() => {
  // Unmounts while the fake clock is still in place, so that effects clear their timers on the
  // clock that started them.
  cleanup();
  vi.useRealTimers();
});

/**
 * A function declaration is hoisted. `pages` uses it while the module is still being evaluated,
 * where a const would throw.
 */
function noop() {}
const noAnswer = () => Promise.reject(new Error("RPC timed out"));
/**
 * Moves the fake clock and lets promises settle on the way; `act` has React draw the result before
 * the test goes on.
 */
const wait = (ms = 250) => act(async () => void (await vi.advanceTimersByTimeAsync(ms)));
/**
 * Null when there is none, but an error when several match. A string has to be the whole name, so
 * "Sell" doesn't find "Sell 80".
 */
const button = (name: string | RegExp) => screen.queryByRole<HTMLButtonElement>("button", { name });
/**
 * False for a missing button too, as `undefined === false` is false. Both ways to disable count,
 * since a button with `aria-disabled` can still get clicks.
 */
const canPress = (name: string | RegExp) =>
  button(name)?.matches(":disabled, [aria-disabled=true]") === false;
const toasts = () => [...document.querySelectorAll(".tavrek-toast")].map((toast) => toast.textContent);

/** Like `type`, does nothing where the page doesn't offer it. */
async function press(name: string | RegExp, detail = 1) {
  const found = button(name);
  // `detail` is the click count that a browser reports: 1 for a single click, 2 for the second of
  // a double click. Both events carry it, so a handler on either can tell them apart.
  if (found) fireEvent.mouseDown(found, { detail });
  if (found) fireEvent.click(found, { detail });
  await wait();
}

async function type(label: string, value: string) {
  // The same label may stand on the page more than once, as with the size of the order and of the
  // sale. The last one is meant, which is the sell panel's once that is open.
  const field = screen.queryAllByLabelText(label).at(-1);
  if (field) fireEvent.change(field, { target: { value } });
  await wait();
}

async function changeApp(change: Partial<AppStoreValue>) {
  // Merges into the current snapshot, so a test names just the fields that change.
  act(() => app.set({ ...app.getSnapshot(), ...change }));
  await wait();
}

const switchMode = (isPaper: boolean) =>
  changeApp({ config: withDefaultConfig({ accountMode: isPaper ? "paper" : "live" }) });

/** Keeps the engine's next reply back until the returned function is called. */
function delay(method: Mock) {
  // Assigned at once, as a promise runs its executor immediately. Just the next call is held back;
  // later ones get the mock's usual answer. Passing a rejected promise to the returned function
  // makes the held call fail.
  let resolve: (reply: unknown) => void = noop;
  method.mockReturnValueOnce(new Promise((settle) => (resolve = settle)));
  // What is in flight outlives a failed test.
  onTestFinished(() => resolve(null));
  return async (reply: unknown) => {
    resolve(reply);
    await wait();
  };
}

/**
 * The wrapping that an error gets on its way from the host. The toasts are expected to show the
 * reason without it.
 */
const failure = (text: string) => new Error(`Error invoking remote method 'terminal:x': ${text}`);

/** Each way to send: `prepare` goes as far as the page lets it, `send` names the last button. */
const flows = {
  buy: {
    page: "market",
    method: engine.place,
    prepare: () => type("Size (contracts)", "10").then(() => press(/^Review/)),
    send: "Confirm",
  },
  sell: {
    page: "market",
    method: engine.sellPosition,
    // The button that opens the panel names the mode, as in "Sell · real money"; the one that
    // sends may carry the size, as in "Sell 80".
    prepare: () => press(/^Sell (· real money|paper)$/),
    send: /^Sell( \d+)?( paper)?$/,
  },
  reprice: {
    page: "market",
    method: engine.place,
    // The method of this flow is `engine.place`, which the faked `reprice` calls for the
    // replacement.
    prepare: () => press("Reprice to fill"),
    send: "Confirm reprice",
  },
  flatten: {
    page: "track",
    method: engine.flattenWallet,
    prepare: () => press("Flatten all"),
    send: "Sell 1 position",
  },
  arm: {
    page: "market",
    method: engine.changeStanding,
    // The form has to be opened before its fields exist. The trigger of 40 is that of `stop`,
    // which replies to this flow are built from.
    prepare: async () => {
      await press(/^\+ Standing instruction/);
      await type("Trigger (probability points)", "40");
      await type("Contracts to close", "10");
    },
    send: "Arm",
  },
} as const;
type FlowName = keyof typeof flows;

/**
 * A button that is missing or disabled ends this quietly, so a test can go all the way and then
 * check that nothing was sent.
 */
async function go(name: FlowName) {
  await open(flows[name].page);
  await flows[name].prepare();
  await press(flows[name].send);
}

// Runs each test below once per flow, so a new entry in `flows` has to meet all of them.
describe.each(Object.keys(flows) as FlowName[])("%s", (name) => {
  const { page, method } = flows[name];

  it("is called off with Escape", async () => {
    await open(page);
    await flows[name].prepare();
    // Throws when the review never opened; without this, the check after Escape would pass for
    // nothing.
    screen.getByRole("button", { name: flows[name].send });
    fireEvent.keyDown(document.activeElement ?? document.body, { key: "Escape" });
    expect(screen.queryByRole("button", { name: flows[name].send })).toBeNull();
  });

  it("is shown on return, can't be sent again, and reports its outcome once on another page", async () => {
    const reply = delay(method);
    await go(name);
    await open("other");
    await open(page);
    screen.getByText(/^On its way:/);
    // The whole flow is tried again while the first request is unanswered, and the count has to
    // stay at 1.
    await go(name);
    expect(method).toHaveBeenCalledTimes(1);

    await open("other");
    // One refusal in the shape of each flow: orders give a `message`, a standing instruction an
    // `error`, and a flatten needs `results` to be readable.
    await reply({ ok: false, message: "No buyer.", error: "No buyer.", results: [] });
    await open(page);
    // Compares the whole list, so a second toast for the same outcome would fail here.
    expect(toasts()).toEqual([expect.stringContaining("No buyer.")]);
    expect(screen.queryByText(/^On its way:/)).toBeNull();
    // The outcome has ended the request, so the same flow may send again.
    await go(name);
    expect(method).toHaveBeenCalledTimes(2);
  });

  it("gives the reason of an error reply", async () => {
    method.mockRejectedValue(failure("EngineError: not enough balance"));
    await go(name);
    expect(toasts()).toEqual([expect.stringContaining("not enough balance")]);
    // The reason is known, so the toast must not also call the outcome unknown, nor show the
    // error's class name.
    expect(toasts()[0]).not.toMatch(/unknown|No answer|EngineError/);
  });

  // Answers that leave open whether the order went through. The text "false" is truthy, so a plain
  // truth test would take the last one for a success.
  it.each<[string, () => unknown]>([
    ["a time-out", () => Promise.reject(failure("Error: RPC x timed out after 30000ms"))],
    ["the engine's own time-out", () => Promise.reject(failure("EngineError: [timeout] No reply."))],
    ["a change that wasn't saved", () => Promise.reject(failure("EngineError: [not_saved] Disk full."))],
    ["a reply that the host can't read", () => Promise.reject(failure("UnreadableReplyError: empty"))],
    ["null", () => null],
    ["an empty record", () => ({})],
    ["an ok that is no boolean", () => ({ ok: "false", message: "Done.", results: [] })],
  ])("calls the outcome unknown after %s", async (_, answer) => {
    // The answer is made when the method is called. A promise rejected in the table itself would
    // count as unhandled before its test ran.
    method.mockImplementation(async () => answer());
    await go(name);
    expect(toasts()).toEqual([expect.stringContaining("The outcome is unknown")]);
  });
});

const sleep = () => {
  // Setting the system time fires no timers, like a computer that sleeps: the date jumps 8 hours,
  // and then 2 seconds of timers run.
  vi.setSystemTime(Date.now() + 8 * 3_600_000);
  return wait(2000);
};

it.each<[FlowName, string, () => Promise<unknown>]>([
  ["buy", "has stood for a minute", () => wait(60_000)],
  ["buy", "comes from before the computer slept", sleep],
  ["flatten", "comes from before the computer slept", sleep],
])("the review of a %s ends that %s", async (name, _, pass) => {
  await open(flows[name].page);
  await flows[name].prepare();
  // Shows that the review was ready, so its end below is due to the time that passed.
  expect(canPress(flows[name].send)).toBe(true);
  await pass();
  expect(button(flows[name].send)).toBeNull();
  expect(canPress(/^(Review|Flatten all)/)).toBe(true);
});

describe("the account mode", () => {
  it.each<[FlowName, boolean, Mock, object]>([
    ["buy", false, engine.preview, orderPreview],
    ["sell", true, engine.sellPreview, sellPreview],
    ["sell", false, engine.sellPreview, sellPreview],
    ["reprice", false, engine.preview, orderPreview],
    ["flatten", false, engine.flattenPreview, flattenPreview],
  ])("holds a %s (paper: %s) back until it is priced in it", async (name, isPaper, method, preview) => {
    await switchMode(isPaper);
    // A price from the other mode: for a live flow the preview says `paper: true`. The flow must
    // not send on it.
    method.mockResolvedValue({ ...preview, paper: !isPaper });
    await go(name);
    expect(flows[name].method).not.toHaveBeenCalled();
    method.mockResolvedValue({ ...preview, paper: isPaper });
    // Time for the open review to ask again. It hasn't been closed, so pressing its last button is
    // enough.
    await wait(4000);
    await press(flows[name].send);
    expect(flows[name].method).toHaveBeenCalledTimes(1);
  });

  it("closes a paper sell review when it turns Live", async () => {
    await switchMode(true);
    await open("market");
    await flows.sell.prepare();
    // The review has to be ready on paper first; a press that was meant for paper must not reach
    // real money after the switch.
    expect(canPress("Sell 80 paper")).toBe(true);
    await switchMode(false);
    expect(screen.queryByRole("region", { name: "Sell" })).toBeNull();
  });
});

describe("a reprice", () => {
  it.each(["EngineError: not enough balance", "Error: backend exited"])(
    "says that the old order is gone after %s",
    async (text) => {
      // The faked `reprice` reports this as step `place`, after the cancel. So the old order is
      // gone whether the engine refused or its answer is unknown.
      engine.place.mockRejectedValue(failure(text));
      await go("reprice");
      expect(toasts()).toEqual([expect.stringContaining("Your resting order was cancelled")]);
    },
  );

  // The steps run read, cancel, place, and the text depends on where it ended. Before the cancel
  // nothing has changed; after it the old order is gone. In the last row 6 contracts rested and
  // 1.5 were sent again, so 6 - 1.5 = 4.5 had filled.
  it.each<[Partial<RepriceResult>, RegExp]>([
    [
      { step: "read", obstacle: "part of it has filled." },
      /^Nothing was repriced — part of it has filled\.$/,
    ],
    [
      { step: "read", error: "EngineError: busy" },
      /^Nothing was repriced.* could not be read again: busy\.$/,
    ],
    [{ step: "cancel", reply: { ok: false, message: "Gone." } }, /^Gone\.$/],
    [{ step: "cancel", error: "Error: backend exited" }, /no replacement was sent.*outcome is unknown/],
    [{ step: "cancel", reply: { ok: true, message: "" } }, /filled completely.*no replacement was sent/],
    [{ step: "cancel", obstacle: "you slept" }, /was cancelled, but you slept, so no replacement was sent/],
    [{ step: "place", reply: { ok: true, message: "Filled." } }, /^Filled\.$/],
    [
      { step: "place", reply: { ok: true, message: "Filled." }, rest: { size: 1.5 } as OrderRequest },
      /^4\.5 of 6 contracts filled before the cancel.* was for 1\.5\. Filled\.$/,
    ],
  ])("that ended with %j tells the whole story", async (end, told) => {
    // `end` comes last, so a row with its own `rest` replaces the one that was asked for; the
    // other rows keep the full size.
    engine.reprice.mockImplementation(async (_orderId, rest) => ({ rest, ...end }));
    await go("reprice");
    expect(toasts()).toEqual([expect.stringMatching(told)]);
  });

  it("follows the touch until it is confirmed", async () => {
    let bestAskCents = 46;
    // The cost follows the price that was asked about, 46¢ giving $4.60, so the text shows which
    // price the preview was for.
    engine.preview.mockImplementation(async ({ priceCents }) => ({
      ...orderPreview,
      bestAskCents,
      costUsd: priceCents / 10,
    }));
    await open("market");
    await flows.reprice.prepare();
    screen.getByText(/at 46¢ for \$4\.60\.$/);
    // Half a cent, to show the rounding: the order goes to 58¢, and its cost becomes 58 / 10 =
    // $5.80.
    bestAskCents = 57.5;
    await wait(4000);
    screen.getByText(/at 58¢ for \$5\.80\.$/);
    await press("Confirm reprice");
    // What is sent has to be the price and cost last shown, not those from when the review opened.
    expect(engine.place).toHaveBeenCalledWith(expect.objectContaining({ priceCents: 58, confirmUsd: 5.8 }));
  });

  it("stays in view after its order has left the book", async () => {
    const reply = delay(engine.place);
    await go("reprice");
    await open("other");
    // The list no longer has the row that the reprice started from, so the notice can't depend on
    // it.
    engine.orders.mockResolvedValue({ orders: [] });
    await open("market");
    screen.getByText(/^On its way:/);
    await reply({ ok: true, message: "Filled." });
  });
});

describe("odd replies", () => {
  it.each<FlowName>(["buy", "reprice"])("never offer a %s of unknown cost as free", async (name) => {
    engine.preview.mockResolvedValue({ ...orderPreview, costUsd: null });
    await open("market");
    await flows[name].prepare();
    // A dash stands for the missing cost; null turned into a number would read as $0.
    expect(screen.getByRole("region", { name: "Last look" }).textContent).toContain("for —.");
  });

  it.each([undefined, 0])("sell nothing when the fillable size is %s", async (fillableSize) => {
    // Neither value may fall back on the 80 contracts held.
    engine.sellPreview.mockResolvedValue({ ...sellPreview, fillableSize });
    await go("sell");
    expect(engine.sellPosition).not.toHaveBeenCalled();
  });

  it.each<[FlowName, string]>([
    ["buy", "ERROR"],
    ["sell", "error"],
    ["reprice", "error"],
  ])("don't call a %s refused that ended in an %s", async (name, status) => {
    // `ok: false` alone is a refusal, but an error status, in capitals or not, means that the
    // engine doesn't know how it ended.
    flows[name].method.mockResolvedValue({ ok: false, status, message: "No answer in time." });
    await go(name);
    expect(toasts()).toEqual([expect.stringMatching(/No answer in time.*outcome is unknown/)]);
  });

  it("flatten nothing after a preview that isn't ok, whatever it counts", async () => {
    // The count is still 1 here, so the button would appear if the page went by the count alone.
    engine.flattenPreview.mockResolvedValue({ ...flattenPreview, ok: false, message: "No wallet." });
    await go("flatten");
    screen.getByText("No wallet.");
    expect(engine.flattenWallet).not.toHaveBeenCalled();
  });

  it("make a flatten without results unknown", async () => {
    // `ok` isn't enough without `results`; an empty list of them does count as an answer.
    engine.flattenWallet.mockResolvedValue({ ok: true, message: "Sold." });
    await go("flatten");
    expect(toasts()).toEqual([expect.stringContaining("The outcome is unknown")]);
  });

  it("keep an order without a remaining size listed", async () => {
    // `undefined > 0` is false, so a filter on the remaining size would drop this order.
    engine.orders.mockResolvedValue({ orders: [{ ...resting, remainingSize: undefined }] });
    await open("market");
    expect(canPress("Reprice to fill")).toBe(true);
  });
});

it("sells the typed size", async () => {
  // Answers with the size that was asked for, and with the whole holding of 80 when none was
  // given.
  engine.sellPreview.mockImplementation(async ({ size = 80 }) => ({ ...sellPreview, fillableSize: size }));
  await open("market");
  await flows.sell.prepare();
  await type("Size (contracts)", "30");
  await press(flows.sell.send);
  expect(engine.sellPosition).toHaveBeenCalledWith(expect.objectContaining({ size: 30 }), false);
});

it("sells what was on the screen, also when a newer estimate is there but not drawn yet", async () => {
  await open("market");
  await press("Sell · real money");
  let answer: (estimate: object) => void = noop;
  engine.sellPreview.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  // A new mark price gives the panel a reason to ask for a new estimate, which then hangs on
  // `answer`.
  engine.portfolio.mockResolvedValue({ walletReadable: true, positions: [{ ...holding, markCents: 55 }] });
  await wait(12_000);
  await wait();
  // Answered outside `act` and with the clock standing still, so the data is there while the
  // button still says "Sell 80". The sale has to carry 80 and $40, not 200 and $100.
  answer({ ...sellPreview, fillableSize: 200, proceedsUsd: 100 });
  // Long enough for the answer to arrive, but not for React to draw it.
  for (let turn = 0; turn < 20; turn++) await Promise.resolve();
  await press("Sell 80");
  expect(engine.sellPosition.mock.calls).toMatchObject([[{ size: 80, confirmUsd: 40 }, false]]);
});

it("shows the result of a flatten in its place without a toast, also when the wallet is empty now", async () => {
  engine.flattenWallet.mockImplementation(async () => {
    // The wallet is empty before the reply arrives, so the result has to stay in view without any
    // position to list.
    engine.portfolio.mockResolvedValue({ positions: [] });
    return { ok: true, message: "Sold 1 of 1.", results: [] };
  });
  await go("flatten");
  screen.getByText("Sold 1 of 1.");
  expect(toasts()).toEqual([]);
});

it.each<[FlowName, Mock, RegExp, string]>([
  ["reprice", engine.preview, /^Cancel and re-send .* for …$/, "Keep it resting"],
  ["flatten", engine.flattenPreview, /^Getting the prices…$/, "Cancel"],
])("a %s can be called off while its price is awaited", async (name, method, awaited, cancel) => {
  await open(flows[name].page);
  const reply = delay(method);
  await flows[name].prepare();
  screen.getByText(awaited);
  await press(cancel);
  // The reply comes after the review was called off and must not open it again.
  await reply(name === "flatten" ? flattenPreview : orderPreview);
  expect(screen.queryByRole("region", { name: "Last look" })).toBeNull();
});

it.each<[FlowName, Mock, string]>([
  ["reprice", engine.preview, "Keep it resting"],
  ["flatten", engine.flattenPreview, "Cancel"],
])("a %s that is opened again outlives the failure of the one called off", async (name, method, cancel) => {
  await open(flows[name].page);
  const reply = delay(method);
  await flows[name].prepare();
  await press(cancel);
  await flows[name].prepare();
  // Fails the first request, whose review is closed. The second review has its own price and must
  // show neither a toast nor an error.
  await reply(Promise.reject(failure("EngineError: busy")));
  expect(canPress(flows[name].send)).toBe(true);
  expect([toasts(), screen.queryByText(/^Could not price/)]).toEqual([[], null]);
});

it("renews the estimate of a flatten with the list below it, and lets the user sell all the while", async () => {
  await open("track");
  await flows.flatten.prepare();
  // A new mark price reaches the list with its next read, and the estimate is renewed after that.
  // The button has to work at each of these moments.
  const move = async (markCents: number) => {
    engine.portfolio.mockResolvedValue({ walletReadable: true, positions: [{ ...holding, markCents }] });
    await wait(12_000);
    await wait();
    expect(canPress(flows.flatten.send)).toBe(true);
  };
  const reply = delay(engine.flattenPreview);
  // At 37¢ the 80 contracts are worth 80 × 0.37 = $29.60, the sum that the held reply brings.
  await move(37);
  await reply({ ...flattenPreview, proceedsUsd: 29.6 });
  screen.getByText("$29.60");
  expect(canPress(flows.flatten.send)).toBe(true);

  // The next renewal fails. The last sum stays, marked as older, and can still be confirmed.
  engine.flattenPreview.mockRejectedValue(failure("EngineError: busy"));
  await move(50);
  screen.getByText("$29.60");
  screen.getByText(/^An older estimate/);
  await press(flows.flatten.send);
  expect(engine.flattenWallet).toHaveBeenCalledTimes(1);
});

it("says at once why a stop that was armed waits", async () => {
  const armed = { ...stop, armed: true, note: "Paused: a resting order offers these contracts." };
  // Both records fit what was typed. `findAdded` prefers the armed one, so its note is added to
  // the message.
  engine.changeStanding.mockResolvedValue({ instructions: [stop, armed] });
  await go("arm");
  expect(toasts()).toEqual([`Stop loss armed at 40¢. ${armed.note}`]);
});

it("never calls a stop armed that the engine could not sell at once, and keeps what was typed", async () => {
  const note = "The exchange refused the sale.";
  // Armed, with the same trigger, but on paper. If the modes weren't compared, this one would be
  // reported as the success.
  const onPaper = { ...stop, id: "b", armed: true, paper: true };
  engine.changeStanding.mockResolvedValue({ instructions: [{ ...stop, note, paper: false }, onPaper] });
  await go("arm");
  expect(toasts()).toEqual([note]);
  // After a failure the form stays open with its values, so the user can try again.
  expect(screen.getByLabelText<HTMLInputElement>("Contracts to close").value).toBe("10");
});

it("keeps the next instruction, which was typed while the last one was on its way", async () => {
  const fields = () =>
    ["Trigger (probability points)", "Contracts to close"].map(
      (label) => screen.queryByLabelText<HTMLInputElement>(label)?.value,
    );
  const reply = delay(engine.changeStanding);
  await go("arm");
  await press("Take profit");
  await type("Trigger (probability points)", "90");
  // Answers the first instruction while the form already holds the second: the toast is about 40¢,
  // and the 90 stays.
  await reply({ instructions: [{ ...stop, armed: true }] });
  expect(toasts()).toEqual(["Stop loss armed at 40¢."]);
  expect(fields()).toEqual(["90", "10"]);

  // This reply lacks the instruction at 90. `findAdded` then finds none, which counts as a
  // success, and the form closes.
  engine.changeStanding.mockResolvedValue({ instructions: [{ ...stop, armed: true }] });
  await press("Arm");
  expect(fields()).toEqual([undefined, undefined]);
});

it("disarms what was just armed, with the same key, also before the list has been read again", async () => {
  // The reply lists nothing and a `list` still says disarmed, so the Disarm button has to come
  // from the change itself.
  engine.changeStanding.mockResolvedValue({ instructions: [] });
  await open("track");
  fireEvent.click(screen.getByRole("tab", { name: "Standing instructions" }));
  await wait();
  // A simulated click doesn't move the focus. It is set here to check that a keyboard user keeps
  // their place when the label changes.
  button("Re-arm")?.focus();
  await press("Re-arm");
  expect(document.activeElement).toBe(button("Disarm"));
  await press("Disarm");
  expect(engine.changeStanding.mock.calls.map(([{ armed }]) => armed)).toEqual([true, false]);
});

it("arms an instruction in the shown mode only, and deletes it in any, also before the engine has answered", async () => {
  // Holds the first change back, so the delete is sent while the arming is unanswered.
  const reply = delay(engine.changeStanding);
  await open("track");
  fireEvent.click(screen.getByRole("tab", { name: "Standing instructions" }));
  await wait();
  await press("Re-arm");
  await press("Delete this instruction");
  // Arming passes the shown mode, `false` for live. Deleting passes none, so it isn't tied to a
  // mode.
  expect(engine.changeStanding.mock.calls.map(([{ action }, isPaper]) => [action, isPaper])).toEqual([
    ["arm", false],
    ["cancel", undefined],
  ]);
  await reply({ instructions: [] });
});

describe("repeated input", () => {
  it.each([
    ["Standing instructions", /^(Re-arm|Disarm)$/, engine.changeStanding],
    ["Standing instructions", "Delete this instruction", engine.changeStanding],
    ["Resting orders", "Cancel this order", engine.cancel],
  ])("counts a double click under %s on %s once", async (tab, name, method) => {
    engine.changeStanding.mockResolvedValue({ instructions: [] });
    await open("track");
    fireEvent.click(screen.getByRole("tab", { name: tab }));
    await wait();
    await press(name, 1);
    // The first click may have turned Re-arm into Disarm under the pointer. The pattern matches
    // both, so the second click would undo the first if it counted.
    await press(name, 2);
    expect(method).toHaveBeenCalledTimes(1);
  });

  it.each<FlowName>(["buy", "sell", "reprice", "flatten"])(
    "doesn't confirm a %s with the second click of a double click",
    async (name) => {
      await open(flows[name].page);
      await flows[name].prepare();
      // The test page has no layout. One rectangle for all elements puts the confirm button where
      // the opening button was, with the pointer, at 0,0 in these events, inside it.
      vi.spyOn(Element.prototype, "getBoundingClientRect").mockReturnValue(new DOMRect(0, 0, 100, 30));
      await press(flows[name].send, 2);
      expect(flows[name].method).not.toHaveBeenCalled();
    },
  );

  it("sells nothing for clicks that go on after they have opened the panel, in Paper neither", async () => {
    await switchMode(true);
    await open("market");
    await flows.sell.prepare();
    // A third click in the same series doesn't count, while a fresh single click below does.
    await press(flows.sell.send, 3);
    expect(engine.sellPosition).not.toHaveBeenCalled();
    await press(flows.sell.send);
    expect(engine.sellPosition).toHaveBeenCalledTimes(1);
  });

  it("submits a stop for a pressed Enter, not for a held one", async () => {
    await open("market");
    await flows.arm.prepare();
    const field = screen.getByLabelText("Contracts to close");
    // `fireEvent` returns false when a handler prevented the default. So true means that the
    // browser may submit the form, and false that a held key was stopped.
    const submits = (repeat: boolean) => fireEvent.keyDown(field, { key: "Enter", repeat });
    expect([submits(false), submits(true)]).toEqual([true, false]);
  });
});
