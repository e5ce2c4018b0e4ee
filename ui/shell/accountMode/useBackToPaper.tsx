import { type ReactNode, useState } from "react";
import { accountPaperPatch, isAccountLive } from "#model/agents/goLive/tradingModes";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { missingMark } from "#ui/kit/formatters";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { Isolated } from "../crash/Isolated";
import { useApp } from "../store/useApp";
import { useArmedInstructions } from "./useArmedInstructions";
import { useModeAnnouncement } from "./useModeAnnouncement";

export interface BackToPaper {
  /** Tells the user what stops, then switches the whole application to Paper. */
  ask: () => void;
  busy: boolean;
  /** To be rendered by whoever asks. */
  dialog: ReactNode;
}

export function useBackToPaper(): BackToPaper {
  const toast = useToast();
  const refresh = useApp(({ refresh }) => refresh);
  const announce = useModeAnnouncement();
  const [isAsking, setIsAsking] = useState(false);
  const [busy, setBusy] = useState(false);

  const switchToPaper = async () => {
    setIsAsking(false);
    setBusy(true);
    try {
      await changeConfig(accountPaperPatch);
      void Promise.all([refresh.account(), refresh.positions()]);
      await announce({
        kind: "success",
        text: "Back on Paper. Nothing sends a real order now; real positions stay open on Polymarket.",
        holds: (config) => !isAccountLive(config),
      });
    } catch (error) {
      toast.error(friendlyError(error));
    } finally {
      setBusy(false);
    }
  };

  const dialog = (
    <ConfirmDialog
      open={isAsking}
      title="Switch back to Paper?"
      body={<BackToPaperText />}
      confirmLabel="Switch to Paper"
      onConfirm={switchToPaper}
      onClose={() => setIsAsking(false)}
    />
  );
  return { ask: () => setIsAsking(true), busy, dialog };
}

function BackToPaperText() {
  return (
    <>
      <p>No real order can be sent from Paper — not an entry, and not an exit.</p>
      <p className="tavrek-warn">
        That includes the exits guarding your REAL positions: standing stop-losses and take-profits and the
        engines' own exits pause until you are Live again. The positions themselves stay open on Polymarket.
      </p>
      <Isolated>
        <UnguardedCounts />
      </Isolated>
    </>
  );
}

/** Loaded inside the open dialog: an engine that hangs or answers oddly must not keep the user in Live. */
function UnguardedCounts() {
  const openPositions = useApp(({ positions }) => positions.filter(isOpenPosition).length);
  const armedInstructions = useArmedInstructions();
  return (
    <p>
      Open positions the engines track: {openPositions} · armed standing instructions:{" "}
      {armedInstructions?.length ?? missingMark}.
    </p>
  );
}
