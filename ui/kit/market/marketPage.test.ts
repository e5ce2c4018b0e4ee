/*
 * Tests the look-up of market pages and their opening against a stubbed bridge. Found addresses
 * outlive a test, because the module's cache is not reset between them, so each test uses an event
 * or ticker of its own.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { marketUrlFor, openMarketPage } from "./marketPage";

const marketUrl = vi.fn();
const openExternal = vi.fn();

// A reset also drops answers that an earlier test set up, which clearing the calls alone would
// not.
beforeEach(() => {
  marketUrl.mockReset();
  openExternal.mockReset();
  vi.stubGlobal("window", { tavrek: { polymarket: { marketUrl }, app: { openExternal } } });
});

it("asks once for all markets of an event, and again for another network", async () => {
  marketUrl.mockResolvedValue({ url: "https://example.com/fed" });
  // The second call starts before the first is answered, so it has to share the pending promise,
  // not a finished address.
  await Promise.all([
    openMarketPage({ ticker: "FED-25", eventTicker: "FED", env: "mainnet" }),
    openMarketPage({ ticker: "FED-50", eventTicker: "FED", env: "mainnet" }),
  ]);
  expect(marketUrl).toHaveBeenCalledTimes(1);
  expect(openExternal.mock.calls).toEqual([["https://example.com/fed"], ["https://example.com/fed"]]);

  // The network is part of the key: `mainnet|FED` and `testnet|FED` are separate entries.
  await marketUrlFor({ ticker: "FED-25", eventTicker: "FED", env: "testnet" });
  expect(marketUrl).toHaveBeenCalledTimes(2);
});

it("asks again after a look-up that found nothing", async () => {
  // A rejection and an empty address both end as an empty string, which removes the entry, so each
  // later call asks anew.
  marketUrl.mockRejectedValueOnce(new Error("down")).mockResolvedValueOnce({ url: "" });
  expect(await openMarketPage({ ticker: "BTC" })).toBe(false);
  expect(await openMarketPage({ ticker: "BTC" })).toBe(false);
  expect(openExternal).not.toHaveBeenCalled();

  marketUrl.mockResolvedValue({ url: "https://example.com/btc" });
  await openMarketPage({ ticker: "BTC" });
  expect(openExternal).toHaveBeenCalledWith("https://example.com/btc");
});
