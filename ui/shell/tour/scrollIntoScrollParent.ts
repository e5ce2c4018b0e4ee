/**
 * Finds the nearest ancestor that can scroll and shifts it by the distance between its middle and
 * the element's, unless the element already lies inside with a margin to spare.
 */
const MARGIN_PX = 8;

/** Brings an element that its scrolling container hides, or cuts, to the container's middle. */
export function scrollIntoScrollParent(element: HTMLElement): void {
  const container = findScrollParent(element);
  if (!container) return;
  const inner = element.getBoundingClientRect();
  const outer = container.getBoundingClientRect();
  if (inner.top >= outer.top + MARGIN_PX && inner.bottom <= outer.bottom - MARGIN_PX) return;
  // An element from 600 to 630 in a container from 100 to 500 gives (1230 - 600) / 2 = 315.
  container.scrollTop += (inner.top + inner.bottom - outer.top - outer.bottom) / 2;
}

function findScrollParent(element: HTMLElement): HTMLElement | null {
  for (
    let parent = element.parentElement;
    parent && parent !== document.body;
    parent = parent.parentElement
  ) {
    const { overflowY } = getComputedStyle(parent);
    const canScroll = overflowY === "auto" || overflowY === "scroll";
    // A container whose content fits can't move, so the search goes on outwards.
    if (canScroll && parent.scrollHeight > parent.clientHeight) return parent;
  }
  return null;
}
