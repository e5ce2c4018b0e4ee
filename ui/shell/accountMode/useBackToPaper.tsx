import { type ReactNode, useState } from "react";
import { accountPaperPatch } from "#model/agents/goLive/tradingModes";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { tavrek } from "#ui/bridge";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { missingMark } from "#ui/kit/formatters";
import { friendlyError } from "#ui/kit/toasts/friendlyError";
import { useToast } from "#ui/kit/toasts/useToast";
import { useApp } from "../store/useApp";

export interface BackToPaper {
  /** Tells the user what stops, then switches the whole application to Paper. */
  ask: () => void;
  busy: boolean;
  /** To be rendered by whoever asks. */
  dialog: ReactNode;
}

/** What goes on without the exits that only Live can send. */
interface Unguarded {
  openPositions: number;
  /** Null when the engine can't say. */
  armedInstructions: number | null;
}

export function useBackToPaper(): BackToPaper {
  const toast = useToast();
  const refresh = useApp(({ refresh }) => refresh);
  const openPositions = useApp(({ positions }) => positions.filter(isOpenPosition).length);
  const [unguarded, setUnguarded] = useState<Unguarded | null>(null);
  const [busy, setBusy] = useState(false);

  const ask = async () => {
    // At once: an engine that hangs must not keep the user in Live.
    setUnguarded({ openPositions, armedInstructions: null });
    const armedInstructions = await countArmedInstructions();
    setUnguarded((asked) => asked && { ...asked, armedInstructions });
  };

  const switchToPaper = async () => {
    setUnguarded(null);
    setBusy(true);
    try {
      await changeConfig(accountPaperPatch);
      await Promise.all([refresh.state(), refresh.account(), refresh.backend(), refresh.positions()]);
      toast.success("Back on Paper. Nothing sends a real order now; real positions stay open on Polymarket.");
    } catch (error) {
      toast.error(friendlyError(error));
    } finally {
      setBusy(false);
    }
  };

  const dialog = (
    <ConfirmDialog
      open={unguarded !== null}
      title="Switch back to Paper?"
      body={unguarded && <BackToPaperText {...unguarded} />}
      confirmLabel="Switch to Paper"
      onConfirm={switchToPaper}
      onClose={() => setUnguarded(null)}
    />
  );
  return { ask: () => void ask(), busy, dialog };
}

function BackToPaperText({ openPositions, armedInstructions }: Unguarded) {
  return (
    <>
      <p>No real order can be sent from Paper — not an entry, and not an exit.</p>
      <p className="tavrek-warn">
        That includes the exits guarding your REAL positions: standing stop-losses and take-profits and the
        engines' own exits pause until you are Live again. The positions themselves stay open on Polymarket.
      </p>
      <p>
        Open positions the engines track: {openPositions} · armed standing instructions:{" "}
        {armedInstructions ?? missingMark}.
      </p>
    </>
  );
}

async function countArmedInstructions(): Promise<number | null> {
  try {
    const { instructions, error } = await tavrek.terminal.standing({ action: "list" });
    return error ? null : instructions.filter(({ armed }) => armed).length;
  } catch {
    return null;
  }
}
