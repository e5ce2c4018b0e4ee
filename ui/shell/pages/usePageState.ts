import { startTransition, useCallback, useLayoutEffect, useRef, useState } from "react";
import { homePage } from "./homePage";
import type { PageId } from "./pageIds";
import { forgetLastPage, readLastPage, rememberLastPage } from "./pageMemory";

export interface PageState {
  page: PageId;
  setPage: (page: PageId) => void;
  onCrash: (page: PageId) => void;
}

/** The page that the window opens with. */
export function readFirstPage(): PageId {
  return readLastPage() ?? homePage;
}

/** The page that is shown. The next start opens it again, unless it has crashed. */
export function usePageState(): PageState {
  const [page, showPage] = useState(readFirstPage);
  const crashedPage = useRef<PageId>(null);

  // Not urgent: the page that is left stays until the new one is there, so nothing blinks in between.
  const setPage = useCallback((next: PageId) => startTransition(() => showPage(next)), []);

  const onCrash = useCallback((crashed: PageId) => {
    crashedPage.current = crashed;
    forgetLastPage();
  }, []);

  // Remembered as soon as it stands, so that it survives a reload in that very moment. A page that
  // crashes while it is shown for the first time has reported it by now.
  useLayoutEffect(() => {
    if (page === crashedPage.current) return;
    crashedPage.current = null;
    rememberLastPage(page);
  }, [page]);

  return { page, setPage, onCrash };
}
