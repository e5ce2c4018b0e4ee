/** "apply" is settled by going live itself; only "block" keeps the user from it. */
export type GoLiveStepState = "ok" | "warn" | "apply" | "block";

/** One condition of going live, with what there is to say about it. */
export interface GoLiveStep {
  id: string;
  title: string;
  state: GoLiveStepState;
  detail: string;
}

export interface GoLiveChecklist {
  steps: GoLiveStep[];
  ready: boolean;
}

export function checklistOf(steps: GoLiveStep[]): GoLiveChecklist {
  return { steps, ready: steps.every(({ state }) => state !== "block") };
}
