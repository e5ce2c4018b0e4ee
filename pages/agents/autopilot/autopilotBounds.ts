/** The range of each of Autopilot's limits; all are whole numbers. */
export const autopilotBounds = {
  autopilotIntervalMin: { min: 15, max: 1440 },
  autopilotMaxRunsPerDay: { min: 1, max: 96 },
  autopilotDailyTokenBudget: { min: 50_000, max: 50_000_000 },
  autopilotMaxSteps: { min: 3, max: 40 },
} as const;
