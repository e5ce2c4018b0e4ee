import { useState } from "react";
import { accountPaperPatch, isAccountLive } from "#model/agents/goLive/tradingModes";
import { tavrek } from "#ui/bridge";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useModeAnnouncement } from "#ui/shell/accountMode/useModeAnnouncement";
import { useApp } from "#ui/shell/store/useApp";

/** What the onboarding changes. Each answers whether it worked, and has shown the reason when it didn't. */
export function useOnboardingSteps() {
  const toast = useToast();
  const isLive = useApp(({ config }) => config?.accountMode === "live");
  const announce = useModeAnnouncement();
  const [isBusy, setIsBusy] = useState(false);

  const attempt = async (step: () => Promise<unknown>): Promise<boolean> => {
    setIsBusy(true);
    try {
      await step();
      return true;
    } catch (error) {
      toast.error(friendlyError(error));
      return false;
    } finally {
      setIsBusy(false);
    }
  };

  return {
    isBusy,
    acceptDisclaimer: () => attempt(() => tavrek.state.acceptDisclaimer()),
    switchToPaper: () =>
      attempt(async () => {
        if (!isLive) return;
        await changeConfig(accountPaperPatch);
        await announce({
          kind: "success",
          text: "Back on Paper. Nothing can send a real order now.",
          holds: (config) => !isAccountLive(config),
        });
      }),
  };
}
