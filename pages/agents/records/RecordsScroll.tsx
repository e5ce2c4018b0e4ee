import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

interface RecordsScrollProps {
  label: string;
  className?: string;
  children: ReactNode;
}

/** A long list that scrolls within its card. */
export function RecordsScroll({ label, className, children }: RecordsScrollProps) {
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <section aria-label={label} tabIndex={0} className={joinClasses("tavrek-records-scroll", className)}>
      {children}
    </section>
  );
}
