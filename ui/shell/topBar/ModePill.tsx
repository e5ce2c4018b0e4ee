/*
 * Shows the account mode as a button and starts the switch in either direction. From Paper a click
 * opens the go-live modal, whose open state is kept here; from Live it hands over to
 * `useBackToPaper`, which brings its own dialog and busy flag.
 */
import { useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import { PillButton } from "#ui/kit/Pill";
import { AccountGoLiveModal } from "../accountMode/AccountGoLiveModal";
import { useBackToPaper } from "../accountMode/useBackToPaper";
import { IsolatedDialog } from "../crash/Isolated";
import type { PageId } from "../pages/pageIds";
import { useApp } from "../store/useApp";
import { paperNoticeText } from "./paperNoticeText";

const liveText = "LIVE: orders spend the real USDC in your wallet.\n\nClick to switch back to Paper.";
const paperText = `${paperNoticeText}\n\nClick to take the app live. Your AI agents go live separately, on the AI Agents page.`;

/** Says whether orders are real, and switches the whole application between the two. */
export function ModePill({ onNav }: { onNav?: (page: PageId) => void }) {
  // Null while there is no config, which differs from false: null hides the button, false shows
  // Paper.
  const isAccountInLive = useApp(({ config }) => config && isAccountLive(config));
  const backToPaper = useBackToPaper();
  const [isGoingLive, setIsGoingLive] = useState(false);
  const closeGoLive = () => setIsGoingLive(false);
  // The setting reads Paper before the engine has answered.
  const isLive = isAccountInLive || backToPaper.busy;
  const label = isLive ? "Live" : "Paper";

  // `aria-disabled` doesn't stop clicks as `disabled` would, so a click during the switch back
  // must be ignored here. While busy, `isLive` is true, so the go-live modal can't open either.
  const changeMode = () => {
    if (!isLive) setIsGoingLive(true);
    else if (!backToPaper.busy) backToPaper.ask();
  };
  return (
    <>
      {/* Never disabled, so that the focus can return to it when a dialog closes. */}
      {isAccountInLive !== null && (
        <PillButton
          tone={isLive ? "loss" : "warn"}
          large
          title={isLive ? liveText : paperText}
          aria-disabled={backToPaper.busy}
          onClick={changeMode}
        >
          {backToPaper.busy ? "Switching…" : label}
        </PillButton>
      )}
      {backToPaper.dialog}
      {isGoingLive && (
        <IsolatedDialog onClose={closeGoLive}>
          <AccountGoLiveModal onClose={closeGoLive} onNav={onNav} />
        </IsolatedDialog>
      )}
    </>
  );
}
