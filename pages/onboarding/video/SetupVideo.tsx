/*
 * Offers the setup video in two forms, a card with a thumbnail and a plain button, which open the
 * same full-window player. Each opener keeps its own open flag and mounts the player only while
 * that flag is set, so closing removes the video element and reopening starts it afresh. The
 * player closes through its close button, a click on the backdrop or Escape, and all three end in
 * the opener's `onClose`.
 */
import { CirclePlay, Play, X } from "lucide-react";
import { useEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { GlassButton, type GlassButtonProps } from "#ui/glass/GlassButton";
import { useFocusInside } from "#ui/kit/dialogs/useFocusInside";
import { IconButton } from "#ui/kit/IconButton";
import setupVideoUrl from "./setup-guide.mp4";
import setupVideoPoster from "./setup-guide-poster.jpg";
import "./setupVideo.css";

/**
 * Written by hand for the card's text; nothing measures the file, so a replaced video needs this
 * changed as well.
 */
const setupVideoLength = "2:09";

export function SetupVideoCard() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <button type="button" className="tavrek-video-card tavrek-box" onClick={() => setIsOpen(true)}>
        <span className="tavrek-video-thumbnail">
          <img src={setupVideoPoster} alt="" width={128} height={72} />
          <Play aria-hidden />
        </span>
        <span>
          <b>New here? Watch the {setupVideoLength} setup video</b>
          <span className="tavrek-hint">
            Seven steps, every click shown: sign up, connect your wallet, add Claude, go live, let your AI
            trade.
          </span>
        </span>
      </button>
      {isOpen && <SetupVideoModal onClose={() => setIsOpen(false)} />}
    </>
  );
}

export function SetupVideoButton({ variant }: Pick<GlassButtonProps, "variant">) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <GlassButton
        variant={variant}
        icon={CirclePlay}
        data-testid="guide-video-open"
        onClick={() => setIsOpen(true)}
      >
        Setup video
      </GlassButton>
      {isOpen && <SetupVideoModal onClose={() => setIsOpen(false)} />}
    </>
  );
}

/**
 * The backdrop test compares `target` with `currentTarget`, so clicks on the player or its
 * controls don't close it. A double click on the card sends `detail` 1, which opens the layer,
 * then 2, which is ignored.
 */
function SetupVideoModal({ onClose }: { onClose: () => void }) {
  const layer = useRef<HTMLDivElement>(null);
  useFocusInside(layer);

  // Caught on its way down, so that the dialog beneath never sees it.
  useEffect(() => {
    const closeOnEscape = (event: KeyboardEvent) => {
      if (event.key !== "Escape") return;
      event.stopPropagation();
      onClose();
    };
    // `true` selects the capture phase. The removal below must pass it too, or the listener would
    // stay behind after closing.
    window.addEventListener("keydown", closeOnEscape, true);
    return () => window.removeEventListener("keydown", closeOnEscape, true);
  }, [onClose]);

  // Drawn into the body, outside the wizard's markup, so that no ancestor's clipping or stacking
  // confines it. React events still bubble to the React parents.
  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes it too
    <div
      ref={layer}
      role="dialog"
      aria-modal="true"
      aria-label="Setup video guide"
      tabIndex={-1}
      className="tavrek-video-layer tavrek-dialog-layer"
      // The second click of a double click on the card lands here.
      onClick={({ target, currentTarget, detail }) => target === currentTarget && detail <= 1 && onClose()}
    >
      <div className="tavrek-video-player">
        <IconButton icon={X} label="Close the guide" onClick={onClose} />
        {/* biome-ignore lint/a11y/useMediaCaption: nobody speaks in it */}
        <video src={setupVideoUrl} poster={setupVideoPoster} tabIndex={0} controls autoPlay playsInline />
      </div>
    </div>,
    document.body,
  );
}
