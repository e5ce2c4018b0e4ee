/*
 * Pins down the pure functions behind the cockpit: formatting, gauge, book gap, chart, trade lists
 * and signal tracking. Inputs are partial records cast to the full types, so a case names just the
 * fields that its outcome depends on. Most functions are checked by one call, but the chart and
 * the signal tracker carry state from call to call, so their cases feed in whole sequences whose
 * order matters.
 */
import { describe, expect, it } from "vitest";
import type { CryptoPositionRecord, CryptoSeries } from "#model/engine/crypto";
import type { BotPosition, SignalRecord, SignalSource } from "#model/engine/ledger";
import { createSignalTracker } from "./createSignalTracker";
import { advanceHudChart, emptyHudChart } from "./hudChart";
import { measureBookGapCents, readGauge } from "./hudFigures";
import { formatConfidence, formatSessionClock, formatSpotPrice, formatWinRate } from "./hudFormats";
import { listFills, listOpenRows } from "./hudTrades";

/**
 * Partial, so that a case can leave fields undefined; the code under test has to treat that like
 * null.
 */
type Assets = Partial<CryptoSeries>[];

/**
 * Minutes from 0 to 59 stay within one UTC hour, so a larger minute is always a later time.
 */
const atMinute = (minute: number) => new Date(Date.UTC(2026, 0, 5, 10, minute)).toISOString();

// The rows fix the edges between scales. A price of exactly 1 still gets two decimals, and below
// that four. A win rate of 1 stays 1%, while a confidence of 0.85 is scaled up to 85. No settled
// trades give the missing mark instead of 0%. The clock stays at zero for a start in the future or
// none at all.
it.each([
  [formatSpotPrice(97_250.4), "97,250"],
  [formatSpotPrice(1), "1.00"],
  [formatSpotPrice(0.18344), "0.1834"],
  [formatConfidence(0.85), "85"],
  [formatConfidence(85), "85"],
  [formatWinRate({ winRate: 62.5, wins: 5, losses: 3 }), "63%"],
  [formatWinRate({ winRate: 1, wins: 1, losses: 99 }), "1%"],
  [formatWinRate({ winRate: 0, wins: 0, losses: 0 }), "—"],
  [formatWinRate(null), "—"],
  [formatSessionClock("2026-01-05T00:00:00Z", Date.parse("2026-01-06T03:03:09Z")), "27:03:09"],
  [formatSessionClock(atMinute(1), Date.parse(atMinute(0))), "00:00:00"],
  [formatSessionClock(null, Date.now()), "00:00:00"],
])("formats %s as %s", (text, expected) => {
  expect(text).toBe(expected);
});

// In the first row ETH and SOL are both 0.25 away from 0.5, so ETH wins by coming first. Its
// favorite is down, hence 1 - 0.25 = 0.75, and the signal's confidence of 99 is ignored because a
// model exists. The second row cuts the ticker to twelve characters.
it.each<[string, Assets, Partial<SignalRecord> | undefined, object]>([
  [
    "the first of the assets furthest from 0.5",
    [
      { asset: "BTC", modelProb: 0.6 },
      { asset: "ETH", modelProb: 0.25, favorite: "down" },
      { asset: "SOL", modelProb: 0.75 },
    ],
    { confidence: 99 },
    { val: 0.75, title: "MODEL CONFIDENCE", sub: "ETH DOWN" },
  ],
  [
    "the newest signal without a model",
    [{ asset: "BTC", modelProb: null }],
    { source: "whale", ticker: "RAIN-IN-LISBON-9", confidence: 85 },
    { val: 0.85, title: "SIGNAL CONFIDENCE", tag: "whale", sub: "whale · RAIN-IN-LISB" },
  ],
  ["no more than 1", [], { confidence: 140 }, { val: 1 }],
  ["no figure for a signal without one", [], { confidence: null }, { val: null }],
  ["that there is nothing", [], undefined, { val: null, tag: "crypto15m.modelProb", sub: "no live signal" }],
])("the gauge shows %s", (_name, assets, signal, reading) => {
  // Matches a subset, so a row can leave out the parts of the reading that it isn't about.
  expect(readGauge(assets as CryptoSeries[], signal as SignalRecord)).toMatchObject(reading);
});

// The second case gives |65 - 62| = 3 and |76 - 81| = 5, so 5 wins; the upAsk of 20 doesn't count
// because the favorite is down. In the last case each asset lacks one thing: a favorite, a listed
// ask or a live ask.
it.each<[Assets, number]>([
  [[{ favorite: "up", upAsk: 0.62, downAsk: 0.4, wsAsk: 65 }], 3],
  [
    [
      { favorite: "up", upAsk: 0.62, wsAsk: 65 },
      { favorite: "down", upAsk: 20, downAsk: 81, wsAsk: 76 },
    ],
    5,
  ],
  [
    [
      { favorite: null, downAsk: 0.1, wsAsk: 65 },
      { favorite: "up", upAsk: null, wsAsk: 65 },
      { favorite: "up", upAsk: 0.9 },
    ],
    0,
  ],
])("the book gap of %j is %i cents", (assets, cents) => {
  expect(measureBookGapCents(assets as CryptoSeries[])).toBe(cents);
});

describe("the chart", () => {
  // Folds the snapshots through the chart as successive polls would, starting from the empty one.
  // The index and array that reduce also passes are ignored.
  const chartAfter = (snapshots: Assets[]) =>
    (snapshots as CryptoSeries[][]).reduce(advanceHudChart, emptyHudChart);
  // The ask is in cents and the probability a fraction: on the chart this asset gives 0.9 for the
  // model and 0.8 for the book.
  const btc = { asset: "BTC", modelProb: 0.9, wsAsk: 80 };

  // ETH at 0.02 takes over from BTC at 0.9 because 0.48 from undecided beats 0.4, and its book
  // falls back to 0.5 without any price. In the mover case BTC stays the symbol, yet the series
  // restarts, since probabilities and dollars can't share a line. The last case sends 121
  // snapshots, so the odd first one has to drop out.
  it.each<[string, Assets[], object]>([
    [
      "prefers the live book to the listed price",
      [[{ ...btc, favoritePrice: 0.7 }], [{ ...btc, wsAsk: null, favoritePrice: 0.7 }]],
      { mode: "model", series: [0.9, 0.9], book: [0.8, 0.7], head: { sym: "BTC", nowStr: "0.90" } },
    ],
    [
      "shows the book on the model's side when down is the favorite",
      [[{ asset: "BTC", modelProb: 0.2, favorite: "down", wsAsk: 75 }]],
      { series: [0.2], book: [0.25] },
    ],
    [
      "starts over with another asset",
      [[btc], [btc, { asset: "ETH", modelProb: 0.02 }]],
      { series: [0.02], book: [0.5] },
    ],
    [
      "starts over with the largest mover when the model is silent",
      [
        [btc],
        [
          { asset: "ETH", deltaSignedPct: 0.01 },
          { asset: "BTC", deltaSignedPct: -0.02, spotUsd: 97_250 },
        ],
      ],
      { mode: "spot", series: [97_250], book: [], head: { sym: "BTC", nowStr: "97,250", active: false } },
    ],
    [
      "skips a spot price of 0",
      [[{ asset: "BTC", spotUsd: 5 }], [{ asset: "BTC", spotUsd: 0 }]],
      { series: [5] },
    ],
    ["keeps its points when the engine stops", [[btc], []], { mode: "model", series: [0.9] }],
    [
      "holds the newest 120 points",
      [[{ ...btc, modelProb: 1, wsAsk: 99 }], ...Array(120).fill([btc])],
      { series: Array(120).fill(0.9), book: Array(120).fill(0.8) },
    ],
  ])("%s", (_name, snapshots, chart) => {
    expect(chartAfter(snapshots)).toMatchObject(chart);
  });
});

describe("trades of the crypto engine and the bot", () => {
  it("are merged into the last ten fills by the time they settled", () => {
    // BTC has an empty side and no settling time, so its direction and creation time stand in. ETH
    // is resolved but has no outcome, which keeps it out.
    const recent = [
      { asset: "BTC", side: "", direction: "up", resolved: true, outcomeCorrect: 0, createdAt: atMinute(9) },
      { asset: "ETH", resolved: true, outcomeCorrect: null, createdAt: atMinute(30) },
    ] as CryptoPositionRecord[];
    // Creation runs against settlement: M10 is created first and settles last. Sorting by creation
    // time would reverse the labels.
    const positions = Array.from({ length: 11 }, (_, index) => ({
      ticker: `M${10 - index}`,
      resolved: true,
      outcomeCorrect: 1,
      createdAt: atMinute(index),
      resolvedAt: atMinute(10 - index),
    })) as BotPosition[];

    const fills = listFills(recent, positions, "1h");
    // Twelve fills qualify, so M0 and M1 drop out. BTC and M9 share minute 9; the sort is stable
    // and crypto fills go in first, so BTC precedes M9.
    expect(fills.map(({ label }) => label).join()).toBe("M2,M3,M4,M5,M6,M7,M8,BTC 1h,M9,M10");
    expect(fills[7]).toMatchObject({ side: "UP", w: false });
  });

  it("are open while the bot holds them or the crypto engine lists them", () => {
    // Ids 1 and 2 occur in both lists, so the expected keys also show that the prefixes keep the
    // rows apart.
    const open = [
      { id: 1, filledContracts: 0, targetContracts: 5, entryLimitCents: 91 },
      { id: 2, status: "dry_run", asset: "BTC" },
    ];
    const positions = [
      { id: 1, status: "partial", filledContracts: 3, pnlUsd: 0, livePnlUsd: -2 },
      { id: 2, status: "submitted" },
      { id: 3, status: "filled", resolved: true },
      { id: 4, status: "filled" },
    ];

    const rows = listOpenRows(open as CryptoPositionRecord[], positions as BotPosition[], "15m");
    expect(rows.map(({ key }) => key).join()).toBe("c1,c2,m1,m4");
    // Nothing filled yet falls back to the 5 contracts aimed for, and the live loss of 2 replaces
    // the booked result of 0.
    expect(rows.slice(0, 3)).toMatchObject([
      { size: 5, entry: 91 },
      { label: "BTC 15m (paper)" },
      { size: 3, pnl: -2, label: "—" },
    ]);
  });
});

it("signals are new once, by the numbers of their own scanner, and at most eight at a time", () => {
  const signalsOf = (source: SignalSource, ...ids: number[]) =>
    ids.map((id) => ({ source, id }) as SignalRecord);
  const pickNew = createSignalTracker();
  // The whale ids are far above the momentum ids. With one shared maximum of 900, momentum 5 would
  // never count as new.
  const past = [...signalsOf("whale", 900), ...signalsOf("momentum", 4)];
  expect(pickNew([])).toEqual([]);
  expect(pickNew(past)).toEqual([]);

  const later = [...signalsOf("momentum", 5), ...past];
  expect(pickNew(later)).toEqual(signalsOf("momentum", 5));
  expect(pickNew(later)).toEqual([]);

  // Ids 912 down to 901, newest first, as the tracker keeps the front of the list.
  const burst = signalsOf("whale", ...Array.from({ length: 12 }, (_, index) => 912 - index));
  expect(pickNew([...burst, ...later])).toEqual(burst.slice(0, 8));

  // Deleting the history makes the scanners count from 1 again.
  pickNew([]);
  // After the reset this list is the past again, so id 1 isn't reported and only 2 is new in the
  // next call.
  pickNew(signalsOf("whale", 1));
  expect(pickNew(signalsOf("whale", 2, 1))).toEqual(signalsOf("whale", 2));
});
