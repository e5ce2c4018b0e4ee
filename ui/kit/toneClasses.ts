import type { VerdictTone } from "#model/agents/goLive/recordVerdict";

/** The text color for a good, doubtful or bad verdict. */
export const toneClasses: Record<VerdictTone, string> = {
  good: "tavrek-win",
  warn: "tavrek-warn",
  bad: "tavrek-loss",
};
