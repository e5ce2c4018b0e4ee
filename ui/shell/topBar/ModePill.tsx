import { useState } from "react";
import { AccountGoLiveModal } from "../accountMode/AccountGoLiveModal";
import { useBackToPaper } from "../accountMode/useBackToPaper";
import type { PageId } from "../pages/pageIds";
import { useApp } from "../store/useApp";
import { paperNoticeText } from "./paperNoticeText";

/** Says whether orders are real, and switches the whole application between the two. */
export function ModePill({ onNav }: { onNav?: (page: PageId) => void }) {
  const mode = useApp(({ config }) => config?.accountMode);
  const backToPaper = useBackToPaper();
  const [isGoingLive, setIsGoingLive] = useState(false);
  return (
    <>
      {mode === "live" && (
        <button
          type="button"
          className="tavrek-pill is-loss is-lg"
          title={"LIVE: orders spend the real USDC in your wallet.\n\nClick to switch back to Paper."}
          disabled={backToPaper.busy}
          onClick={backToPaper.ask}
        >
          Live
        </button>
      )}
      {mode === "paper" && (
        <button
          type="button"
          className="tavrek-pill is-warn is-lg"
          title={`${paperNoticeText}\n\nClick to take the app live. Your AI agents go live separately, on the AI Agents page.`}
          onClick={() => setIsGoingLive(true)}
        >
          Paper
        </button>
      )}
      {backToPaper.dialog}
      {isGoingLive && <AccountGoLiveModal onClose={() => setIsGoingLive(false)} onNav={onNav} />}
    </>
  );
}
