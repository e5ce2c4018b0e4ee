import { type ReactNode, Suspense, useEffect, useMemo, useRef, useState } from "react";
import { tavrek } from "#ui/bridge";
import { useAppParts } from "../appParts";
import { ErrorBoundary } from "../crash/ErrorBoundary";
import { SetupCrashDialog } from "../crash/SetupCrashDialog";
import type { PageId } from "../pages/pageIds";
import { TourOverlay } from "../tour/TourOverlay";
import { markTourOffered, tourOffered } from "../tour/tourOffer";
import { TourContext } from "../tour/useTourControls";
import type { OnboardingStage } from "./onboardingStage";
import { TourOfferCard } from "./TourOfferCard";

export interface OnboardingGateProps {
  needsOnboarding: boolean;
  needsUpdateOnboarding?: boolean;
  setPage: (page: PageId) => void;
  children?: ReactNode;
}

/** Covers the application with the onboarding when it is due or asked for, and owns the guided tour. */
export function OnboardingGate({
  needsOnboarding,
  needsUpdateOnboarding = false,
  setPage,
  children,
}: OnboardingGateProps) {
  const { OnboardingWizard } = useAppParts();
  const [stage, setStage] = useState<OnboardingStage | "replay" | null>(null);
  const [isTourOpen, setIsTourOpen] = useState(false);
  const [isTourOffered, setIsTourOffered] = useState(false);
  const hasOpenedByItself = useRef(false);

  useEffect(() => {
    if (needsOnboarding) setStage("first");
    else if (needsUpdateOnboarding && !hasOpenedByItself.current) setStage((shown) => shown ?? "update");
    hasOpenedByItself.current ||= needsOnboarding || needsUpdateOnboarding;
  }, [needsOnboarding, needsUpdateOnboarding]);

  const tourControls = useMemo(
    () => ({
      startTour: () => {
        setIsTourOffered(false);
        setIsTourOpen(true);
      },
      replayOnboarding: () => {
        setIsTourOpen(false);
        setIsTourOffered(false);
        setStage((shown) => shown ?? "replay");
      },
    }),
    [],
  );

  const close = () => {
    void markOnboardingSeen();
    setStage(null);
  };
  const finish = (page: PageId) => {
    close();
    if (page === "api" || stage === "first") setPage(page);
    if (stage === "replay" || tourOffered()) return;
    markTourOffered();
    setIsTourOffered(true);
  };

  return (
    <TourContext value={tourControls}>
      {children}
      {stage && (
        <ErrorBoundary
          key={stage}
          fallback={() => <SetupCrashDialog firstRun={stage === "first"} onSkip={close} />}
        >
          <Suspense>
            <OnboardingWizard
              replay={stage !== "first"}
              updated={stage === "update"}
              onDone={finish}
              onClose={close}
            />
          </Suspense>
        </ErrorBoundary>
      )}
      {isTourOffered && !isTourOpen && !stage && (
        <TourOfferCard onStart={tourControls.startTour} onDismiss={() => setIsTourOffered(false)} />
      )}
      <ErrorBoundary
        key={isTourOpen ? "open" : "closed"}
        onError={() => setIsTourOpen(false)}
        fallback={() => null}
      >
        <TourOverlay open={isTourOpen} onClose={() => setIsTourOpen(false)} onNavigate={setPage} />
      </ErrorBoundary>
    </TourContext>
  );
}

/** The host that misses it shows the onboarding once more. */
async function markOnboardingSeen(): Promise<void> {
  try {
    await tavrek.app.markOnboardingSeen();
  } catch {}
}
