/** How one horse is drawn in a frame. */
export interface RacerPose {
  x: number;
  y: number;
  z: number;
  /** Heading about the vertical axis; 0 faces +x. */
  yaw: number;
  /** At 1 the horse is about 1.1 tall. */
  scale: number;
  /** Of the gait, in radians. */
  phase: number;
  /** From 0, standing, to 1, full gallop. */
  stride: number;
  /** CSS colors. The saddle cloths take the cap's. */
  coat: string;
  silks: string;
  cap: string;
  /** Strength of the halo on the ground, 0 to 1. */
  glow: number;
}

/** Bay, chestnut, dark bay, black, grey, palomino and roan: all light enough to stand out from the track at night. */
export const COAT_COLORS = [
  "#9C5B2E",
  "#C46E33",
  "#774729",
  "#4B474F",
  "#CFCBC6",
  "#D6A562",
  "#AB8577",
] as const;
