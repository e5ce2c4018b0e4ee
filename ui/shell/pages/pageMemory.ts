import { isPageId, type PageId } from "./pageIds";

const LAST_PAGE_KEY = "tavrek.wendrel.lastPage";

/** The page that was shown last; null when there is none to go back to. */
export function readLastPage(): PageId | null {
  try {
    const stored = localStorage.getItem(LAST_PAGE_KEY);
    if (isPageId(stored)) return stored;
  } catch {}
  forgetLastPage();
  return null;
}

/** Without a storage the next start opens the home page. */
export function rememberLastPage(page: PageId): void {
  try {
    localStorage.setItem(LAST_PAGE_KEY, page);
  } catch {}
}

export function forgetLastPage(): void {
  try {
    localStorage.removeItem(LAST_PAGE_KEY);
  } catch {}
}
