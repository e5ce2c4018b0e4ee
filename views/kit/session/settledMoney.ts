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
  return markPaper(signedUsd(finiteOrNull(settled.pnlUsd), true), isPaperPosition(settled));
}

/** $3.00 (paper), where the words around it tell whether that was made or lost. Null while it is unknown. */
export function pnlSizeText(settled: Settled): string | null {
  const pnlUsd = finiteOrNull(settled.pnlUsd);
  return pnlUsd === null ? null : markPaper(signedUsd(Math.abs(pnlUsd)), isPaperPosition(settled));
}

/** Marks amounts for which no money was at stake. */
export function markPaper(text: string, isPaper: boolean): string {
  return isPaper ? `${text} (paper)` : text;
}
