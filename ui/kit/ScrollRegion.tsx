import type { ReactNode } from "react";

export interface ScrollRegionProps {
  label: string;
  /** Limits the height and makes it scroll. */
  className: string;
  children: ReactNode;
}

/** A long list that scrolls within its card, by the keyboard too. */
export function ScrollRegion({ label, className, children }: ScrollRegionProps) {
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <section aria-label={label} tabIndex={0} className={className} style={{ outlineOffset: -2 }}>
      {children}
    </section>
  );
}
