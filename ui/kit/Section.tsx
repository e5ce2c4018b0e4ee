/*
 * Lays out a titled block: the `h2` is there even without a title, the description's paragraph
 * only when there is one.
 */
import type { ReactNode } from "react";

export interface SectionProps {
  title?: ReactNode;
  description?: ReactNode;
  children?: ReactNode;
}

export function Section({ title, description, children }: SectionProps) {
  return (
    <section className="tavrek-section">
      <header className="tavrek-section-head">
        <h2>{title}</h2>
        {description && <p>{description}</p>}
      </header>
      {children}
    </section>
  );
}
