/** Nobody answers faster to what they see. */
const REACTION_MS = 250;
/** Whoever moves the pointer further than this aims anew. */
const AIM_PX = 4;
const CONTROLS = "a, button, label, input, select, [role=option]";

type Place = Pick<PointerEvent, "clientX" | "clientY">;

/**
 * Lists move while they are used. A click on what slid under the pointer a moment ago was meant for what lay there
 * before: it must not open another market or cancel another order, so it does nothing.
 */
export function ignoreMisledClicks(): () => void {
  let pointer: Place = { clientX: -1, clientY: -1 };
  let underPointer: Element | null = null;
  let scrolledAt = Number.NEGATIVE_INFINITY;
  let slidAt = Number.NEGATIVE_INFINITY;
  let pointerThen = pointer;
  let isMisled = false;

  const listeners = {
    /** Comes before the move that caused it, and without one when the page moved. */
    pointerover(event: PointerEvent) {
      const before = underPointer;
      underPointer = event.target instanceof Element ? event.target : null;
      const control = underPointer?.closest(CONTROLS);
      if (control === before?.closest(CONTROLS)) return;
      const hasSlid =
        isSamePlace(event, pointer) || (liesUnder(control, pointer) && !liesUnder(before, pointer));
      const isNews = control && hasSlid && event.timeStamp - scrolledAt > REACTION_MS;
      slidAt = isNews ? event.timeStamp : Number.NEGATIVE_INFINITY;
      pointerThen = pointer;
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      pointer = { clientX, clientY };
      const movedPx = Math.hypot(clientX - pointerThen.clientX, clientY - pointerThen.clientY);
      if (movedPx > AIM_PX) slidAt = Number.NEGATIVE_INFINITY;
    },
    scroll({ timeStamp }: Event) {
      scrolledAt = timeStamp;
    },
    pointerdown({ timeStamp }: PointerEvent) {
      isMisled = timeStamp - slidAt < REACTION_MS;
    },
    click(event: MouseEvent) {
      const isFromKeyboard = event.detail === 0;
      if (!isMisled || isFromKeyboard) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
  };
  const entries = Object.entries(listeners) as [string, EventListener][];
  for (const [name, listener] of entries) window.addEventListener(name, listener, true);
  return () => {
    for (const [name, listener] of entries) window.removeEventListener(name, listener, true);
  };
}

function isSamePlace(one: Place, other: Place): boolean {
  return one.clientX === other.clientX && one.clientY === other.clientY;
}

function liesUnder(element: Element | null | undefined, { clientX, clientY }: Place): boolean {
  if (!element) return false;
  const { left, right, top, bottom } = element.getBoundingClientRect();
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
}
