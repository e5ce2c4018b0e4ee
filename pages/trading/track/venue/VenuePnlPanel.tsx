import { useState } from "react";
import type { VenuePnlFigures, VenuePnlInterval } from "#model/engine/venueData";
import { tavrek } from "#ui/bridge";
import { SegmentedControl, type SegmentOption } from "#ui/glass/SegmentedControl";
import { formatPnlUsd, formatUsd, isMissing } from "#ui/kit/formatters";
import { useLastKnown } from "#ui/kit/polling/useLastKnown";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { PnlFigure } from "./PnlFigure";
import { VenuePnlSparkline } from "./VenuePnlSparkline";
import "./venuePnl.css";

const intervals: SegmentOption<VenuePnlInterval>[] = [
  { value: "1d", label: "1d" },
  { value: "1w", label: "1w" },
  { value: "1m", label: "1m" },
  { value: "max", label: "All" },
];

const noPoints: [number, number][] = [];

/** The wallet's result as the exchange itself counts it. */
export function VenuePnlPanel() {
  const [interval, chooseInterval] = useState<VenuePnlInterval>("1w");
  const { data } = useEngineData(() => tavrek.polydata.userPnl(interval), 0, [interval]);
  const pnl = useLastKnown(data);

  if (pnl && !pnl.ok) return <p className="tavrek-venue-refusal">Polymarket's own P&L: {pnl.message}</p>;
  return (
    <section className="tavrek-card tavrek-venue">
      <header>
        <h3>Polymarket's books</h3>
        <p className="tavrek-hint">
          the wallet's P&L as Polymarket computes it — including rebates and rewards it pays separately
        </p>
        <SegmentedControl value={interval} onChange={chooseInterval} options={intervals} size="xs" />
      </header>
      <VenueFigures pnl={pnl ?? {}} />
    </section>
  );
}

function VenueFigures({ pnl }: { pnl: Partial<VenuePnlFigures> }) {
  const { economic_pnl, realized_pnl, unrealized_pnl, fees_paid, maker_rebate, taker_rebate } = pnl;
  const rebatesUsd = (maker_rebate ?? 0) + (taker_rebate ?? 0);
  const rewardsUsd = (pnl.reward_income ?? 0) + (pnl.referral_income ?? 0);
  return (
    <div className="tavrek-venue-figures">
      <PnlFigure label="Economic P&L" value={formatPnlUsd(economic_pnl)} tone={economic_pnl} big />
      <PnlFigure label="Realized" value={formatPnlUsd(realized_pnl)} tone={realized_pnl} />
      <PnlFigure label="Unrealized (now)" value={formatPnlUsd(unrealized_pnl)} tone={unrealized_pnl} />
      <PnlFigure label="Fees paid" value={formatUsd(isMissing(fees_paid) ? null : Math.abs(fees_paid))} />
      <PnlFigure
        label="Rebates"
        value={formatPnlUsd(rebatesUsd)}
        tone={rebatesUsd}
        title={`maker ${formatPnlUsd(maker_rebate)} · taker ${formatPnlUsd(taker_rebate)}`}
      />
      <PnlFigure label="Rewards + referrals" value={formatPnlUsd(rewardsUsd)} />
      <PnlFigure label="Volume" value={formatUsd(pnl.volume_usdc)} />
      <VenuePnlSparkline points={pnl.series ?? noPoints} />
    </div>
  );
}
