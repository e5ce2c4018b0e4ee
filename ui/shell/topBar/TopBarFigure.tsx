/*
 * Draws one labelled figure of the bar; the value arrives as finished text, so formatting and the
 * choice of colour class are up to the caller.
 */
import { joinClasses } from "#ui/glass/joinClasses";

export interface TopBarFigureProps {
  label: string;
  value: string;
  /** A class that colours the value: `tavrek-win`. */
  color?: string;
  title?: string;
}

export function TopBarFigure({ label, value, color, title }: TopBarFigureProps) {
  return (
    <div className="tavrek-topfigure" title={title}>
      <span className="tavrek-label">{label}</span>
      <span className={joinClasses("tavrek-num", color)}>{value}</span>
    </div>
  );
}
