/*
 * Spans and buttons share one look here: both components take the look's props out, let
 * `pillClasses` turn them into class names, and pass everything else on to the element.
 */
import type { ComponentProps } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export type PillTone = "neutral" | "win" | "loss" | "warn" | "accent" | "indigo" | "pink" | "sky" | "dim";

interface PillLook {
  tone?: PillTone;
  /** Shown in capitals. */
  caps?: boolean;
  large?: boolean;
}

/** A short state or tag in a tinted capsule. */
export function Pill({ tone, caps, large, className, ...rest }: PillLook & ComponentProps<"span">) {
  return <span className={pillClasses({ tone, caps, large }, className)} {...rest} />;
}

export function PillButton({ tone, caps, large, className, ...rest }: PillLook & ComponentProps<"button">) {
  // The rest comes last, so a caller's own `type` wins over this default.
  return <button type="button" className={pillClasses({ tone, caps, large }, className)} {...rest} />;
}

function pillClasses({ tone = "neutral", caps, large }: PillLook, className?: string): string {
  // `win` gives `is-win`; neutral gives false, so it adds no class.
  const toneClass = tone !== "neutral" && `is-${tone}`;
  return joinClasses("tavrek-pill", toneClass, caps && "is-caps", large && "is-lg", className);
}
