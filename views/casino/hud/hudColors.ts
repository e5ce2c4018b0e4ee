/** Deep violet panels with cream and gold on them. */
export const HUD_COLORS = {
  cream: "#efe6cf",
  dimCream: "rgba(239, 230, 207, 0.72)",
  gold: "#FDE68A",
  dimGold: "rgba(253, 230, 138, 0.7)",
  amber: "#FBBF24",
  white: "#ffffff",
  /** For text on a bright fill. */
  ink: "#0b0614",
  pane: "rgba(14, 10, 26, 0.86)",
  rim: "rgba(255, 255, 255, 0.18)",
} as const;
