import { useCallback, useState } from "react";
import type { CopyStatus } from "#model/engine/copyTrading";
import { tavrek } from "#ui/bridge";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { usePollCache } from "#ui/kit/polling/usePollCache";
import { usePolledData } from "#ui/kit/polling/usePolledData";
import { useToast } from "#ui/kit/toasts/useToast";
import { createLedgerCache } from "#ui/shell/store/ledgerCaches";
import { useApp } from "#ui/shell/store/useApp";
import { useEngineAnswer } from "#ui/shell/store/useEngineAnswer";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";

const copyStatusPollMs = 8000;
const copyStatusCache = createLedgerCache<CopyStatus>();

/** The copy engine's status, and the changes to its settings, after each of which the status is read again. */
export function useCopyEngine() {
  const toast = useToast();
  const isRunning = useEngineRunning();
  const accountMode = useApp(({ config }) => config?.accountMode);
  // What the host answers for a stopped engine must not reach the cache.
  const poll = usePolledData(async () => (isRunning ? tavrek.copy.status() : null), copyStatusPollMs, [
    isRunning,
    accountMode,
  ]);
  const status = useEngineAnswer(usePollCache(copyStatusCache, poll).data);
  const [pendingWrites, setPendingWrites] = useState(0);

  const write = useCallback(
    async (change: ConfigChange) => {
      setPendingWrites((count) => count + 1);
      try {
        await changeConfig(change);
        poll.invalidate();
      } finally {
        setPendingWrites((count) => count - 1);
      }
    },
    [poll.invalidate],
  );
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
    problem: poll.error,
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
