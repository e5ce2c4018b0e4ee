/*
 * Offers a way past a setup that failed to render. On a first run the button accepts the
 * disclaimer through the bridge before it calls `onSkip`; otherwise it calls `onSkip` at once. The
 * wording follows the account's mode in the store, so that a user who is live isn't told that the
 * app starts on Paper.
 */
import { useState } from "react";
import { isAccountLive } from "#model/config/accountMode";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { useApp } from "../store/useApp";

export interface SetupCrashDialogProps {
  /** The disclaimer has yet to be accepted. */
  firstRun: boolean;
  onSkip: () => void;
}

/** Lets the user in when the setup itself can't be shown. */
export function SetupCrashDialog({ firstRun, onSkip }: SetupCrashDialogProps) {
  // The config can be null, which counts as not live; the check comes first so that
  // `isAccountLive` gets a real config.
  const isLive = useApp(({ config }) => config !== null && isAccountLive(config));
  const [isLeaving, setIsLeaving] = useState(false);

  const skip = async () => {
    // Disables the button while the host answers, so a second click can't accept twice. It isn't
    // set back, since `onSkip` is expected to remove the dialog.
    setIsLeaving(true);
    try {
      if (firstRun) await tavrek.state.acceptDisclaimer();
    } catch {
      // The next start asks again.
    }
    onSkip();
  };

  return (
    <DialogLayer label="Setup hit a problem">
      <div role="alert">
        <h2>Setup hit a problem</h2>
        <p className="tavrek-dialog-text">
          The setup screens couldn't open. You can skip them:{" "}
          {isLive
            ? "the app stays Live,"
            : "the app starts on Paper (real order books, imaginary money) with every engine off,"}{" "}
          and you can take the tour later from the compass button in the sidebar.
        </p>
        {firstRun && (
          <NoticeBox tone="warn">
            By continuing you accept the disclaimer: Tavrek Wendrel is provided as-is; trading involves risk,
            all profit and loss is your own, you confirm you are legally eligible to use Polymarket where you
            live, and you are responsible for following Polymarket's terms and your local law.
          </NoticeBox>
        )}
      </div>
      <div className="tavrek-actions">
        <GlassButton variant="primary" disabled={isLeaving} onClick={skip}>
          {firstRun ? "Accept and skip setup" : "Skip setup"}
        </GlassButton>
      </div>
    </DialogLayer>
  );
}
