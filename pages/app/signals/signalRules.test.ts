/*
 * Checks the signal rules with tables of cases: which signals pass a filter, and which status a
 * signal gets beside a single position.
 */
import { expect, it } from "vitest";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { makePosition, makeSignal } from "#model/testing/ledgerRecords";
import {
  filterSignals,
  findHeldMarkets,
  type SignalFilter,
  type SignalStatus,
  signalStatus,
} from "./signalRules";

// The floor is inclusive and nothing is rounded: 60 passes a floor of 60, 59.9 does not. Signal 4
// has no confidence and appears only at 0.
it.each<[SignalFilter, number[]]>([
  [{ source: "all", minConfidence: 0 }, [1, 2, 3, 4]],
  [{ source: "all", minConfidence: 60 }, [1, 3]],
  [{ source: "whale", minConfidence: 60 }, [1]],
  [{ source: "momentum", minConfidence: 100 }, [3]],
])("lists for %o the signals %o", (filter, ids) => {
  const signals = [
    makeSignal(1, { confidence: 60 }),
    makeSignal(2, { confidence: 59.9 }),
    makeSignal(3, { confidence: 100, source: "momentum" }),
    makeSignal(4, { confidence: null }),
  ];
  expect(filterSignals(signals, filter).map(({ id }) => id)).toEqual(ids);
});

// A resolved signal without an outcome counts as lost. The snow case matches by event alone. With
// empty event tickers only ticker and direction can match, so the opposite direction stays open.
it.each<[Partial<SignalRecord>, Partial<BotPosition>, SignalStatus]>([
  [{ traded: true, resolved: true, outcomeCorrect: 1 }, {}, "won"],
  [{ resolved: true, outcomeCorrect: null }, {}, "lost"],
  [{ traded: true }, {}, "traded"],
  [{}, { status: "submitted" }, "in position"],
  [{ ticker: "snow" }, {}, "in position"],
  [{ eventTicker: "" }, { eventTicker: "" }, "in position"],
  [{ eventTicker: "", direction: "no" }, { eventTicker: "" }, "open"],
  [{}, { status: "canceled" }, "open"],
  [{}, { resolved: true }, "open"],
])("reads the signal %o beside the position %o as %s", (signal, position, status) => {
  // Signal and position share this market unless a case overrides it.
  const market = { ticker: "rain", eventTicker: "weather" };
  const held = findHeldMarkets([makePosition(1, { ...market, ...position })]);
  expect(signalStatus(makeSignal(1, { ...market, ...signal }), held)).toBe(status);
});
