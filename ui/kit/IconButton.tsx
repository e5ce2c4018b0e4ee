import type { LucideIcon } from "lucide-react";
import type { ComponentProps } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface IconButtonProps extends Omit<ComponentProps<"button">, "children"> {
  icon: LucideIcon;
  /** What it does: its name, and its tooltip unless `title` says more. */
  label: string;
  isSmall?: boolean;
}

export function IconButton({ icon: Icon, label, isSmall, className, ...attributes }: IconButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      {...attributes}
      className={joinClasses("tavrek-btn-icon", isSmall && "is-xs", className)}
    >
      <Icon className={joinClasses("tavrek-icon", isSmall && "tavrek-icon-sm")} aria-hidden />
    </button>
  );
}
