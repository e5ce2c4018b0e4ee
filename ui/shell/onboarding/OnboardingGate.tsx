/*
 * Decides when the onboarding wizard lies over the application and what follows it. The host's two
 * flags or a request for a replay set the stage; the stage picks the wizard's props and, at the
 * end, whether a page opens and the tour is offered. Two marks in the page's storage carry what
 * the host doesn't know over to the next start. The children stay mounted throughout and reach the
 * tour through the context. Wizard and tour have a boundary each, so that either can fail without
 * taking the application along.
 */
import { Compass } from "lucide-react";
import { type ReactNode, Suspense, useEffect, useMemo, useRef, useState } from "react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { pageStorage } from "#ui/state/pageStorage";
import { useAppParts } from "../appParts";
import { ErrorBoundary } from "../crash/ErrorBoundary";
import { SetupCrashDialog } from "../crash/SetupCrashDialog";
import type { PageId } from "../pages/pageIds";
import { TourOverlay } from "../tour/TourOverlay";
import { TourContext } from "../tour/useTourControls";
import type { OnboardingStage } from "./onboardingStage";
import "./tourOfferCard.css";

export interface OnboardingGateProps {
  needsOnboarding: boolean;
  needsUpdateOnboarding?: boolean;
  setPage: (page: PageId) => void;
  children?: ReactNode;
}

const OFFERED_KEY = "tavrek.wendrel.tour.offered";
/** Set while a first run is under way. Past the disclaimer, the host's state can't tell one from an update. */
const FIRST_RUN_KEY = "tavrek.wendrel.onboarding.firstRun";

/** Covers the application with the onboarding when it is due or asked for, and owns the guided tour. */
export function OnboardingGate({
  needsOnboarding,
  needsUpdateOnboarding = false,
  setPage,
  children,
}: OnboardingGateProps) {
  const { OnboardingWizard } = useAppParts();
  // Null while no wizard is shown. "replay" comes only from the user's request, never from the
  // host's flags.
  const [stage, setStage] = useState<OnboardingStage | "replay" | null>(null);
  const [isTourOpen, setIsTourOpen] = useState(false);
  const [isTourOffered, setIsTourOffered] = useState(false);
  // A ref, because changing it must not render anything.
  const hasOpenedByItself = useRef(false);

  useEffect(() => {
    if (needsOnboarding) {
      pageStorage.write(FIRST_RUN_KEY, "1");
      setStage("first");
    } else if (needsUpdateOnboarding && !hasOpenedByItself.current) {
      // A first run left after the disclaimer looks like an update to the host. The mark it wrote
      // is still "1", so it resumes as "first".
      const due = pageStorage.read(FIRST_RUN_KEY) === "1" ? "first" : "update";
      // An open wizard keeps its stage, so an update that falls due during a replay doesn't swap
      // it.
      setStage((shown) => shown ?? due);
    }
    // Set after the check above, or the first update due would never open. When a first run
    // accepts the disclaimer, the flags turn from first to update, and this keeps the effect from
    // acting on that.
    hasOpenedByItself.current ||= needsOnboarding || needsUpdateOnboarding;
  }, [needsOnboarding, needsUpdateOnboarding]);

  // The controls use nothing but state setters, so they can be made once, and those who read the
  // context don't render again with every change of stage.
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
    // Left in place, the mark would make the next update pass for a first run.
    pageStorage.write(FIRST_RUN_KEY, null);
    setStage(null);
  };
  const finish = (page: PageId) => {
    close();
    // `stage` is still the value of this render although `close` has just set it to null. So
    // "market" opens after a first run but not after an update or a replay, while "api" opens
    // after all three.
    if (page === "api" || stage === "first") setPage(page);
    if (stage === "replay" || tourOffered()) return;
    // Marked when the offer appears, not when it is answered, so quitting without an answer
    // doesn't bring it back.
    markTourOffered();
    setIsTourOffered(true);
  };

  // The keys give each stage, and each opening of the tour, a boundary without an old error. A
  // tour that fails is closed by `onError`, which changes its key, so it can be started again.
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

/** If this fails, the next start shows the onboarding again. */
async function markOnboardingSeen(): Promise<void> {
  // `close` doesn't wait for this, so a rejection that got out would go unhandled.
  try {
    await tavrek.app.markOnboardingSeen();
  } catch {}
}

/** Whether this installation has offered the tour before. */
function tourOffered(): boolean {
  return pageStorage.read(OFFERED_KEY) === "1";
}

function markTourOffered(): void {
  pageStorage.write(OFFERED_KEY, "1");
}

interface TourOfferCardProps {
  onStart: () => void;
  onDismiss: () => void;
}

function TourOfferCard({ onStart, onDismiss }: TourOfferCardProps) {
  const start = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    start.current?.focus();
    // Returned, not called: it is the effect's cleanup and runs when the card goes, taking the
    // focused button with it.
    return focusPageIfLost;
  }, []);
  return (
    <GlassPanel preset="card" className="tavrek-tour-offer tavrek-floating">
      <Compass className="tavrek-icon" aria-hidden />
      <b>Take a 1-minute tour of the app?</b>
      <p className="tavrek-hint">
        It points at each tab and says what it is for. You can start it later from the compass button at the
        top of the sidebar.
      </p>
      {/* The Enter that ended the wizard may still be held. */}
      <div {...ignoreRepeats} className="tavrek-actions">
        <GlassButton isSmall onClick={onDismiss}>
          Not now
        </GlassButton>
        <GlassButton ref={start} variant="primary" isSmall onClick={onStart}>
          Start
        </GlassButton>
      </div>
    </GlassPanel>
  );
}
