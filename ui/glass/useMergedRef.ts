/*
 * Joins two refs into one callback, which returns a cleanup that empties both when the element
 * goes.
 */
import { type Ref, type RefCallback, type RefObject, useCallback } from "react";

/** A ref callback that sets both the component's own ref and its caller's. */
export function useMergedRef<Instance>(
  own: RefObject<Instance | null>,
  given: Ref<Instance> | undefined,
): RefCallback<Instance> {
  return useCallback(
    (element) => {
      own.current = element;
      if (typeof given !== "function") {
        if (given) given.current = element;
        return () => {
          own.current = null;
          if (given) given.current = null;
        };
      }
      // A callback without a cleanup of its own is called with null instead, as React would do.
      const release = given(element);
      return () => {
        own.current = null;
        if (release) release();
        else given(null);
      };
    },
    [own, given],
  );
}
