import { useEffect } from "react";
import { startGlassMonitor } from "#ui/glass/glassMonitor";
import { GLASS_DEMOTED_EVENT } from "#ui/glass/glassState";
import { useToast } from "#ui/kit/toasts/useToast";
import { onWindowVisibilityChange } from "#ui/kit/windowVisibility";
import { startAmbientThrottle } from "../ambient/ambientThrottle";
import { followAgents } from "./followAgents";
import { followStandingInstructions } from "./followStandingInstructions";

/** What has to run once, whichever page is shown. */
export function useShellServices(): void {
  const toast = useToast();
  useEffect(() => {
    const tellOfFrost = () => {
      toast.info(
        "Glass effects switched to Frost to keep the app smooth on this machine. Change it in Settings → Appearance.",
      );
    };
    startAmbientThrottle();
    window.addEventListener(GLASS_DEMOTED_EVENT, tellOfFrost);
    const endings = [
      // Somebody has to listen for the window's state to be followed at all.
      onWindowVisibilityChange(() => undefined),
      startGlassMonitor(),
      followAgents(toast),
      followStandingInstructions(toast),
      () => window.removeEventListener(GLASS_DEMOTED_EVENT, tellOfFrost),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [toast]);
}
