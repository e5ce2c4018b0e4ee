/** How often Autopilot works, and how much it may use. */
export interface AutopilotCadence {
  id: "light" | "standard" | "heavy" | "own";
  label: string;
  blurb: string;
  /** Between two runs. */
  intervalMin: number;
  maxRunsPerDay: number;
  dailyTokenBudget: number;
  /** Tool calls of one run. */
  maxSteps: number;
}

export const autopilotCadences: readonly [AutopilotCadence, ...AutopilotCadence[]] = [
  {
    id: "light",
    label: "Light",
    blurb: "A few careful looks a day. Cheapest.",
    intervalMin: 240,
    maxRunsPerDay: 3,
    dailyTokenBudget: 300_000,
    maxSteps: 8,
  },
  {
    id: "standard",
    label: "Standard",
    blurb: "Every two hours, a solid look each time.",
    intervalMin: 120,
    maxRunsPerDay: 6,
    dailyTokenBudget: 1_000_000,
    maxSteps: 12,
  },
  {
    id: "heavy",
    label: "Heavy",
    blurb: "Hourly and thorough. Costs the most.",
    intervalMin: 60,
    maxRunsPerDay: 12,
    dailyTokenBudget: 3_000_000,
    maxSteps: 20,
  },
];

/** UTF-16 code units, like the length limit of a text box. */
export const missionMaxChars = 2000;

/** Provider, connect, mission, budget, review, running. */
export const quickStartSteps = 6;
