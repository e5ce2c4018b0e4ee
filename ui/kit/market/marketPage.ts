import type { MarketReference } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";

/** Addresses found, and look-ups under way, by network and event. */
const addresses = new Map<string, Promise<string>>();

/** The address of a market's page at the exchange; empty when there is none. Never fails. */
export function marketUrlFor(market: MarketReference): Promise<string> {
  const key = `${market.env ?? ""}|${market.eventTicker || market.ticker || ""}`;
  const known = addresses.get(key);
  if (known) return known;
  const address = requestUrl(market).then((url) => {
    // The engine may have been down: the next click asks again.
    if (!url) addresses.delete(key);
    return url;
  });
  addresses.set(key, address);
  return address;
}

/** Opens the page in the default browser. False when there is none. */
export async function openMarketPage(market: MarketReference): Promise<boolean> {
  const url = await marketUrlFor(market);
  if (!url) return false;
  try {
    await tavrek.app.openExternal(url);
    return true;
  } catch {
    return false;
  }
}

async function requestUrl({ ticker, eventTicker, env }: MarketReference): Promise<string> {
  try {
    const answer = await tavrek.polymarket.marketUrl({ ticker, eventTicker, env });
    return answer?.url || "";
  } catch {
    return "";
  }
}
