/*
 * Shows one live scene at a time, with the session's pots and panels below it. The scene comes
 * from the view registry, by the id the user picked or, during a trailer, by the id the film asks
 * for. `TrailerPlayer` steers the page through callbacks: one sets the view, the other sets the
 * target that scenes receive through context. The pots are fetched once here and shared by the
 * cards, the scanner panel and the share text.
 */
import { Clapperboard } from "lucide-react";
import { Suspense, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { SegmentedControl } from "#ui/glass/SegmentedControl";
import { formatPnlUsd } from "#ui/kit/formatters";
import { PageFrame } from "#ui/kit/PageFrame";
import { ShareButton } from "#ui/kit/share/ShareButton";
import { shareTagLine } from "#ui/kit/share/shareTagLine";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useCurrentAccount } from "#ui/shell/store/useCurrentAccount";
import { type SessionTally, sessionPnl } from "../kit/session/sessionFigures";
import { type TrailerTarget, TrailerTargetContext } from "../kit/trailerTarget";
import { TrailerPlayer } from "../trailer/TrailerPlayer";
import { EquityPanel, HourlyPanel, PotCard, ScannerPanel } from "./figurePanels";
import { HotMarketsPanel, LatestSignalsPanel, LatestTradesPanel } from "./listPanels";
import { findLiveView, LiveViewRegistry, loadHubView, saveHubView } from "./liveViewRegistry";
import { useSessionPots } from "./useSessionPots";
import "./hub.css";

const TRAILER_TOOLTIP =
  "Play a planned film of the hub, with camera moves, title cards and captions, and record it for reels";

/**
 * Built once, when the module loads, as the registry doesn't depend on the page's state.
 */
const viewOptions = LiveViewRegistry.map(({ id, label, icon: Icon }) => ({
  value: id,
  label,
  icon: <Icon size={14} aria-hidden />,
}));

/** A live view of what the bot and the agents do, over the figures of the session. */
export function AgentHubPage({ title }: PageProps) {
  // Passed as a function, so the stored choice is read on mount and not on each render.
  const [viewId, setViewId] = useState(loadHubView);
  const [isTrailerOpen, setTrailerOpen] = useState(false);
  const [trailerTarget, setTrailerTarget] = useState<TrailerTarget | null>(null);
  // Kept apart from `viewId`, so that a film can switch views without overwriting the user's
  // choice. Null means that no film has a say.
  const [filmedViewId, setFilmedViewId] = useState<string | null>(null);
  const { id: shownId, label, scene: Scene } = findLiveView(filmedViewId ?? viewId);
  const pots = useSessionPots();

  const pickView = (id: string) => {
    // While a film sets the view, a pick is stored but shows only once `filmedViewId` is null
    // again.
    setViewId(id);
    saveHubView(id);
  };

  const closeTrailer = () => {
    setTrailerOpen(false);
    // Brings back the view the user had picked.
    setFilmedViewId(null);
  };

  // The key on `Suspense` gives each view its own boundary, so a switch mounts the new scene
  // afresh and shows its own loading text while its code arrives. Until the pots are known, the
  // cards get null rather than 0, which keeps "not known yet" apart from "no wins".
  return (
    <PageFrame
      title={title}
      subtitle={<Blurb viewId={shownId} />}
      isSubtitleWide
      actions={
        <>
          <SegmentedControl value={shownId} options={viewOptions} onChange={pickView} />
          <GlassButton
            isSmall
            icon={Clapperboard}
            title={TRAILER_TOOLTIP}
            onClick={() => setTrailerOpen(true)}
          >
            Trailer
          </GlassButton>
          <ShareSession pots={pots} />
        </>
      }
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <Suspense key={shownId} fallback={<p className="tavrek-card hub-empty is-scene">Loading {label}…</p>}>
          <TrailerTargetContext value={trailerTarget}>
            <Scene />
          </TrailerTargetContext>
        </Suspense>
        <div className="tavrek-halves">
          <PotCard
            tone="good"
            label="Wins pot · this session"
            count={pots?.wins ?? null}
            pnlUsd={pots?.winPnl ?? null}
          />
          <PotCard
            tone="bad"
            label="Losses pot · this session"
            count={pots?.losses ?? null}
            pnlUsd={pots?.lossPnl ?? null}
          />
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
      {isTrailerOpen && (
        <TrailerPlayer onTarget={setTrailerTarget} onView={setFilmedViewId} onClose={closeTrailer} />
      )}
    </PageFrame>
  );
}

/** As high as the longest, so that picking a view moves neither the picker nor the scene. */
function Blurb({ viewId }: { viewId: string }) {
  // Every blurb is rendered, since each has to take part in the height. `aria-hidden` keeps screen
  // readers to the one that belongs to the view.
  return (
    <span className="hub-blurbs">
      {LiveViewRegistry.map(({ id, blurb }) => (
        <span key={id} aria-hidden={id !== viewId}>
          {blurb}
        </span>
      ))}
    </span>
  );
}

function ShareSession({ pots }: { pots: SessionTally | null }) {
  const pnl = sessionPnl(useCurrentAccount());
  // Compared with null, so that a P&L of exactly 0 is still shared. Unknown parts drop out with
  // their leading space: 5 wins and 3 losses without a P&L add just " (5W / 3L)".
  const result = pnl === null ? "" : ` P&L: ${formatPnlUsd(pnl)}`;
  const record = pots ? ` (${pots.wins}W / ${pots.losses}L)` : "";
  return <ShareButton size="sm" text={`Tavrek Wendrel session${result}${record}. ${shareTagLine}`} />;
}
