// @vitest-environment happy-dom

import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { BackendStatus } from "#model/engine/backendInfo";
import type { CredentialStatus } from "#model/engine/credentials";
import type { StandingEvent } from "#model/engine/events";
import type { StandingInstruction, StandingKind } from "#model/engine/terminalOrders";
import type { SettledRecord, WalletPortfolio } from "#model/engine/terminalPortfolio";
import { button, wait } from "#ui/kit/testing/userActions";
import { ToastProvider } from "#ui/kit/toasts/ToastProvider";
import { AppContext } from "#ui/shell/store/appContexts";
import { FakeBridge } from "#ui/shell/testing/fakeBridge";
import { TradingApp } from "../testing/tradingApp";
import { TrackPage } from "./TrackPage";

/**
 * The one position that most tests find in the wallet.
 */
const held = { conditionId: "fed", title: "Fed cuts", side: "yes", size: 80, sources: {}, unknowns: [] };
/**
 * Fills in a readable wallet and lets the argument override any part of it. The cast goes through
 * object because the fields are far from complete.
 */
const walletOf = (wallet: object) =>
  ({ positions: [held], walletReadable: true, ledgerMarkets: 3, ...wallet }) as object as WalletPortfolio;

/**
 * Shared by all tests, so calls and answers would leak from one to the next without the reset in
 * beforeEach.
 */
const engine = {
  portfolio: vi.fn(),
  standing: vi.fn(),
  orders: vi.fn(),
  fills: vi.fn(),
  cancel: vi.fn(),
  flattenPreview: vi.fn(),
  flattenWallet: vi.fn(),
  settled: vi.fn(),
  paperPortfolio: vi.fn(),
  paperOrders: vi.fn(),
  paperReset: vi.fn(),
};
let host: FakeBridge;

beforeEach(() => {
  // Has to come before the page renders, so that its polling runs on the fake clock and wait can
  // move it on.
  vi.useFakeTimers();
  // Clears first and then sets the defaults; the other way round they would be lost. A call
  // without a default answers undefined.
  vi.resetAllMocks();
  engine.portfolio.mockResolvedValue(walletOf({ cashUsd: 100 }));
  engine.standing.mockResolvedValue({ instructions: [] });
  engine.fills.mockResolvedValue({ fills: [] });
  engine.flattenPreview.mockResolvedValue({
    ok: true,
    settledSkipped: 0,
    proceedsUsd: 40,
    engineTracked: 0,
    positions: [{ conditionId: "fed", side: "yes", size: 80, bidCents: 50, proceedsUsd: 40, blocked: null }],
  });
  // A new host for each test, in place before the page renders. Tests keep it to push events.
  host = new FakeBridge({ terminal: engine });
  window.tavrek = host.tavrek;
});
afterEach(() => {
  // Unmounts while the fake clock still stands, so timers are cleared on the clock that set them.
  cleanup();
  vi.useRealTimers();
});

/**
 * Renders the page and waits for its first answers. Mocks must therefore be set before this call.
 * It returns a function that changes the engine's status and lets the page react.
 */
async function openTrack({ isPaper = false, credentials = null as CredentialStatus | null } = {}) {
  const app = new TradingApp({ accountMode: isPaper ? "paper" : "live" });
  app.set({ ...app.getSnapshot(), credentials });
  render(
    <ToastProvider>
      <AppContext value={app}>
        <TrackPage onNav={() => {}} />
      </AppContext>
    </ToastProvider>,
  );
  await wait();
  return async (status: BackendStatus) => {
    act(() => app.setEngineStatus(status));
    await wait();
  };
}

async function click(name: string | RegExp): Promise<void> {
  fireEvent.click(button(name));
  await wait();
}

async function choose(tab: string | RegExp): Promise<void> {
  fireEvent.click(screen.getByRole("tab", { name: tab }));
  await wait();
}

// Opening the tab reads once, 12 seconds on it bring one more read, and a minute on another tab
// brings none.
it("reads a tab's list at once, and only while the tab is open", async () => {
  await openTrack();
  expect(engine.fills).not.toHaveBeenCalled();
  await choose("Fill ledger");
  expect(engine.fills.mock.calls).toEqual([[200]]);
  await wait(12_000);
  expect(engine.fills).toHaveBeenCalledTimes(2);
  await choose("Positions");
  await wait(60_000);
  expect(engine.fills).toHaveBeenCalledTimes(2);
});

it("keeps its figures when an answer fails, and reads them again when an instruction has fired", async () => {
  await openTrack();
  // Fails one read only. The $100.00 expected below is left from the first read, with a note that
  // it is not up to date.
  engine.portfolio.mockRejectedValueOnce(new Error("backend exited"));
  await wait(12_000);
  screen.getByText("$100.00");
  screen.getByText(/Not up to date/);
  engine.portfolio.mockResolvedValue(walletOf({ cashUsd: 300 }));
  const fired = { kind: "alertAbove", title: "Fed", conditionId: "fed", priceCents: 61, triggerCents: 60 };
  // The wait after it moves no 12 seconds on, so it is this event and not the next poll that has
  // to bring the $300.00.
  act(() => host.push("terminal", "onStanding", { ...fired, blocked: false, result: null } as StandingEvent));
  await wait();
  screen.getByText("$300.00");
});

// Both answers resolve with an empty list and a reason, one as error and one as note. Neither may
// be shown as "there are none".
it("takes no refused or unread list for an empty one", async () => {
  engine.standing.mockResolvedValue({ instructions: [], error: "Database is locked." });
  engine.orders.mockResolvedValue({ orders: [], note: "The exchange is silent." });
  await openTrack();
  await choose("Standing instructions");
  screen.getByText(/^Not loaded: Database is locked/);
  await choose("Resting orders");
  screen.getByText(/^Not loaded: The exchange is silent/);
});

it("keeps its records while the engine is down, without its balances and with nothing to press", async () => {
  const order = { orderId: "1", conditionId: "fed", title: "Fed", action: "buy", side: "yes" };
  engine.portfolio.mockResolvedValue(walletOf({ cashUsd: 100, totalCostUsd: 40 }));
  engine.orders.mockResolvedValue({ orders: [order] });
  engine.paperPortfolio.mockResolvedValue({ positions: [], cashUsd: 950, realizedPnlUsd: 12 });
  const setBackend = await openTrack();
  // Opens these tabs once while the engine runs, so that their lists are known when it crashes.
  // The fill ledger is left unread on purpose of the last check.
  await choose("Resting orders");
  await choose("Paper");
  screen.getByText("$950.00");
  await choose("Positions");
  await click("Flatten all");

  // Empty answers from here on: if the page took them after the crash, "Fed cuts" would be gone.
  engine.portfolio.mockResolvedValue(walletOf({ positions: [] }));
  engine.orders.mockResolvedValue({ orders: [] });
  await setBackend("crashed");
  screen.getByText("Fed cuts");
  screen.getByText(/^as of/);
  // What was paid is a record and stays, while the cash balance of $100.00 may have changed and
  // goes.
  screen.getByText("$40.00");
  expect(screen.queryByText("$100.00")).toBeNull();
  expect(screen.queryByRole("button", { name: /^Sell/ })).toBeNull();
  expect(button("Flatten all").disabled).toBe(true);
  await choose("Resting orders");
  expect(button("Cancel this order").disabled).toBe(true);
  await choose("Paper");
  // The same split on paper: the realized $12.00 stays and the $950.00 of cash goes.
  screen.getByText("+$12.00");
  expect(screen.queryByText("$950.00")).toBeNull();
  // Never opened before the crash, so it has nothing to show and must not claim to be empty.
  await choose("Fill ledger");
  screen.getByText(/^This shows again when/);
});

it("counts the instructions that still wait", async () => {
  const waiting = { armed: true, firedAt: null };
  // Two are armed and have not fired. The third has fired and the fourth is disarmed, so the tab
  // counts 2.
  const instructions = [waiting, waiting, { armed: true, firedAt: "2026-01-05" }, { armed: false }];
  engine.standing.mockResolvedValue({ instructions });
  await openTrack();
  screen.getByRole("tab", { name: "Standing instructions 2" });
});

// The first case is a disarmed stop at 45 on the held side with the price at 40, so it would sell
// at once. Each other case changes one field, which is enough to silence the warning; with a
// trigger of 39, for instance, 40 is still above it.
it.each<[string, Partial<StandingInstruction>, isDue: boolean]>([
  ["a stop that the price has passed", {}, true],
  ["a stop that it hasn't reached", { triggerCents: 39 }, false],
  ["one for the other side", { side: "no" }, false],
  ["one that is armed", { armed: true }, false],
  ["one of the other mode, which waits for that", { paper: true }, false],
  ["one of a kind that only the engine knows", { kind: "trailingStop" as StandingKind }, false],
])("warns before it arms again what sells at once: %s", async (_, instruction, isDue) => {
  const stop = { id: "1", conditionId: "fed", side: "yes", kind: "stopLoss", triggerCents: 45, armed: false };
  engine.portfolio.mockResolvedValue(walletOf({ positions: [{ ...held, markCents: 40 }] }));
  engine.standing.mockResolvedValue({ instructions: [{ ...stop, ...instruction }] });
  await openTrack();
  await choose(/^Standing instructions/);
  // Makes sure that the row is there, so a missing warning can't come from a list that was never
  // shown.
  button(/^(Re-arm|Disarm)$/);
  expect(screen.queryByText(/^The price is already 40.0¢, so this sells/) !== null).toBe(isDue);
});

// A refused sale disarms the stop and turns "Disarm" into "Re-arm" under the pointer. A press
// meant for the old label must not arm the stop again.
it("never re-arms a stop with the press that was about to disarm it when its sale was refused", async () => {
  const stop = { id: "1", conditionId: "fed", side: "yes", kind: "stopLoss", triggerCents: 45 };
  const refused = { ...stop, title: "Fed", blocked: true, result: "Refused." } as object as StandingEvent;
  const list = (armed: boolean) => engine.standing.mockResolvedValue({ instructions: [{ ...stop, armed }] });
  // The same call reads the list and changes an instruction, so only calls that carry a true armed
  // are counted.
  const countArmings = () => engine.standing.mock.calls.filter(([{ armed }]) => armed).length;
  // The test DOM does no layout, so the button gets a size here, and the next line puts it under
  // whatever point is asked for.
  vi.spyOn(Element.prototype, "getBoundingClientRect").mockReturnValue(new DOMRect(0, 0, 60, 30));
  vi.spyOn(document, "elementFromPoint").mockImplementation(() => button(/^(Re-arm|Disarm)$/));
  list(true);
  await openTrack();
  await choose(/^Standing instructions/);
  // Runs twice, because the protection has to work again after the stop has been re-armed once.
  for (const count of [1, 2]) {
    button("Disarm");
    list(false);
    act(() => host.push("terminal", "onStanding", refused));
    await wait();
    await click("Re-arm");
    // The press right after the change sends nothing. The one 600 ms later counts.
    expect(countArmings()).toBe(count - 1);
    await wait(600);
    // Answers as armed before the press, so the next round finds "Disarm" again.
    list(true);
    await click("Re-arm");
    expect(countArmings()).toBe(count);
  }
});

it("sells everything once, after one look, and still knows what it sold", async () => {
  // The sale empties the wallet for later reads. Its result has no title, so the "Fed cuts"
  // expected below has to be known from before.
  engine.flattenWallet.mockImplementation(async () => {
    engine.portfolio.mockResolvedValue(walletOf({ positions: [] }));
    const sale = { conditionId: "fed", side: "yes", size: 80, ok: true, message: "Done." };
    return { ok: true, message: "Sold 1 of 1.", results: [sale] };
  });
  await openTrack();
  await click("Flatten all");
  const sell = button("Sell 1 position");
  // Both clicks fall into one act, so the second comes before a new render could disable the
  // button. It must still not sell twice.
  act(() => {
    sell.click();
    sell.click();
  });
  await wait();
  expect(engine.flattenWallet).toHaveBeenCalledTimes(1);
  expect(screen.getByText("sold").parentElement?.textContent).toBe("sold Fed cuts YES 80 — Done.");
  screen.getByText("No open positions in the wallet.");
  // Once the wallet is empty the button says why it can't be used.
  expect(button("Flatten all").title).toBe("Nothing to sell — the wallet holds no open positions.");
  await click("Dismiss");
  expect(screen.queryByText("sold")).toBeNull();
});

it("follows the wallet until it is confirmed, and then sells what was shown", async () => {
  await openTrack();
  await click("Flatten all");
  button("Sell 1 position");
  const positions = [held, { ...held, side: "no" }];
  // The next preview finds a second position. Within 4 seconds the open panel has to offer 2
  // instead of 1.
  engine.flattenPreview.mockResolvedValue({ ok: true, count: 2, proceedsUsd: 80, positions, message: "" });
  await wait(4000);
  await click("Sell 2 positions");
  // The sale is sent with the positions from the newest preview, so it covers what the button
  // counted.
  expect(engine.flattenWallet).toHaveBeenCalledWith(positions);
});

it("wants a new look after a sale without an answer", async () => {
  // A timeout doesn't tell whether the sale happened, so the page may call it neither done nor
  // failed.
  engine.flattenWallet.mockRejectedValue(new Error("RPC terminalFlattenWallet timed out after 30000ms"));
  await openTrack();
  const readBefore = engine.portfolio.mock.calls.length;
  await click("Flatten all");
  await click("Sell 1 position");
  screen.getByText(/The outcome is unknown: look at Track before trying again/);
  expect(screen.queryByRole("button", { name: "Sell 1 position" })).toBeNull();
  // Exactly one more read follows, to show what became of the wallet. The old confirmation is
  // gone, and selling takes a new "Flatten all".
  expect(engine.portfolio.mock.calls.length).toBe(readBefore + 1);
  await click("Flatten all");
  button("Sell 1 position");
});

// Either reason is told on the page, and the button stays disabled even though the wallet holds a
// position.
it.each([
  ["on paper", { isPaper: true }, {}, /^Paper mode is on/],
  [
    "when all is settled",
    {},
    { positions: [{ ...held, settled: true }] },
    /every position in the wallet is settled/,
  ],
])("sells nothing %s", async (_, setup, wallet, reason) => {
  engine.portfolio.mockResolvedValue(walletOf(wallet));
  await openTrack(setup);
  screen.getByText(reason);
  expect(button("Flatten all").disabled).toBe(true);
});

// One preview is refused and one succeeds with nothing in it. Both count 0, and the confirm button
// is marked by aria-disabled.
it.each([
  [{ ok: false, message: "No wallet." }, "No wallet.", /^Sell 0/],
  [{ ok: true, count: 0, positions: [], message: "" }, /Sell 0 positions at/, /^Sell 0/],
])("offers nothing to send when nothing can be sold: %o", async (preview, told, confirm) => {
  engine.flattenPreview.mockResolvedValue({ count: 0, settledSkipped: 0, proceedsUsd: null, ...preview });
  await openTrack();
  await click("Flatten all");
  screen.getByText(told);
  expect(button(confirm).getAttribute("aria-disabled")).toBe("true");
});

// The number of markets in the ledger must not matter: an unreadable wallet is unknown with 0 of
// them as with 3.
it.each([0, 3])(
  "calls no wallet empty that could not be read, with %s markets in the ledger",
  async (ledgerMarkets) => {
    engine.portfolio.mockResolvedValue(walletOf({ positions: [], walletReadable: false, ledgerMarkets }));
    await openTrack();
    screen.getByText(/what it holds is unknown — not nothing/);
    expect(screen.queryByText(/No open positions/)).toBeNull();
  },
);

it("asks for a wallet where none is connected, once", async () => {
  // Says the same as the prompt to connect, so only the prompt may be shown.
  const unreconciledNote = "No wallet is connected.";
  engine.portfolio.mockResolvedValue(walletOf({ positions: [], walletReadable: false, unreconciledNote }));
  await openTrack({ credentials: { hasWalletKey: false } as CredentialStatus });
  screen.getByText("Connect a wallet to see its positions.");
  expect(screen.queryByText(unreconciledNote)).toBeNull();
});

// The tag follows from outcome and place together: a winning side is redeemable while it is in the
// wallet and redeemed once it has left.
it.each([
  ["won", true, 20, "redeemable"],
  ["won", false, 20, "redeemed"],
  ["lost", true, 0, "still in wallet as dust"],
  ["unknown", true, 10, "redeemable"],
])(
  "says of a side that %s, in the wallet: %s, and paid $%s that it is %s",
  async (outcome, inWallet, payoutUsd, tag) => {
    const row = { conditionId: "market", side: "yes", outcome, inWallet, payoutUsd };
    engine.settled.mockResolvedValue({
      rows: [row],
      totals: {},
      walletReadable: true,
    } as unknown as SettledRecord);
    await openTrack();
    // The 3 comes from the default ledgerMarkets of walletOf.
    await click("Show settled (3)");
    screen.getByText(tag);
  },
);

it("reads the settled record once each time it is shown, and sorts it by outcome", async () => {
  // Four rows in three outcomes, which the chips below must count as 2, 1 and 1 of 4.
  const rows = ["won", "won", "lost", "closedOut"].map((outcome, index) => ({
    conditionId: `market ${index}`,
    title: null,
    side: "yes",
    outcome,
    contracts: 1,
  }));
  const totals = { won: 2, lost: 1, closedOut: 1, unknown: 0, bothSides: 0, pnlUsd: -3, feesUsd: null };
  engine.settled.mockResolvedValue({ rows, totals, walletReadable: true } as unknown as SettledRecord);
  // One of the 3 ledger markets has no known resolution, so the button counts 3 - 1 = 2.
  engine.portfolio.mockResolvedValue(walletOf({ unknownResolutionMarkets: 1 }));
  await openTrack();
  await click("Show settled (2)");
  await wait(60_000);
  // A minute passes without another read. Only hiding and showing the record again brings the
  // second.
  expect(engine.settled).toHaveBeenCalledTimes(1);
  // The whole text is compared, so unknown fees must add nothing to it.
  expect(screen.getByText(/^Net/).textContent).toBe("Net -$3.00");
  for (const chip of ["All (4)", "Won (2)", "Lost (1)", "Closed out (1)"]) button(chip);
  await click("Unknown (0)");
  screen.getByText("Nothing in this category.");
  await click("Hide settled");
  await click("Show settled (2)");
  expect(engine.settled).toHaveBeenCalledTimes(2);
});

it("takes no refusal for a success", async () => {
  engine.orders.mockResolvedValue({
    orders: [{ orderId: "1", conditionId: "fed", title: "Fed", side: "yes" }],
  });
  // The call itself succeeds and the refusal is in the answer, so waiting for a rejection would
  // miss it.
  engine.cancel.mockResolvedValue({ ok: false, message: "Already filled." });
  engine.paperPortfolio.mockResolvedValue({ positions: [], bankrollUsd: 1000, returnPct: 0 });
  engine.paperOrders.mockResolvedValue({ orders: [] });
  // Answers after a second, which leaves time for the engine to crash in between.
  engine.paperReset.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return { cleared: 0, message: "Not running." };
  });
  const toastKind = (text: string) => screen.getByText(text).closest(".tavrek-toast")?.className;

  const setBackend = await openTrack();
  await choose("Resting orders");
  await click("Cancel this order");
  expect(toastKind("Already filled.")).toContain("is-error");
  await choose("Paper");
  screen.getByText("+0.00%");
  await click("Reset");
  // Backing out must send nothing, which the next line checks.
  await click("Keep");
  expect(engine.paperReset).not.toHaveBeenCalled();
  await click("Reset");
  await click("Wipe paper account");
  // The reset is still under way here. Its late answer has to be reported as an error although the
  // engine is down by then.
  await setBackend("crashed");
  await wait(1000);
  expect(toastKind("Not running.")).toContain("is-error");
});
