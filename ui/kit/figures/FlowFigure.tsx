import type { ReactNode } from "react";

/** A small figure of the agent flow, its name below it. */
export function FlowFigure({ label, value }: { label: ReactNode; value: ReactNode }) {
  return (
    <div className="tavrek-box tavrek-ministat">
      <span className="tavrek-num">{value}</span>
      <span className="tavrek-label">{label}</span>
    </div>
  );
}
