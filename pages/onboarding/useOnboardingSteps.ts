/*
 * Provides the wizard's two changes to the app: accepting the disclaimer and returning to Paper.
 * Both go through one `run`, so they share a single busy flag.
 */
import { accountPaperPatch, isAccountLive } from "#model/agents/goLive/tradingModes";
import { tavrek } from "#ui/bridge";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useAction } from "#ui/kit/useAction";
import { useModeAnnouncement } from "#ui/shell/accountMode/useModeAnnouncement";
import { useApp } from "#ui/shell/store/useApp";

/** What the onboarding changes. Each answers whether it worked, and has shown the reason when it didn't. */
export function useOnboardingSteps() {
  // A config that hasn't loaded counts as not live.
  const isLive = useApp(({ config }) => config?.accountMode === "live");
  const announce = useModeAnnouncement();
  const { isBusy, run } = useAction();

  return {
    isBusy,
    acceptDisclaimer: () => run(() => tavrek.state.acceptDisclaimer()),
    switchToPaper: () =>
      run(async () => {
        // Already on Paper: nothing is written or announced, and the action still counts as having
        // worked.
        if (!isLive) return;
        // Awaited before the announcement, so a change that fails by throwing never claims to be
        // back on Paper.
        await changeConfig(accountPaperPatch);
        await announce({
          kind: "success",
          text: "Back on Paper. Nothing can send a real order now.",
          holds: (config) => !isAccountLive(config),
        });
      }),
  };
}
