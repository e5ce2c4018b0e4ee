import type { ScriptContextField } from "#model/engine/scripts";
import type { WindowReading } from "../crypto/windowReading";
import { listHooks } from "./listHooks";
import { parsePython } from "./parsePython";
import { SCRIPT_INTERVAL } from "./scriptInterval";

/** What only a running script is told */
export interface LiveFigures {
  openPositions: number;
  portfolio: { cashUsd: number; totalUsd: number };
}

/** Not recorded, so a replay finds None there */
const liveOnly = ["bookImbalance", "spotLive", "openPositions", "portfolio"];

const docs: Record<string, string> = {
  asset: 'Coin, such as "BTC"',
  interval: `Length of the window, always "${SCRIPT_INTERVAL}"`,
  minsLeft: "Minutes until the window closes",
  hourUtc: "Hour of the day in UTC, 0 to 23",
  favorite: 'The likelier side, "up" or "down"',
  favoritePrice: "The favorite's price in the market list, 0 to 1; lags behind the book",
  entryCost: "What the favorite costs on the live book, 0 to 1",
  upProb: "Market's probability of Up, 0 to 1",
  downProb: "Market's probability of Down, 0 to 1",
  upAsk: "Best ask of Up, 0 to 1; None without a real book",
  downAsk: "Best ask of Down, 0 to 1; None without a real book",
  modelProb: "Model's probability of Up from the spot price, 0 to 1",
  edgeNetCents: "What the model's likelier side gains after ask and taker fee, in cents",
  arbEdgeCents: "What both sides together cost below $1, in cents; mostly negative",
  bookImbalance: "Order flow on the Up book, -1 (selling) to 1 (buying)",
  peersAgree: "Share of the other coins that lean the same way, 0 to 1",
  marketBias: "How far all coins lean up, -1 to 1",
  spotUsd: "Coin's price in dollars",
  spotLive: "True while the spot price comes from the live feed",
  open15mUsd: "Coin's price when the window opened",
  deltaPct: "Size of the move since then, as a fraction: 0.001 is 0.1 %",
  deltaSignedPct: "The same with its sign",
  sigma1m: "Typical move of one minute, as a fraction",
  macd: "MACD line of the coin's one-minute prices, in dollars",
  macdSignal: "Its signal line",
  macdHist: "MACD less its signal line",
  macdCross: "1 when the histogram has just turned positive, -1 when negative, else 0",
  rsi: "RSI of the one-minute prices, 0 to 100",
  openPositions: "How many positions of this script are open",
};

/** The keys of `ctx`. */
export const contextFields: ScriptContextField[] = Object.entries(docs).map(([name, doc]) => ({
  name,
  doc,
  backtestable: !liveOnly.includes(name),
}));

/** Those that a window's reading has under another name, or not at all */
const otherNames: Partial<Record<string, (reading: WindowReading) => unknown>> = {
  asset: ({ coin }) => coin,
  interval: () => SCRIPT_INTERVAL,
  downProb: ({ upProb }) => 1 - upProb,
  // As it would pay: the reading's own is of a moment before.
  downAsk: (reading) => reading.quote("down").askCents / 100,
  spotLive: () => true,
  open15mUsd: ({ openUsd }) => openUsd,
};

/** These keys of what `decide` is called with. A replay has no `live` ones. */
export function readContext(
  reading: WindowReading,
  keys: readonly string[],
  live: LiveFigures | null,
): Record<string, unknown> {
  const read = (key: string): unknown => {
    if (!live && liveOnly.includes(key)) return null;
    const own = live?.[key as keyof LiveFigures] ?? otherNames[key]?.(reading);
    return own ?? reading[key as keyof WindowReading];
  };
  return Object.fromEntries(keys.map((key) => [key, read(key)]));
}

/**
 * The keys that the code can name, whole or in parts, as `f"{side}Ask"` does; all of them where it takes a record as a
 * whole. Replays would take several times as long with all of them.
 */
export function listUsedKeys(code: string): string[] {
  const keys = [...Object.keys(docs), "portfolio"];
  const records = listHooks(code).flatMap(({ params }) => params);
  const asWhole = new RegExp(`\\b(${records.join("|")})\\b(?!\\s*(\\[|\\.get\\b))`);
  if (asWhole.test(code.replace(/\bdef \w+\([^)]*\)/g, ""))) return keys;
  const words: string[] = [];
  parsePython(code).iterate({
    enter({ name, from, to }) {
      if (name.endsWith("String"))
        words.push(
          ...(code
            .slice(from, to)
            .replace(/{[^{}]*}|%./g, " ")
            .match(/\w+/g) ?? []),
        );
    },
  });
  return keys.filter((key) => words.some((word) => key.startsWith(word) || key.endsWith(word)));
}
