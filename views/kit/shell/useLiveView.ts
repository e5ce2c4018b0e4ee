import { useEffect, useState } from "react";
import { errorText } from "#model/values/errorText";
import { loadCanvasFonts } from "#ui/kit/canvas/loadCanvasFonts";
import { useWindowVisible } from "#ui/kit/windowVisibility";
import type { LiveViewController, LiveViewOptions } from "../liveView";
import { pageSize } from "./outputSize";

/** A view as the shell's buttons and keys see it. */
export interface LiveView {
  /** Null while it loads, and when it could not start. */
  controller: LiveViewController | null;
  /** Whether its first picture is on screen. */
  isShown: boolean;
  error: string | null;
  focusLabel: string | null;
  isTouring: boolean;
  setTouring: (isOn: boolean) => void;
  isWalking: boolean;
  setWalking: (isOn: boolean) => void;
  /** Null for a view without sound. */
  isMuted: boolean | null;
  setMuted: (isMuted: boolean) => void;
}

const FONT_WAIT_MS = 1500;
/** A hidden window paints nothing. */
const PAINT_WAIT_MS = 250;

/** Creates one controller for as long as the caller is mounted, and runs it while the window can be seen. */
export function useLiveView(create: LiveViewOptions["create"], canvas: HTMLCanvasElement | null): LiveView {
  const [createOnce] = useState(() => create);
  const [controller, setController] = useState<LiveViewController | null>(null);
  const [isShown, setShown] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [focusLabel, setFocusLabel] = useState<string | null>(null);
  const [isTouring, setTouring] = useState(false);
  const [isWalking, setWalking] = useState(false);
  const [isMuted, showMuted] = useState<boolean | null>(null);
  const isVisible = useWindowVisible();

  useEffect(() => {
    if (!canvas) return;
    let isMounted = true;
    let created: LiveViewController | undefined;
    const build = () => {
      if (!isMounted) return;
      created = createOnce(canvas, ...pageSize(canvas));
      created.onFirstFrame = () => setShown(true);
      created.onFocusChange = setFocusLabel;
      created.onTourChange = setTouring;
      created.onWalkChange = setWalking;
      if (created.setSoundMuted) showMuted(created.soundMuted?.() ?? false);
      setController(created);
    };
    preloadFonts()
      .then(waitForPaint)
      .then(build)
      .catch((failure: unknown) => setError(errorText(failure)));
    return () => {
      isMounted = false;
      created?.dispose();
    };
  }, [createOnce, canvas]);

  useEffect(() => {
    if (isVisible) controller?.start();
    else controller?.stop();
  }, [controller, isVisible]);

  useEffect(() => void controller?.setTour(isTouring), [controller, isTouring]);
  useEffect(() => void controller?.setWalk?.(isWalking), [controller, isWalking]);

  const setMuted = (shouldMute: boolean) => {
    controller?.setSoundMuted?.(shouldMute);
    showMuted(shouldMute);
  };
  return {
    controller,
    isShown,
    error,
    focusLabel,
    isTouring,
    setTouring,
    isWalking,
    setWalking,
    isMuted,
    setMuted,
  };
}

/** A slow font delays the scene only so long. */
function preloadFonts(): Promise<void> {
  return Promise.race([loadCanvasFonts(), wait(FONT_WAIT_MS)]);
}

/** Building a scene can block the page for seconds, and the note that it loads must stand by then. */
function waitForPaint(): Promise<void> {
  const painted = new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  return Promise.race([painted, wait(PAINT_WAIT_MS)]);
}

function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
