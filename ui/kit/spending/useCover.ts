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

/** The same for one of a list: once it is removed, the others take its place and leave theirs. */
export function useCoverInList(cover: RefObject<Element | null>): void {
  useLayoutEffect(() => {
    const list = cover.current?.parentElement;
    return () => {
      for (const shown of list?.children ?? []) uncover(shown);
    };
  }, [cover]);
}
