// @vitest-environment happy-dom

import { act, cleanup, screen } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import type { ConfigPatch } from "#model/config/appConfig";
import { wait } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { perpsPollMs } from "./perpsReadings";
import { click, readRows, renderPerpsPage, typeInto } from "./testing/renderPerpsPage";

/**
 * textContent joins neighbouring elements without a space, which is why the expected texts below
 * run labels and figures together, as in "Volume today$1.5k".
 */
const pageText = () => screen.getByRole("main").textContent;
/**
 * getByRole throws when no element or more than one matches, so a button that has vanished fails
 * the test instead of passing as enabled.
 */
const isDisabled = (name: string, role = "button") =>
  screen.getByRole<HTMLButtonElement>(role, { name }).disabled;
const requotesText = "The engine is still on, so it will quote again. Switch it off to stay out.";
const SWITCH = "Enable Perps market maker";

/**
 * Gives a promise that the test settles itself, to look at the page while a request is still
 * unanswered.
 */
function defer() {
  let resolve: (value: unknown) => void = () => {};
  let reject: (error: Error) => void = () => {};
  const promise = new Promise((...settle) => {
    // The executor runs at once inside the constructor, so both functions are the real ones before
    // defer returns.
    [resolve, reject] = settle;
  });
  return { promise, resolve, fail: (reason: string) => reject(new Error(reason)) };
}

// Polls run on fake time, so they come due only when a test moves the clock.
beforeEach(() => void vi.useFakeTimers());
// The page is unmounted while the fake clock is still in place, so its timers are cleared on the
// clock that created them. The storage is emptied because the settings tests leave a view mode in
// it.
afterEach(() => {
  cleanup();
  localStorage.clear();
  vi.useRealTimers();
});

describe("polling", () => {
  it("keeps one poll in flight, keeps the last figures through a failure, and ends with the page", async () => {
    // The calls made while rendering are cleared right after, so the counts below start from zero.
    const { perps, unmount } = await renderPerpsPage({ status: { today: { volumeUsd: 1500 } } });
    perps.status.mockClear();
    const slowStatus = defer();
    perps.status.mockReturnValueOnce(slowStatus.promise);
    // Four periods and a manual refresh pass while the first poll hangs, and none of them may
    // start a second one.
    await wait(perpsPollMs * 4);
    await click("Refresh");
    expect(perps.status).toHaveBeenCalledOnce();

    // The failure has to appear beside the last volume, not replace it. The next poll gets the
    // helper's normal answer, since the hanging one was set for a single call, and that removes
    // the message.
    await act(async () => slowStatus.fail("The exchange is closed."));
    expect(pageText()).toMatch(/The exchange is closed\..*Volume today\$1\.5k/);
    await wait(perpsPollMs);
    expect(pageText()).not.toContain("The exchange is closed.");

    unmount();
    await wait(perpsPollMs * 4);
    // The two calls are the one that failed and the one that cleared the message. Four more
    // periods after the unmount add none.
    expect(perps.status).toHaveBeenCalledTimes(2);
  });

  it("leaves positions, quotes and fills with their time when the engine crashes, but none as quoting", async () => {
    const resting = [{ buy: true, price: 99 }];
    const markets = [{ instrumentId: "A", symbol: "A-USD", state: "quoting", resting, positionQty: 2 }];
    const { perps, host } = await renderPerpsPage({
      config: { accountMode: "live" },
      status: { trading: true, markets, recentFills: [{ tradeId: "1", side: "long" }] },
    });
    screen.getByText("quoting");
    perps.status.mockResolvedValue(null);
    // The status is already null when the crash is pushed, so whatever the page still shows must
    // come from the last good reading.
    await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "crashed" }));
    expect(pageText()).toMatch(/^Perpsas of .*A-USD.*\(resting\)99.*Position\+2.*Recent fills.*buy/);
    expect(screen.queryByText("quoting")).toBeNull();
    // Flattening stays available on old figures, while unlinking waits for a current status.
    expect(["Flatten all positions", "Unlink"].map((name) => isDisabled(name))).toEqual([false, true]);
  });

  // A failed board still carries a pool of 0. The page must show a dash there, since a zero would
  // read as a real figure, and the same goes for the quote count when the markets are null.
  it("does not show the zeros of a board that could not be built, nor counts quotes that nobody knows", async () => {
    const board = { ok: false, error: "Backend is not running.", poolPerMarketUsd: 0 };
    await renderPerpsPage({ board, status: { markets: null } });
    expect(pageText()).toMatch(/Quotes—.*Backend is not running\..*Pool \/ market \/ day —/);
  });
});

describe("the switch and the actions", () => {
  it.each([
    [false, {}, "OFF", "Off — preview only."],
    [true, { link: { linked: false } }, "WAITING", "link your Perps account to start"],
    [true, { link: null }, "WAITING", "link your Perps account to start"],
    [true, { haltReason: "Daily loss" }, "WAITING", "paused (see below)"],
    [true, { trading: true }, "LIVE", "resting real quotes"],
  ])("enabled %s with %j reads %s", async (perpsEnabled, status, mode, description) => {
    await renderPerpsPage({ config: { perpsEnabled, accountMode: "live" }, status });
    screen.getByText(mode);
    expect(pageText()).toContain(description);
    // Only an explicit linked: false locks the two buttons. A link of null means that the state
    // isn't known, so cancelling and flattening stay possible although the switch reads WAITING in
    // both cases. The "in" check is needed because not every row has a link.
    const isUnlinked = "link" in status && status.link?.linked === false;
    expect(isDisabled("Cancel my quotes")).toBe(isUnlinked);
    expect(isDisabled("Flatten all positions")).toBe(isUnlinked);
  });

  // Covers two separate questions, one for the switch and one for flattening, each declined with
  // its own Cancel. Neither a config patch nor a call may result.
  it("starts nothing and closes nothing when the question is declined", async () => {
    const { patches, perps } = await renderPerpsPage({ config: { accountMode: "live" } });
    await click(SWITCH, "switch");
    screen.getByText("$100 a quote, up to $300 in a market, stops for the day after losing $50.");
    await click("Cancel");
    await click("Flatten all positions");
    await click("Cancel");
    expect(patches).toEqual([]);
    expect(perps.flatten).not.toHaveBeenCalled();
  });

  // Rendered without a config, so the helper's default account mode applies.
  it("flattens nothing in Paper", async () => {
    await renderPerpsPage();
    expect(isDisabled("Flatten all positions")).toBe(true);
  });

  // The cancel is left hanging while flattening is asked for and confirmed, so flattening must not
  // wait for it.
  it("keeps every other way out open while one is unanswered, and polls after a refusal too", async () => {
    const { perps } = await renderPerpsPage({ config: { accountMode: "live" } });
    const reply = defer();
    perps.status.mockClear();
    perps.cancelAll.mockReturnValue(reply.promise);
    await click("Cancel my quotes");
    expect(isDisabled("Cancel my quotes")).toBe(true);
    // The engine is off here, so the switch could only start it, and that is locked during the
    // cancel. Switching off stays possible meanwhile, which a later test relies on.
    expect(isDisabled(SWITCH, "switch")).toBe(true);
    await click("Flatten all positions");
    await click("Flatten");
    expect(perps.flatten).toHaveBeenCalledOnce();

    // A refusal is a normal reply with ok: false, not a rejected promise. It must still show as an
    // error, lead to a fresh status and release the button.
    await act(async () => reply.resolve({ ok: false, message: "The key was revoked." }));
    expect(screen.getByText("The key was revoked.").closest(".is-error")).not.toBeNull();
    expect(perps.status).toHaveBeenCalledOnce();
    expect(isDisabled("Cancel my quotes")).toBe(false);
  });

  // The added sentence needs both an enabled engine and the live mode; the second and third rows
  // each take one of them away.
  it.each<[ConfigPatch, string]>([
    [{ perpsEnabled: true, accountMode: "live" }, `Canceled. ${requotesText}`],
    [{ perpsEnabled: false, accountMode: "live" }, "Canceled."],
    [{ perpsEnabled: true, accountMode: "paper" }, "Canceled."],
  ])("with %j a cancel says whether the quotes come back", async (config, notice) => {
    const { perps } = await renderPerpsPage({ config });
    perps.cancelAll.mockResolvedValue({ ok: true, message: "Canceled." });
    await click("Cancel my quotes");
    screen.getByText(notice);
  });

  // The engine goes off between the request and its reply, so the notice has to go by the config
  // at the time of the reply, not at the click.
  it("doesn't say that quotes come back once the engine was switched off during the cancel", async () => {
    const { perps } = await renderPerpsPage({ config: { perpsEnabled: true, accountMode: "live" } });
    const reply = defer();
    perps.cancelAll.mockReturnValue(reply.promise);
    await click("Cancel my quotes");
    await click(SWITCH, "switch");
    await act(async () => reply.resolve({ ok: true, message: "Canceled." }));
    // A string matches the whole text of an element, so the longer notice with the added sentence
    // would not be found here.
    screen.getByText("Canceled.");
  });
});

describe("account and rewards", () => {
  // The renewal error is given without a full stop and expected with one, which endSentence adds.
  // The rewards come under two field names, one of them as a text: "1.5" plus 2 makes $3.50, and
  // the row with neither adds nothing.
  it.each([
    [{ link: { expired: true, walletPresent: false } }, /previous link expired\. Connect your wallet/],
    [{ account: { equityUsd: 0, inLiquidation: true } }, /balance is empty.*is in liquidation/],
    [
      { link: { linked: true, owner: `0x1234${"0".repeat(32)}cdef`, renewError: "No wallet" } },
      /0x1234…cdef.*trading key: No wallet\./,
    ],
    [{ haltReason: "Daily loss", lastError: "Rejected" }, /by a breaker: Daily lossRejected/],
    [{ rewards: [{ amount: "1.5" }, { reward: 2 }, { day: 3 }] }, /Rewards \(recent\) \$3\.50/],
  ])("reports %j", async (status, text) => {
    await renderPerpsPage({ status });
    expect(pageText()).toMatch(text);
  });

  // In the second row 500 of 1000 fills 50 percent. In the third the local 500 alone would give 50
  // again, so the 100 proves that the seven-day figure of 4000 counts, and that the bar stops at
  // full instead of reaching 400.
  it.each([
    [0, { localWeek: { makerVolumeUsd: 500 } }, "1"],
    [1000, { localWeek: { makerVolumeUsd: 500 } }, "50"],
    [1000, { localWeek: { makerVolumeUsd: 500 }, stats7d: { makerVolumeUsd: 4000 } }, "100"],
  ])("fills the bar towards $%d with %j", async (makerVol7dNeededUsd, status, percent) => {
    await renderPerpsPage({ board: { makerVol7dNeededUsd }, status });
    expect(screen.getByRole("progressbar").getAttribute("aria-valuenow")).toBe(percent);
  });
});

describe("settings", () => {
  // The signs differ on purpose: the daily loss stays negative, while the other limits store the
  // amount without its sign. Further rows cover rounding, 4.6 to 5, and values forced into range:
  // 4 levels become 3, 45 markets become 30 and an empty field becomes 1.
  it.each([
    [/^Daily loss stop/, "-80", { perpsDailyLossLimit: -80 }],
    [/^Lifetime loss stop/, "-80", { perpsLifetimeLossLimitUsd: 80 }],
    [/^Markout kill/, "-12", { perpsMarkoutKillBps: 12 }],
    [/^Pull on move/, "-30", { perpsVolPullBps: 30 }],
    [/^Max index gap/, "-50", { perpsMaxIndexDevBps: 50 }],
    [/^Leverage/, "4.6", { perpsLeverage: 5 }],
    [/^Levels per side/, "4", { perpsLevels: 3 }],
    [/^Margin mode/, "true", { perpsCrossMargin: true }],
    ["Number of top markets", "", { perpsMarketCount: 1 }],
    ["Number of top markets", "45", { perpsMarketCount: 30 }],
  ])("%s stores %j as %j", async (label, text, patch) => {
    // Set before rendering, so that the page opens in the advanced view with these fields in it.
    localStorage.setItem("perpsUiMode", "advanced");
    const { patches } = await renderPerpsPage();
    await typeInto(label, text);
    // Comparing the whole list also proves that one entry leads to exactly one write.
    expect(patches).toEqual([patch]);
  });

  it("resets the quoting, and spares the loss stops, the selection and the switch", async () => {
    // Values that a reset must leave alone. They are checked again afterwards, beside the quote
    // size and the live prices that it does change.
    const spared = {
      perpsEnabled: true,
      perpsDailyLossLimit: -10,
      perpsLifetimeLossLimitUsd: 70,
      perpsDailyVolumeTargetUsd: 5000,
      perpsCrossMargin: true,
      perpsMarketCount: 2,
      perpsCategories: ["index"],
    };
    const { config } = await renderPerpsPage({
      config: { ...spared, perpsSizeUsd: 900, perpsRealtime: false },
    });
    // Fits two markets, each with the $300 position cap plus a $900 quote, at 3× leverage: 2 ×
    // 1200 / 3 = 800.
    expect(pageText()).toContain("needs ≈ $800.00 margin at 3×");
    await click("Reset");
    expect(config()).toMatchObject({ ...spared, perpsSizeUsd: 100, perpsRealtime: true });
  });

  // Presets and the reset change what a running engine trades by, so neither may write anything
  // until Apply is clicked.
  it.each([
    ["Cautious", 50],
    ["Reset", 100],
  ])("%s asks before a live engine trades by it", async (button, perpsSizeUsd) => {
    const { patches } = await renderPerpsPage({ config: { accountMode: "live", perpsEnabled: true } });
    await click(button);
    expect(patches).toEqual([]);
    // The question must name the new quote size, 50 or 100, so that the user agrees to what is
    // coming and not to what is set now.
    screen.getByText(new RegExp(`^The perps engine trades by it at once: \\$${perpsSizeUsd} a quote`));
    await click("Apply");
    expect(patches).toEqual([expect.objectContaining({ perpsSizeUsd })]);
  });

  // Six ticked markets with a $300 cap plus a $100 quote at 3× fit 6 × 400 / 3 = 800. Using the
  // market count of 2, which belongs to the automatic selection, would give about 267.
  it("estimates the margin of the ticked markets in manual selection", async () => {
    const perpsMarkets = ["A", "B", "C", "D", "E", "F"];
    await renderPerpsPage({ config: { perpsSelectMode: "manual", perpsMarkets, perpsMarketCount: 2 } });
    expect(pageText()).toContain("needs ≈ $800.00 margin");
  });

  // The second click must reach the store again, so a failed write may not leave the preset
  // locked.
  it("reports a preset that could not be stored, and lets the user try again", async () => {
    const update = vi.fn().mockRejectedValue(new Error("The disk is full."));
    await renderPerpsPage({ answers: { config: { update } } });
    await click("Cautious");
    screen.getByText("The disk is full.");
    await click("Cautious");
    expect(update).toHaveBeenCalledTimes(2);
  });
});

describe("markets", () => {
  // A market without a reward or spread stands for one not yet sampled; figures adds or overrides
  // fields.
  const row = (name: string, figures = {}) => ({
    instrumentId: name,
    symbol: `${name}-USD`,
    displaySymbol: name,
    category: "crypto",
    ...figures,
  });
  // The first cell starts with the market's name, and the part after the first space is dropped.
  const listMarkets = () => readRows().map(([market]) => market?.split(" ")[0]);

  it("draws resting quotes before planned ones, the nearest to the mid first", async () => {
    // The prices are out of order so that the test proves the sorting. Those under 100 are bids.
    const quotes = [99.8, 100.2, 99.9, 100.1].map((price) => ({ buy: price < 100, price }));
    const markets = [
      {
        instrumentId: "A",
        symbol: "A-USD",
        state: "quoting",
        resting: quotes,
        desired: [{ buy: true, price: 7 }],
      },
      {
        instrumentId: "B",
        symbol: "B-USD",
        state: "cooling",
        resting: [],
        desired: [{ buy: true, price: 7 }],
        positionQty: -2,
        positionValueUsd: 14,
      },
    ];
    await renderPerpsPage({ board: { markets: [row("A", { midPrice: 100 })] }, status: { markets } });
    // With a mid of 100, a bid at 99.9 lies 0.1 percent below, which is -10 bp. The planned 7 of
    // this market must not appear, because it has resting quotes.
    expect(pageText()).toContain(
      "BIDS (resting)99.9-10.0bp99.8-20.0bpASKS (resting)100.1+10.0bp100.2+20.0bp",
    );
    // Nothing rests in this market, so its planned quotes are drawn. The board has no row for it
    // and therefore no mid, which leaves a dash for the distance.
    expect(pageText()).toMatch(/B-USDcoolingBIDS \(planned\)7—ASKS \(planned\)none.*Position-2 \(\$14\.00\)/);
  });

  it("sorts the board without reversing, unsampled markets last, and leaves out those that only close", async () => {
    const markets = [
      row("A"),
      row("B", { estRewardUsd: 1, spreadBps: 2 }),
      row("C", { estRewardUsd: 5, spreadBps: 4 }),
      row("D", { closeOnly: true }),
    ];
    await renderPerpsPage({ board: { markets } });
    expect(listMarkets()).toEqual(["C", "B", "A"]);
    // The second click on the same heading must not reverse the order: the spread of 2 stays
    // before 4, and the market without one stays last.
    await click("Spread");
    await click("Spread");
    expect(listMarkets()).toEqual(["B", "C", "A"]);
  });

  it("shows the top 20 until asked for all", async () => {
    await renderPerpsPage({ board: { markets: Array.from({ length: 25 }, (_, index) => row(`M${index}`)) } });
    expect(readRows()).toHaveLength(20);
    await click("Show all 25 markets");
    expect(readRows()).toHaveLength(25);
  });

  it("matches ticks without regard to case, and loses none of several quick ones", async () => {
    // Both stored spellings mean the same market, so its one box starts ticked.
    const { config } = await renderPerpsPage({
      config: { perpsSelectMode: "manual", perpsMarkets: ["a-usd", "A-usd"] },
      board: { markets: ["A", "B", "C"].map((name) => row(name)) },
    });
    const boxes = screen.getAllByRole<HTMLInputElement>("checkbox");
    expect(boxes.map(({ checked }) => checked)).toEqual([true, false, false]);
    // The three clicks share one act, so the page doesn't render between them. Each change has to
    // build on the newest list, or the last click would undo the earlier ones.
    await act(async () => {
      for (const box of boxes) box.click();
    });
    // Unticking the first market removes both of its spellings.
    expect(config().perpsMarkets).toEqual(["B-USD", "C-USD"]);
  });

  // The first fill, a maker's, still waits for its markout and shows "…". The taker fill won't get
  // one and shows a dash. A profit of 0 is also drawn as a dash, not as $0.00.
  it("tells a markout that is still to come from one that never will", async () => {
    const recentFills = [
      { tradeId: "1", side: "long", pnl: 0 },
      { tradeId: "2", side: "short", taker: true, pnl: -1 },
    ];
    await renderPerpsPage({ status: { recentFills } });
    expect(readRows().map((cells) => [cells[2], ...cells.slice(-2)])).toEqual([
      ["buy", "—", "…"],
      ["sell · taker", "-$1.00", "—"],
    ]);
  });

  // Follows the order in which the chip decides: the setting first, then the connection and the
  // subscribed markets.
  it.each([
    [false, null, "live prices off"],
    [true, null, "live prices idle"],
    [true, { connected: false, subscribed: ["A"] }, "live prices reconnecting"],
    [true, { connected: true, subscribed: ["A", "B"], lastMessageAgoSec: 0.4 }, "live · 2 mkt · <1s"],
  ])("with live prices %s, the feed %j reads %s", async (perpsRealtime, feed, text) => {
    await renderPerpsPage({ config: { perpsRealtime }, status: { feed } });
    screen.getByText(text);
  });
});
