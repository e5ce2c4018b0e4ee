/*
 * Wraps a single icon in a plain button and names it by its label, since the icon itself is hidden
 * from screen readers.
 */
import type { LucideIcon } from "lucide-react";
import { joinClasses } from "#ui/glass/joinClasses";
import { PlainButton, type PlainButtonProps } from "#ui/glass/PlainButton";

export interface IconButtonProps extends Omit<PlainButtonProps, "children"> {
  icon: LucideIcon;
  /** What it does: its name, and its tooltip unless `title` says more. */
  label: string;
  isSmall?: boolean;
}

export function IconButton({ icon: Icon, label, isSmall, className, ...attributes }: IconButtonProps) {
  // The caller's attributes come after the label, so a `title` replaces the tooltip; `className`
  // is joined instead.
  return (
    <PlainButton
      aria-label={label}
      title={label}
      {...attributes}
      className={joinClasses("tavrek-btn-icon", isSmall && "is-xs", className)}
    >
      <Icon className={joinClasses("tavrek-icon", isSmall && "tavrek-icon-sm")} aria-hidden />
    </PlainButton>
  );
}
