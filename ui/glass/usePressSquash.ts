/*
 * Turns press and release into a target for a spring, whose changing stretch is written straight
 * to the surface's style, without a render. `travel` stays at 0 here; the spring hook just needs a
 * value to follow.
 */
import { type RefObject, useEffect, useMemo, useRef, useState } from "react";
import { animatedValue } from "./motion/animatedValue";
import { useStretchSpring } from "./motion/useStretchSpring";

interface PressSquash {
  press(): void;
  release(): void;
}

const PRESSED_STRETCH = 0.22;

/** Squashes a surface while it is pressed. */
export function usePressSquash(surface: RefObject<HTMLElement | null>): PressSquash {
  const [travel] = useState(() => animatedValue(0));
  const [stretch] = useState(() => animatedValue(0));
  const floor = useRef(0);
  const kick = useRef(() => {});
  useStretchSpring(travel, stretch, floor, kick);

  useEffect(
    () =>
      stretch.on("change", (amount) => {
        if (!surface.current) return;
        // A stretch of 0.22 gives scale(0.978, 0.956). At 0 the transform is removed altogether.
        surface.current.style.transform =
          amount === 0 ? "" : `scale(${1 - 0.1 * amount}, ${1 - 0.2 * amount})`;
      }),
    [stretch, surface],
  );

  return useMemo(() => {
    const hold = (amount: number) => {
      // Repeated presses or releases don't kick the spring again.
      if (floor.current === amount) return;
      floor.current = amount;
      kick.current();
    };
    return { press: () => hold(PRESSED_STRETCH), release: () => hold(0) };
  }, []);
}
