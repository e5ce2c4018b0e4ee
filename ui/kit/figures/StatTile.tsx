/*
 * Draws a card with a label, a value, an optional hint and further content, tinted by its accent.
 * Both exported tiles hand their props to one inner component, and the shareable one also fills
 * its corner with a share button. A value equal to the missing mark becomes a `ValueCell`, so a
 * formatter's text can be passed straight in.
 */
import type { ReactNode } from "react";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { joinClasses } from "#ui/glass/joinClasses";
import { missingMark } from "../formatters";
import { ShareButton } from "../share/ShareButton";
import { ValueCell } from "./ValueCell";

export type StatTileAccent = "neutral" | "good" | "bad" | "warn";

export interface StatTileProps {
  label?: ReactNode;
  value?: ReactNode;
  hint?: ReactNode;
  accent?: StatTileAccent;
  className?: string;
  /** Stands below the hint. */
  children?: ReactNode;
}

export interface ShareableStatTileProps extends StatTileProps {
  shareText: string;
}

/** The classes of a tile's surface and glow. */
const statTileTints: Record<StatTileAccent, string> = {
  neutral: "",
  good: "tavrek-lit is-good",
  bad: "tavrek-lit is-bad",
  warn: "tavrek-lit is-paper",
};

/** A value of this length gets a smaller font, so that it stays on one line. */
const LONG_VALUE_LENGTH = 12;

export function StatTile(props: StatTileProps) {
  return <Tile {...props} />;
}

/**
 * `shareText` is taken out first, so the inner tile gets only props it declares.
 */
export function ShareableStatTile({ shareText, ...props }: ShareableStatTileProps) {
  return <Tile {...props} corner={<ShareButton text={shareText} size="xs" />} />;
}

function Tile({
  label,
  value,
  hint,
  accent = "neutral",
  className,
  corner,
  children,
}: StatTileProps & { corner?: ReactNode }) {
  // Only text is measured: "$1,234,567.89" has 13 characters and is long, "$1,234.57" has 9 and is
  // not; an element never counts as long.
  const isLong = typeof value === "string" && value.length >= LONG_VALUE_LENGTH;
  return (
    <GlassPanel preset="card" className={joinClasses("tavrek-tile", statTileTints[accent], className)}>
      {corner}
      <span className="tavrek-label">{label}</span>
      <div className={joinClasses("tavrek-num tavrek-tile-value", isLong && "is-long")}>
        {value === missingMark ? <ValueCell /> : value}
      </div>
      {hint && <p className="tavrek-hint">{hint}</p>}
      {children}
    </GlassPanel>
  );
}
