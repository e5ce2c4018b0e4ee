/*
 * Turns an index into a vertical line, a point on each line series that has a value there, and a
 * tooltip listing every series. They share one `left`, taken from the position's x; heights are
 * placed on `yRange`. Which half of each range the position lies in decides the tooltip's side
 * classes.
 */
import { joinClasses } from "#ui/glass/joinClasses";
import { type AxisRange, type PlotPicture, placeOn } from "./plotParts";

export interface PlotCursorProps {
  picture: PlotPicture;
  index: number;
  heading: string;
  formatValue: (value: number | null, index: number) => string;
}

/** Marks the position under the pointer and says what lies there. */
export function PlotCursor({ picture, index, heading, formatValue }: PlotCursorProps) {
  const { xs, xRange, yRange, series } = picture;
  const x = xs[index] ?? xRange[0];
  const left = placeOn(xRange, x);
  const values = series.map((one) => one.values[index] ?? null);
  // Series with null and 40 put the tooltip at 40. If nothing has a value here, it goes to the
  // middle of the range.
  const height = values.find((value) => value !== null) ?? middleOf(yRange);
  return (
    <>
      <div className="cursor" style={{ left }} />
      {series.map(({ name, shape }, at) => {
        const value = values[at] ?? null;
        // Compared with null because a value of 0 gets its point too.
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
