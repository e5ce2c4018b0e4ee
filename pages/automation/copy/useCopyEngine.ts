import { useCallback, useState } from "react";
import { tavrek } from "#ui/bridge";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { useToast } from "#ui/kit/toasts/useToast";
import { useEngineData } from "#ui/shell/store/useEngineData";

const copyStatusPollMs = 8000;

/** The copy engine's status, and the changes to its settings. */
export function useCopyEngine() {
  const toast = useToast();
  const status = useEngineData(["copyStatus"], () => tavrek.copy.status(), {
    everyMs: copyStatusPollMs,
    whileHidden: true,
  });
  const [pendingWrites, setPendingWrites] = useState(0);

  const write = useCallback(async (change: ConfigChange) => {
    setPendingWrites((count) => count + 1);
    try {
      await changeConfig(change);
    } finally {
      setPendingWrites((count) => count - 1);
    }
  }, []);
  const change = useConfigChange(write);

  /** Resolves to whether the wallet was added. */
  const follow = useCallback(
    async (address: string) => {
      let isNew = false;
      const isStored = await change(({ copyWallets }) => {
        isNew = !isFollowed(copyWallets, address);
        return isNew ? { copyWallets: [...copyWallets, address.toLowerCase()] } : {};
      });
      if (isStored && isNew) toast.success("Wallet added.");
      return isStored && isNew;
    },
    [change, toast],
  );
  const unfollow = (address: string) =>
    change(({ copyWallets }) => ({ copyWallets: copyWallets.filter((followed) => followed !== address) }));

  return {
    status,
    isBusy: pendingWrites > 0,
    write,
    setEnabled: (copyEnabled: boolean) => change({ copyEnabled }),
    follow,
    unfollow,
  };
}

export function isFollowed(wallets: readonly string[], address: string): boolean {
  return wallets.some((followed) => isSameAddress(followed, address));
}

export function isSameAddress(one: string, other: string | null | undefined): boolean {
  return one.toLowerCase() === other?.toLowerCase();
}
