import { X } from "lucide-react";
import { useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { DialogLayer } from "#ui/kit/dialogs/DialogLayer";
import { IconButton } from "#ui/kit/IconButton";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { useToast } from "#ui/kit/toasts/useToast";
import type { OnboardingWizardProps } from "#ui/shell/onboarding/onboardingWizardProps";
import { homePage } from "#ui/shell/pages/homePage";
import type { PageId } from "#ui/shell/pages/pageIds";
import { MascotSprite } from "#ui/shell/play/MascotSprite";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { Disclaimer } from "./Disclaimer";
import { useOnboardingSteps } from "./useOnboardingSteps";
import "./onboarding.css";

/** What a new user has to know and to accept before the application opens. */
export function OnboardingWizard({ replay, updated, onDone, onClose }: OnboardingWizardProps) {
  const toast = useToast();
  const isAccepted = useApp(({ state }) => replay && Boolean(state?.acceptedDisclaimer));
  const [areTicked, setAreTicked] = useState(false);
  const { acceptDisclaimer, switchToPaper, isBusy } = useOnboardingSteps();

  const finish = async (page: PageId) => {
    if (!isAccepted && !areTicked) {
      toast.warn("Please tick both boxes to continue");
      return;
    }
    if (!isAccepted && !(await acceptDisclaimer())) return;
    if (page !== "api" && !(await switchToPaper())) return;
    if (!replay) toast.success("Welcome to Tavrek Wendrel");
    onDone(page);
  };

  return (
    <DialogLayer
      label={replay ? "Onboarding (replay)" : "Onboarding"}
      maxWidth={680}
      isRoomy
      onEscape={replay ? onClose : undefined}
    >
      <div className="tavrek-onboarding">
        <header className="tavrek-dialog-head">
          <MascotSprite title="Pelko" />
          <h2>Welcome to Tavrek Wendrel</h2>
          {replay && (
            <>
              <Pill tone="accent">{updated ? "New in this version" : "Replay"}</Pill>
              <IconButton
                icon={X}
                label="Close onboarding"
                title="Close (nothing changes)"
                onClick={onClose}
              />
            </>
          )}
        </header>
        <PracticeNote />
        <Disclaimer isAccepted={isAccepted} onTick={setAreTicked} />
        <NoticeBox tone="warn">
          You start in <b>PAPER</b>: Polymarket's real order books, imaginary money, no wallet needed. The
          terminal, your phone and your AI agents trade paper, and the engines send nothing. Real money needs
          a connected wallet and switching the app to Live. Even then each engine has its own switch, off by
          default, and turning one on never turns on another.
        </NoticeBox>
      </div>
      <div className="tavrek-actions">
        <GlassButton disabled={isBusy} onClick={() => finish("api")}>
          Connect a wallet
        </GlassButton>
        <GlassButton variant="primary" disabled={isBusy} onClick={() => finish(homePage)}>
          Start on paper
        </GlassButton>
      </div>
    </DialogLayer>
  );
}
