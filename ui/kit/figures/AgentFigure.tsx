import type { ReactNode } from "react";
import { MiniStat } from "./MiniStat";

export interface AgentFigureProps {
  label: ReactNode;
  value: ReactNode;
  /** The class of a text's tone, as `tavrek-win`. */
  tone?: string;
}

/** A small figure on an agent's card. */
export function AgentFigure({ label, value, tone }: AgentFigureProps) {
  return <MiniStat label={label} value={<span className={tone}>{value}</span>} />;
}
