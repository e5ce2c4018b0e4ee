/*
 * Feeds the chart widgets with made-up series that are computed once, when the module loads, so a
 * render draws the same figures each time. One time axis and one wave underlie the price, equity
 * and gain series; the daily bars have a formula of their own. The series differ on purpose in how
 * they show a gap: one leaves the points out, the other keeps them with null.
 */
import { BarChart } from "#ui/kit/charts/BarChart";
import { LineChart } from "#ui/kit/charts/LineChart";
import { pickTicks } from "#ui/kit/charts/pickTicks";
import { rangeOf } from "#ui/kit/charts/plotData";
import { Sparkline } from "#ui/kit/charts/Sparkline";
import { formatUsd } from "#ui/kit/formatters";
import { PriceHistoryChart } from "#ui/kit/market/PriceHistoryChart";
import { Sample } from "./Sample";

/**
 * Has to stand above the series: they are built while the module loads, and isQuiet reads it then.
 */
const START_SEC = 1_790_000_000;
/**
 * 240 samples, 360 seconds apart: they lie six minutes from each other, and the last is 1434
 * minutes after the first.
 */
const minutes = Array.from({ length: 240 }, (_, index) => START_SEC + index * 360);
/**
 * A slow swing of 9 and a quick one of 3 around 50, so the values stay between 38 and 62.
 */
const waves = minutes.map((_, index) => 50 + 9 * Math.sin(index / 19) + 3 * Math.sin(index / 3));

/**
 * Here the quiet samples are gone altogether: 13 of the 240 fall out and 227 remain.
 */
const prices = minutes.map((t, index) => ({ t, p: waves[index] ?? null })).filter(({ t }) => !isQuiet(t));
/**
 * Here each sample stays and a gap is a null. The k series starts at index 40, where it takes the
 * wave of index 36 and adds 4, so it trails p by four samples.
 */
const bothVenues = minutes.map((t, index) => ({
  t,
  p: isQuiet(t) ? null : (waves[index] ?? null),
  k: index < 40 ? null : 4 + (waves[index - 4] ?? 0),
}));
/**
 * Starts at 2000 + 150 + 0 = 2150; adding the index makes it drift upwards. It must be as long as
 * the time axis, which it is, being mapped from the same 240 samples.
 */
const equity = [{ name: "Equity", values: waves.map((wave, index) => 2000 + wave * 3 + index) }];
/**
 * Taking off 52 puts the line on both sides of zero: it starts at -2.
 */
const gains = [{ name: "P&L", values: waves.map((wave) => wave - 52) }];
/**
 * Yields bars of both signs: the first three are 8, 48 and -2, labelled 01-01 to 01-03.
 */
const days = Array.from({ length: 14 }, (_, index) => ({
  label: `01-${String(index + 1).padStart(2, "0")}`,
  value: Math.round(40 * Math.sin(index * 1.7)) + 8,
}));

const formatSigned = (usd: number | null) => formatUsd(usd, { sign: true });
/**
 * Worked out from the same values the chart draws, so a change to the equity series moves the
 * ticks along.
 */
const equityTicks = pickTicks(rangeOf(equity[0]?.values ?? []), (usd) => `$${usd}`);

export function ChartSamples() {
  return (
    <>
      <Sample title="Price history">
        <PriceHistoryChart points={prices} markers={[{ cents: 62, label: "your limit", tone: "neutral" }]} />
        <PriceHistoryChart points={prices} overlay={{ label: "Kalshi · FED-25DEC", data: bothVenues }} />
        <PriceHistoryChart points={[]} />
      </Sample>
      <Sample title="Equity, bars, sparkline">
        <LineChart
          label="Equity"
          xs={minutes}
          lines={equity}
          yTicks={equityTicks}
          formatHeading={(index) => `Sample ${index + 1}`}
          formatValue={formatUsd}
          heightPx={220}
        />
        <BarChart
          label="P&L by day"
          name="P&L"
          bars={days}
          formatValue={formatSigned}
          formatTick={(usd) => `$${usd}`}
          heightPx={220}
        />
        <Sparkline
          label="P&L over the window"
          xs={minutes}
          lines={gains}
          formatHeading={(index) => `Sample ${index + 1}`}
          formatValue={formatSigned}
          heightPx={40}
        />
      </Sample>
    </>
  );
}

/**
 * Being a function declaration it is hoisted, so the series above can call it at load; a const
 * arrow down here would throw.
 */
function isQuiet(timeSec: number): boolean {
  const minute = (timeSec - START_SEC) / 60;
  // Both ends are open: index 117 (minute 702) to 129 (minute 774) is quiet, while index 130, at
  // exactly 780, is not.
  return minute > 700 && minute < 780;
}
