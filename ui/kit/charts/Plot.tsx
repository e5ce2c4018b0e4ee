/*
 * Joins a canvas and HTML into one chart by placing both on the same `xRange` and `yRange`. `Plot`
 * passes its data to `PlotCanvas`, which feeds a `PlotPainter`; the painter reports the index at
 * the pointer through `onHover` into `hovered`, and that state brings up `PlotCursor`. The canvas
 * is memoized, so a hover renders the HTML again without redrawing the series. Its key lists the
 * shapes, because a painter fixes its layers when it is made.
 */
import { type CSSProperties, memo, useEffect, useLayoutEffect, useRef, useState } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlotPainter } from "./PlotPainter";
import type { PlotData } from "./plotData";
import { type AxisRange, type AxisTick, type ChartMarker, placeOn } from "./plotData";
import "uplot/dist/uPlot.min.css";

export interface PlotProps {
  /** The accessible name. */
  label: string;
  /** Memoize it: a new object is redrawn. */
  data: PlotData;
  /**
   * In the units of `xs`. Positions are React keys too, so no two ticks may share one.
   */
  xTicks?: readonly AxisTick[];
  yTicks?: readonly AxisTick[];
  /**
   * One outside `yRange` is left out. Labels serve as React keys, so they have to differ.
   */
  markers?: readonly ChartMarker[];
  /** The tooltip's heading. */
  formatHeading: (index: number) => string;
  formatValue: (value: number | null, index: number) => string;
  /** Defaults to the container's remaining height. */
  heightPx?: number;
  className?: string;
}

/** A marker within this fraction of the top gets its label below the line. */
const MARKER_NAME_SHARE = 0.09;

interface PlotCanvasProps {
  data: PlotData;
  /** Gets the index nearest the pointer, or null when it leaves. Must be stable. */
  onHover: (index: number | null) => void;
}

interface PlotCursorProps {
  data: PlotData;
  index: number;
  heading: string;
  formatValue: (value: number | null, index: number) => string;
}

/** The base of every chart: series are drawn on a canvas, all text is HTML around and above it. */
export function Plot({
  label,
  data,
  xTicks = [],
  yTicks = [],
  markers = [],
  formatHeading,
  formatValue,
  heightPx,
  className,
}: PlotProps) {
  // An index into `xs` that stays when the data changes. It can lie past the end of shorter data,
  // hence the length check before the cursor is rendered.
  const [hovered, setHovered] = useState<number | null>(null);
  const { xs, xRange, yRange, series } = data;
  const newest = findNewestPoint(data);
  // In characters, for the stylesheet: labels `5` and `100` give 3. Without ticks, the 0 keeps
  // `Math.max` from giving -Infinity.
  const labelLength = Math.max(0, ...yTicks.map((tick) => tick.label.length));

  return (
    <div
      role="img"
      aria-label={label}
      className={joinClasses("tavrek-plot", xTicks.length > 0 && "has-times", className)}
      style={{ "--label-length": labelLength, height: heightPx, minHeight: heightPx } as CSSProperties}
    >
      {yTicks.map(({ at, label, isDashed }) => (
        <div
          key={at}
          className={joinClasses("y", isDashed && "is-half")}
          style={{ bottom: placeOn(yRange, at) }}
        >
          <span>{label}</span>
        </div>
      ))}
      <PlotCanvas key={series.map(({ shape }) => shape).join()} data={data} onHover={setHovered} />
      {markers
        .filter(({ at }) => at >= yRange[0] && at <= yRange[1])
        .map(({ at, label, tone }) => (
          <div
            key={label}
            className={joinClasses("marker", tone && `is-${tone}`, isNearTop(at, yRange) && "is-below")}
            style={{ bottom: placeOn(yRange, at) }}
          >
            <span>{label}</span>
          </div>
        ))}
      {newest && <div className="point" style={newest} />}
      {xTicks.map(({ at, label }) => (
        <div key={at} className="x" style={{ left: placeOn(xRange, at) }}>
          {label}
        </div>
      ))}
      {hovered !== null && hovered < xs.length && (
        <PlotCursor data={data} index={hovered} heading={formatHeading(hovered)} formatValue={formatValue} />
      )}
    </div>
  );
}

/** The end of the first line; null for bars. */
function findNewestPoint({ xs, xRange, yRange, series: [main] }: PlotData): CSSProperties | null {
  if (!main || main.shape === "bars") return null;
  // Missing values at the end are passed over: 3, 5, null gives index 1. Nulls alone give -1,
  // where `xs` has nothing, so there is no point.
  const index = main.values.findLastIndex((value) => value !== null);
  const x = xs[index];
  const y = main.values[index] ?? null;
  if (x === undefined || y === null) return null;
  return { left: placeOn(xRange, x), bottom: placeOn(yRange, y) };
}

function isNearTop(at: number, [min, max]: AxisRange): boolean {
  // From 0 to 100, a marker at 95 gives 0.05 and is near the top; one at 90 gives 0.1 and is not.
  // A range without height gives NaN, which counts as not near.
  return (max - at) / (max - min) < MARKER_NAME_SHARE;
}

const PlotCanvas = memo(function PlotCanvas({ data, onHover }: PlotCanvasProps) {
  const host = useRef<HTMLDivElement>(null);
  const painter = useRef<PlotPainter>(null);
  // The observer's callback outlives the render that made it, so it reads the data here and not
  // from its closure.
  const latestData = useRef(data);

  useEffect(() => {
    latestData.current = data;
    // Before the element has a size there is no painter to call; the first one starts from
    // `latestData` instead.
    painter.current?.draw(data);
  }, [data]);

  // Observed before the browser paints, so that the series are in the same frame as their axes.
  useLayoutEffect(() => {
    const element = host.current;
    if (!element) return;
    const observer = new ResizeObserver(() => {
      // An element that isn't laid out measures zero. No painter is made for it, and one that
      // exists keeps its last size until there is room again.
      if (element.clientWidth === 0 || element.clientHeight === 0) return;
      painter.current ??= new PlotPainter(element, latestData.current, onHover);
      painter.current.resize(element.clientWidth, element.clientHeight);
    });
    observer.observe(element);
    // Runs for a new `onHover` as well as at unmount. Without the null, the next observer would
    // resize a painter whose plot is already destroyed.
    return () => {
      observer.disconnect();
      painter.current?.dispose();
      painter.current = null;
    };
  }, [onHover]);

  return <div ref={host} className="tavrek-canvas" />;
});

/** The crosshair and tooltip of the hovered position. */
function PlotCursor({ data, index, heading, formatValue }: PlotCursorProps) {
  const { xs, xRange, yRange, series } = data;
  const x = xs[index] ?? xRange[0];
  const left = placeOn(xRange, x);
  // In the order of the series, so that `at` finds each one's value below.
  const values = series.map((one) => one.values[index] ?? null);
  // The tooltip is placed at the first series that has a value: null, 40 gives 40. With nulls
  // alone and a range of 0 to 100, it is placed at 50.
  const height = values.find((value) => value !== null) ?? middleOf(yRange);
  return (
    <>
      <div className="cursor" style={{ left }} />
      {series.map(({ name, shape }, at) => {
        const value = values[at] ?? null;
        const isMarked = value !== null && shape !== "bars";
        return (
          isMarked && <div key={name} className="point" style={{ left, bottom: placeOn(yRange, value) }} />
        );
      })}
      <div
        className={joinClasses(
          "tavrek-charttip tavrek-floating",
          x > middleOf(xRange) && "is-left",
          height < middleOf(yRange) && "is-above",
        )}
        style={{ left, bottom: placeOn(yRange, height) }}
      >
        {heading}
        {series.map(({ name }, at) => (
          <div key={name}>
            {name} <span className="tavrek-num tavrek-ink">{formatValue(values[at] ?? null, index)}</span>
          </div>
        ))}
      </div>
    </>
  );
}

function middleOf([min, max]: AxisRange): number {
  return (min + max) / 2;
}
