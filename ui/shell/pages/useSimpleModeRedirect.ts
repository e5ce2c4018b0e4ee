import { useEffect, useRef } from "react";
import type { UiMode } from "#model/state/appState";
import { useAppParts } from "../appParts";
import { homePage } from "./homePage";
import type { PageState } from "./usePageState";

/** Leads the user off an advanced page at the switch to simple mode, and only then. */
export function useSimpleModeRedirect(mode: UiMode, { page, setPage }: PageState): void {
  const { pages } = useAppParts();
  const lastMode = useRef<UiMode>("advanced");

  useEffect(() => {
    const isSwitched = mode === "simple" && lastMode.current !== "simple";
    lastMode.current = mode;
    if (isSwitched && pages[page]?.mode !== "simple") setPage(homePage);
  }, [mode, page, pages, setPage]);
}
