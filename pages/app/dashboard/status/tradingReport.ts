/*
 * Holds the main engine's wording and the request for the trading status. The request is a plain
 * object outside the hook, so a prefetch can send it without rendering anything.
 */
import type { EngineTexts } from "#model/engine/engineState";
import { tavrek } from "#ui/bridge";
import { useEngineData } from "#ui/shell/store/useEngineData";

const PERIOD_MS = 5000;

export const mainEngineTexts: EngineTexts = {
  live: {
    title: "LIVE — placing real orders",
    detail: "Follows whale + momentum signals under the gates below. Affects this engine only.",
  },
  off: {
    title: "Paused",
    detail: "Whale and momentum signals are still recorded while paused — only order placement stops.",
  },
  notConnected: { title: "Enabled — will trade once your wallet is connected." },
};

export const tradingStatusRequest = {
  question: ["tradingStatus"],
  ask: () => tavrek.trading.status(),
} as const;

/** Why the main and the crypto engine trade, or don't. */
export function useTradingStatus() {
  const { question, ask } = tradingStatusRequest;
  // Polls every 5 seconds and, unlike the equity series, doesn't ask to follow the account.
  return useEngineData(question, ask, { everyMs: PERIOD_MS });
}
