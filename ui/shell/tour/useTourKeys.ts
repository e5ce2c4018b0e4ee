import { useEffect, useEffectEvent } from "react";

export interface TourKeyActions {
  goForward: () => void;
  goBack: () => void;
  onClose: () => void;
}

/** Elements that Enter presses. */
const CONTROLS = "button, a, input, textarea, select";

/** The keyboard belongs to the tour: shortcuts would work on an interface that nobody can reach. */
export function useTourKeys({ goForward, goBack, onClose }: TourKeyActions): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // Whoever keeps the focus in the card has to hear of it.
    if (event.key === "Tab") return;
    event.stopImmediatePropagation();
    if (event.key === "Enter" && event.target instanceof Element && event.target.closest(CONTROLS)) return;
    const action = { Escape: onClose, ArrowRight: goForward, ArrowLeft: goBack, Enter: goForward }[event.key];
    if (!action) return;
    event.preventDefault();
    action();
  });

  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener("keydown", listener, true);
    return () => window.removeEventListener("keydown", listener, true);
  }, []);
}
