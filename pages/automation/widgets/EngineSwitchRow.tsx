import type { ReactNode } from "react";
import type { EngineMode } from "#model/engine/engineState";
import { joinClasses } from "#ui/glass/joinClasses";

export interface EngineSwitchRowProps {
  mode: EngineMode;
  title: ReactNode;
  detail?: ReactNode;
  /** The switch or button, and what else belongs beside it. */
  children: ReactNode;
}

const looks: Record<EngineMode, { row?: string; title: string }> = {
  LIVE: { row: "tavrek-lit is-good", title: "tavrek-win" },
  WAITING: { row: "tavrek-lit is-paper", title: "tavrek-warn" },
  OFF: { title: "tavrek-soft" },
};

/** An engine's state and its switch. It belongs directly in the `PageFrame`, and stays in sight while the page scrolls. */
export function EngineSwitchRow({ mode, title, detail, children }: EngineSwitchRowProps) {
  return (
    <div className="tavrek-sticky">
      <div className={joinClasses("tavrek-power", looks[mode].row)}>
        <div>
          <b className={looks[mode].title}>{title}</b>
          {detail && <p>{detail}</p>}
        </div>
        {children}
      </div>
    </div>
  );
}
