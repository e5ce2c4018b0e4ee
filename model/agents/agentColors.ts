/** In a fixed order: an agent without a color of its own gets one by its index. */
export const agentColors = [
  "#A855F7",
  "#F59E0B",
  "#22C55E",
  "#38BDF8",
  "#F472B6",
  "#EF4444",
  "#14B8A6",
  "#E2E8F0",
] as const;
