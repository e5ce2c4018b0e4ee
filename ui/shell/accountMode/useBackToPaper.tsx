/*
 * Guides the way from Live back to Paper. The caller renders the returned dialog and calls ask; a
 * yes there writes the Paper patch, then refreshes account and positions and announces the change.
 * The dialog's text reads its counts from the store and the engine while it is open, and the
 * switch doesn't depend on them.
 */
import type { ReactNode } from "react";
import { accountPaperPatch, isAccountLive } from "#model/config/accountMode";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import { AsOf } from "#ui/kit/AsOf";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { missingMark } from "#ui/kit/formatters";
import { useAction } from "#ui/kit/useAction";
import { Isolated } from "../crash/Isolated";
import { useApp } from "../store/useApp";
import { useChangeAnnouncement } from "../store/useChangeAnnouncement";
import { useArmedInstructions } from "./useArmedInstructions";

export interface BackToPaper {
  /** Tells the user what stops, then switches the whole application to Paper. */
  ask: () => void;
  busy: boolean;
  /** To be rendered by whoever asks. */
  dialog: ReactNode;
}

export function useBackToPaper(): BackToPaper {
  const refresh = useApp(({ refresh }) => refresh);
  const announce = useChangeAnnouncement();
  const [confirm, dialog] = useConfirm();
  const { isBusy, run } = useAction();
  const isPaper = useApp(({ config }) => config !== null && !isAccountLive(config));

  const switchToPaper = () =>
    run(
      async () => {
        // Awaited before the rest, so a write that throws leads to no refresh and no announcement.
        await changeConfig(accountPaperPatch);
        void Promise.all([refresh.account(), refresh.positions()]);
        announce("Back on Paper. Nothing sends a real order now; real positions stay open on Polymarket.");
      },
      { isUrgent: true },
    );

  const ask = async () => {
    const question = {
      title: "Switch back to Paper?",
      body: <BackToPaperText />,
      confirmLabel: "Switch to Paper",
    };
    // Declining ends here with the config untouched.
    if (await confirm(question)) await switchToPaper();
  };
  // Whoever has gone live again meanwhile can leave it at once.
  return { ask, busy: isBusy && isPaper, dialog };
}

function BackToPaperText() {
  return (
    <>
      <p>No real order can be sent from Paper — not an entry, and not an exit.</p>
      <p className="tavrek-warn">
        That includes the exits guarding your REAL positions: standing stop-losses and take-profits and the
        engines' own exits pause until you are Live again. The positions themselves stay open on Polymarket.
      </p>
      <p className="tavrek-warn">Orders that you placed by hand stay on the book and can still fill.</p>
      {/* Read inside the open dialog: an engine that hangs or answers oddly must not keep the user in Live. */}
      <Isolated>
        <UnguardedCounts />
      </Isolated>
    </>
  );
}

/** Open positions and their exits, which pause. */
function UnguardedCounts() {
  // Until the positions are loaded, an empty list would read as 0, so isLoaded below decides
  // between the number and the mark for a missing value.
  const openPositions = useApp(({ positions }) => positions.filter(isOpenPosition).length);
  const { isLoaded, asOf } = useApp(({ positionsStatus }) => positionsStatus);
  // Takes in armed alerts as well as stops. Null, when the engine can't say, shows the missing
  // mark, while an empty list shows 0.
  const armedInstructions = useArmedInstructions();
  return (
    <p>
      <AsOf at={asOf} />
      Open positions the engines track: {isLoaded ? openPositions : missingMark} · armed standing
      instructions: {armedInstructions?.length ?? missingMark}.
    </p>
  );
}
