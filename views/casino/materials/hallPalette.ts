/** The colors that recur in the hall's furniture. */
export const HALL_PALETTE = {
  brass: "#C79A45",
  wood: "#3a2216",
  darkWood: "#24140d",
  lacquer: "#16111a",
  felt: "#0f5b3d",
  leather: "#1c1013",
  card: "#efe6d2",
  velvet: "#5b1030",
} as const;

/** Any smoother, and flat faces mirror the lights so brightly that their bloom washes out the room. */
export const BRASS_FINISH = { metal: 0.85, rough: 0.45 } as const;

/** By machine number, round and round. */
export const TOPPER_COLORS = ["#F472B6", "#38BDF8", "#FBBF24", "#4ADE80", "#A78BFA", "#FB923C"] as const;
export const REPLAY_TOPPER_COLOR = "#2DD4BF";
