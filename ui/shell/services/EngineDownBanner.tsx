/*
 * Shows a banner while the backend is stopped or crashed, and nothing otherwise. The wording and
 * the last error come from the store, while useEngineRestart decides whether the engine counts as
 * down and supplies the restart. A crash reads as "offline", a stop as "stopped".
 */
import { RefreshCw } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { Banner } from "#ui/kit/Banner";
import { useApp } from "../store/useApp";
import { useEngineRestart } from "./useEngineRestart";

export function EngineDownBanner() {
  const { status, lastError } = useApp(({ backend }) => backend);
  const { isDown, isRestarting, restart } = useEngineRestart();
  if (!isDown) return null;
  return (
    <Banner
      tone="loss"
      title={`Trading engine is ${status === "stopped" ? "stopped" : "offline"}`}
      action={
        <GlassButton icon={RefreshCw} disabled={isRestarting} isBusy={isRestarting} onClick={restart}>
          {isRestarting ? "Restarting…" : "Restart engine"}
        </GlassButton>
      }
    >
      No trades, reconciliation, or balance updates are running while the engine is down.
      {lastError && ` Last error: ${lastError}`}
    </Banner>
  );
}
