import { type CSSProperties, useState } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlotCanvas } from "./PlotCanvas";
import { PlotCursor } from "./PlotCursor";
import { type AxisRange, type AxisTick, type ChartMarker, type PlotPicture, placeOn } from "./plotParts";

export interface PlotProps {
  /** What the picture shows, for those who don't see it. */
  label: string;
  /** The same record as long as nothing in it changed: each new one is drawn. */
  picture: PlotPicture;
  xTicks?: readonly AxisTick[];
  yTicks?: readonly AxisTick[];
  markers?: readonly ChartMarker[];
  /** Heads what is shown of the position under the pointer. */
  formatHeading: (index: number) => string;
  formatValue: (value: number | null, index: number) => string;
  /** Without it, the plot takes the room that its container has left. */
  heightPx?: number;
  className?: string;
}

/** The part of the height below which a marker's name no longer fits above its line. */
const MARKER_NAME_SHARE = 0.09;

/** The frame of every chart: the canvas holds what is drawn, all that is written lies around and above it. */
export function Plot({
  label,
  picture,
  xTicks = [],
  yTicks = [],
  markers = [],
  formatHeading,
  formatValue,
  heightPx,
  className,
}: PlotProps) {
  const [hovered, setHovered] = useState<number | null>(null);
  const { xs, xRange, yRange, series } = picture;
  const newest = findNewestPoint(picture);
  const labelLength = Math.max(0, ...yTicks.map((tick) => tick.label.length));

  return (
    <div
      role="img"
      aria-label={label}
      className={joinClasses("tavrek-plot", xTicks.length > 0 && "has-times", className)}
      style={{ "--label-length": labelLength, height: heightPx } as CSSProperties}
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
      <PlotCanvas key={series.map(({ shape }) => shape).join()} picture={picture} onHover={setHovered} />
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
        <PlotCursor
          picture={picture}
          index={hovered}
          heading={formatHeading(hovered)}
          formatValue={formatValue}
        />
      )}
    </div>
  );
}

/** Where the first line ends; bars have no such place. */
function findNewestPoint({ xs, xRange, yRange, series: [main] }: PlotPicture): CSSProperties | null {
  if (!main || main.shape === "bars") return null;
  const index = main.values.findLastIndex((value) => value !== null);
  const x = xs[index];
  const y = main.values[index] ?? null;
  if (x === undefined || y === null) return null;
  return { left: placeOn(xRange, x), bottom: placeOn(yRange, y) };
}

function isNearTop(at: number, [min, max]: AxisRange): boolean {
  return (max - at) / (max - min) < MARKER_NAME_SHARE;
}
