import { CircleAlert, CircleCheck, type LucideIcon, TriangleAlert, Zap } from "lucide-react";
import type { GoLiveStepState } from "#model/agents/goLive/goLiveStep";
import type { VerdictTone } from "#model/agents/goLive/recordVerdict";

/** How a step of a go-live checklist shows its state. */
export const checklistBadges: Record<GoLiveStepState, { label: string; icon: LucideIcon; tone: string }> = {
  ok: { label: "Ready", icon: CircleCheck, tone: "tavrek-win" },
  warn: { label: "Check", icon: TriangleAlert, tone: "tavrek-warn" },
  apply: { label: "Applied by Go live", icon: Zap, tone: "tavrek-accent" },
  block: { label: "Needs you", icon: CircleAlert, tone: "tavrek-loss" },
};

/** The tone of what a record verdict says. */
export const toneClasses: Record<VerdictTone, string> = {
  good: "tavrek-win",
  warn: "tavrek-warn",
  bad: "tavrek-loss",
};
