import type { GlassPreset } from "./glassPresets";

/** The translucent background that suits a panel of each preset, where no class gives it. */
export const glassTints: Record<GlassPreset, string> = {
  chrome: "var(--tint-chrome)",
  card: "var(--tint-card)",
  button: "var(--tint-button)",
  pill: "var(--tint-pill)",
  modal: "var(--tint-modal)",
};
