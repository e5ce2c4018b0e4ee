import type { VerdictTone } from "#model/agents/goLive/recordVerdict";

/** The tone of what a record verdict says. */
export const toneClasses: Record<VerdictTone, string> = {
  good: "tavrek-win",
  warn: "tavrek-warn",
  bad: "tavrek-loss",
};
