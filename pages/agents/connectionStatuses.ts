import { CircleCheck, CircleMinus, CircleX, type LucideIcon, TriangleAlert } from "lucide-react";

export type ConnectionStatus = "ok" | "warn" | "fail" | "off";

/** How one row of the connection check ended. */
export const checkStatusWords: Record<ConnectionStatus, { word: string; icon: LucideIcon; tone: string }> = {
  ok: { word: "OK", icon: CircleCheck, tone: "tavrek-win" },
  warn: { word: "Attention", icon: TriangleAlert, tone: "tavrek-warn" },
  fail: { word: "Broken", icon: CircleX, tone: "tavrek-loss" },
  off: { word: "Off", icon: CircleMinus, tone: "tavrek-missing" },
};

/** The pages on which a connection can be mended. */
export const checkNavPages = ["api", "settings", "remote", "agents", "logs"] as const;
