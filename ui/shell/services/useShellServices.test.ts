/*
 * Checks the wording for standing instructions that fired or were blocked, with and without a
 * title and a result. Each case lays its changes over one untitled alert.
 */
import { expect, it } from "vitest";
import type { StandingEvent } from "#model/engine/events";
import { describeStandingEvent } from "./useShellServices";

/**
 * The price and the trigger differ, so a text that named the trigger would say 60¢ and fail.
 */
const alert: StandingEvent = {
  kind: "alertAbove",
  title: null,
  conditionId: "0x123456789abc",
  priceCents: 61,
  triggerCents: 60,
  blocked: false,
  result: null,
};

it.each<[Partial<StandingEvent>, string]>([
  [{}, "Alert above fired at 61¢: alert"],
  [
    { kind: "stopLoss", title: "Fed cuts", result: "sold 10 of 10 contracts at 60¢" },
    "Stop loss fired at 61¢: sold 10 of 10 contracts at 60¢ — Fed cuts",
  ],
  [{ kind: "stopLoss", blocked: true }, 'Stop loss on "0x12345678" hit 61¢ — nothing was sold.'],
  [{ blocked: true, title: "Fed", result: "No buyer." }, 'Alert above on "Fed" hit 61¢ — No buyer.'],
])("says what a standing instruction did: %j", (change, text) => {
  expect(describeStandingEvent({ ...alert, ...change })).toBe(text);
});
