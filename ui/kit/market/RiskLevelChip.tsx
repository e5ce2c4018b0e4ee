/*
 * Shows a risk level as a pill, toned by a table that must cover every level to compile, and
 * labelled with the level itself unless children are given.
 */
import type { ReactNode } from "react";
import type { RiskLevel } from "#model/engine/terminalMarkets";
import { Pill, type PillTone } from "../Pill";

/** The tone of a risk level's pill. */
const riskLevelClasses: Record<RiskLevel, PillTone> = {
  ok: "win",
  watch: "warn",
  risk: "loss",
  unknown: "dim",
};

export function RiskLevelChip({ level, children }: { level: RiskLevel; children?: ReactNode }) {
  return (
    <Pill tone={riskLevelClasses[level]} caps>
      {children || level}
    </Pill>
  );
}
