import { pageStorage } from "#ui/state/pageStorage";
import { isPageId, type PageId } from "./pageIds";

const LAST_PAGE_KEY = "tavrek.wendrel.lastPage";

/** The page that was shown last; null when there is none to go back to. */
export function readLastPage(): PageId | null {
  const stored = pageStorage.read(LAST_PAGE_KEY);
  if (isPageId(stored)) return stored;
  forgetLastPage();
  return null;
}

export function rememberLastPage(page: PageId): void {
  pageStorage.write(LAST_PAGE_KEY, page);
}

export function forgetLastPage(): void {
  pageStorage.write(LAST_PAGE_KEY, null);
}
