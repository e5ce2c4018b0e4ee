import uPlot from "uplot";
import type { BarTone, PlotSeries } from "./plotData";

/** One drawing pass over a series; `tones` returns the current bar colors. */
type Layer = (style: CSSStyleDeclaration, tones: () => readonly BarTone[]) => uPlot.Series;

const LINE_PX = 1.75;
const HALO_PX = 8;
/** Points closer than this look the same when joined by straight lines, which draw ten times as fast. */
const CURVED_FROM_PX = 3;
/** uPlot's number for values that are colors. */
const UNIT_COLOR = 3;

const curves = uPlot.paths.spline?.();
const straights = uPlot.paths.linear?.();

const smoothLine: uPlot.Series = {
  width: LINE_PX,
  cap: "round",
  paths: (plot, index, from, to) => {
    const isDense = (to - from) * CURVED_FROM_PX > plot.bbox.width / devicePixelRatio;
    return (isDense ? straights : curves)?.(plot, index, from, to) ?? null;
  },
  // A price between two breaks has no neighbour that a line could lead to.
  points: {
    show: true,
    size: LINE_PX * 2,
    width: 0,
    filter: (plot, index) => findIsolatedPoints(plot.data[index]),
  },
};

const halo: Layer = (style) => ({
  ...smoothLine,
  width: HALO_PX,
  stroke: fade(colorOf(style, "sky"), 13),
  points: { show: false },
});

const line: Layer = (style) => ({ ...smoothLine, stroke: colorOf(style, "sky") });

const filledLine: Layer = (style, tones) => {
  // Read now: a queued redraw may run after the chart has left the page, when its style is empty.
  const color = colorOf(style, "sky");
  return {
    ...line(style, tones),
    fill: (plot, index) => fadeDown(plot, index, color),
    fillTo: (plot) => plot.scales.y?.min ?? 0,
  };
};

const dashes: Layer = (style) => ({
  ...smoothLine,
  cap: "butt",
  stroke: colorOf(style, "pink"),
  // In pixels of the canvas, unlike every other length
  dash: [5, 4].map((length) => length * devicePixelRatio),
});

const bars: Layer = (style, tones) => ({
  width: 0,
  points: { show: false },
  paths: uPlot.paths.bars?.({
    size: [0.7, 40],
    radius: 0.12,
    disp: { fill: { unit: UNIT_COLOR, values: () => tones().map((tone) => fade(colorOf(style, tone), 80)) } },
  }),
});

/** What a series is drawn with, from back to front. */
export const seriesLayers: Record<PlotSeries["shape"], readonly Layer[]> = {
  area: [halo, filledLine],
  line: [halo, line],
  dashes: [dashes],
  bars: [bars],
};

function colorOf(style: CSSStyleDeclaration, tone: BarTone): string {
  return style.getPropertyValue(`--color-tavrek-${tone}`);
}

function fade(color: string, percent: number): string {
  return `color-mix(in srgb, ${color} ${percent}%, transparent)`;
}

/** A gradient from the line's highest point to the bottom. */
function fadeDown(plot: uPlot, index: number, color: string): CanvasGradient {
  const { top, height } = plot.bbox;
  const highest = plot.series[index]?.max ?? plot.scales.y?.max ?? 0;
  // A line without any value has no highest point.
  const start = Number.isFinite(highest) ? plot.valToPos(highest, "y", true) : top;
  const gradient = plot.ctx.createLinearGradient(0, start, 0, top + height);
  gradient.addColorStop(0, fade(color, 26));
  gradient.addColorStop(0.7, fade(color, 5));
  gradient.addColorStop(1, fade(color, 0));
  return gradient;
}

function findIsolatedPoints(values: ArrayLike<number | null | undefined> = []): number[] {
  const isolated: number[] = [];
  for (let index = 0; index < values.length; index++) {
    if (isDrawn(values[index]) && !isDrawn(values[index - 1]) && !isDrawn(values[index + 1]))
      isolated.push(index);
  }
  return isolated;
}

function isDrawn(value: number | null | undefined): boolean {
  return value !== null && value !== undefined;
}
