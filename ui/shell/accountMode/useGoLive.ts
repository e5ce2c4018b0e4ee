import { useState } from "react";
import { accountLivePatch, isAccountLive } from "#model/agents/goLive/tradingModes";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useApp } from "../store/useApp";
import { useModeAnnouncement } from "./useModeAnnouncement";

/** Switches the whole application to real money. */
export function useGoLive(onLive: () => void): { goLive: () => Promise<void>; isApplying: boolean } {
  const toast = useToast();
  const refresh = useApp(({ refresh }) => refresh);
  const announce = useModeAnnouncement();
  const [isApplying, setIsApplying] = useState(false);

  const goLive = async () => {
    setIsApplying(true);
    try {
      await changeConfig(accountLivePatch);
      void Promise.all([refresh.credentials(), refresh.account(), refresh.positions()]);
      await announce({
        kind: "warn",
        text: "The app is LIVE: orders now spend the real USDC in your wallet.",
        holds: isAccountLive,
      });
      onLive();
    } catch (error) {
      toast.error(`Go live failed: ${friendlyError(error)}`);
    } finally {
      setIsApplying(false);
    }
  };
  return { goLive, isApplying };
}
