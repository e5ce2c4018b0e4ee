import { Suspense, useCallback, useEffect, useState } from "react";
import { nudgeGlassMonitor } from "#ui/glass/glassMonitor";
import { ConfigErrorBanner } from "./accountMode/ConfigErrorBanner";
import { GlassBackdrop } from "./backdrop/GlassBackdrop";
import { IsolatedDialog } from "./crash/Isolated";
import { OnboardingGate } from "./onboarding/OnboardingGate";
import { onboardingStage } from "./onboarding/onboardingStage";
import { PageErrorBoundary } from "./pages/PageErrorBoundary";
import { PageSwitch } from "./pages/PageSwitch";
import { usePageState } from "./pages/usePageState";
import { useSimpleModeRedirect } from "./pages/useSimpleModeRedirect";
import { CommandPalette } from "./palette/CommandPalette";
import { useShellServices } from "./services/useShellServices";
import { useKeyboardShortcuts } from "./shortcuts/useKeyboardShortcuts";
import { Sidebar } from "./sidebar/Sidebar";
import { useApp } from "./store/useApp";
import { useUiMode } from "./store/useUiMode";
import { TitleBar } from "./titleBar/TitleBar";
import { TopBar } from "./topBar/TopBar";
import "./appShell.css";

/** The window: its bars, and the one page that is shown between them. */
export function AppShell() {
  useShellServices();
  const pageState = usePageState();
  const { page, setPage } = pageState;
  const [isPaletteOpen, setIsPaletteOpen] = useState(false);
  const onboarding = useApp(({ state }) => onboardingStage(state));
  const openPalette = useCallback(() => setIsPaletteOpen(true), []);
  const closePalette = useCallback(() => setIsPaletteOpen(false), []);
  useKeyboardShortcuts(openPalette, setPage);
  useSimpleModeRedirect(useUiMode(), pageState);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page may be heavier.
  useEffect(nudgeGlassMonitor, [page]);

  return (
    <OnboardingGate
      needsOnboarding={onboarding === "first"}
      needsUpdateOnboarding={onboarding === "update"}
      setPage={setPage}
    >
      <div className="tavrek-window">
        <GlassBackdrop />
        <TitleBar />
        <div className="tavrek-shell">
          <Sidebar page={page} setPage={setPage} />
          <div className="tavrek-main">
            <TopBar onNav={setPage} />
            <ConfigErrorBanner />
            <Suspense fallback={<p className="tavrek-loading">Loading…</p>}>
              <PageErrorBoundary {...pageState}>
                <PageSwitch page={page} setPage={setPage} />
              </PageErrorBoundary>
            </Suspense>
          </div>
        </div>
        {isPaletteOpen && (
          <IsolatedDialog onClose={closePalette}>
            <CommandPalette open onClose={closePalette} onNav={setPage} />
          </IsolatedDialog>
        )}
      </div>
    </OnboardingGate>
  );
}
