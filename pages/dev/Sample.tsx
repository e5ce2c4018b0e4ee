/*
 * Frames one group of samples as a section under its heading.
 */
import type { ReactNode } from "react";

export function Sample({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="kit-sample">
      <h2>{title}</h2>
      {children}
    </section>
  );
}
