/*
 * Wraps tabs in a tablist and gives `useRovingTabIndex` a ref to it, which is null until the
 * element is mounted.
 */
import { type ReactNode, useRef } from "react";
import { useRovingTabIndex } from "#ui/glass/useRovingTabIndex";

/** Holds a page's `TabButton`s. */
export function TabStrip({ children }: { children: ReactNode }) {
  const strip = useRef<HTMLDivElement>(null);
  useRovingTabIndex(strip);
  return (
    <div ref={strip} className="tavrek-tabs" role="tablist">
      {children}
    </div>
  );
}
