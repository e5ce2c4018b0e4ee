/*
 * Shows the engine's status as a colored dot and a capitalized word, with a pill beside it for the
 * account mode. Status and mode are read from the app store by separate selectors, and in live
 * mode `authOk` picks the wording and tone of the pill.
 */
import type { BackendStatus } from "#model/engine/backendInfo";
import { joinClasses } from "#ui/glass/joinClasses";
import { Pill } from "#ui/kit/Pill";
import { useApp } from "../store/useApp";

/**
 * Being a `Record` over `BackendStatus`, it fails type checking when a status is added without an
 * entry here.
 */
const dots: Record<BackendStatus, string | null> = {
  running: "is-win is-live",
  starting: "is-warn",
  crashed: "is-loss",
  restarting: "is-loss",
  stopped: null,
};

export function EngineStatus() {
  const { status, authOk } = useApp(({ backend }) => backend);
  const isLive = useApp(({ config }) => config?.accountMode === "live");
  return (
    <div className="tavrek-engine-status">
      <i className={joinClasses("tavrek-dot", dots[status])} />
      <span>{status.charAt(0).toUpperCase() + status.slice(1)}</span>
      {isLive ? (
        <Pill tone={authOk ? "win" : "loss"}>{authOk ? "wallet ok" : "wallet needed"}</Pill>
      ) : (
        <Pill tone="warn" title="Paper: real Polymarket order books, imaginary money. No wallet needed.">
          paper
        </Pill>
      )}
    </div>
  );
}
