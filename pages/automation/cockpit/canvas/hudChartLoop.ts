/*
 * Paints the sparkline, the gauge and the chart of the HUD. The loop draws once at the start, then
 * at display frames at least 70 ms apart: it asks getData for the newest values, eases the needle
 * and passes each value to its painter. A painter skips the work while value and size are
 * unchanged, and otherwise clears the canvas and calls its draw function. For a line, the values
 * become shares of the height, and plotLine turns those into points.
 */
import type { PnlPoint } from "#model/engine/ledger";
import { clamp } from "#model/values/clamp";
import { drawGlowing } from "#ui/kit/canvas/drawGlowing";
import { onDisplayFrame } from "#ui/kit/canvas/onDisplayFrame";
import { fillPolygon, strokePath } from "#ui/kit/canvas/shapes";
import { isMissing } from "#ui/kit/formatters";
import type { HudChart } from "../hudChart";
import {
  drawBrightDot,
  drawLine,
  fitCanvas,
  hudColors,
  hudFonts,
  type Point,
  pointOnCircle,
  type Size,
  type Surface,
  toPairs,
  withOpacity,
} from "./hudCanvas";

type HudCanvases = Record<"sparkline" | "gauge" | "chart", HTMLCanvasElement | null>;

interface HudChartData {
  pnlSeries: PnlPoint[] | null;
  /** 0 to 1 */
  gaugeValue: number | null;
  chart: HudChart;
}

const REDRAW_MS = 70;
const GAUGE_EASING = 0.12;
/**
 * Runs from the lower left over the top to the lower right: canvas angles grow clockwise, so the
 * middle of the sweep, 1.5π, points straight up.
 */
const gaugeArc = { center: { x: 44, y: 48 }, radius: 34, start: 0.8 * Math.PI, sweep: 1.4 * Math.PI };
const SPARKLINE_MARGIN_PX = 6;
const CHART_MARGIN_PX = 8;

/** Keeps the three small canvases up to date, until the returned function is called. */
export function hudChartLoop(canvases: HudCanvases, getData: () => HudChartData): () => void {
  const paintSparkline = createPainter(canvases.sparkline, drawSparkline);
  const paintGauge = createPainter(canvases.gauge, drawGauge);
  const paintChart = createPainter(canvases.chart, drawChart);
  let needle = 0.5;
  let drawnAtMs = 0;

  const draw = () => {
    const { pnlSeries, gaugeValue, chart } = getData();
    // Closes 12% of the distance at each draw: from 0.5 toward 1 it goes to 0.56, then to about
    // 0.613. Without a value it drifts back to the middle, unseen.
    needle += (clamp(gaugeValue ?? 0.5, 0, 1) - needle) * GAUGE_EASING;
    paintSparkline(pnlSeries);
    // Rounded to less than a pixel of the arc, so that the needle comes to rest.
    paintGauge(gaugeValue === null ? null : Number(needle.toFixed(3)));
    paintChart(chart);
  };

  draw();
  return onDisplayFrame((nowMs) => {
    if (nowMs - drawnAtMs < REDRAW_MS) return;
    drawnAtMs = nowMs;
    draw();
  });
}

/** Glowing lines are costly, so a canvas is drawn again only when its data or its size has changed. */
function createPainter<Data>(
  canvas: HTMLCanvasElement | null,
  draw: (surface: Surface, data: Data) => void,
): (data: Data) => void {
  // Undefined rather than null, so that a first value of null is painted too.
  let drawn: Data | undefined;
  return (data) => {
    const surface = fitCanvas(canvas);
    // Data is compared by identity, so it must be replaced, not changed in place, to be drawn. A
    // resize has cleared the canvas and forces a redraw.
    if (!surface || (data === drawn && !surface.isResized)) return;
    drawn = data;
    surface.context.clearRect(0, 0, surface.width, surface.height);
    draw(surface, data);
  };
}

function drawSparkline(surface: Surface, series: PnlPoint[] | null): void {
  // Missing totals are left out and the rest close up, since the points are spaced evenly and not
  // by time.
  const totals = (series ?? []).flatMap(({ totalUsd }) => (isMissing(totalUsd) ? [] : [totalUsd]));
  const line = plotLine(normalize(orFlat(totals, 0)), surface, SPARKLINE_MARGIN_PX);
  drawSeries(surface, line, 0.28, 1.5);
  drawBrightDot(surface.context, { x: surface.width - 1, y: line.at(-1)?.y ?? 0 }, 2.4, 0);
}

function drawGauge({ context, width }: Surface, needle: number | null): void {
  const { center, radius, start, sweep } = gaugeArc;
  const strokeArc = (share: number, stroke: string | CanvasGradient) => {
    context.beginPath();
    context.arc(center.x, center.y, radius, start, start + sweep * share);
    strokePath(context, stroke, 8);
  };
  context.lineCap = "round";
  strokeArc(1, withOpacity(hudColors.primary, 0.18));
  if (needle === null) return;

  const gradient = context.createLinearGradient(0, 0, width, 0);
  gradient.addColorStop(0, hudColors.primary);
  gradient.addColorStop(1, hudColors.accent);
  drawGlowing(context, hudColors.primary, 12, () => strokeArc(needle, gradient));
  drawBrightDot(context, pointOnCircle(center, radius, start + sweep * needle), 3.2, 0);
}

function drawChart(surface: Surface, { mode, series, book }: HudChart): void {
  const { context, width, height } = surface;
  const isModel = mode === "model";
  const plot = (shares: number[]) => plotLine(shares, surface, CHART_MARGIN_PX);

  for (const level of [0, 0.25, 0.5, 0.75, 1]) {
    drawLine(context, plot([level]), withOpacity(hudColors.primary, 0.12));
  }
  context.setLineDash([4, 5]);
  drawLine(context, plot([0.5]), withOpacity(hudColors.primary, 0.35));
  context.setLineDash([3, 4]);
  // The book shares the fixed scale of 0 to 1 with the model, but has none in common with spot
  // prices.
  if (isModel) drawLine(context, plot(orFlat(book, 0.5)), withOpacity(hudColors.accent, 0.55), 1.2);
  // The context keeps its dashes, and the series has to be solid.
  context.setLineDash([]);

  const values = orFlat(series, 0.5);
  // Spot prices have no fixed scale, so they are spread between 0.05 and 0.95: 100, 101 and 104
  // become 0.05, 0.275 and 0.95.
  const line = plot(isModel ? values : normalize(values).map((share) => share * 0.9 + 0.05));
  drawSeries(surface, line, 0.24, 1.9);
  drawBrightDot(context, { x: width - 2, y: line.at(-1)?.y ?? 0 }, 3.2, 12);

  context.font = hudFonts.plain;
  context.fillStyle = withOpacity(hudColors.lightSky, 0.7);
  // In the corner that the line keeps away from.
  const legendY = (line[0]?.y ?? 0) < height / 2 ? height - 14 : 22;
  context.fillText(isModel ? "— model  --- book" : "— spot (normalised)", 6, legendY);
}

function drawSeries(
  { context, width, height }: Surface,
  line: Point[],
  areaOpacity: number,
  linePx: number,
): void {
  const area = context.createLinearGradient(0, 0, 0, height);
  area.addColorStop(0, withOpacity(hudColors.accent, areaOpacity));
  area.addColorStop(1, withOpacity(hudColors.accent, 0));
  // The two bottom corners close the line into an area, which is filled first so that the line
  // lies on top.
  fillPolygon(context, toPairs([...line, { x: width, y: height }, { x: 0, y: height }]), area);
  context.lineJoin = "round";
  drawGlowing(context, hudColors.primary, 8, () => drawLine(context, line, hudColors.accent, linePx));
}

/** Spreads shares of the height, 0 at the bottom, over the width. A single one gives a level line. */
function plotLine(shares: number[], { width, height }: Size, marginPx: number): Point[] {
  // With a single point the division below would be 0 / 0, so the point is doubled.
  const spread = shares.length === 1 ? [...shares, ...shares] : shares;
  return spread.map((share, index) => ({
    x: (index / (spread.length - 1)) * width,
    y: marginPx + (1 - share) * (height - 2 * marginPx),
  }));
}

/** The smallest value becomes 0 and the largest 1; equal values all become 0. */
function normalize(values: number[]): number[] {
  const min = Math.min(...values);
  // Equal values have a range of 0, and the 1 avoids dividing by it.
  const range = Math.max(...values) - min || 1;
  return values.map((value) => (value - min) / range);
}

/**
 * Keeps empty lists from the functions above: Math.min of nothing is Infinity, and an empty line
 * has no last point for the dot.
 */
function orFlat(values: number[], level: number): number[] {
  return values.length > 0 ? values : [level];
}
