/*
 * Checks, row by row, the texts and outcomes derived from updates whose shape is not guaranteed:
 * fields may be absent, of the wrong type or contradictory.
 */
import { describe, expect, it } from "vitest";
import {
  agentOrderMessage,
  agentOrderNotice,
  agentOrderSummary,
  classifyAgentOrderOutcome,
  trimToLength,
} from "./agentOrderTexts";

const order = { action: "buy", size: 10, side: "yes", price: 45, title: "Will it rain?" };
const live = { mode: "live", agentName: "Rex" };

describe("agent order texts", () => {
  // The size "10" is a string and the price is null, so neither is a finite number and "SELL" is
  // all that remains.
  it.each([
    [order, 'BUY 10 YES @ 45¢ in "Will it rain?"'],
    [{ title: "Will it rain?" }, '"Will it rain?"'],
    [{ action: "sell", size: "10", price: null }, "SELL"],
    [null, ""],
  ])("sums up %j", (update, summary) => {
    expect(agentOrderSummary(update)).toBe(summary);
  });

  // A message wins over everything else. An agent's name alone says nothing about an order and
  // gives null.
  it.each([
    [{ ...order, message: " Filled\n at  45¢ " }, "Filled at 45¢"],
    [{ action: "buy", agentName: "Rex", status: "sent" }, "Rex — BUY (sent)"],
    [{ status: "sent" }, "(sent)"],
    [{ agentName: "Rex" }, null],
    ["filled", null],
  ])("tells what happened to %j", (update, message) => {
    expect(agentOrderMessage(update)).toBe(message);
  });

  // A status outranks the message. "constructor" must stay unknown to the lookup, which a plain
  // object would answer with an inherited member. Among messages the refusal pattern is tried
  // first, and word boundaries keep "Unfilled" from counting as filled.
  it.each([
    [{ status: "MATCHED" }, "filled"],
    [{ status: "unmatched", message: "filled" }, "refused"],
    [{ status: "constructor" }, "sent"],
    [{ message: "Order filled, then rejected" }, "refused"],
    [{ message: "There was no response from the exchange" }, "unknown"],
    [{ message: "Unfilled so far" }, "sent"],
  ])("classifies %j as %s", (update, outcome) => {
    expect(classifyAgentOrderOutcome(update)).toBe(outcome);
  });

  // The body is cut to 220 characters: "no response " takes 12, which leaves 208 of the 300 x. The
  // advice is added after the cut, so a long message cannot push it out.
  it.each([
    [
      { ...live, status: "matched", message: "Bought 10 YES" },
      { title: "Rex: LIVE order filled", body: "Bought 10 YES", isCritical: false },
    ],
    [
      { mode: "LIVE", message: `no response ${"x".repeat(300)}` },
      {
        title: "An AI agent: LIVE order outcome UNKNOWN",
        body: `no response ${"x".repeat(208)} Check Polymarket: it may have gone through.`,
        isCritical: true,
      },
    ],
    [live, { title: "Rex: LIVE order sent", body: "Open AI Agents to see it.", isCritical: false }],
    [{ ...live, status: "Blocked" }, null],
    [{ ...live, approvalId: 7, status: "matched" }, null],
    [{ mode: "paper", status: "matched" }, null],
  ])("notifies of %j", (update, notice) => {
    expect(agentOrderNotice(update)).toEqual(notice);
  });

  // Each robot takes two UTF-16 units, so slicing the string itself at 2 would keep just one.
  it("never cuts an emoji in two", () => {
    expect(trimToLength("🤖🤖🤖", 2)).toBe("🤖🤖");
  });
});
