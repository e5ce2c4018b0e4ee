/*
 * Shows a labelled figure whose text comes ready formatted in `value`, while `tone` decides the
 * colour alone: above zero is a win, below a loss, and zero, null or undefined stays plain.
 */
import { joinClasses } from "#ui/glass/joinClasses";

export interface PnlFigureProps {
  label: string;
  value: string;
  /** Its sign gives the colour. */
  tone?: number | null;
  big?: boolean;
  title?: string;
}

export function PnlFigure({ label, value, tone, big, title }: PnlFigureProps) {
  const toneClass = tone ? (tone > 0 ? "tavrek-win" : "tavrek-loss") : undefined;
  return (
    <div className={big ? "is-big" : undefined} title={title}>
      <span className="tavrek-label">{label}</span>
      <span className={joinClasses("tavrek-num", toneClass)}>{value}</span>
    </div>
  );
}
