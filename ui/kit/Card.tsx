import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export interface CardProps {
  className?: string;
  /** A text becomes the card's title. */
  header?: ReactNode;
  footer?: ReactNode;
  children?: ReactNode;
}

/**
 * A pane whose content reaches its edges: tables, rows of switches and `tavrek-knobs` bring their own
 * space, everything else lies in a `tavrek-card-body`.
 */
export function Card({ className, header, footer, children }: CardProps) {
  return (
    <section className={joinClasses("tavrek-card", className)}>
      {header && (
        <header className="tavrek-card-head">
          {typeof header === "string" ? <h3>{header}</h3> : header}
        </header>
      )}
      {children}
      {footer && <footer className="tavrek-card-foot">{footer}</footer>}
    </section>
  );
}
