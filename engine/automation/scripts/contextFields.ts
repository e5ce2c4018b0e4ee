import type { ScriptContextField } from "#model/engine/scripts";
import { SCRIPT_INTERVAL } from "./scriptInterval";

const liveOnly = ["bookImbalance", "spotLive", "openPositions"];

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
  edgeNetCents: "Model's probability less ask and taker fee, in cents",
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
