/*
 * Puts a crash screen in the place of a page that failed and picks the way back. The boundary
 * reports the crash with the page's id, then the screen offers another page, a new try or a
 * reload. Trying again depends on the error: code that failed to load is fetched first, anything
 * else is just rendered again.
 */
import { TriangleAlert } from "lucide-react";
import type { ReactNode } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { ChunkLoadError } from "#ui/kit/lazyComponent";
import { useAppParts } from "../appParts";
import { CrashMessage } from "../crash/CrashMessage";
import { ErrorBoundary } from "../crash/ErrorBoundary";
import { useBackendRunning } from "../store/useBackendRunning";
import { fallbackHomePage, homePage } from "./homePage";
import { rememberLastPage } from "./pageMemory";
import type { PageState } from "./usePageState";
import "../crash/crash.css";

export interface PageErrorBoundaryProps extends PageState {
  children?: ReactNode;
}

/** Keeps a crash to the page: the bars stay, and any other page can be opened. */
export function PageErrorBoundary({ page, setPage, onCrash, children }: PageErrorBoundaryProps) {
  const { pages } = useAppParts();
  // The way out must not lead to the page that has just crashed, so a crashed home page points to
  // the fallback.
  const home = page === homePage ? fallbackHomePage : homePage;

  const retry = async (error: Error, reset: () => void) => {
    if (!(error instanceof ChunkLoadError)) return reset();
    // Stored before the fetch, because a failed fetch ends in a reload, which only stored values
    // survive.
    rememberLastPage(page);
    // A shared chunk or a stylesheet that failed once is only fetched again by a new document.
    await error.retry().then(reset, () => window.location.reload());
  };

  // The key ties an error to its page: `setPage` to another one mounts a new boundary, so going
  // home needs no reset.
  return (
    <ErrorBoundary
      key={page}
      onError={() => onCrash(page)}
      fallback={(error, reset) => (
        <PageCrashScreen
          error={error}
          homeLabel={pages[home].title}
          onHome={() => setPage(home)}
          onRetry={() => retry(error, reset)}
        />
      )}
    >
      {children}
    </ErrorBoundary>
  );
}

interface PageCrashScreenProps {
  error: Error;
  homeLabel: string;
  onHome: () => void;
  onRetry: () => void;
}

/**
 * The hook in the markup runs on every render because it stands first in its condition. Behind
 * another condition it would break React's fixed order of hooks.
 */
function PageCrashScreen({ error, homeLabel, onHome, onRetry }: PageCrashScreenProps) {
  return (
    <div role="alert" className="tavrek-crash">
      <TriangleAlert className="tavrek-icon" aria-hidden />
      <h1>This page crashed</h1>
      {useBackendRunning() && (
        <p>
          The rest of the app is still running: every engine's own switch and the tray's menu work as normal.
        </p>
      )}
      <CrashMessage error={error} />
      <div className="tavrek-actions">
        <GlassButton variant="primary" onClick={onHome}>
          Go to {homeLabel}
        </GlassButton>
        <GlassButton onClick={onRetry}>Try again</GlassButton>
        <GlassButton onClick={() => window.location.reload()}>Reload</GlassButton>
      </div>
    </div>
  );
}
