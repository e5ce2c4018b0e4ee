import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition } from "#model/engine/ledger";
import { signedUsd } from "../hud/hudFormatters";
import { finiteOrNull } from "./sessionFigures";

export type Settled = Pick<BotPosition, "pnlUsd" | "outcomeCorrect" | "status">;

/** A lost bet may have made money, if most of it was sold in time, and fees may exceed what a won one made. */
export function madeMoney({ pnlUsd, outcomeCorrect }: Settled): boolean {
  return pnlUsd ? pnlUsd > 0 : outcomeCorrect === 1;
}

/** +$12.50; −$3.00 (paper) */
export function pnlText(settled: Settled): string {
  return signedUsd(finiteOrNull(settled.pnlUsd), true) + (isPaperPosition(settled) ? PAPER_MARK : "");
}

/** Follows an amount for which no money was at stake. */
export const PAPER_MARK = " (paper)";
