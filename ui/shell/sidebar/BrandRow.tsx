/*
 * Draws the brand area: the mascot, the app's name, a button for the stats card and one for the
 * tour. The account's name is fetched from the host and decides how the stats button reads. The
 * card is mounted only while it is open.
 */
import { Compass, Share2 } from "lucide-react";
import { useEffect, useState } from "react";
import { tavrek } from "#ui/bridge";
import { IconButton } from "#ui/kit/IconButton";
import { IsolatedDialog } from "../crash/Isolated";
import { MascotSprite } from "../play/MascotSprite";
import { StatsCardModal } from "../play/StatsCardModal";
import { useTourControls } from "../tour/useTourControls";
import "./brandRow.css";

/**
 * Serves as the name until the host answers, and as the one that keeps the plain label. An account
 * called "Main" would read "Main · Stats".
 */
const DEFAULT_ACCOUNT = "Default";

export function BrandRow() {
  const account = useAccountName();
  const { startTour } = useTourControls();
  const [isStatsOpen, setIsStatsOpen] = useState(false);
  const closeStats = () => setIsStatsOpen(false);
  return (
    <div className="tavrek-brand">
      <MascotSprite size={38} title="Tavrek" />
      <div>
        <div className="tavrek-brand-name">Tavrek</div>
        <button type="button" title="Open your shareable stats card" onClick={() => setIsStatsOpen(true)}>
          <Share2 className="tavrek-icon tavrek-icon-sm" aria-hidden />
          <span>{account === DEFAULT_ACCOUNT ? "Tavrek Stats" : `${account} · Stats`}</span>
        </button>
      </div>
      <IconButton icon={Compass} label="Take the app tour" data-tour="tour-info" onClick={startTour} />
      {isStatsOpen && (
        <IsolatedDialog onClose={closeStats}>
          <StatsCardModal onClose={closeStats} />
        </IsolatedDialog>
      )}
    </div>
  );
}

function useAccountName(): string {
  const [name, setName] = useState(DEFAULT_ACCOUNT);
  useEffect(() => {
    // Asked once, on mount. If the request fails, the name stays as it was and the button keeps
    // its plain label.
    tavrek.accounts.current().then(setName, () => undefined);
  }, []);
  return name;
}
