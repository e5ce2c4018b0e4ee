import type { GlassPreset } from "./glassPresets";

/** The translucent background that suits a panel of each preset. */
export const glassTints: Record<GlassPreset, string> = {
  chrome: "linear-gradient(180deg, rgba(13, 15, 26, 0.74), rgba(8, 8, 14, 0.7))",
  card: "linear-gradient(160deg, rgba(20, 23, 40, 0.8), rgba(12, 12, 20, 0.86))",
  button: "linear-gradient(180deg, rgba(255, 255, 255, 0.10), rgba(255, 255, 255, 0.03))",
  pill: "linear-gradient(135deg, rgba(29, 78, 216, 0.20), rgba(59, 130, 246, 0.16) 50%, rgba(56, 189, 248, 0.18))",
  modal: "linear-gradient(170deg, rgba(22, 25, 42, 0.8), rgba(12, 12, 20, 0.86))",
};
