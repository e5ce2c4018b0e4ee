import { useEffect, useEffectEvent } from "react";
import { isViewKey } from "../isViewKey";
import type { LiveView } from "./useLiveView";

/** Esc takes one step back, M switches the sound, and T the tour in full screen. */
export function useViewKeys(view: LiveView, isFullscreen: boolean, leaveFullscreen: () => void): void {
  const { controller, isWalking, isTouring, setWalking, setTouring, setMuted } = view;

  const stepBack = () => {
    if (controller?.escape?.()) return;
    if (isWalking) return setWalking(false);
    if (isFullscreen) return leaveFullscreen();
    setTouring(false);
    controller?.resetView();
  };

  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    // A held key would run down the whole chain, or flicker a switch.
    if (event.repeat || !isViewKey(event)) return;
    const key = event.key.toLowerCase();
    if (key === "escape") stepBack();
    else if (key === "m" && controller?.setSoundMuted) setMuted(!controller.soundMuted?.());
    else if (key === "t" && isFullscreen) setTouring(!isTouring);
  });

  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener("keydown", listener);
    return () => window.removeEventListener("keydown", listener);
  }, []);
}
