/** The tone of a log level's text. */
export const logLevelClasses: Record<string, string> = {
  DEBUG: "tavrek-missing",
  INFO: "tavrek-soft",
  WARN: "tavrek-warn",
  ERROR: "tavrek-loss",
  CRITICAL: "tavrek-loss",
};
