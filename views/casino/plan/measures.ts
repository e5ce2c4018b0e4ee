// What the hall and the seated close-ups must agree on. Metres, unless the name says otherwise.

/** Where plaques, chips and cards lie, on the blackjack tables and on the roulette layout. */
export const FELT_HEIGHT = 0.796;

/** From a blackjack table's centre toward the player, just clear of the rail. */
export const BET_CIRCLE_OFFSET = 0.785;
const SPLIT_HAND_OFFSET = 0.34;

/** How far to the side a hand and its chips lie. A split spreads to the left: the plaques stand on the right. */
export function handOffset(handCount: number, hand: number): number {
  return hand === handCount - 1 ? 0 : -SPLIT_HAND_OFFSET;
}

export const LAYOUT_ON_TABLE = { width: 2.4, depth: 1.02, y: FELT_HEIGHT } as const;

/**
 * The roulette layout's picture, in pixels: the grid of numbers at (`gx`, `gy`), the column bets right of it, then the
 * rows of dozens (`dy`) and of even-money bets (`ey`).
 */
// biome-ignore format: a table
export const ROULETTE_LAYOUT = {
  w: 1024, h: 440,
  gx: 120, gy: 24, gw: 854, gh: 230,
  colW: 46,
  dy: 262, dh: 70,
  ey: 340, eh: 70,
} as const;
/** How far the zero's triangle reaches to the left of the grid. */
export const ROULETTE_ZERO_WIDTH_PX = 90;

/** The three screens before a seated bettor; the outer two are turned in by `sideTurn` radians. */
export const SPORTSBOOK_SCREEN = {
  width: 0.62,
  height: 0.3875,
  widthPx: 1024,
  heightPx: 640,
  gap: 0.04,
  sideTurn: 0.42,
} as const;

export const CHIP = { radius: 0.04, thickness: 0.009 } as const;
export const CHIP_BUTTON = { radius: CHIP.radius * 1.15, thickness: CHIP.thickness * 4 } as const;

/** In a cabinet's own frame. `arc` radians of each reel show, and `visibleStops` symbols across them. */
export const SLOT_REELS = {
  xs: [-0.17, 0, 0.17],
  y: 1.07,
  z: 0.11,
  radius: 0.19,
  width: 0.14,
  arc: 1.8,
  visibleStops: 3.2,
} as const;

export const MARKET_ROWS_PER_MONITOR = 5;

export const SHELL_WALL_THICKNESS = 0.24;
/** Of the beams over the high-limit room's glass and its doorway. */
export const DOOR_BEAM_HEIGHT = 3;
