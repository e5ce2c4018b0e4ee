/*
 * Checks the short texts shown for figures, dates, ids, orders and client counts. The first table
 * calls its formatters while the table is built, so a row already holds a finished text next to
 * the expected one. The second passes ages in seconds and has to freeze the clock first.
 */
import { expect, it, vi } from "vitest";
import { clientCountText, orderText } from "./agentTexts";
import {
  formatAgeShort,
  formatBrier,
  formatDate,
  formatShare,
  formatSignedCents,
  formatTokens,
  shortId,
} from "./shortFormatters";

it.each([
  [formatSignedCents(1.2), "+1.2¢"],
  [formatSignedCents(-0.5), "\u22120.5¢"],
  [formatSignedCents(-0.04), "0.0¢"],
  [formatShare(-0.0004, 1), "0.0%"],
  [formatShare(-0.104, 1), "-10.4%"],
  [formatDate(new Date(2025, 0, 5).toISOString()), "Jan 5, 25"],
  [formatDate("soon"), "—"],
  [formatDate(null), "—"],
  [formatTokens(1200, null), "1,200 tok"],
  [formatTokens(800, 400, true), "~1,200 tok (estimated)"],
  [formatTokens(null, undefined), "—"],
  [formatBrier(0.25), "0.2500"],
  [formatBrier(null), "—"],
  [shortId("0x12"), "0x12…"],
  [shortId("0x123456789abc"), "0x12345678…"],
  [shortId(""), "—"],
  [orderText({ action: "buy", size: 10, side: "yes", priceCents: 99.6 }), "BUY 10 YES @ 99.6¢"],
  [orderText({ action: "sell", size: 2.5, side: "no", priceCents: 7 }), "SELL 2.50 NO @ 7¢"],
  [orderText({}), "— — — @ —"],
  [clientCountText(undefined), "status unknown"],
  [clientCountText({ sessions: 0 }), "no client connected"],
  [clientCountText({ sessions: 1 }), "1 client connected"],
  [clientCountText({ sessions: 2 }), "2 clients connected"],
])("%s", (text, expected) => {
  expect(text).toBe(expected);
});

it.each([
  [-5, "0s"],
  [59.9, "59s"],
  [90, "2m"],
  [3 * 3600, "3h"],
])("%d s ago is %s", (ageSec, text) => {
  const now = Date.UTC(2026, 0, 5);
  // Only Date is faked, so the test and formatAgeShort share one now. On a running clock, 59.9 s
  // could pass 60 before it is read and give 1m.
  vi.useFakeTimers({ now, toFake: ["Date"] });
  expect(formatAgeShort(now - ageSec * 1000)).toBe(text);
  vi.useRealTimers();
});
