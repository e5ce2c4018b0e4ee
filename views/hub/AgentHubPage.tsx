import { Suspense, useState } from "react";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { formatPnlUsd } from "#ui/kit/formatters";
import { PageFrame } from "#ui/kit/PageFrame";
import { ShareButton } from "#ui/kit/share/ShareButton";
import { shareTagLine } from "#ui/kit/share/shareTagLine";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { type SessionTally, sessionPnl } from "../kit/session/sessionFigures";
import { EquityPanel, HourlyPanel, PotCard, ScannerPanel } from "./figurePanels";
import { HotMarketsPanel, LatestSignalsPanel, LatestTradesPanel } from "./listPanels";
import { findLiveView, LiveViewRegistry, loadHubView, saveHubView } from "./liveViewRegistry";
import { useSessionPots } from "./useSessionPots";
import "./hub.css";

const viewOptions = LiveViewRegistry.map(({ id, label, icon: Icon }) => ({
  value: id,
  label,
  icon: <Icon size={14} aria-hidden />,
}));

/** A live view of what the bot and the agents do, over the figures of the session. */
export function AgentHubPage({ title }: PageProps) {
  const [viewId, setViewId] = useState(loadHubView);
  const { label, blurb, scene: Scene } = findLiveView(viewId);
  const pots = useSessionPots();

  const pickView = (id: string) => {
    setViewId(id);
    saveHubView(id);
  };

  return (
    <PageFrame
      title={title}
      subtitle={blurb}
      actions={
        <>
          <SegmentedControl value={viewId} options={viewOptions} onChange={pickView} />
          <ShareSession pots={pots} />
        </>
      }
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <Suspense key={viewId} fallback={<p className="tavrek-card hub-empty is-scene">Loading {label}…</p>}>
          <Scene />
        </Suspense>
        <div className="tavrek-halves">
          <PotCard tone="good" label="Wins pot · this session" count={pots.wins} pnlUsd={pots.winPnl} />
          <PotCard tone="bad" label="Losses pot · this session" count={pots.losses} pnlUsd={pots.lossPnl} />
        </div>
        <div className="tavrek-thirds">
          <EquityPanel />
          <HourlyPanel />
          <ScannerPanel pots={pots} />
          <HotMarketsPanel />
          <LatestSignalsPanel />
          <LatestTradesPanel />
        </div>
      </div>
    </PageFrame>
  );
}

function ShareSession({ pots }: { pots: SessionTally }) {
  const pnl = sessionPnl(useCurrentAccount());
  const result = pnl === null ? "" : ` P&L: ${formatPnlUsd(pnl)}`;
  return (
    <ShareButton
      size="sm"
      text={`Tavrek Wendrel session${result} (${pots.wins}W / ${pots.losses}L). ${shareTagLine}`}
    />
  );
}
