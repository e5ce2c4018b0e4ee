/** Metres, with y up. Glass at `z0`, which the agents face, and at `x0`; the video wall at `x1`, the elevator at `z1`. */
export const ROOM_BOX = { x0: -13, x1: 13, z0: -8, z1: 6.5, h: 4.4 } as const;

/** How many panes each glass wall has. */
export const PANES = { front: 10, left: 6 } as const;

/** The video wall. `w` and `h` are one screen's; `z0` and `y0` are the outer edges of the first column and the lower row. */
export const WALL_GRID = {
  x: 12.94,
  cols: 4,
  rows: 2,
  w: 2.3,
  h: 1.29,
  gap: 0.08,
  z0: -6.9,
  y0: 1.2,
} as const;

export const ELEVATOR_DOOR = { x0: 1.3, x1: 2.9, h: 2.5 } as const;
export const WALK_START = { x: 2.1, z: 5.2, yaw: 0, pitch: -0.05 } as const;

export const DESK_WIDTH = 2.9;
export const DESK_DEPTH = 0.8;
export const DESK_HEIGHT = 0.64;
/** From the desk's centre to the chair's, along z. */
export const CHAIR_OFFSET = 0.7;
export const SEAT_HEIGHT = 0.46;
