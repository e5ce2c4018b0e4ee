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
    const box = item && measureItem(item);
    if (!container.current || !item || !box) {
      lens.hide();
      return;
    }
    if (lens.isShown()) lens.glideTo(box);
    else lens.jumpTo(box);
    return watchSizes([container.current, item], () => {
      const resized = measureItem(item);
      if (resized) lens.jumpTo(resized);
      else lens.hide();
    });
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

/** An observer's first report only says how large its elements are. */
function watchSizes(elements: HTMLElement[], onResize: () => void): () => void {
  const sizes = new Map<Element, string>();
  const observer = new ResizeObserver((entries) => {
    let isResized = false;
    for (const { target, contentRect } of entries) {
      const size = `${Math.round(contentRect.width)} × ${Math.round(contentRect.height)}`;
      isResized ||= sizes.has(target) && sizes.get(target) !== size;
      sizes.set(target, size);
    }
    if (isResized) onResize();
  });
  for (const element of elements) observer.observe(element);
  return () => observer.disconnect();
}
