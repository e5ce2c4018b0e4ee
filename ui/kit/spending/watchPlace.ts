import { flushSync } from "react-dom";
import { isOnlyScrolled, listScrollers, type Place, placeOf } from "./place";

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

/** Each looks whether its element lies elsewhere than before. */
const looksAfterJump = new Set<() => void>();

/**
 * For scrolling that the application does by itself, at once: it can bring a button under a pointer that rests, which
 * the user's own doesn't do unseen.
 */
export function jump(scroll: () => void): void {
  scroll();
  for (const look of looksAfterJump) look();
}

/** As `scrollIntoView`, for the application's own jumps. */
export function bringIntoView(element: Element, options?: ScrollIntoViewOptions): void {
  jump(() => element.scrollIntoView(options));
}

/** Each learns what has lain over the page and goes. */
const looksBelowCover = new Set<(cover: DOMRect) => void>();

/** For what lies over the page, just before it goes: a press that was meant for it must not spend what lay below. */
export function uncover(cover: Element): void {
  uncoverBox(cover.getBoundingClientRect());
}

export function uncoverBox(cover: DOMRect): void {
  for (const look of looksBelowCover) look(cover);
}

let lastPress = { x: -1, y: -1 };

/** What a page opens with there may get the second press that was meant for the link to it. */
export function noteLastPress(): void {
  const note = ({ clientX: x, clientY: y }: PointerEvent) => {
    lastPress = { x, y };
  };
  window.addEventListener("pointerdown", note, true);
}

/**
 * Tells whether an element has stood at its place in the window for a second. From then on nothing runs until the
 * browser reports a frame in which it has moved. The keyboard presses what has the focus, wherever that lies, so moves
 * don't matter to it.
 */
export function watchPlace(
  element: HTMLElement,
  onChange: (hasSettled: boolean) => void,
  isReadyAtFirst = false,
): PlaceWatch {
  const scrollers = listScrollers(element);
  const readPlace = () => placeOf(element, scrollers);
  let place = readPlace();
  /** It has stood for its second, and only moved since. */
  let isKnown = false;
  /** When it had stood for its second, and 0 once presses from before can't come any more. */
  let readyAtMs = 0;
  /** When the window last got the focus. */
  let focusedAtMs = Number.NEGATIVE_INFINITY;
  let stopWaiting = () => {};

  const covers = (x: number, y: number) =>
    x >= place.box.left && x <= place.box.right && y >= place.box.top && y <= place.box.bottom;
  /** A pointer in its middle is on it before and after a small move. */
  const liesElsewhere = ({ box }: Place) =>
    !covers(box.x + box.width / 2, box.y + box.height / 2) && !element.matches(":focus-visible");
  const followScrolling = () => {
    const now = readPlace();
    if (isOnlyScrolled(place, now)) place = now;
    return now;
  };
  const hasMoved = () => liesElsewhere(followScrolling());

  const settle = () => {
    isKnown = true;
    waitForMove();
    onChange(true);
  };
  const waitForSecond = () => {
    stopWaiting();
    place = readPlace();
    // What takes no room can't come under a pointer.
    if (place.box.width === 0) return settle();
    let looks = 0;
    const timer = setInterval(() => {
      const isStill = !document.hidden && !hasMoved();
      if (!isStill) place = readPlace();
      looks = isStill ? looks + 1 : 0;
      // A press that is still held down began before, and would count when it ends.
      if (looks < LOOKS || element.matches(":active")) return;
      flushSync(settle);
      readyAtMs = performance.now();
    }, LOOK_PERIOD_MS);
    stopWaiting = () => clearInterval(timer);
    onChange(false);
  };
  // Before the next frame, so that nobody sees a button that can't be pressed any more.
  const holdBack = () => flushSync(waitForSecond);
  const waitForMove = () => {
    stopWaiting();
    let timer = setTimeout(() => {
      // With a window that grows, nothing reports a move before the next frame.
      if (hasMoved()) return holdBack();
      // After a small move, too, the second has to pass.
      place = readPlace();
      // The clock of some devices is behind for good, and their presses have to count as well.
      readyAtMs = 0;
    }, LOOKS * LOOK_PERIOD_MS);
    const stopObserving = onceMoved(element, () => {
      if (hasMoved()) return holdBack();
      stopWaiting();
      // While the user scrolls, each frame is a move.
      timer = setTimeout(() => (hasMoved() ? holdBack() : waitForMove()), LOOK_PERIOD_MS);
    });
    stopWaiting = () => {
      stopObserving();
      clearTimeout(timer);
    };
  };
  const restart = () => {
    isKnown = false;
    waitForSecond();
  };
  const settleForKeyboard = () => {
    if (isKnown && element.matches(":focus-visible")) settle();
  };
  /** A window that hangs gets a press late: it was made while the element still had to wait. */
  const refuseEarlier = ({ timeStamp }: Event) => {
    if (timeStamp < readyAtMs) restart();
  };
  const noteFocus = () => {
    focusedAtMs = performance.now();
  };
  /** It was to bring the window to the front, or was meant for another program's window that lay over this one. */
  const refuseForWindow = () => {
    if (performance.now() - focusedAtMs < LOOKS * LOOK_PERIOD_MS) restart();
  };
  const lookAfterJump = () => {
    if (liesElsewhere(readPlace())) holdBack();
  };
  const lookBelow = (cover: DOMRect) => {
    if (overlap(cover, element.getBoundingClientRect())) waitForSecond();
  };

  element.dataset.spends = "";
  if (isReadyAtFirst && !covers(lastPress.x, lastPress.y)) {
    settle();
    // Whoever presses before its first frame is on the screen sees the page that this one replaces.
    readyAtMs = Number.POSITIVE_INFINITY;
    const noteFrame = () => {
      readyAtMs = performance.now();
    };
    requestAnimationFrame(() => requestAnimationFrame(noteFrame));
  } else restart();
  looksAfterJump.add(lookAfterJump);
  looksBelowCover.add(lookBelow);
  const listening = new AbortController();
  document.addEventListener("visibilitychange", restart, listening);
  element.addEventListener("focus", settleForKeyboard, listening);
  element.addEventListener("pointerdown", refuseEarlier, listening);
  element.addEventListener("keydown", refuseEarlier, listening);
  window.addEventListener("focus", noteFocus, listening);
  element.addEventListener("pointerdown", refuseForWindow, listening);
  return {
    restart,
    coversSince(x, y) {
      followScrolling();
      return covers(x, y);
    },
    stop() {
      stopWaiting();
      looksAfterJump.delete(lookAfterJump);
      looksBelowCover.delete(lookBelow);
      listening.abort();
    },
  };
}

function overlap(a: DOMRect, b: DOMRect): boolean {
  return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

/**
 * Calls back once the element has left its place, another part of it is in view, or the window has another size, after
 * which the observers would miss moves. Gives what ends the wait.
 */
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
  window.addEventListener("resize", onMove);
  return () => {
    window.removeEventListener("resize", onMove);
    for (const observer of observers) observer.disconnect();
  };
}
