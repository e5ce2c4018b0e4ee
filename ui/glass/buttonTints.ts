/** The class that gives each variant its surface, text and rim. */
export const buttonTints = {
  default: "tavrek-btn",
  primary: "tavrek-btn-primary",
  danger: "tavrek-btn-danger",
  active: "tavrek-btn-active",
  gold: "tavrek-btn-gold",
} as const;

export type GlassButtonVariant = keyof typeof buttonTints;
