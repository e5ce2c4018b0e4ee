import { type ReactNode, useRef } from "react";
import { useOneTabStop } from "#ui/glass/useOneTabStop";

/** Holds a page's `TabButton`s. */
export function TabStrip({ children }: { children: ReactNode }) {
  const strip = useRef<HTMLDivElement>(null);
  useOneTabStop(strip);
  return (
    <div ref={strip} className="tavrek-tabs" role="tablist">
      {children}
    </div>
  );
}
