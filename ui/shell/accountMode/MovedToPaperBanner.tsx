/*
 * Shows a notice while the stored state says that the engine moved the app from real trading to
 * Paper. Closing it is a choice of mode: it saves the Paper patch to the config.
 */
import { X } from "lucide-react";
import { accountPaperPatch } from "#model/config/accountMode";
import { Banner } from "#ui/kit/Banner";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { IconButton } from "#ui/kit/IconButton";
import { useAction } from "#ui/kit/useAction";
import { useApp } from "../store/useApp";
import "./accountBanner.css";

/** Stands above every page until the user chooses a mode: Live, or by closing it Paper. */
export function MovedToPaperBanner() {
  const isMoved = useApp(({ state }) => state?.lastEngine === "realMovedToPaper");
  const { isBusy, run } = useAction();
  if (!isMoved) return null;
  // Hides nothing itself: the banner goes once lastEngine in the store changes. Focus is looked
  // after on settling, because the close button may vanish with the banner.
  const stayOnPaper = () => run(() => changeConfig(accountPaperPatch), { onSettled: focusPageIfLost });
  return (
    <div className="tavrek-account-banner">
      <Banner
        title="The app is in Paper now"
        action={<IconButton icon={X} label="Close this notice" disabled={isBusy} onClick={stayOnPaper} />}
      >
        The practice engine ran last, and this one trades with real money. Exits of your real positions pause
        until you go Live.
      </Banner>
    </div>
  );
}
