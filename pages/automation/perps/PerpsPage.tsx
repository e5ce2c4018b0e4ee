import { RefreshCw } from "lucide-react";
import { useEffect } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { PageFrame } from "#ui/kit/PageFrame";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { useStoredChoice } from "#ui/state/pageStorage";
import { useStore } from "#ui/state/store";
import { PerpsBacktestPanel } from "./backtest/PerpsBacktestPanel";
import { PerpsMarketBoard } from "./markets/PerpsMarketBoard";
import { PerpsQuoteCards } from "./markets/PerpsQuoteCards";
import { PerpsRecentFills } from "./markets/PerpsRecentFills";
import { PerpsAccountLink } from "./PerpsAccountLink";
import { PerpsRewardsPanel } from "./PerpsRewardsPanel";
import { PerpsSwitchRow } from "./PerpsSwitchRow";
import { PerpsTodayCard } from "./PerpsTodayCard";
import { perpsPollError, perpsStatusCache, pollPerps, startPerpsPolling } from "./perpsPolling";
import { PerpsMarketSelection } from "./settings/PerpsMarketSelection";
import { PerpsStrategySettings } from "./settings/PerpsStrategySettings";
import { usePerpsActions } from "./usePerpsActions";
import "./perps.css";

const modeOptions = [
  { value: "simple", label: "Simple" },
  { value: "advanced", label: "Advanced" },
] as const;

/** Switches, tunes and watches the market maker for perpetual futures. */
export function PerpsPage({ title }: PageProps) {
  const [mode, setMode] = useStoredChoice("perpsUiMode", ["simple", "advanced"]);
  const [confirm, dialog] = useConfirm();
  const actions = usePerpsActions(confirm);
  const isAdvanced = mode === "advanced";
  useEffect(startPerpsPolling, []);

  return (
    <PageFrame
      title={title}
      subtitle="Polymarket Perps market maker. Rests post-only quotes around the mid to build maker volume and earn the $75k/day liquidity-rewards pool — tune where it quotes, how big, and how it handles inventory below."
      actions={
        <>
          <SegmentedControl value={mode} options={modeOptions} onChange={setMode} />
          <GlassButton icon={RefreshCw} onClick={pollPerps}>
            Refresh
          </GlassButton>
        </>
      }
    >
      <PerpsSwitchRow disabled={actions.busyAction !== null} confirm={confirm} />
      <div className="tavrek-stack">
        <PerpsTodayCard actions={actions} />
        <PerpsAccountLink actions={actions} />
        <PerpsBanners />
        <PerpsRewardsPanel />
        <PerpsStrategySettings isAdvanced={isAdvanced} />
        {isAdvanced && <PerpsBacktestPanel />}
        <PerpsMarketSelection />
        <PerpsQuoteCards />
        <PerpsMarketBoard isAdvanced={isAdvanced} />
        <PerpsRecentFills />
      </div>
      {dialog}
    </PageFrame>
  );
}

function PerpsBanners() {
  const status = useStore(perpsStatusCache);
  const pollError = useStore(perpsPollError);
  return (
    <>
      {status?.haltReason && (
        <NoticeBox tone="warn">
          <b>Quoting paused by a breaker: </b>
          {status.haltReason}
        </NoticeBox>
      )}
      {status?.account?.inLiquidation && (
        <NoticeBox tone="bad">
          <b>Your Perps account is in liquidation.</b> New orders are blocked by the exchange.
        </NoticeBox>
      )}
      <NoticeBox tone="bad">{status?.lastError}</NoticeBox>
      <NoticeBox tone="bad">{pollError}</NoticeBox>
    </>
  );
}
