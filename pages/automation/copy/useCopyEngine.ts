/*
 * Polls the copy engine and offers the changes to its settings. The changes made by follow,
 * unfollow and setEnabled pass through one wrapped write, which counts what is still pending for
 * isBusy, and each reports to the user after the config is stored. The number of open copies comes
 * from the app's positions rather than from the engine's status, and decides whether a warning
 * about copies left open is due. The address helpers at the end are shared with the list of
 * wallets.
 */
import { useCallback, useState } from "react";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { tavrek } from "#ui/bridge";
import { type ConfigChange, changeConfig } from "#ui/kit/config/changeConfig";
import { useConfigChange } from "#ui/kit/config/useConfigChange";
import { useToast } from "#ui/kit/toasts/useToast";
import type { AppData } from "#ui/shell/store/appStoreValue";
import { useApp } from "#ui/shell/store/useApp";
import { useChangeAnnouncement } from "#ui/shell/store/useChangeAnnouncement";
import { useEngineData } from "#ui/shell/store/useEngineData";

const copyStatusPollMs = 8000;

/** Copy trading sells copies only when the followed wallets leave. */
const leftOpenTexts = {
  switchedOff: "Your open copies stay open, and copy trading sells none while it is off.",
  unfollowed: "Copies of what only this wallet held stay open, and copy trading no longer sells them.",
};
const LEFT_OPEN_TOAST_MS = 9000;

/** The copy engine's status, and the changes to its settings. */
export function useCopyEngine() {
  const toast = useToast();
  const status = useEngineData(["copyStatus"], () => tavrek.copy.status(), {
    everyMs: copyStatusPollMs,
    whileHidden: true,
  });
  // A count rather than a flag, because writes can overlap. With two running it goes 1, 2, 1, 0,
  // and isBusy holds until the second has ended; a flag would drop after the first.
  const [pendingWrites, setPendingWrites] = useState(0);

  // Only the state setter is used inside, so the function keeps its identity and useConfigChange
  // gets the same one on each render.
  const write = useCallback(async (change: ConfigChange) => {
    setPendingWrites((count) => count + 1);
    try {
      await changeConfig(change);
    } finally {
      // Runs after a failed write too, or the controls would stay busy for good. The error still
      // reaches the caller.
      setPendingWrites((count) => count - 1);
    }
  }, []);
  const change = useConfigChange(write);

  /** Resolves to whether the wallet was added. */
  const follow = useCallback(
    async (address: string) => {
      // Set inside the callback, which sees the config the change is based on. The list from this
      // render could be stale when two follows come close together.
      let isNew = false;
      const isStored = await change(({ copyWallets }) => {
        isNew = !isFollowed(copyWallets, address);
        return isNew ? { copyWallets: [...copyWallets, address.toLowerCase()] } : {};
      });
      // An address already in the list yields an empty change, which may count as stored; isNew
      // keeps that from being announced or returned as an addition.
      if (isStored && isNew) toast.success("Wallet added.");
      return isStored && isNew;
    },
    [change, toast],
  );
  const openCopies = useApp(countOpenCopies);
  const announce = useChangeAnnouncement();
  // An unknown count, null, warns as well: copies may be open, and silence would suggest there are
  // none. Only a known 0 is silent.
  const warnOfCopies = (text: string) => openCopies !== 0 && announce(text, "warn", LEFT_OPEN_TOAST_MS);
  // The comparison is exact, unlike the one in follow, so callers pass the address as it is
  // stored. The rows of FollowedWallets do, as they are made from the config's own list.
  const unfollow = async (address: string) => {
    const isStored = await change(({ copyWallets }) => ({
      copyWallets: copyWallets.filter((followed) => followed !== address),
    }));
    if (isStored) warnOfCopies(leftOpenTexts.unfollowed);
  };
  const setEnabled = async (copyEnabled: boolean) => {
    const isStored = await change({ copyEnabled });
    if (isStored && !copyEnabled) warnOfCopies(leftOpenTexts.switchedOff);
  };

  return {
    status,
    isBusy: pendingWrites > 0,
    write,
    openCopies,
    setEnabled,
    follow,
    unfollow,
  };
}

/** Null until the positions have been read. */
function countOpenCopies({ positions, positionsStatus }: AppData): number | null {
  // Null keeps positions that are not loaded apart from a loaded list without copies, which gives
  // 0.
  if (!positionsStatus.isLoaded) return null;
  return positions.filter((position) => position.signalSource === "copy" && isOpenPosition(position)).length;
}

export function isFollowed(wallets: readonly string[], address: string): boolean {
  return wallets.some((followed) => isSameAddress(followed, address));
}

/**
 * A missing other address gives undefined on the right, which equals no string, so the result is
 * false even when the first address is empty.
 */
export function isSameAddress(one: string, other: string | null | undefined): boolean {
  return one.toLowerCase() === other?.toLowerCase();
}
