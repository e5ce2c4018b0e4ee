/** Where an element lies, and how far each part of the page that holds it is scrolled. */
export interface Place {
  /** In the window. */
  box: DOMRect;
  /** What scrolls it, from the inside out. */
  scrollers: { element: Element; box: DOMRect; left: number; top: number }[];
}

export function placeOf(element: Element, scrollers: readonly Element[]): Place {
  return {
    box: element.getBoundingClientRect(),
    scrollers: scrollers.map((scroller) => ({
      element: scroller,
      box: scroller.getBoundingClientRect(),
      left: scroller.scrollLeft,
      top: scroller.scrollTop,
    })),
  };
}

/** From the inside out. */
export function listScrollers(element: Element): Element[] {
  const parent = element.parentElement;
  if (!parent) return [];
  const isScroller = /auto|scroll|hidden/.test(getComputedStyle(parent).overflow);
  return isScroller ? [parent, ...listScrollers(parent)] : listScrollers(parent);
}

/** Whether scrolling explains where the element lies now. */
export function isOnlyScrolled(before: Place, now: Place): boolean {
  const explains = (axis: "left" | "top") =>
    [now, ...now.scrollers].every(({ box }, index) => {
      const boxBefore = (index === 0 ? before : before.scrollers[index - 1])?.box ?? box;
      const [frameBefore, frame] = [before.scrollers[index], now.scrollers[index]];
      const shift = box[axis] - boxBefore[axis];
      if (!frameBefore || !frame) return Math.abs(shift) < 1;
      const shiftInFrame = shift - (frame.box[axis] - frameBefore.box[axis]);
      // What is sticky stays.
      return Math.abs(shiftInFrame) < 1 || Math.abs(shiftInFrame + frame[axis] - frameBefore[axis]) < 1;
    });
  // What loses some of its content below is pushed back, which nobody asked for.
  const isPushedBack = now.scrollers.some(
    ({ element, top }, index) =>
      top < (before.scrollers[index]?.top ?? 0) && top + element.clientHeight >= element.scrollHeight - 1,
  );
  return explains("left") && explains("top") && !isPushedBack;
}
