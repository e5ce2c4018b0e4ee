/*
 * Shows what the next bet would cost and, if it is too small to place, what to change. The figures
 * come from the engine's sizing record, while mode and orderSize come from the configuration, so
 * the two can briefly disagree after an edit. The notice text is worked out separately from those
 * same inputs and is null when there is nothing to warn about.
 */
import { Coins } from "lucide-react";
import type { CryptoSizing } from "#model/engine/crypto";
import { MIN_CONTRACTS } from "#model/engine/minContracts";
import { formatCentsExact, formatUsd, isMissing, isPositive } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { formatCount, formatShare } from "#ui/kit/shortFormatters";

export interface CryptoSizingStripProps {
  sizing: CryptoSizing | null | undefined;
  /** Of the configuration, which is ahead of the engine's record. */
  mode: CryptoSizing["mode"];
  /**
   * Counted in contracts, so it can be compared with the record's estContracts.
   */
  orderSize: number;
}

/** What the next bet would cost, and why it couldn't be placed. */
export function CryptoSizingStrip({ sizing, mode, orderSize }: CryptoSizingStripProps) {
  if (!sizing) return null;
  // The two shares are fractions: a maxLossPct of 0.1 on a $200 balance reads as a max risk of
  // $20.
  const { balanceUsd, balancePct, maxLossPct, estCostUsd, streakMult, note } = sizing;
  const isFunded = isPositive(balanceUsd);
  return (
    <div className="crypto-sizing">
      <div className="crypto-sizing-figures">
        <span className="tavrek-label">
          <Coins className="tavrek-icon tavrek-icon-sm" aria-hidden /> Per bet
        </span>
        <b className="tavrek-num">≈ {formatUsd(estCostUsd)}</b>
        <span>
          {formatCount(sizing.estContracts, "contract")} @ ~{formatCentsExact(sizing.estPriceCents)}
        </span>
        {mode === "balance_pct" && (
          <span>
            {formatShare(balancePct, 1)} of {isFunded ? formatUsd(balanceUsd) : "balance"}
          </span>
        )}
        {isPositive(maxLossPct) && (
          <span>
            max risk {formatShare(maxLossPct, 1)}
            {isFunded && ` · ${formatUsd(balanceUsd * maxLossPct)}`}
          </span>
        )}
        {!isMissing(streakMult) && streakMult !== 1 && (
          <span className={streakMult > 1 ? "tavrek-warn" : "tavrek-muted"}>
            streak ×{streakMult.toFixed(2)}
          </span>
        )}
        {isFunded && <span className="crypto-sizing-balance">balance {formatUsd(balanceUsd)}</span>}
      </div>
      {note && <p className="tavrek-hint tavrek-warn">{note}</p>}
      <NoticeBox tone="bad">{belowMinimumText(sizing, mode, orderSize)}</NoticeBox>
    </div>
  );
}

/** Names what keeps a bet too small: the balance, else the smallest share of it that a bet may take. */
function belowMinimumText(
  { balanceUsd, balancePct, maxLossPct, estContracts, estPriceCents }: CryptoSizing,
  mode: CryptoSizing["mode"],
  orderSize: number,
): string | null {
  // Zero contracts gives no warning, and neither does the minimum itself; the text covers counts
  // from 1 up to just below it.
  if (isMissing(estContracts) || estContracts < 1 || estContracts >= MIN_CONTRACTS) return null;
  // With $3 and 3 contracts, an order size of 10 was cut by the balance, but an order size of 3 is
  // itself too small.
  const isLimitedByBalance = isPositive(balanceUsd) && (mode === "balance_pct" || estContracts < orderSize);
  if (!isLimitedByBalance) {
    return `Below Polymarket's ${MIN_CONTRACTS}-contract minimum — orders won't place. Raise your order size to ${MIN_CONTRACTS}+ contracts.`;
  }
  const funds = `only funds ${formatCount(estContracts, "contract")} at ~${formatCentsExact(estPriceCents)} — below Polymarket's ${MIN_CONTRACTS}-contract minimum, so orders won't place.`;
  // Shares that are null or zero become an empty array, which flatMap drops.
  const shares = [
    { name: "Per bet", share: mode === "balance_pct" ? balancePct : null },
    { name: "Max loss / bet", share: maxLossPct },
  ].flatMap(({ name, share }) => (isPositive(share) ? { name, share } : []));
  // Ascending order puts the smallest share first; an empty list leaves tightest undefined.
  const [tightest] = shares.sort((one, other) => one.share - other.share);
  // Compares in cents: at 97¢ five contracts need 485, so $3 falls short and $1,711 does not.
  const isBalanceEnough = balanceUsd * 100 >= MIN_CONTRACTS * (estPriceCents ?? 0);
  return tightest && isBalanceEnough
    ? `“${tightest.name}” at ${formatShare(tightest.share, 1)} of your balance ${funds} Raise it to trade.`
    : `Your ${formatUsd(balanceUsd)} balance ${funds} Add funds to trade.`;
}
