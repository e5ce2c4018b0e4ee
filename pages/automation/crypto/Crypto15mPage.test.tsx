// @vitest-environment happy-dom

import { act, screen } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import type { CryptoBacktestResult } from "#model/engine/backtests";
import type { Crypto15mSnapshot, Crypto15mStatus } from "#model/engine/crypto";
import { wait } from "#ui/kit/testing/userActions";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { click, pageText, renderCryptoPage } from "./testing/renderCryptoPage";

// Fake timers and the spy on visibilityState would otherwise leak into later tests, which wait on
// real time and a visible document.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Stands in for a write that is never answered, which holds the page in its pending state for the
 * whole test.
 */
const never = () => new Promise<never>(() => {});

describe("the poll", () => {
  it("goes on in a hidden window, waits for its answer and ends with the page", async () => {
    // Installed before the page renders, so the timers the poll sets on mounting are already the
    // fake ones.
    vi.useFakeTimers();
    vi.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
    const { engine, unmount } = await renderCryptoPage();
    // Forgets the reads made while mounting but keeps the mocked answer, so the counts below start
    // at zero.
    engine.snapshot.mockClear();
    await wait(5000);
    expect(engine.snapshot).toHaveBeenCalledTimes(2);

    let fail = () => {};
    // The executor runs at once, so fail is already the reject function when the next poll takes
    // this promise. The test then decides when that read ends.
    engine.snapshot.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
    await wait(10_000);
    // Neither 10 seconds of polling nor a click adds a read while the third is unanswered, so the
    // total goes from 2 to 3 and stops.
    await click("Refresh");
    expect(engine.snapshot).toHaveBeenCalledTimes(3);

    // Ending the read frees the poll to go on, so the unchanged count after unmounting shows that
    // the page stopped it and not the pending answer.
    await act(async () => fail());
    unmount();
    await wait(10_000);
    expect(engine.snapshot).toHaveBeenCalledTimes(3);
  });

  it("keeps the last figures through a failure", async () => {
    const { engine } = await renderCryptoPage({ series: [{ asset: "SOL" }] });
    // Fails one read only. The first refresh must show the error together with the old SOL row,
    // and the second, answered normally, must remove the error.
    engine.status.mockRejectedValueOnce(new Error("Too busy."));
    await click("Refresh");
    expect(pageText()).toMatch(/Too busy\..*SOL/);
    await click("Refresh");
    expect(pageText()).not.toContain("Too busy.");
  });

  it("leaves windows and bets with their time when the engine crashes, and nothing that goes on", async () => {
    const open = [{ id: 1, asset: "ETH", status: "filled" }] as Crypto15mStatus["open"];
    const { engine, host } = await renderCryptoPage({
      config: { crypto15mEnabled: true },
      series: [{ asset: "SOL", spotUsd: 250, hasMarket: true, signal: true, minsLeft: 3 }],
      status: { open, trading: true, haltReason: "daily loss limit" },
    });
    // From here on the engine answers with empty lists, so SOL and ETH can stay on the page only
    // if it keeps the earlier figures.
    engine.snapshot.mockResolvedValue({
      assets: [],
      spotOk: false,
      spotSource: "unavailable",
    } as unknown as Crypto15mSnapshot);
    engine.status.mockResolvedValue({ open: [], recent: [] } as unknown as Crypto15mStatus);
    await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "crashed" }));
    // A single pattern also fixes the order on the page. The price of $250 survives, while the 3
    // minutes left become a dash, because a countdown would be wrong once nothing updates it.
    expect(pageText()).toMatch(
      /^15m Cryptoas of .*spot: unavailable \(down\).*SOL.*closes in —.*\$250.*Open positions.*ETH/,
    );
    expect(pageText()).not.toMatch(/LIVE|live signal|daily loss limit/);
    expect(screen.queryByText("Signal")).toBeNull();
  });
});

describe("the engine's switch", () => {
  it.each([
    [{ trading: true }, {}, "LIVE — placing real orders"],
    [{ haltReason: "daily loss limit" }, {}, "paused (see below)"],
    [{ authed: false }, {}, "once your wallet is connected"],
    [{ authed: false }, { status: "stopped" }, "waiting for the backend"],
  ] as const)("with the status %j and the backend %j says %s", async (status, backend, description) => {
    await renderCryptoPage({ config: { crypto15mEnabled: true, accountMode: "live" }, status, backend });
    expect(pageText()).toContain(description);
    // The notice about connecting must appear in just the one row whose description mentions the
    // wallet. The last row has authed false as well, but its backend is stopped, so the status no
    // longer speaks for the present.
    expect(pageText().includes("connect your wallet")).toBe(description.includes("wallet"));
  });

  it.each([
    ["fixed", "Size 5cMax open"],
    ["balance_pct", "Size 2.0% of balanceMax open"],
  ] as const)("names the size of a bet when that is %s", async (mode, size) => {
    const sizing = { mode, balancePct: 0.02 } as Crypto15mStatus["sizing"];
    // Both rows carry 5 contracts and a share of 0.02. The second therefore proves that the
    // contracts are ignored when the size is a share of the balance.
    await renderCryptoPage({ status: { orderSize: 5, sizing } });
    expect(pageText()).toContain(size);
  });

  it("goes off while a change of coins waits for the engine, and further coins wait", async () => {
    // The click on BTC starts a write that never ends, so the one on ETH is dropped. The switch
    // still gets through, which makes two calls, the last of them turning the engine off.
    const update = vi.fn(never);
    await renderCryptoPage({ config: { crypto15mEnabled: true }, answers: { config: { update } } });
    await click("BTC");
    await click("ETH");
    await click("Enable 15-minute crypto executor", "switch");
    expect(update).toHaveBeenCalledTimes(2);
    expect(update).toHaveBeenLastCalledWith({ crypto15mEnabled: false });
  });

  it("asks before it goes on, never before it goes off, and polls after each", async () => {
    const { patches, engine } = await renderCryptoPage();
    const flip = () => click("Enable 15-minute crypto executor", "switch");
    // Drops the reads from mounting, so the two counted at the end belong to the two stored
    // changes; the cancelled dialog adds none.
    engine.status.mockClear();
    await flip();
    await click("Cancel");
    expect(patches).toEqual([]);
    await flip();
    await click("Enable");
    await flip();
    expect(patches).toEqual([{ crypto15mEnabled: true }, { crypto15mEnabled: false }]);
    expect(engine.status).toHaveBeenCalledTimes(2);
  });

  it("is followed by what holds the engine back and by each strategy's result", async () => {
    await renderCryptoPage({
      config: { crypto15mEnabled: true, accountMode: "live" },
      status: {
        authed: false,
        haltReason: "daily loss limit",
        modelCalibration: { ok: false, rate: 0.815, n: 40, lb: 0.7 },
        byStrategy: [{ strategy: "sniper", wins: 3, n: 4, pnl_usd: -12.5, fees_usd: 0.4 }],
      },
    });
    // The rate of 0.815 is rounded to 82% and the bound of 0.7 shows as 70%. The pattern also
    // checks the order: connection, calibration, then breaker.
    expect(pageText()).toMatch(
      /isn't connected.*hit 82% over the last 40 windows.*\(70%\).*breaker: daily loss limit/,
    );
    // A loss keeps its minus sign behind the dollar sign, and the fees appear only in the tooltip,
    // with two decimals.
    expect(screen.getByTitle("fees $0.40").textContent).toBe("sniper 3/4 $-12.50");
  });
});

// Null means that all coins are on, so clicking ETH stores the other seven. An added coin goes to
// the end of the list, and removing the last one stores an empty list, which stays distinct from
// null.
it.each([
  [null, "ETH", ["BTC", "SOL", "XRP", "DOGE", "HYPE", "BNB", "ZEC"]],
  [["SOL"], "BTC", ["SOL", "BTC"]],
  [["BTC"], "BTC", []],
  [[], "ZEC", ["ZEC"]],
])("with the coins %j, a click on %s stores %j", async (crypto15mAssets, coin, stored) => {
  const { patches } = await renderCryptoPage({ config: { crypto15mAssets } });
  await click(coin);
  expect(patches).toEqual([{ crypto15mAssets: stored }]);
});

it("backtests the settings in force, and keeps a result until another replaces it", async () => {
  const { engine } = await renderCryptoPage({ pageMode: "advanced" });
  // Queues one reply and starts one run, so each call below decides what that run returns.
  const run = (reply: Partial<CryptoBacktestResult> | null) => {
    engine.backtest.mockResolvedValueOnce(reply as CryptoBacktestResult | null);
    return click("Run backtest");
  };
  await run({ windowsScanned: 90, n: 0, contracts: 5, totalPnlUsd: 0, maxDrawdownUsd: 0 });
  expect(engine.backtest).toHaveBeenCalledExactlyOnceWith({ sinceDays: 60 });
  expect(pageText()).not.toContain("have changed since this run");
  // The interval belongs to the crypto settings, so changing it after the run must bring up the
  // notice that the result is outdated.
  await act(() => window.tavrek.config.update({ crypto15mInterval: "5m" }));
  expect(pageText()).toContain("have changed since this run");
  // A null reply shows the error, yet the 90 windows of the first run remain. Its total is a dash
  // rather than $0 because no trade was made.
  await run(null);
  expect(pageText()).toMatch(/Engine not running.*90 windows scanned.*Total @ 5 lots—/);

  const noData = { reason: "interval", interval: "4h", recordingInterval: "5m", recordingOn: true } as const;
  // With no window scanned, the headline names the 4h interval and the first caveat explains it.
  // The earlier error has to be gone, since each run clears it at the start.
  await run({ windowsScanned: 0, noData, caveats: ["Only 5m is recorded."] });
  expect(pageText()).toContain("No 4h windows recordedOnly 5m is recorded.");
  expect(pageText()).not.toMatch(/Engine not running|windows scanned/);
});
