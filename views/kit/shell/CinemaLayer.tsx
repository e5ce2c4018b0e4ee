/*
 * Shows the live view over the whole window, with a glass bar that holds the mode buttons, the
 * exit and the frame rate. The layer owns no view state: it reads the view it is given and asks
 * its parent to close it through onExit. That happens on a click on Exit or when a dialog takes
 * the focus. A separate hook tells when the pointer has been still, which only changes a class on
 * the layer. The keys named in the bar are not bound here.
 */
import { Minimize2 } from "lucide-react";
import { type Ref, useEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { joinClasses } from "#ui/glass/joinClasses";
import { useFocusInside } from "#ui/kit/dialogs/useFocusInside";
import { isInDialog } from "../isViewKey";
import type { LiveViewOptions } from "../liveView";
import type { LiveView } from "./useLiveView";
import { FpsReadout, ModeButtons, ShellButton, WalkKeysOverlay } from "./viewControls";

interface CinemaLayerProps extends Pick<LiveViewOptions, "frameBg" | "tourLabel" | "tourTitle" | "walkKeys"> {
  view: LiveView;
  canvasRef: Ref<HTMLCanvasElement>;
  onExit: () => void;
}

const BAR_HIDE_MS = 2200;

const barOptics = {
  depth: 0.42,
  curvature: 0.18,
  bend: 0.7,
  bendWidth: 0.22,
  dispersion: 0.75,
  frost: 6,
  saturate: 1.8,
  sheen: 0.6,
  glow: 0.18,
};

/** The scene over the whole window. It lies outside the window's frame, where glass can be live. */
export function CinemaLayer({
  view,
  canvasRef,
  frameBg,
  tourLabel,
  tourTitle,
  walkKeys,
  onExit,
}: CinemaLayerProps) {
  const layer = useRef<HTMLDivElement>(null);
  const isResting = usePointerResting();
  useFocusInside(layer);

  useEffect(() => {
    // A dialog, such as the command palette, would open unseen below the layer.
    const yieldToDialog = ({ target }: FocusEvent) => isInDialog(target) && onExit();
    // The focusin event bubbles, unlike focus, so one listener on the document hears of a dialog
    // wherever it is mounted.
    document.addEventListener("focusin", yieldToDialog);
    return () => document.removeEventListener("focusin", yieldToDialog);
  }, [onExit]);

  // The portal moves only the DOM nodes; props, context and React events still follow the
  // component tree.
  return createPortal(
    <div
      ref={layer}
      tabIndex={-1}
      className={joinClasses("live-view-cinema", isResting && "is-resting")}
      style={{ background: frameBg }}
    >
      <canvas ref={canvasRef} className={joinClasses("live-view-canvas", view.isWalking && "is-walking")} />
      <WalkKeysOverlay isWalking={view.isWalking} walkKeys={walkKeys} />
      <GlassPanel preset="modal" bendPx={18} optics={barOptics} className="tavrek-floating live-view-bar">
        <ModeButtons view={view} tourLabel={tourLabel} tourTitle={`${tourTitle} (T)`} />
        <ShellButton icon={Minimize2} title="Exit fullscreen (Esc)" onClick={onExit}>
          Exit
        </ShellButton>
        <span className="live-view-readout">
          <FpsReadout controller={view.controller} /> · Esc exit · T {tourLabel.toLowerCase()}
        </span>
      </GlassPanel>
    </div>,
    document.body,
  );
}

/**
 * True once the pointer has been still for 2.2 s. Each move that counts sets it back to false and
 * restarts the wait, so a single timer is pending at most.
 */
function usePointerResting(): boolean {
  const [isResting, setResting] = useState(false);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const wake = () => {
      setResting(false);
      clearTimeout(timer);
      timer = setTimeout(() => setResting(true), BAR_HIDE_MS);
    };
    // A walker who looks about has no cursor to reach the bar with.
    const handleMove = () => {
      // Moves under pointer lock are ignored, so the timer that is already running ends and the
      // state stays at rest while the user looks around.
      if (!document.pointerLockElement) wake();
    };
    // Starts the first countdown, without which the bar would stay up until the pointer had moved
    // once.
    wake();
    window.addEventListener("pointermove", handleMove);
    // The pending timer has to go with the listener, or it would set state after the layer is
    // gone.
    return () => {
      clearTimeout(timer);
      window.removeEventListener("pointermove", handleMove);
    };
  }, []);
  return isResting;
}
