import { useState } from "react";
import { PillButton } from "#ui/kit/Pill";
import { AccountGoLiveModal } from "../accountMode/AccountGoLiveModal";
import { useBackToPaper } from "../accountMode/useBackToPaper";
import type { PageId } from "../pages/pageIds";
import { useApp } from "../store/useApp";
import { paperNoticeText } from "./paperNoticeText";

const liveText = "LIVE: orders spend the real USDC in your wallet.\n\nClick to switch back to Paper.";
const paperText = `${paperNoticeText}\n\nClick to take the app live. Your AI agents go live separately, on the AI Agents page.`;

/** Says whether orders are real, and switches the whole application between the two. */
export function ModePill({ onNav }: { onNav?: (page: PageId) => void }) {
  const mode = useApp(({ config }) => config?.accountMode);
  const backToPaper = useBackToPaper();
  const [isGoingLive, setIsGoingLive] = useState(false);
  const isLive = mode === "live";

  const changeMode = () => {
    if (!isLive) setIsGoingLive(true);
    else if (!backToPaper.busy) backToPaper.ask();
  };
  return (
    <>
      {/* One button, never switched off: the focus comes back to it when the mode has changed. */}
      {mode && (
        <PillButton
          tone={isLive ? "loss" : "warn"}
          large
          title={isLive ? liveText : paperText}
          aria-disabled={backToPaper.busy}
          onClick={changeMode}
        >
          {isLive ? "Live" : "Paper"}
        </PillButton>
      )}
      {backToPaper.dialog}
      {isGoingLive && <AccountGoLiveModal onClose={() => setIsGoingLive(false)} onNav={onNav} />}
    </>
  );
}
