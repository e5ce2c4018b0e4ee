/*
 * Pins the texts for a backtest with nothing to replay: the exact headline for each reason, and
 * when the warning appears and with which fragment of its wording.
 */
import { expect, it } from "vitest";
import type { BacktestNoData } from "#model/engine/backtests";
import { missingWindowsText, noDataHeadline, type RecordedWindows } from "./noDataTexts";

// The reasons “pruned” and null have no headline of their own and get the general one.
it.each([
  ["interval", "No 5m windows recorded"],
  ["none-yet", "No 5m windows recorded yet"],
  ["collection-off", "Crypto data collection is off"],
  ["assets", "No recorded 5m windows for this strategy's coins"],
  ["pruned", "No collected data yet"],
  [null, "No collected data yet"],
])("the headline for the reason %s", (reason, headline) => {
  expect(noDataHeadline({ reason, interval: "5m" } as BacktestNoData)).toBe(headline);
});

// A null count is unknown rather than zero, so it must not warn, while an interval absent from
// byInterval counts as zero.
it.each<[RecordedWindows | null, boolean, RegExp | null]>([
  [null, true, null],
  [{ recordingInterval: "15m" }, true, null],
  [{ byInterval: { hourly: { resolved: 1 } } }, false, null],
  [{ byInterval: { hourly: { resolved: null as unknown as number } } }, true, null],
  [
    { byInterval: { hourly: { resolved: 0 } }, recordingInterval: "hourly" },
    true,
    /is collecting hourly now/,
  ],
  [{ byInterval: {}, recordingInterval: "15m" }, true, /tab \(currently 15m\)\. To test it, select “1 hour”/],
  [{ byInterval: {} }, true, /Crypto tab\. To test it/],
  [{ byInterval: {}, recordingInterval: "15m" }, false, /below, then select “1 hour”.*\)\. Until then/],
  [{ byInterval: {}, recordingInterval: "hourly" }, false, /turn it on below\. Until then/],
])("the warning for an hourly strategy with %j, recording: %s", (recorded, isRecording, warning) => {
  // A null row passes through && and demands exactly null; a pattern becomes a matcher.
  expect(missingWindowsText("hourly", recorded, isRecording)).toEqual(
    warning && expect.stringMatching(warning),
  );
});
