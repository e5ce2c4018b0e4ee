/**
 * Names the tones of HUD lines and marks and gives each its colours in two tables. Both are
 * records over `Tone`, so a new tone doesn't compile until each has an entry.
 */
export type Tone = "neutral" | "win" | "loss" | "whale" | "momo" | "forge" | "test" | "opt" | "gold";

/** A dark fill and a bright edge. */
export const TONE_COLORS: Record<Tone, { fg: string; edge: string }> = {
  neutral: { fg: "#1b1530", edge: "#ffffff" },
  win: { fg: "#0f5132", edge: "#22C55E" },
  loss: { fg: "#7f1d1d", edge: "#EF4444" },
  whale: { fg: "#3b0764", edge: "#A855F7" },
  momo: { fg: "#831843", edge: "#EC4899" },
  forge: { fg: "#7c2d12", edge: "#F59E0B" },
  test: { fg: "#134e4a", edge: "#2DD4BF" },
  opt: { fg: "#0c4a6e", edge: "#38BDF8" },
  gold: { fg: "#713f12", edge: "#FBBF24" },
};

/**
 * Light lettering for dark fills; `drawMarks` puts it on the fill from `TONE_COLORS`. Edges can
 * differ between the tables, as for `whale`.
 */
export const BUBBLE_TONES: Record<Tone, { edge: string; text: string }> = {
  neutral: { edge: "#c4b5fd", text: "#ffffff" },
  win: { edge: "#22C55E", text: "#bbf7d0" },
  loss: { edge: "#EF4444", text: "#fecaca" },
  whale: { edge: "#38BDF8", text: "#e0f2fe" },
  momo: { edge: "#F472B6", text: "#fce7f3" },
  forge: { edge: "#F59E0B", text: "#fef3c7" },
  test: { edge: "#2DD4BF", text: "#ccfbf1" },
  opt: { edge: "#38BDF8", text: "#e0f2fe" },
  gold: { edge: "#FBBF24", text: "#FDE68A" },
};
