/*
 * Gives a caller the action that puts the app in Live, along with a flag for while it runs. The
 * config is written first, then data is refreshed in the background, and onLive is called last,
 * after the announcement has finished.
 */
import { accountLivePatch, isAccountLive } from "#model/agents/goLive/tradingModes";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "../store/useApp";
import { useModeAnnouncement } from "./useModeAnnouncement";

/** Switches the whole application to real money. */
export function useGoLive(onLive: () => void): { goLive: () => Promise<boolean>; isApplying: boolean } {
  const refresh = useApp(({ refresh }) => refresh);
  const announce = useModeAnnouncement();
  const { isBusy, run } = useAction();

  const goLive = () =>
    run(
      async () => {
        await changeConfig(accountLivePatch);
        void Promise.all([refresh.credentials(), refresh.account(), refresh.positions()]);
        await announce({
          kind: "warn",
          text: "The app is LIVE: orders now spend the real USDC in your wallet.",
          holds: isAccountLive,
        });
        // Reached only when both the write and the announcement succeed, so a failure leaves the
        // caller's view open.
        onLive();
      },
      { errorPrefix: "Go live failed: " },
    );
  return { goLive, isApplying: isBusy };
}
