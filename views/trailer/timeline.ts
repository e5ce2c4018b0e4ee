import { makerDomain } from "#model/product/productLinks";
import type { CinemaShot, ShotKind } from "../kit/camera/cameraShot";

export const trailerFormats = {
  landscape: { width: 1920, height: 1080, label: "16:9" },
  reel: { width: 1080, height: 1920, label: "9:16 Reels" },
} as const;

export type TrailerFormat = keyof typeof trailerFormats;
/** As it is offered, in seconds. With its cards a film runs a little longer. */
export type TrailerLength = 30 | 60;

export interface CardStep {
  kind: "card";
  dur: number;
  title: string;
  sub?: string;
  end?: boolean;
}

export interface ShotStep {
  kind: "shot";
  dur: number;
  view: string;
  shot: CinemaShot;
  caption?: string;
}

export type TrailerStep = CardStep | ShotStep;

interface ViewPlan {
  view: string;
  card: string;
  moves: [kind: ShotKind, seconds: number, caption?: string][];
}

export const trailerOpeningCard = { title: "TAVREK WENDREL", sub: "AI agents that trade Polymarket" };
const trailerClosingCard = { title: "TAVREK WENDREL", sub: `Free · ${makerDomain}` };

const casino = { view: "casino", card: "Your AI agents, at work" };
const penthouse = { view: "penthouse", card: "Each one at its own desk" };
const poker = { view: "poker", card: "Scored against the market" };
const racetrack = { view: "racetrack", card: "Every trade, a race to settlement" };

// biome-ignore format: a table
const shortTrailerPlan: ViewPlan[] = [
  { ...casino, moves: [["establish", 3.2, "Every real tool call, staged live"], ["push", 3]] },
  { ...penthouse, moves: [["establish", 3, "Claude, Cursor, Codex: any MCP client"], ["close", 2.8, "A forecast before every buy"], ["orbit", 3]] },
  { ...poker, moves: [["push", 3], ["close", 2.6, "Fair value vs the price, settled for real"]] },
  { ...racetrack, moves: [["establish", 3], ["orbit", 2.8, "Live on Polymarket"]] },
];

// biome-ignore format: a table
const longTrailerPlan: ViewPlan[] = [
  { ...casino, moves: [["establish", 4, "Every real tool call, staged live"], ["push", 3.6], ["close", 3.2, "Signals, orders and wins, as they happen"], ["reveal", 3.6]] },
  { ...penthouse, moves: [["establish", 4, "Claude, Cursor, Codex: any MCP client"], ["push", 3.4], ["close", 3.4, "A forecast before every buy"], ["orbit", 4, "Inside your caps, on paper or live"]] },
  { ...poker, moves: [["establish", 3.4], ["push", 3.4, "Fair value vs the price"], ["close", 3.2, "Brier-scored when it settles"]] },
  { ...racetrack, moves: [["establish", 3.6], ["push", 3.2], ["orbit", 3.6, "Live on Polymarket"]] },
];

const films = {
  30: { plan: shortTrailerPlan, openingS: 2.2, cardS: 1.7, closingS: 2.8 },
  60: { plan: longTrailerPlan, openingS: 2.8, cardS: 2.2, closingS: 3.4 },
};

/**
 * A first seed that is one higher swings every camera move to the other side. `sharePrefix` stands before what the film
 * says of itself, as it does in every text to share.
 */
export function buildTrailerTimeline(length: TrailerLength, firstSeed = 0, sharePrefix = ""): TrailerStep[] {
  const { plan, openingS, cardS, closingS } = films[length];
  const { title, sub } = trailerOpeningCard;
  const steps: TrailerStep[] = [{ kind: "card", dur: openingS, title, sub: sharePrefix + sub }];
  let seed = firstSeed;
  for (const { view, card, moves } of plan) {
    steps.push({ kind: "card", dur: cardS, title: card });
    for (const [kind, dur, caption] of moves) {
      steps.push({ kind: "shot", dur, view, caption, shot: { kind, dur, seed: seed++ } });
    }
  }
  return [...steps, { kind: "card", dur: closingS, ...trailerClosingCard, end: true }];
}

export function timelineSeconds(steps: readonly TrailerStep[]): number {
  return steps.reduce((sum, { dur }) => sum + dur, 0);
}

/** `local` is the time inside the step. Null past the end. */
export function timelineStepAt(steps: readonly TrailerStep[], seconds: number) {
  let local = seconds;
  for (const [index, step] of steps.entries()) {
    if (local < step.dur) return { step, index, local };
    local -= step.dur;
  }
  return null;
}

/** During a card this is the view that comes next, which can then start out of sight. */
export function nextShotView(steps: readonly TrailerStep[], index: number): string | undefined {
  const isShot = (step: TrailerStep) => step.kind === "shot";
  return (steps.slice(index).find(isShot) ?? steps.findLast(isShot))?.view;
}
