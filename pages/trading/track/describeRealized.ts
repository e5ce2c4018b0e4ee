/*
 * Chooses the label, value and hint of the realised result as one set. The net figure is
 * preferred, the gross one stands in for it under a label that says so, and null remains when
 * neither is known.
 */
import type { WalletPortfolio } from "#model/engine/terminalPortfolio";
import { formatUsdGrouped, formatUsdSigned, isMissing } from "#ui/kit/formatters";

type Results = Pick<
  WalletPortfolio,
  "realizedPnlUsd" | "realizedPnlNetUsd" | "realizedFeesUsd" | "settledPnlUsd"
>;

export interface RealizedTexts {
  label: string;
  valueUsd: number | null;
  hint: string;
}

/** The result after fees; before them where a fee is unknown. */
export function describeRealized(wallet: Partial<Results>): RealizedTexts {
  const { realizedPnlUsd: grossUsd, realizedPnlNetUsd: netUsd } = wallet;
  // Gross 20 without a net is labelled as before fees; a known net, even 0, keeps the plain label.
  const isGross = isMissing(netUsd) && !isMissing(grossUsd);
  return {
    label: isGross ? "Realised, before fees" : "Realised",
    valueUsd: netUsd ?? grossUsd ?? null,
    hint: explainRealized(wallet, isGross),
  };
}

function explainRealized(wallet: Partial<Results>, isGross: boolean): string {
  const { realizedPnlUsd, realizedPnlNetUsd, realizedFeesUsd, settledPnlUsd } = wallet;
  if (isGross) return "fees not deducted: some fills have an unknown fee";
  // The hint leads from gross to net, so it needs all three figures; otherwise the settlement
  // share is tried next.
  if (!isMissing(realizedPnlNetUsd) && !isMissing(realizedFeesUsd) && !isMissing(realizedPnlUsd)) {
    return `${formatUsdSigned(realizedPnlUsd)} before ${formatUsdGrouped(realizedFeesUsd)} in fees`;
  }
  if (!isMissing(settledPnlUsd)) return `${formatUsdSigned(settledPnlUsd)} of it from settlement`;
  return "sells and settlements";
}
