/*
 * Shows a choice of one among several options as tabs, with a single glass lens over the chosen
 * one. The caller owns `value`: a click only reports the option, and the value that comes back
 * marks the tab as selected and goes to `useGlassHighlight`, together with the refs of track and
 * lens.
 */
import { type ReactNode, useRef } from "react";
import { GlassLensPill } from "./GlassLensPill";
import { joinClasses } from "./joinClasses";
import { useGlassHighlight } from "./useGlassHighlight";
import { useRovingTabIndex } from "./useRovingTabIndex";

export interface SegmentOption<Value extends string> {
  /**
   * Must be unique among the options, since it is both the React key and the button's
   * `data-glass-key`.
   */
  value: Value;
  label: ReactNode;
  icon?: ReactNode;
  title?: string;
}

export interface SegmentedControlProps<Value extends string> {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly SegmentOption<Value>[];
  size?: "sm" | "xs";
  className?: string;
  /** Lets the options take several rows. */
  wrap?: boolean;
  /** Background of the lens over the chosen option. */
  lensTint?: string;
}

export function SegmentedControl<Value extends string>({
  value,
  onChange,
  options,
  size = "sm",
  className,
  wrap,
  lensTint,
}: SegmentedControlProps<Value>) {
  const track = useRef<HTMLDivElement>(null);
  const lens = useRef<HTMLDivElement>(null);
  // The number of options is passed along because adding or removing one can shift the chosen tab
  // while `value` stays the same.
  useGlassHighlight(track, lens, value, "x", [options.length]);
  useRovingTabIndex(track);

  return (
    <div
      ref={track}
      role="tablist"
      className={joinClasses("tavrek-segmented", size === "xs" && "is-xs", wrap && "is-wrapping", className)}
    >
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          role="tab"
          aria-selected={option.value === value}
          data-glass-key={option.value}
          title={option.title}
          onClick={() => onChange(option.value)}
        >
          {option.icon}
          {option.label}
        </button>
      ))}
      <GlassLensPill lensRef={lens} tint={lensTint} />
    </div>
  );
}
