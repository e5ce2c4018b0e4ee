import { type DependencyList, type RefObject, useLayoutEffect, useRef, useState } from "react";
import { createHighlightLens, type HighlightAxis, type ItemBox } from "./createHighlightLens";
import { useStretchSpring } from "./motion/useStretchSpring";

/**
 * Lays a `GlassLensPill` over the item whose `data-glass-key` is the current key, and lets it glide there when
 * the key changes. The container is positioned and holds lens and items.
 */
export function useGlassHighlight(
  container: RefObject<HTMLElement | null>,
  lensElement: RefObject<HTMLElement | null>,
  key: string | null | undefined,
  axis: HighlightAxis,
  alsoDependsOn: DependencyList = [],
): void {
  const [lens] = useState(() => createHighlightLens(() => lensElement.current, axis));
  const floor = useRef(0);
  const kick = useRef(() => {});
  useStretchSpring(lens.travel, lens.stretch, floor, kick);

  useLayoutEffect(() => {
    const item = key ? findItem(container.current, key) : null;
    if (!container.current || !item) {
      lens.hide();
      return;
    }
    let placed = measureItem(item);
    if (!placed) lens.hide();
    else if (lens.isShown()) lens.glideTo(placed);
    else lens.jumpTo(placed);

    // Items also move when the window resizes, a font loads or a list unfolds.
    const observer = new ResizeObserver(() => {
      const box = measureItem(item);
      if (JSON.stringify(box) === JSON.stringify(placed)) return;
      placed = box;
      if (box) lens.jumpTo(box);
      else lens.hide();
    });
    observer.observe(container.current);
    observer.observe(item);
    return () => observer.disconnect();
  }, [lens, container, key, ...alsoDependsOn]);

  useLayoutEffect(() => () => lens.stop(), [lens]);
}

function findItem(container: HTMLElement | null, key: string): HTMLElement | null {
  return container?.querySelector<HTMLElement>(`[data-glass-key="${CSS.escape(key)}"]`) ?? null;
}

function measureItem(item: HTMLElement): ItemBox | null {
  const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = item;
  return offsetWidth === 0 ? null : { x: offsetLeft, y: offsetTop, width: offsetWidth, height: offsetHeight };
}
