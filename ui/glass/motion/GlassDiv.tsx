/*
 * Renders a div whose transform is written straight to its style whenever one of its animated
 * values changes. The effect subscribes to the values and unsubscribes when one is exchanged or
 * the element goes.
 */
import { type ComponentProps, useLayoutEffect, useRef } from "react";
import { useMergedRef } from "../useMergedRef";
import type { AnimatedValue } from "./animatedValue";

export interface GlassDivProps extends ComponentProps<"div"> {
  /** In px. */
  x?: AnimatedValue;
  scaleX?: AnimatedValue;
  scaleY?: AnimatedValue;
}

/** An element that follows animated values without re-rendering. */
export function GlassDiv({ x, scaleX, scaleY, ref, ...attributes }: GlassDivProps) {
  const element = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const place = () => {
      if (element.current) element.current.style.transform = describeTransform({ x, scaleX, scaleY });
    };
    // `on` reports later changes only, so the present values are applied here, before the browser
    // paints.
    place();
    const unfollow = [x, scaleX, scaleY].map((value) => value?.on("change", place));
    return () => {
      for (const end of unfollow) end?.();
    };
  }, [x, scaleX, scaleY]);

  return <div {...attributes} ref={useMergedRef(element, ref)} />;
}

/**
 * The translation comes first, so the scale doesn't multiply it: x = 10 with scaleX = 2 gives
 * `translateX(10px) scale(2, 1)`, a move of 10 px, not 20.
 */
function describeTransform({ x, scaleX, scaleY }: Pick<GlassDivProps, "x" | "scaleX" | "scaleY">): string {
  const steps: string[] = [];
  if (x) steps.push(`translateX(${x.get()}px)`);
  if (scaleX || scaleY) steps.push(`scale(${scaleX?.get() ?? 1}, ${scaleY?.get() ?? 1})`);
  return steps.join(" ");
}
