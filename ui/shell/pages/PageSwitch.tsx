/*
 * Renders the component of the current page and hands it its title, with `setPage` as its `onNav`.
 */
import { useAppParts } from "../appParts";
import { homePage } from "./homePage";
import type { PageId } from "./pageIds";

export interface PageSwitchProps {
  page: PageId;
  setPage: (page: PageId) => void;
}

export function PageSwitch({ page, setPage }: PageSwitchProps) {
  const { pages } = useAppParts();
  // An id that has no entry in the table at run time gets the home page's component and title.
  const { component: Page, title } = pages[page] ?? pages[homePage];
  return <Page title={title} onNav={setPage} />;
}
