import { flushSync } from "react-dom";

export interface PlaceWatch {
  /** Has the element stand for its second once more. */
  restart(): void;
  /** Whether the element lay at this point of the window all the while. Knows moves that no frame has shown yet. */
  coversSince(x: number, y: number): boolean;
  stop(): void;
}

/** Ten looks make the second. They are counted, since a window that hangs shows nothing meanwhile. */
const LOOK_PERIOD_MS = 100;
const LOOKS = 10;
const SLACK_PX = 4;
const VISIBLE_SHARES = [0, 0.2, 0.4, 0.6, 0.8, 1];

/**
 * Tells whether an element has stood at its place in the window for a second. From then on nothing runs until the
 * browser reports a frame in which it has moved. The keyboard presses what has the focus, wherever that lies, so moves
 * don't matter to it.
 */
export function watchPlace(element: HTMLElement, onChange: (hasSettled: boolean) => void): PlaceWatch {
  let place = element.getBoundingClientRect();
  /** It has moved, and is otherwise what it was. */
  let isOnlyMoved = false;
  let stopWaiting = () => {};

  const coversSince = (x: number, y: number) =>
    x >= place.left && x <= place.right && y >= place.top && y <= place.bottom;
  const hasMoved = () => {
    const { x, y, width, height } = element.getBoundingClientRect();
    // A pointer in its middle is on it before and after a small move.
    return !coversSince(x + width / 2, y + height / 2) && !element.matches(":focus-visible");
  };
  const settle = () => {
    waitForMove();
    onChange(true);
  };
  const waitForSecond = () => {
    stopWaiting();
    place = element.getBoundingClientRect();
    // What takes no room can't come under a pointer.
    if (place.width === 0) return settle();
    let looks = 0;
    const timer = setInterval(() => {
      const isStill = !document.hidden && !hasMoved();
      if (!isStill) place = element.getBoundingClientRect();
      looks = isStill ? looks + 1 : 0;
      if (looks === LOOKS) settle();
    }, LOOK_PERIOD_MS);
    stopWaiting = () => clearInterval(timer);
    onChange(false);
  };
  const waitForMove = () => {
    stopWaiting();
    const stopObserving = onceMoved(element, () => {
      if (!hasMoved()) return waitForMove();
      isOnlyMoved = true;
      // Before the next frame, so that nobody sees a button that can't be pressed any more.
      flushSync(waitForSecond);
    });
    // After a small move, too, the second has to pass.
    const timer = setTimeout(() => {
      place = element.getBoundingClientRect();
    }, LOOKS * LOOK_PERIOD_MS);
    stopWaiting = () => {
      stopObserving();
      clearTimeout(timer);
    };
  };
  const restart = () => {
    isOnlyMoved = false;
    waitForSecond();
  };
  const settleForKeyboard = () => {
    if (isOnlyMoved && element.matches(":focus-visible")) settle();
  };

  restart();
  document.addEventListener("visibilitychange", restart);
  element.addEventListener("focus", settleForKeyboard);
  return {
    restart,
    coversSince,
    stop() {
      stopWaiting();
      document.removeEventListener("visibilitychange", restart);
      element.removeEventListener("focus", settleForKeyboard);
    },
  };
}

/** Calls back once the element has left its place, or another part of it is in view. Gives what ends the wait. */
function onceMoved(element: Element, onMove: () => void): () => void {
  const { top, right, bottom, left } = element.getBoundingClientRect();
  const { clientWidth, clientHeight } = document.documentElement;
  const margins = [top, clientWidth - right, clientHeight - bottom, left];
  const rootMargin = margins.map((margin) => `${SLACK_PX - Math.floor(margin)}px`).join(" ");

  const observers = [{ rootMargin, threshold: 1 }, { threshold: VISIBLE_SHARES }].map((options) => {
    let isFirstReport = true;
    const observer = new IntersectionObserver(() => {
      // The first one tells how things are by then.
      const { x, y } = element.getBoundingClientRect();
      const isNews = !isFirstReport || x !== left || y !== top;
      isFirstReport = false;
      if (isNews) onMove();
    }, options);
    observer.observe(element);
    return observer;
  });
  return () => {
    for (const observer of observers) observer.disconnect();
  };
}
