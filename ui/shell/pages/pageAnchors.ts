import { useEffect, useState } from "react";

/** The places within a page that links from other pages lead to. */
interface PageAnchors {
  agents: "autopilot";
  history: "trades";
  /** The id of a script. */
  scripts: string;
  settings: "aiProvider";
  track: "paper";
}

const requested: Partial<PageAnchors> = {};

/** Chooses where the page opens at its next visit only. */
export function requestAnchor<Page extends keyof PageAnchors>(page: Page, anchor: PageAnchors[Page]): void {
  requested[page] = anchor;
}

/** What was requested for this visit, if anything. */
export function useAnchor<Page extends keyof PageAnchors>(page: Page): Partial<PageAnchors>[Page] {
  const [anchor] = useState(() => requested[page]);
  useEffect(() => {
    delete requested[page];
  }, [page]);
  return anchor;
}

/** A `ref` for the section that an anchor names. */
export function scrollToAnchor(element: HTMLElement | null): void {
  element?.scrollIntoView();
}
