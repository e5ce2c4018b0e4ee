import type { ComponentProps } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface QuietButtonProps extends ComponentProps<"button"> {
  /** Takes all the width there is. */
  isWide?: boolean;
}

/** A text-only button for secondary actions. */
export function QuietButton({ isWide, className, ...attributes }: QuietButtonProps) {
  return (
    <button
      type="button"
      {...attributes}
      className={joinClasses("tavrek-btn-quiet", isWide && "tavrek-btn-wide", className)}
    />
  );
}
