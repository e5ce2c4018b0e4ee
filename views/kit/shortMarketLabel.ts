import type { Maybe } from "#model/engine/maybe";
import { shortAddress } from "#ui/kit/shortFormatters";

const MAX_LABEL_LENGTH = 24;
const MAX_ID_LENGTH = 16;

const coinsByTitleStart: [RegExp, string][] = [
  [/^(bitcoin|btc)\b/i, "BTC"],
  [/^(ethereum|eth)\b/i, "ETH"],
  [/^(solana|sol)\b/i, "SOL"],
  [/^(xrp|ripple)\b/i, "XRP"],
  [/^(dogecoin|doge)\b/i, "DOGE"],
  [/^(hyperliquid|hype)\b/i, "HYPE"],
  [/^(bnb|binance coin)\b/i, "BNB"],
];

/** Removed in this order. */
const fillers = [
  /^(will|is|does|do|can|are)\s+(there be\s+)?((the|an?)\s+)?/i,
  /\?$/,
  /\s+(tonight|today|this week|this month|in 20\d\d|by .*)$/i,
  /\bthe\s+/gi,
];

/** A market's name for a sign or a label: "Will the Lakers win tonight?" is "Lakers win". */
export function shortMarketLabel(id: Maybe<string>, title: Maybe<string>): string {
  const text = title?.trim() ?? "";
  if (text === "" || text === id) return shortMarketId(id?.trim() ?? "");
  const coin = /\bup or down\b/i.test(text) && coinsByTitleStart.find(([start]) => start.test(text));
  if (coin) return coin[1];
  return cutText(
    fillers.reduce((rest, filler) => rest.replace(filler, ""), text),
    MAX_LABEL_LENGTH,
  );
}

/** At most `length` characters, the last of them an ellipsis where some were cut. An emoji is never split. */
export function cutText(text: string, length: number): string {
  const characters = [...text];
  if (characters.length <= length) return text;
  const kept = characters.slice(0, length - 1).join("");
  return `${kept.trimEnd()}…`;
}

function shortMarketId(id: string): string {
  return /^0x[0-9a-f]{16,}$/i.test(id) ? shortAddress(id) : cutText(id, MAX_ID_LENGTH) || "market";
}
