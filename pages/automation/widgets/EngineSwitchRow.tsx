import type { ReactNode } from "react";
import { joinClasses } from "#ui/glass/joinClasses";

export type EngineRowState = "live" | "waiting" | "off";

export interface EngineRow {
  state: EngineRowState;
  title: ReactNode;
  description?: ReactNode;
}

export interface EngineSwitchRowProps extends EngineRow {
  /** The switch or button, and what else belongs beside it. */
  children: ReactNode;
}

const looks: Record<EngineRowState, { row?: string; title: string }> = {
  live: { row: "tavrek-lit is-good", title: "tavrek-win" },
  waiting: { row: "tavrek-lit is-paper", title: "tavrek-warn" },
  off: { title: "tavrek-soft" },
};

/** An engine's state and its switch. It belongs directly in the `PageFrame`, and stays in sight while the page scrolls. */
export function EngineSwitchRow({ state, title, description, children }: EngineSwitchRowProps) {
  return (
    <div className="tavrek-sticky">
      <div className={joinClasses("tavrek-power", looks[state].row)}>
        <div>
          <b className={looks[state].title}>{title}</b>
          {description && <p>{description}</p>}
        </div>
        {children}
      </div>
    </div>
  );
}
