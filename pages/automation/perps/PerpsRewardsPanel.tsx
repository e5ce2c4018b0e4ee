/*
 * Shows the reward pool from the board and compares the account's seven-day maker volume, taken
 * from the status, with the volume that rewards require. Board and status can each be null
 * independently; the missing figures then reach the formatters as undefined and the bar falls back
 * to its shortest length.
 */
import type { PerpsBoard, PerpsReward, PerpsStatus } from "#model/engine/perps";
import { Card } from "#ui/kit/Card";
import { formatNumber, formatUsd, isMissing, isPositive } from "#ui/kit/formatters";
import { ProgressBar } from "#ui/kit/ProgressBar";
import { formatShare } from "#ui/kit/shortFormatters";
import { InlineStat } from "../widgets/stats";
import { formatLargeUsd } from "./perpsFormatters";

/**
 * Lower limit for the bar's fraction, so that zero progress still passes 0.01. The amounts printed
 * beside the bar are not affected.
 */
const SHORTEST_BAR = 0.01;
/**
 * With a volume coverage of 0.94 the hint adds that the total is still sampling; at exactly 0.95
 * it doesn't. A missing board or coverage counts as 1, so nothing is claimed before there is a
 * figure.
 */
const FULLY_SAMPLED = 0.95;

/** The reward pool, and how far the account is from the maker volume that earns a part of it. */
export function PerpsRewardsPanel({
  board,
  status,
}: {
  board: PerpsBoard | null;
  status: PerpsStatus | null;
}) {
  const neededUsd = board?.makerVol7dNeededUsd;
  // The local week steps in when the seven-day stats give null or undefined. A reported 0 is kept,
  // because `??` doesn't skip it.
  const myVolumeUsd = status?.stats7d?.makerVolumeUsd ?? status?.localWeek?.makerVolumeUsd;
  // A volume of 250,000 against a needed 1,000,000 gives 0.25, and from 1 on the bar changes to
  // its win tone. Requiring both to be positive keeps a missing or zero requirement out of the
  // division.
  const progress = isPositive(neededUsd) && isPositive(myVolumeUsd) ? myVolumeUsd / neededUsd : 0;
  const share = status?.stats7d?.makerShare;
  const rewards = status?.rewards ?? [];
  const isSampling = (board?.volumeCoverage ?? 1) < FULLY_SAMPLED;

  return (
    <Card className="perps-panel">
      <div className="perps-inline-stats">
        <h3>Liquidity rewards</h3>
        <InlineStat label="Pool / market / day" value={formatUsd(board?.poolPerMarketUsd)} />
        <InlineStat label="Markets" value={formatNumber(board?.activeMarkets)} />
        <InlineStat label="Exchange 7d volume" value={formatLargeUsd(board?.exchangeVol7dUsd)} />
        {rewards.length > 0 && (
          <InlineStat label="Rewards (recent)" value={formatUsd(sumRewards(rewards))} accent="good" />
        )}
      </div>
      <div className="perps-maker-share">
        <span className="tavrek-label">Maker share 7d</span>
        <ProgressBar
          label="Maker share 7d"
          fraction={Math.max(SHORTEST_BAR, progress)}
          tone={progress >= 1 ? "win" : "accent"}
        />
        <span className="tavrek-num tavrek-ink">
          {formatLargeUsd(myVolumeUsd)} / {formatLargeUsd(neededUsd)}
          {!isMissing(share) && ` · ${formatShare(share, 2)}`}
        </span>
      </div>
      <p className="tavrek-hint">
        Rewards need ≥1% of the exchange's trailing 7-day maker volume
        {isSampling && " (total still sampling)"}. Below it you earn nothing, whatever you quote. Above it,
        each market's pool splits by resting size within 5/10/20 bps of mid (weights 1 / 0.25 / 0.1, $100k cap
        per tier) × uptime. Estimates on the cards assume one competitor with your maker score; treat them as
        a ranking, not a payout.
      </p>
    </Card>
  );
}

/**
 * Each entry counts its `amount`, or its `reward` when there is no amount, or 0 when it has
 * neither. `Number` makes sure that values arriving as text are added and not joined: "1.5" and
 * "2" give 3.5.
 */
function sumRewards(rewards: readonly PerpsReward[]): number {
  return rewards.reduce((sum, { amount, reward }) => sum + Number(amount ?? reward ?? 0), 0);
}
