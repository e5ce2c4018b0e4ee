/*
 * Supplies a sample mission for an empty field and a CSS class for each Autopilot run status; the
 * Record type makes a status without a class a compile error.
 */
import type { AutopilotRunStatus } from "#model/engine/autopilot";

export const missionPlaceholder =
  "e.g. Look through markets closing in the next few days. Read the resolution rules, record honest forecasts, and trade only where the edge after Polymarket’s fee clears the minimum. Keep sizes small.";

export const runStatusClasses: Record<AutopilotRunStatus, string> = {
  running: "tavrek-accent",
  ok: "tavrek-win",
  steps: "tavrek-muted",
  budget: "tavrek-warn",
  context: "tavrek-warn",
  stopped: "tavrek-muted",
  error: "tavrek-loss",
};
