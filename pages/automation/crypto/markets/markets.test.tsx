// @vitest-environment happy-dom
import { screen, within } from "@testing-library/react";
import { expect, it } from "vitest";
import type { CryptoPositionRecord, CryptoSeries } from "#model/engine/crypto";
import { pageText, renderCryptoPage } from "../testing/renderCryptoPage";

it.each<[series: Partial<CryptoSeries>, text: string, tone: string | null]>([
  [{ wsAsk: 97, favoritePrice: 0.915 }, "97¢ vs 92¢ Gamma (+5¢)", "loss"],
  [{ wsAsk: 88, favoritePrice: 0.915 }, "88¢ vs 92¢ Gamma (-4¢)", null],
  [{ bookImbalance: 0.15 }, "+0.15", null],
  [{ bookImbalance: -0.16 }, "-0.16 sell", "loss"],
  [{ peersAgree: 0.6 }, "60%", "win"],
  [{ modelProb: 0.4, edgeNetCents: -0.4 }, "40%↓ -0.4¢ rest spot", "loss"],
  [{ macdHist: 0, macdCross: -1, rsi: 61.5 }, "flat ↓ · RSI 62", null],
  [{ arbSignal: true, arbEdgeCents: 3, upAsk: 0.5, downAsk: 0.47 }, "50¢ + 47¢ ARB +3¢", "win"],
])("reads %o as the one row %s", async (figures, text, tone) => {
  await renderCryptoPage({ series: [{ hasMarket: true, ...figures }] });
  // Throws when there is more than one match, which also proves that no second row appeared.
  const reading = screen.getByRole("definition");
  expect(reading.textContent).toBe(text);
  // Searches the value's whole markup, so a tone on the cell and one on a child, such as the
  // model's edge, count alike.
  expect(/tavrek-(win|loss)/.exec(reading.outerHTML)?.[1] ?? null).toBe(tone);
});

it("puts an error before the market and a signal before the window, and always shows the prices", async () => {
  await renderCryptoPage({
    series: [
      { hasMarket: true, signal: true, inWindow: true, error: "blocked", spotUsd: 250.554, deltaUsd: -12.5 },
      { inWindow: true, spotUsd: 2.45678, open15mUsd: 0.0123456, deltaUsd: 1.23456 },
    ],
  });
  // Comparing whole texts pins the order of header, body and footer too. In the second card
  // 2.45678 keeps four decimals, 0.0123456 six and the move of 1.23456 three.
  expect(screen.getAllByRole("article").map(({ textContent }) => textContent)).toEqual([
    "BTCseries-0SignalblockedSpot$250.55Open—Δ move$-12.5",
    "BTCseries-1In windowNo open contract right now.Spot$2.4568Open$0.012346Δ move$1.235",
  ]);
  // The first series says "blocked" but has a market, so the banner must stay away.
  expect(pageText()).not.toContain("market data is unreachable");
});

// The first series has neither a market nor an error: a single matching error is enough.
it("says that the exchange is out of reach when no series has a market for that reason", async () => {
  await renderCryptoPage({ series: [{}, { error: "Not in your REGION" }] });
  expect(pageText()).toContain("market data is unreachable");
});

it("names each position's state, and lists the first twenty resolved ones", async () => {
  const withIds = (rows: object[]) => rows.map((row, id) => ({ id, ...row }) as CryptoPositionRecord);
  // Each row checks one step of precedence: settling beats the stop-loss, a listed reason beats
  // the error status, "constructor" must not find a label, and a filled paper row doesn't show its
  // raw status.
  const open = withIds([
    { settling: true, exitReason: "stop_loss", avgEntryCents: 95.6, entryLimitCents: 98, pnlUsd: 0.2 },
    { status: "error", exitReason: "no_liquidity", entryLimitCents: 98 },
    { status: "error", exitReason: "constructor", avgEntryCents: 0, pnlUsd: null },
    { status: "dry_run", filledContracts: 5, avgEntryCents: 90, pnlUsd: 0.5 },
  ]);
  // Record 0 is unresolved, which leaves 29 resolved ones for 20 places.
  const recent = withIds(
    Array.from({ length: 30 }, (_, index) => ({ asset: `C${index}`, resolved: index > 0 })),
  );
  await renderCryptoPage({ status: { open, recent } });

  const [openRows, resolvedRows] = screen.getAllByRole("table").map((table) =>
    within(table)
      .getAllByRole("row")
      .slice(1)
      .map(({ children }) => [...children].map(({ textContent }) => textContent)),
  );
  // Cells 2, 4 and 6 are Status, Entry and P&L. An average of 95.6 beats the limit of 98 and reads
  // 96¢, a missing one gives way to the limit, and 0 counts as missing.
  expect(openRows?.map((cells) => [cells[2], cells[4], cells[6]])).toEqual([
    ["resolving…", "96¢", "+$0.20"],
    ["no fill", "98¢", "—"],
    ["error", "—", "—"],
    ["filled", "90¢", "paper +$0.50"],
  ]);
  expect(resolvedRows?.map(([asset]) => asset)).toEqual(recent.slice(1, 21).map(({ asset }) => asset));
});
