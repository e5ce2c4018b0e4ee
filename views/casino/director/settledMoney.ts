import type { BotPosition } from "#model/engine/ledger";
import { signedUsd } from "../../kit/hud/hudFormatters";
import { finiteOrNull } from "../../kit/session/sessionFigures";

type Settled = Pick<BotPosition, "pnlUsd" | "outcomeCorrect" | "status">;

/** A lost bet may have made money, if most of it was sold in time, and fees may exceed what a won one made. */
export function madeMoney({ pnlUsd, outcomeCorrect }: Settled): boolean {
  return pnlUsd ? pnlUsd > 0 : outcomeCorrect === 1;
}

/** +$12.50; −$3.00 (paper) */
export function pnlText({ pnlUsd, status }: Settled): string {
  return signedUsd(finiteOrNull(pnlUsd), true) + (status === "dry_run" ? " (paper)" : "");
}
