import type { ReactNode } from "react";
import type { RiskLevel } from "#model/engine/terminalMarkets";
import { joinClasses } from "#ui/glass/joinClasses";
import { riskLevelClasses } from "../words/market";

export function RiskLevelChip({ level, children }: { level: RiskLevel; children?: ReactNode }) {
  return (
    <span className={joinClasses("tavrek-pill is-caps", riskLevelClasses[level])}>{children || level}</span>
  );
}
