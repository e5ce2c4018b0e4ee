/*
 * Supplies the layout blocks from which the guide's sections are built: cards, tiles, numbered
 * steps, bullets and inline page names. They hold no state and only wrap what they are given in
 * fixed markup and class names. Steps and bullets render list items, so they belong inside their
 * matching list component.
 */
import type { LucideIcon } from "lucide-react";
import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";

/**
 * Each value ends up in a class name, as "win" in is-win, so a new tone also needs its styles.
 */
export type GuideTone = "win" | "loss" | "warn" | "purple";

interface BlockProps {
  /**
   * The component itself, not an element, so that each block sets the icon's classes and hides it
   * from screen readers.
   */
  icon: LucideIcon;
  title: string;
  children: ReactNode;
}

/** A card of running text. */
export function GuideCard({ tone, children }: { tone?: GuideTone; children: ReactNode }) {
  // Without a tone the second argument is undefined, and the card gets neither has-tone nor an is-
  // class.
  return <Card className={joinClasses("tavrek-guide-card", tone && `has-tone is-${tone}`)}>{children}</Card>;
}

/**
 * The children land inside a paragraph, so pass text and inline elements only; GuideTopic and
 * GuideToneCard use a div and can take whole paragraphs.
 */
export function GuideTile({ icon: Icon, title, children }: BlockProps) {
  return (
    <Card className="tavrek-guide-tile">
      <h3>
        <span className="tavrek-guide-mark">
          <Icon className="tavrek-icon" aria-hidden />
        </span>
        {title}
      </h3>
      <p>{children}</p>
    </Card>
  );
}

export function GuideSteps({ children }: { children: ReactNode }) {
  return <ol className="tavrek-guide-steps">{children}</ol>;
}

/** Numbered by its place in `GuideSteps`. */
export function GuideStep({ title, children }: Omit<BlockProps, "icon">) {
  return (
    <li className="tavrek-guide-row">
      <h3>{title}</h3>
      <p>{children}</p>
    </li>
  );
}

/** A sub-heading with its paragraphs, under a divider. */
export function GuideTopic({ title, children }: Omit<BlockProps, "icon">) {
  return (
    <div className="tavrek-guide-row">
      <h3>{title}</h3>
      <div>{children}</div>
    </div>
  );
}

export function GuideBullets({ children }: { children: ReactNode }) {
  return <ul className="tavrek-guide-bullets">{children}</ul>;
}

export function GuideBullet({ icon: Icon, title, children }: BlockProps) {
  return (
    <li className="tavrek-guide-row">
      <b>
        <Icon className="tavrek-icon tavrek-accent" aria-hidden />
        {title}
      </b>
      <p>{children}</p>
    </li>
  );
}

export function GuideToneCard({ icon: Icon, tone, title, children }: BlockProps & { tone: GuideTone }) {
  return (
    <div className={`tavrek-guide-tone is-${tone}`}>
      <h3>
        <Icon className="tavrek-icon" aria-hidden />
        {title}
      </h3>
      <div>{children}</div>
    </div>
  );
}

/** A page's name as the sidebar shows it. */
export function PageName({ icon: Icon, children }: Omit<BlockProps, "title">) {
  // An inline element, so that it can stand in the middle of a step's sentence.
  return (
    <b className="tavrek-guide-page">
      <Icon className="tavrek-icon tavrek-icon-sm" aria-hidden />
      {children}
    </b>
  );
}
