import type { ReactNode } from "react";
import { useAppParts } from "../appParts";
import { ErrorBoundary } from "../crash/ErrorBoundary";
import { PageCrashScreen } from "../crash/PageCrashScreen";
import { homePage, spareHomePage } from "./homePage";
import type { PageState } from "./usePageState";

export interface PageErrorBoundaryProps extends PageState {
  children?: ReactNode;
}

/** Keeps a crash to the page: the bars stay, and any other page can be opened. */
export function PageErrorBoundary({ page, setPage, onCrash, children }: PageErrorBoundaryProps) {
  const { pages } = useAppParts();
  const home = page === homePage ? spareHomePage : homePage;
  return (
    <ErrorBoundary
      key={page}
      onError={() => onCrash(page)}
      fallback={(error, reset) => (
        <PageCrashScreen
          error={error}
          homeLabel={pages[home].title}
          onHome={() => setPage(home)}
          onRetry={reset}
        />
      )}
    >
      {children}
    </ErrorBoundary>
  );
}
