import type { ReactNode } from "react";
import { accountPaperPatch, isAccountLive } from "#model/config/accountMode";
import { isOpenPosition } from "#model/engine/isOpenPosition";
import type { OrderOrigin } from "#model/engine/terminalOrders";
import { ordersStayText } from "#model/texts/ordersStayText";
import { tavrek } from "#ui/bridge";
import { AsOf } from "#ui/kit/AsOf";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { missingMark } from "#ui/kit/formatters";
import { useAction } from "#ui/kit/useAction";
import { Isolated } from "../crash/Isolated";
import { useApp } from "../store/useApp";
import { useChangeAnnouncement } from "../store/useChangeAnnouncement";
import { useArmedInstructions } from "./useArmedInstructions";
import { useFreshAnswer } from "./useFreshAnswer";

/** What these left on the book is taken off it in Paper. */
const engineOrigins: readonly OrderOrigin[] = ["main", "crypto15m", "copy", "script", "ai"];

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

  const switchToPaper = () =>
    run(async () => {
      await changeConfig(accountPaperPatch);
      void Promise.all([refresh.account(), refresh.positions()]);
      await announce({
        kind: "success",
        text: `Back on Paper. Nothing sends a real order now; real positions stay open on Polymarket. ${ordersStayText}`,
        holds: (config) => !isAccountLive(config),
      });
    });

  const ask = async () => {
    const question = {
      title: "Switch back to Paper?",
      body: <BackToPaperText />,
      confirmLabel: "Switch to Paper",
    };
    if (await confirm(question)) await switchToPaper();
  };
  return { ask, busy: isBusy, dialog };
}

function BackToPaperText() {
  return (
    <>
      <p>No real order can be sent from Paper — not an entry, and not an exit.</p>
      <p className="tavrek-warn">
        That includes the exits guarding your REAL positions: standing stop-losses and take-profits and the
        engines' own exits pause until you are Live again. The positions themselves stay open on Polymarket.
      </p>
      {/* Read inside the open dialog: an engine that hangs or answers oddly must not keep the user in Live. */}
      <Isolated>
        <OrdersByHand />
        <UnguardedCounts />
      </Isolated>
    </>
  );
}

function OrdersByHand() {
  const hasLostOrders = useApp(({ backend }) => Boolean(backend.lostRows?.terminalOrders));
  const newestCount = useFreshAnswer(countOrdersByHand);
  const count = hasLostOrders ? null : newestCount;
  return (
    <p className={count ? "tavrek-warn" : undefined}>
      Orders placed by hand or elsewhere that rest on the book: {count ?? missingMark}. They stay there and
      can still fill; Track can cancel them.
    </p>
  );
}

/** Null when the engine couldn't read them all. */
async function countOrdersByHand(): Promise<number | null> {
  const { orders, note } = await tavrek.terminal.orders();
  return note ? null : orders.filter(({ origin }) => !engineOrigins.includes(origin)).length;
}

/** Open positions and their exits, which pause. */
function UnguardedCounts() {
  const openPositions = useApp(({ positions }) => positions.filter(isOpenPosition).length);
  const { isLoaded, asOf } = useApp(({ positionsStatus }) => positionsStatus);
  const armedInstructions = useArmedInstructions();
  return (
    <p>
      <AsOf at={asOf} />
      Open positions the engines track: {isLoaded ? openPositions : missingMark} · armed standing
      instructions: {armedInstructions?.length ?? missingMark}.
    </p>
  );
}
