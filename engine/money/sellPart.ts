import { roundCents } from "./dollars";

interface Bought {
  filledContracts: number;
  costUsd: number | null;
  feeUsd: number;
  /** Of what was sold before. */
  pnlUsd: number | null;
}

interface Changes {
  pnlUsd: number;
  filledContracts?: number;
  costUsd?: number;
  feeUsd?: number;
  outcomeCorrect?: 1 | 0;
}

/**
 * What changes once contracts were sold. After the last of them, the record still shows what was held, and counts as won
 * if it made money.
 */
export function sellPart(bought: Bought, size: number, proceedsUsd: number): Changes {
  const { filledContracts, feeUsd } = bought;
  const costUsd = bought.costUsd ?? 0;
  const share = size >= filledContracts ? 1 : size / filledContracts;
  const soldCostUsd = roundCents(costUsd * share);
  const soldFeeUsd = roundCents(feeUsd * share);
  const pnlUsd = roundCents((bought.pnlUsd ?? 0) + proceedsUsd - soldCostUsd - soldFeeUsd);
  if (share === 1) return { pnlUsd, outcomeCorrect: pnlUsd > 0 ? 1 : 0 };
  return {
    filledContracts: filledContracts - size,
    costUsd: roundCents(costUsd - soldCostUsd),
    feeUsd: roundCents(feeUsd - soldFeeUsd),
    pnlUsd,
  };
}
