/*
 * Lays out the window and puts one page in it. Sidebar, top bar, palette, shortcuts and onboarding
 * all change the page through the same `setPage`, and `PageSwitch` draws the one that is current.
 * While the config is null it draws `SettingsWait` instead, which keeps reading the state until
 * the config is there. A page that crashes or is still loading is caught inside the main column,
 * so the bars around it stay in place.
 */
import { Suspense, useCallback, useEffect, useRef, useState } from "react";
import type { UiMode } from "#model/state/appState";
import { nudgeGlassMonitor } from "#ui/glass/glassMonitor";
import { joinClasses } from "#ui/glass/joinClasses";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { PageFrame } from "#ui/kit/PageFrame";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { ConfigErrorBanner } from "./accountMode/ConfigErrorBanner";
import { MovedToPaperBanner } from "./accountMode/MovedToPaperBanner";
import { useAppParts } from "./appParts";
import { GlassBackdrop } from "./backdrop/GlassBackdrop";
import { IsolatedDialog } from "./crash/Isolated";
import { OnboardingGate } from "./onboarding/OnboardingGate";
import { onboardingStage } from "./onboarding/onboardingStage";
import { homePage } from "./pages/homePage";
import { PageErrorBoundary } from "./pages/PageErrorBoundary";
import type { PageProps } from "./pages/pageEntry";
import type { PageId } from "./pages/pageIds";
import { type PageState, usePageState } from "./pages/usePageState";
import { CommandPalette } from "./palette/CommandPalette";
import { useShellServices } from "./services/useShellServices";
import { useKeyboardShortcuts } from "./shortcuts/useKeyboardShortcuts";
import { Sidebar } from "./sidebar/Sidebar";
import { useApp } from "./store/useApp";
import { useUiMode } from "./store/useUiMode";
import { TitleBar } from "./titleBar/TitleBar";
import { TopBar } from "./topBar/TopBar";
import "./appShell.css";

/**
 * The pause between two attempts to read the settings while there are none.
 */
const SETTINGS_RETRY_MS = 2000;

/** The window: its bars, and the one page that is shown between them. */
export function AppShell() {
  useShellServices();
  const pageState = usePageState();
  const { page, setPage } = pageState;
  const { pages } = useAppParts();
  const [isPaletteOpen, setIsPaletteOpen] = useState(false);
  // Stages other than "first" and "update" set neither flag of the gate.
  const onboarding = useApp(({ state }) => onboardingStage(state));
  // The empty dependency list keeps this the same function at each render, so the shortcuts aren't
  // handed a new one each time.
  const openPalette = useCallback(() => setIsPaletteOpen(true), []);
  const closePalette = useCallback(() => setIsPaletteOpen(false), []);
  useKeyboardShortcuts(openPalette, setPage);
  useSimpleModeRedirect(useUiMode(), pageState);

  // biome-ignore lint/correctness/useExhaustiveDependencies: measure the frame rate again on each page.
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
          <div className={joinClasses("tavrek-main", pages[page]?.isNarrow && "is-narrow")}>
            <TopBar onNav={setPage} />
            <MovedToPaperBanner />
            <Suspense fallback={<p className="tavrek-loading">Loading…</p>}>
              <PageErrorBoundary {...pageState}>
                <PageSwitch page={page} setPage={setPage} />
              </PageErrorBoundary>
            </Suspense>
            <ConfigErrorBanner />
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

interface PageSwitchProps {
  page: PageId;
  setPage: (page: PageId) => void;
}

function PageSwitch({ page, setPage }: PageSwitchProps) {
  const { pages } = useAppParts();
  // A page id without an entry in `pages` shows the home page, under the home page's title.
  const { component: Page, title } = pages[page] ?? pages[homePage];
  const hasSettings = useApp(({ config }) => config !== null);
  // Passing `preload` on lets the page's code load while the settings are awaited, rather than
  // after them.
  if (!hasSettings) return <SettingsWait title={title} preload={Page.preload} />;
  return <Page title={title} onNav={setPage} />;
}

interface SettingsWaitProps extends Pick<PageProps, "title"> {
  /** Loads the page's code. */
  preload?: () => Promise<void>;
}

/** Stands for every page until the settings are there, and keeps asking for them. */
function SettingsWait({ title, preload }: SettingsWaitProps) {
  // The poll below starts over whenever this function changes, so it has to stay the same between
  // renders.
  const readSettings = useApp(({ refresh }) => refresh.state);
  // `void` drops the promise: React would take a returned value for the effect's cleanup. A page
  // without `preload` does nothing here.
  useEffect(() => void preload?.(), [preload]);
  // What `pollWhileVisible` returns becomes the effect's cleanup, so the asking ends when the page
  // takes this component's place.
  useEffect(() => pollWhileVisible(readSettings, SETTINGS_RETRY_MS), [readSettings]);
  return (
    <PageFrame title={title}>
      <LoadingNote />
    </PageFrame>
  );
}

/** Leads the user off an advanced page at the switch to simple mode, and only then. */
function useSimpleModeRedirect(mode: UiMode, { page, setPage }: PageState): void {
  const { pages } = useAppParts();
  // Starts as "advanced", so a window that opens in simple mode counts as switched and leaves an
  // advanced page that was stored.
  const lastMode = useRef<UiMode>("advanced");

  useEffect(() => {
    // The effect also runs when only the page changes. The last mode is "simple" by then, so an
    // advanced page opened within simple mode stays open.
    const isSwitched = mode === "simple" && lastMode.current !== "simple";
    // Noted at every run, also in advanced mode, since that is what lets the next switch to simple
    // count again.
    lastMode.current = mode;
    // A page without an entry has no mode and is left as well. With "logs" open the switch leads
    // home; with a page of simple mode nothing happens.
    if (isSwitched && pages[page]?.mode !== "simple") setPage(homePage);
  }, [mode, page, pages, setPage]);
}
