/*
 * Pins down the rules behind the history figures: which trades count, how ties and missing values
 * are treated, and what the tiles say. Most cases build a few records, run them through the same
 * summary and tile functions the views use, and compare the resulting texts. A change in rounding,
 * in the null rules or in a tile's wording therefore shows up here.
 */
import { describe, expect, it } from "vitest";
import type { CryptoTradeRecord } from "#model/engine/crypto";
import type { BotPosition, BotRun } from "#model/engine/ledger";
import { makePosition } from "#model/testing/ledgerRecords";
import { findExtremes } from "./historyMath";
import { type HistoryTile, listRunTiles, listTradeTiles } from "./historyTiles";
import { bucketByDay, pickSettledTrades, summarizeCryptoTrades, summarizeTrades } from "./settledTrades";
import { summarizeRuns } from "./summarizeRuns";

/**
 * Joins a tile into one line. An absent accent or hint is dropped, so a tile without an accent has
 * two parts and not three. Labels and share texts are not compared.
 */
const describeTile = ({ value, accent, hint }: HistoryTile) =>
  [value, accent, hint].filter(Boolean).join(" | ");
/**
 * Each argument makes one trade, with its index as the first argument of makePosition. The
 * defaults describe a won mainnet trade that cost 5, so a case names only what differs.
 */
const makeTrades = (...changes: Partial<BotPosition>[]) =>
  changes.map((change, id) =>
    makePosition(id, { network: "mainnet", costUsd: 5, resolved: true, outcomeCorrect: 1, ...change }),
  );
/**
 * A run gets its index as id, and 4 trades opened, 2 won and 1 lost unless changed. The cast lets
 * the other fields stay absent.
 */
const makeRuns = (...changes: Partial<BotRun>[]) =>
  changes.map((change, id) => ({ id, tradesOpened: 4, tradesWon: 2, tradesLost: 1, ...change }) as BotRun);

describe("runs", () => {
  // Tiles are listed in the order listRunTiles returns them. In the third case 3 + 0 - 9 = -6 over
  // 3 runs averages -2, and the draw is finished but not green, hence 1 of 3. The hit rate there
  // is 6 of 9, since each run brings 2 wins and 1 loss.
  it.each<[string, BotRun[], string[]]>([
    [
      "none",
      [],
      [
        "$0.00 | good | 0 runs · mainnet",
        "+0.0% | good | 0 green of 0 finished",
        "0 | 0W · 0L · +0.0% hit rate",
        "$0.00 | good | no completed runs yet",
      ],
    ],
    [
      "only the active one",
      makeRuns({ isActive: true, pnlUsd: 5 }),
      [
        "+$5.00 | good | 1 run · mainnet",
        "+0.0% | good | 0 green of 0 finished",
        "4 | 2W · 1L · +66.7% hit rate",
        "+$5.00 | good | 1 runs averaged",
      ],
    ],
    [
      "a win, a draw and a loss",
      makeRuns({ pnlUsd: 3 }, { pnlUsd: 0 }, { pnlUsd: -9 }),
      [
        "-$6.00 | bad | 3 runs · mainnet",
        "+33.3% | warn | 1 green of 3 finished",
        "12 | 6W · 3L · +66.7% hit rate",
        "-$2.00 | bad | 3 runs averaged",
      ],
    ],
    [
      "one without figures",
      makeRuns({ tradesOpened: null, tradesWon: null, tradesLost: null }),
      [
        "— | neutral | 1 run · mainnet",
        "— | warn | 0 green of 1 finished",
        "— | —W · —L · — hit rate",
        "— | neutral | 1 runs averaged",
      ],
    ],
  ])("sums up %s", (_name, runs, tiles) => {
    expect(listRunTiles(summarizeRuns(runs), "mainnet").map(describeTile)).toEqual(tiles);
  });

  it("gives ties to the newest run, and passes over a run without a result", () => {
    // Index 0 has no result. The highest value, -1, is at 1 and 3, and the lowest, -5, at 2 and 4;
    // the lower index is the newer run.
    const { best, worst } = summarizeRuns(makeRuns(...[null, -1, -5, -1, -5].map((pnlUsd) => ({ pnlUsd }))));
    expect([best?.id, worst?.id]).toEqual([1, 2]);
  });
});

describe("settled trades", () => {
  // Each row changes one settled trade and says whether it still counts. The first shows that a
  // lost trade counts, as an outcome of 0 is not missing; the last two show that a null network
  // turns that filter off.
  it.each<[Partial<BotPosition>, string | null, number]>([
    [{ outcomeCorrect: 0, signalSource: "copy" }, "mainnet", 1],
    [{ resolved: false }, "mainnet", 0],
    [{ status: "dry_run" }, "mainnet", 0],
    [{ signalSource: "external" }, "mainnet", 0],
    [{ outcomeCorrect: null }, "mainnet", 0],
    [{ network: "amoy" }, "mainnet", 0],
    [{ network: "amoy" }, null, 1],
  ])("counts %o on the network %s as %i", (changes, network, count) => {
    expect(pickSettledTrades(makeTrades(changes), network)).toHaveLength(count);
  });

  it("sorts by the first time that can be read, keeping the order of equals", () => {
    // Trade 1 falls back to 3 March because its first time can't be read. Trades 0 and 3 both fall
    // on 2 March and keep their order, and trade 2, without a readable time, goes last.
    const trades = makeTrades(
      { resolvedAt: "2026-03-02", lastUpdated: "2026-03-09" },
      { resolvedAt: "soon", lastUpdated: "2026-03-03" },
      { lastUpdated: null, createdAt: "" },
      { lastUpdated: null, createdAt: "2026-03-02" },
    );
    expect(pickSettledTrades(trades, null).map(({ id }) => id)).toEqual([1, 0, 3, 2]);
  });

  // In the second case the missing cost counts as 0 but its trade still counts in the average: 5 /
  // 2 = 2.50. The ROI is -3 / 5, or -60%.
  it.each<[string, BotPosition[], string[]]>([
    [
      "none",
      [],
      ["$0.00 | good | 0 resolved trades", "— | warn | 0W · 0L", "$0.00 | avg $0.00/trade", "+0.0% | good"],
    ],
    [
      "a win and a loss",
      makeTrades({ pnlUsd: 2, costUsd: null }, { pnlUsd: -5, outcomeCorrect: 0 }),
      [
        "-$3.00 | bad | 2 resolved trades",
        "+50.0% | good | 1W · 1L",
        "$5.00 | avg $2.50/trade",
        "-60.0% | bad",
      ],
    ],
    [
      "trades without figures",
      makeTrades({ pnlUsd: null, costUsd: null }),
      ["— | neutral | 1 resolved trades", "+100.0% | good | 1W · 0L", "— | avg —/trade", "— | neutral"],
    ],
    [
      "results that cancel out",
      makeTrades({ pnlUsd: 0.3 }, { pnlUsd: -0.1 }, { pnlUsd: -0.2 }),
      [
        "$0.00 | good | 3 resolved trades",
        "+100.0% | good | 3W · 0L",
        "$15.00 | avg $5.00/trade",
        "+0.0% | good",
      ],
    ],
  ])("sums up %s", (_name, trades, tiles) => {
    expect(listTradeTiles(summarizeTrades(trades)).map(describeTile)).toEqual(tiles);
  });

  it("buckets by the engine's date, leaves out trades without one, and gives ties to the earliest day", () => {
    // The first trade is already on 3 March in UTC but stays under the date in its text. Its day
    // sums 0.1 and 0.2, which ties with 0.3 only because sums are rounded.
    const days = bucketByDay(
      makeTrades(
        { resolvedAt: "2026-03-02T23:30:00-05:00", pnlUsd: 0.1 },
        { lastUpdated: "2026-03-02T01:00:00Z", pnlUsd: 0.2, outcomeCorrect: 0 },
        { resolvedAt: "2026-03-01T12:00:00Z", pnlUsd: 0.3 },
        { lastUpdated: null, pnlUsd: 50 },
      ),
    );
    expect(days).toMatchObject([
      { day: "2026-03-01", pnlUsd: 0.3, trades: 1 },
      { day: "2026-03-02", pnlUsd: 0.3, trades: 2, wins: 1, losses: 1 },
    ]);
    expect(findExtremes(days, ({ pnlUsd }) => pnlUsd)).toEqual({ best: days[0], worst: days[0] });
  });
});

it("counts a crypto trade that gained nothing as a loss", () => {
  // Only the 2 is a win. The missing result is a loss in the count and 0 in the sum, so 2 - 0.5 =
  // 1.5.
  const trades = [2, 0, null, -0.5].map((pnlUsd) => ({ pnlUsd }) as CryptoTradeRecord);
  expect(summarizeCryptoTrades(trades)).toEqual({ wins: 1, losses: 3, pnlUsd: 1.5 });
});
