import type { Maybe } from "#model/engine/maybe";
import type { SourceStamp } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { isMissing } from "../formatters";
import { dataSourceColors, dataSources } from "./dataSources";

export interface FreshnessDotProps {
  stamp?: SourceStamp | null;
  className?: string;
}

/** Below this age a figure counts as live. */
const LIVE_SEC = 2;
/** From here on an age is shown in minutes. */
const MINUTES_FROM_SEC = 90;

/** Says where a figure came from and how old it is. */
export function FreshnessDot({ stamp, className }: FreshnessDotProps) {
  if (!stamp) return null;
  const { source, ageSec, observedAt } = stamp;
  const text = `${dataSources[source] ?? source} · ${describeAge(ageSec)} · received ${observedAt}`;
  return (
    <span
      role="img"
      className={joinClasses("tavrek-dot", dataSourceColors[source], className)}
      title={text}
      aria-label={text}
    />
  );
}

export function describeAge(ageSec: Maybe<number>): string {
  if (isMissing(ageSec)) return "age unknown";
  if (ageSec < LIVE_SEC) return "live";
  return ageSec < MINUTES_FROM_SEC ? `${Math.round(ageSec)}s old` : `${Math.round(ageSec / 60)}m old`;
}
