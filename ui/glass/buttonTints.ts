import { glassTints } from "./glassTints";

export type GlassButtonVariant = "default" | "primary" | "danger" | "active" | "gold";

/** Surface of each variant, and the class that gives its text and rim. */
export const buttonTints: Record<GlassButtonVariant, { surface: string; className: string }> = {
  default: { surface: glassTints.button, className: "tavrek-btn" },
  primary: {
    surface:
      "linear-gradient(90deg, rgba(29, 78, 216, 0.66), rgba(59, 130, 246, 0.62) 50%, rgba(56, 189, 248, 0.66))",
    className: "tavrek-btn-primary",
  },
  danger: {
    surface: "linear-gradient(180deg, rgba(239, 68, 68, 0.30), rgba(239, 68, 68, 0.10))",
    className: "tavrek-btn-danger",
  },
  active: {
    surface: "linear-gradient(180deg, rgba(59, 130, 246, 0.38), rgba(59, 130, 246, 0.16))",
    className: "tavrek-btn-active",
  },
  gold: {
    surface: "linear-gradient(180deg, rgba(253, 224, 71, 0.92), rgba(245, 158, 11, 0.82))",
    className: "tavrek-btn-gold",
  },
};
