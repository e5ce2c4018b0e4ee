/*
 * Draws a range input and puts the value's share of the range into `--filled`: 30 between 20 and
 * 40 gives 50%. `max` must differ from `min`, because the share is divided by their difference.
 */
import type { CSSProperties } from "react";
import "./fields.css";

export interface SliderProps {
  value: number;
  /** Called while it is dragged. */
  onChange: (value: number) => void;
  min: number;
  max: number;
  step?: number;
  /** For one without a label around it. */
  ariaLabel?: string;
}

export function Slider({ onChange, ariaLabel, ...range }: SliderProps) {
  const { value, min, max } = range;
  return (
    <input
      {...range}
      type="range"
      className="tavrek-slider"
      style={{ "--filled": `${(100 * (value - min)) / (max - min)}%` } as CSSProperties}
      aria-label={ariaLabel}
      onChange={(event) => onChange(event.target.valueAsNumber)}
    />
  );
}
