export type CrewAnim = "idle" | "type" | "hammer" | "look" | "wrench" | "grab" | "cheer" | "hands" | "panic";

/** One entry of a worker's queue. Times are seconds. */
export type CrewStep =
  | { k: "go"; to: string; run?: boolean }
  | { k: "work"; anim: CrewAnim; dur: number; onBeat?: () => void }
  | { k: "waitFor"; cond: () => boolean; max: number; anim?: CrewAnim }
  | { k: "do"; fn: () => void };

export function go(to: string, run = false): CrewStep {
  return { k: "go", to, run };
}

export function work(anim: CrewAnim, dur: number, onBeat?: () => void): CrewStep {
  return { k: "work", anim, dur, onBeat };
}

/** Takes no time, and may assign further steps. */
export function act(fn: () => void): CrewStep {
  return { k: "do", fn };
}
