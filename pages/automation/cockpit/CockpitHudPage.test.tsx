// @vitest-environment happy-dom
import { act, cleanup, screen, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { DesktopBridge } from "#model/bridge/desktopBridge";
import type { Crypto15mSnapshot, Crypto15mStatus } from "#model/engine/crypto";
import type { BotPosition } from "#model/engine/ledger";
import { defaultBackendInfo } from "#ui/shell/store/appStoreValue";
import { renderInApp } from "#ui/shell/testing/renderInApp";
import { CockpitHudPage } from "./CockpitHudPage";

/**
 * The change is a fraction: -0.0123 shows as ▼1.23%. A macd of 3 above its signal of 1 gives the
 * ▲.
 */
const snapshotAt = (spotUsd: number) =>
  ({
    assets: [{ asset: "BTC", spotUsd, deltaSignedPct: -0.0123, macd: 3, macdSignal: 1, modelProb: 0.9 }],
  }) as Crypto15mSnapshot;
/**
 * The entry of 91.6 is shown rounded as 92c, and the null result as n/a, although the trade is
 * known to be won.
 */
const status = {
  open: [],
  recent: [
    { asset: "ETH", side: "up", resolved: true, outcomeCorrect: 1, entryLimitCents: 91.6, pnlUsd: null },
  ],
} as unknown as Crypto15mStatus;

// Runs after a failed test too, so the fake clock of one test cannot stall the next.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * The hourly setting is what appears as 1H and 1h in the panel texts.
 */
function openHud(crypto15m: Partial<DesktopBridge["crypto15m"]>) {
  return renderInApp(<CockpitHudPage title="Cockpit HUD" onNav={() => {}} />, {
    config: { crypto15mInterval: "hourly" },
    answers: { crypto15m },
  });
}

const readBitcoin = () => screen.getByText("BTC/USD").parentElement?.textContent;

it("keeps the last figures through a failure", async () => {
  // Has to come before the page is rendered, so that its polling timers are fake ones.
  vi.useFakeTimers();
  const snapshot = vi.fn().mockResolvedValue(snapshotAt(97_250));
  await openHud({ snapshot, status: async () => status });

  // Forgets the calls of the first load, so that the count below covers only the failing poll.
  snapshot.mockClear().mockRejectedValue(new Error("Later."));
  await act(() => vi.advanceTimersByTimeAsync(2500));
  expect(snapshot).toHaveBeenCalledOnce();
  expect(readBitcoin()).toBe("BTC/USD97,250▼1.23%MACD ▲");
  screen.getByRole("heading", { name: "MODEL PROB × REAL-BOOK — BTC 1H WINDOW" });
  const cells = within(screen.getByRole("region", { name: "LAST 10 FILLS" })).getAllByRole("img");
  // The single fill takes the last of ten cells, and the nine before it are placeholders.
  expect(cells.map(({ title }) => title)).toEqual([
    ...Array(9).fill("no fill yet"),
    "ETH 1h UP · entry 92c · n/a · WON",
  ]);
});

// The chart's data outlives the unmounted page, so its value has to be withheld until the new
// visit has a snapshot of its own.
it("shows the chart's value of an earlier visit only beside its time", async () => {
  await openHud({ snapshot: async () => snapshotAt(5), status: async () => status });
  const readChart = () => screen.getByRole("heading", { name: /^MODEL PROB/ }).parentElement?.textContent;
  expect(readChart()).toContain("0.90");
  cleanup();
  // Never settles, which holds the second visit in its state before the first snapshot.
  await openHud({ snapshot: () => new Promise(() => {}), status: async () => status });
  expect(readChart()).toMatch(/—$/);
});

it("counts the open positions that it has no room for", async () => {
  const open = Array.from({ length: 9 }, (_, id) => ({ id, asset: "BTC", side: "up" }));
  await openHud({
    snapshot: async () => snapshotAt(5),
    status: async () => ({ ...status, open }) as unknown as Crypto15mStatus,
  });
  const panel = within(screen.getByRole("region", { name: "OPEN POSITIONS" }));
  panel.getByText("7 OF 9");
  expect(panel.getAllByText("BTC 1h")).toHaveLength(7);
});

it("leaves prices and trades with their time when the engine crashes, and shows no feed as live", async () => {
  const open = [{ id: 1, asset: "BTC", side: "up" }];
  const { host } = await openHud({
    snapshot: async () => ({ ...snapshotAt(97_250), spotOk: true }),
    status: async () => ({ ...status, open }) as unknown as Crypto15mStatus,
  });
  const panelText = (name: string) => screen.getByRole("region", { name }).textContent;
  expect(panelText("FEED HEALTH")).toContain("LIVE");
  // Only the backend's status changes; the snapshot and the positions are already loaded and must
  // stay on show.
  await act(async () => host.push("backend", "onInfo", { ...defaultBackendInfo, status: "crashed" }));
  expect(panelText("OPEN POSITIONS")).toMatch(/BTC 1hUP/);
  // One shared time stands for the dated readings, not one in each panel.
  expect(screen.getAllByText(/^as of /)).toHaveLength(1);
  expect(readBitcoin()).toBe("BTC/USD97,250▼1.23%MACD ▲");
  expect(panelText("FEED HEALTH")).not.toContain("LIVE");
  screen.getByText("SESSION —");
});

it("tells a simulated result from real money", async () => {
  const trade = {
    id: 1,
    status: "dry_run",
    resolved: true,
    outcomeCorrect: 0,
    ticker: "RAIN",
    direction: "no",
  };
  // The status dry_run is what adds “(paper)” to the amount, and an outcomeCorrect of 0 gives
  // LOST.
  const positions = [{ ...trade, avgFillPriceCents: 54, pnlUsd: -10.26 }] as BotPosition[];
  await renderInApp(<CockpitHudPage title="Cockpit HUD" onNav={() => {}} />, {
    answers: { data: { positions: async () => positions } },
  });
  screen.getByTitle("RAIN NO · entry 54c · -$10.26 (paper) · LOST");
});
