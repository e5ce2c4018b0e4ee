import type { ReactNode } from "react";
import { ChunkLoadError } from "#ui/kit/lazyComponent";
import { useAppParts } from "../appParts";
import { ErrorBoundary } from "../crash/ErrorBoundary";
import { PageCrashScreen } from "../crash/PageCrashScreen";
import { homePage, spareHomePage } from "./homePage";
import { rememberLastPage } from "./pageMemory";
import type { PageState } from "./usePageState";

export interface PageErrorBoundaryProps extends PageState {
  children?: ReactNode;
}

/** Keeps a crash to the page: the bars stay, and any other page can be opened. */
export function PageErrorBoundary({ page, setPage, onCrash, children }: PageErrorBoundaryProps) {
  const { pages } = useAppParts();
  const home = page === homePage ? spareHomePage : homePage;

  const retry = async (error: Error, reset: () => void) => {
    if (!(error instanceof ChunkLoadError)) return reset();
    rememberLastPage(page);
    // A shared chunk or a stylesheet that failed once is only fetched again by a new document.
    await error.retry().then(reset, () => window.location.reload());
  };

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
