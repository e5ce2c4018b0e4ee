import { cryptoIntervals } from "../../markets/questions/crypto";
import { SCRIPT_INTERVAL } from "./scriptInterval";

export type Range = readonly [from: number, to: number];

/** What the asks of both sides, in cents, and the minutes left lie between. */
export type Limits = Record<"up" | "down" | "minutes", Range>;

/** Where code gets to: within limits, never, or by conditions that can't be read. */
export type Reach = Limits | "never" | "unclear";

export interface Condition {
  ifTrue: Reach;
  ifFalse: Reach;
}

export const anywhere: Limits = {
  up: [0, 100],
  down: [0, 100],
  minutes: [0, cryptoIntervals[SCRIPT_INTERVAL].minutes],
};

/** So much lies between "below 90" and "at most 90". */
const HAIR = 0.01;

export function compareFigure(figure: keyof Limits, operator: string, bound: number): Condition {
  const isInLower = operator === "<=" || operator === ">";
  const [lowest, highest] = anywhere[figure];
  const lower = { ...anywhere, [figure]: [lowest, isInLower ? bound : bound - HAIR] };
  const upper = { ...anywhere, [figure]: [isInLower ? bound + HAIR : bound, highest] };
  return operator.startsWith("<") ? { ifTrue: lower, ifFalse: upper } : { ifTrue: upper, ifFalse: lower };
}

export function not({ ifTrue, ifFalse }: Condition): Condition {
  return { ifTrue: ifFalse, ifFalse: ifTrue };
}

export function both(a: Condition, b: Condition): Condition {
  return { ifTrue: meet(a.ifTrue, b.ifTrue), ifFalse: unite(a.ifFalse, b.ifFalse) };
}

/** What lies within the limits of both */
export function meet(a: Reach, b: Reach): Reach {
  if (a === "never" || b === "never") return "never";
  if (a === "unclear" || b === "unclear") return "unclear";
  if (b === anywhere) return a;
  const narrow = (figure: keyof Limits): Range => [
    Math.max(a[figure][0], b[figure][0]),
    Math.min(a[figure][1], b[figure][1]),
  ];
  const limits = { up: narrow("up"), down: narrow("down"), minutes: narrow("minutes") };
  return Object.values(limits).some(([from, to]) => from > to) ? "never" : limits;
}

/** What lies within the limits of either: two pieces are more than limits can say. */
function unite(a: Reach, b: Reach): Reach {
  if (a === "never") return b;
  return b === "never" || a === b ? a : "unclear";
}
