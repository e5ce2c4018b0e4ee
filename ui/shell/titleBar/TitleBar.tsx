/*
 * Lays out the bar at the top of the window: mark, name, version, engine status, practice mark and
 * window buttons. `TitleBar` itself takes no props and reads no store; the small components below
 * it select what they need, so a new status doesn't make the bar render again. The engine part
 * combines two facts, the backend's status and the configured account mode, to decide which pill
 * to show.
 */
import { isAccountLive } from "#model/config/accountMode";
import type { BackendStatus } from "#model/engine/backendInfo";
import { PRACTICE_TEXT } from "#model/texts/practiceText";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { joinClasses } from "#ui/glass/joinClasses";
import { Pill } from "#ui/kit/Pill";
import { Isolated } from "../crash/Isolated";
import { useIsPractice } from "../practice/PracticeNote";
import { useApp } from "../store/useApp";
import { BrandMark } from "./BrandMark";
import { WindowButtons } from "./WindowButtons";
import "./titleBar.css";

/**
 * Null leaves the dot without a tone of its own. A crash and the restart after it share one tone,
 * so the dot doesn't change color between them.
 */
const statusDots: Record<BackendStatus, string | null> = {
  running: "is-win is-live",
  starting: "is-warn",
  crashed: "is-loss",
  restarting: "is-loss",
  stopped: null,
};

/** The window has no frame of its own: this bar moves it, and shows the engine's status. */
export function TitleBar() {
  return (
    <GlassPanel preset="chrome" live={false} className="tavrek-titlebar tavrek-chrome">
      <BrandMark />
      <span className="tavrek-wordmark">Tavrek Wendrel</span>
      <Isolated>
        <Version />
      </Isolated>
      <Isolated>
        <EngineStatus />
      </Isolated>
      <PracticeMark />
      <WindowButtons />
    </GlassPanel>
  );
}

function Version() {
  const version = useApp(({ appVersion }) => appVersion);
  return <Pill>v{version}</Pill>;
}

function PracticeMark() {
  if (!useIsPractice()) return null;
  return (
    <span className="tavrek-practice-mark" title={PRACTICE_TEXT}>
      practice
    </span>
  );
}

/**
 * The last error becomes the tooltip of the status word whenever there is one, whatever the status
 * is. For a live account on a restarting engine this shows a dot and "Restarting", and no pill
 * until the engine runs.
 */
function EngineStatus() {
  const { status, authOk, lastError } = useApp(({ backend }) => backend);
  // Has three outcomes: true, false, or the empty value of a config that isn't there yet. The
  // paper pill below compares with `false` for that reason, so that no mode is claimed before it
  // is known.
  const isLive = useApp(({ config }) => config && isAccountLive(config));
  return (
    <div className="tavrek-engine-status">
      <i className={joinClasses("tavrek-dot", statusDots[status])} />
      <span title={lastError ?? undefined}>{status.charAt(0).toUpperCase() + status.slice(1)}</span>
      {/* Only a running engine knows whether the wallet works. */}
      {isLive && status === "running" && (
        <Pill tone={authOk ? "win" : "loss"}>{authOk ? "wallet ok" : "wallet needed"}</Pill>
      )}
      {isLive === false && (
        <Pill tone="warn" title="Paper: real Polymarket order books, imaginary money. No wallet needed.">
          paper
        </Pill>
      )}
    </div>
  );
}
