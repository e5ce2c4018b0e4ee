import { useState } from "react";
import { accountLivePatch } from "#model/agents/goLive/tradingModes";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useApp } from "../store/useApp";

/** Switches the whole application to real money. */
export function useGoLive(onLive: () => void): { goLive: () => Promise<void>; isApplying: boolean } {
  const toast = useToast();
  const refresh = useApp(({ refresh }) => refresh);
  const [isApplying, setIsApplying] = useState(false);

  const goLive = async () => {
    setIsApplying(true);
    try {
      await changeConfig(accountLivePatch);
      const { state, credentials, account, backend, positions } = refresh;
      await Promise.all([state(), credentials(), account(), backend(), positions()]);
      toast.warn("The app is LIVE: orders now spend the real USDC in your wallet.");
      onLive();
    } catch (error) {
      toast.error(`Go live failed: ${friendlyError(error)}`);
    } finally {
      setIsApplying(false);
    }
  };
  return { goLive, isApplying };
}
