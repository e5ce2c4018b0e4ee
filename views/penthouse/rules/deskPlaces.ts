/*
 * Lays out the desks in one or two rows, measures the rectangle around them, and finds the desk
 * whose chair is nearest to a point. placeDesks gives the centres that deskBounds takes, and
 * nearestDesk accepts anything that has such a centre. All of it is plain arithmetic on x and z,
 * without shared state.
 */
import { CHAIR_OFFSET } from "../layout";

/** Of a desk's centre, on the floor. */
export interface DeskPlace {
  x: number;
  z: number;
}

/** The rectangle around all desks and their chairs. */
export interface DeskBounds {
  cx: number;
  cz: number;
  /** Half its length along x. */
  half: number;
  depth: number;
}

const DESK_SPACING = 3.4;
const ROW_MAX = 6;
const ROW_CENTRE_X = -0.9;
const ROW_Z = { only: -3.9, window: -5.2, inner: -1.4 };
const MARGIN = { side: 1.6, window: 0.5, chair: 1.1 };
const EMPTY_BOUNDS: DeskBounds = { cx: ROW_CENTRE_X, cz: -3.6, half: 5, depth: 2 };

export function placeDesks(count: number): DeskPlace[] {
  if (count <= ROW_MAX) return placeRow(count, ROW_Z.only);
  // Seven desks become four at the window and three in the inner row; the window row takes the odd
  // one.
  return [...placeRow(Math.ceil(count / 2), ROW_Z.window), ...placeRow(Math.floor(count / 2), ROW_Z.inner)];
}

export function deskBounds(places: readonly DeskPlace[]): DeskBounds {
  // Math.min and Math.max of nothing are infinite, which would spoil the centre and the size.
  if (places.length === 0) return EMPTY_BOUNDS;
  const [xs, zs] = [places.map(({ x }) => x), places.map(({ z }) => z)];
  const [x0, x1] = [Math.min(...xs) - MARGIN.side, Math.max(...xs) + MARGIN.side];
  const [z0, z1] = [Math.min(...zs) - MARGIN.window, Math.max(...zs) + MARGIN.chair];
  return { cx: (x0 + x1) / 2, cz: (z0 + z1) / 2, half: (x1 - x0) / 2, depth: z1 - z0 };
}

/** By the distance to its chair. The first wins a tie. */
export function nearestDesk<Desk extends DeskPlace>(
  desks: readonly Desk[],
  x: number,
  z: number,
  radius = 2.2,
): Desk | null {
  let nearest: Desk | null = null;
  let leastSquared = radius ** 2;
  for (const desk of desks) {
    const squared = (desk.x - x) ** 2 + (desk.z + CHAIR_OFFSET - z) ** 2;
    // Starting from the squared radius makes it exclusive: a chair exactly 2.2 away isn't near.
    if (squared >= leastSquared) continue;
    nearest = desk;
    leastSquared = squared;
  }
  return nearest;
}

/**
 * Centred on ROW_CENTRE_X whatever the length: two desks stand at x -2.6 and 0.8.
 */
function placeRow(length: number, z: number): DeskPlace[] {
  return Array.from({ length }, (_, index) => ({
    x: ROW_CENTRE_X + (index - (length - 1) / 2) * DESK_SPACING,
    z,
  }));
}
