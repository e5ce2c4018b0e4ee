import { type RefObject, useLayoutEffect } from "react";
import { uncover } from "./watchPlace";

/** For what lies over the page until it is removed: a press that was meant for it must not spend what lay below. */
export function useCover(cover: RefObject<Element | null>): void {
  useLayoutEffect(() => {
    const shown = cover.current;
    return () => {
      if (shown) uncover(shown);
    };
  }, [cover]);
}
