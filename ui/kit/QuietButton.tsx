import { joinClasses } from "#ui/glass/joinClasses";
import { PlainButton, type PlainButtonProps } from "#ui/glass/PlainButton";

export interface QuietButtonProps extends PlainButtonProps {
  /** Takes all the width there is. */
  isWide?: boolean;
}

/** A text-only button for secondary actions. */
export function QuietButton({ isWide, className, ...attributes }: QuietButtonProps) {
  return (
    <PlainButton
      {...attributes}
      className={joinClasses("tavrek-btn-quiet", isWide && "tavrek-btn-wide", className)}
    />
  );
}
