/*
 * Renders the frame around a live view and ties its hooks together. The page canvas, once mounted,
 * goes to `useLiveView`, which builds the controller on it; the resulting view is then shared by
 * the output hook, the key hook, the toolbar and the full-screen layer. `ViewFeeds` mounts once
 * there is a controller and passes data to it. Full screen is a local flag that mounts a second
 * canvas for the same controller, so the scene isn't built again.
 */
import { ArrowLeft, Maximize2 } from "lucide-react";
import { useCallback, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import type { LiveViewOptions } from "../liveView";
import { CinemaLayer } from "./CinemaLayer";
import { type LiveView, useLiveView } from "./useLiveView";
import { useViewKeys } from "./useViewKeys";
import { useViewOutput } from "./useViewOutput";
import { ViewFeeds } from "./ViewFeeds";
import { FpsReadout, ModeButtons, ShellButton, WalkKeysOverlay } from "./viewControls";
import "./liveView.css";

interface ToolbarProps extends Pick<LiveViewOptions, "hint" | "tourLabel" | "tourTitle" | "controls"> {
  view: LiveView;
  onFullscreen: () => void;
}

const WALK_HINT =
  "walking · click to look · WASD move · ← → turn · E talk or play · Shift run · EXIT door or Esc";

/** Hosts one live view: creates it, feeds it, and gives it a frame, a toolbar and its keys. */
export function LiveViewShell<Extra extends object>(options: LiveViewOptions<Extra>) {
  const { create, loading, frameBg, walkKeys } = options;
  // State rather than a ref, because mounting the canvas must cause a render: the first one passes
  // null to `useLiveView`, the next passes the element and starts the build. The canvas stays
  // mounted in full screen, since losing it would dispose the controller.
  const [pageCanvas, setPageCanvas] = useState<HTMLCanvasElement | null>(null);
  // Set through the layer's `canvasRef`. While it is null, `useViewOutput` draws to the page
  // canvas, unless a trailer plays.
  const [cinemaCanvas, setCinemaCanvas] = useState<HTMLCanvasElement | null>(null);
  const [isFullscreen, setFullscreen] = useState(false);
  const leaveFullscreen = useCallback(() => setFullscreen(false), []);
  const view = useLiveView(create, pageCanvas);
  const { controller, isShown, error, isWalking } = view;
  useViewOutput(view, pageCanvas, cinemaCanvas);
  useViewKeys(view, isFullscreen, leaveFullscreen);

  return (
    <div className="live-view">
      {controller && <ViewFeeds {...options} controller={controller} />}
      <Toolbar {...options} view={view} onFullscreen={() => setFullscreen(true)} />
      <div className="live-view-frame" style={{ background: frameBg }}>
        <canvas
          ref={setPageCanvas}
          className={joinClasses(
            "live-view-canvas",
            isWalking && "is-walking",
            (isFullscreen || !isShown) && "is-away",
          )}
        />
        {!isFullscreen && <WalkKeysOverlay isWalking={isWalking} walkKeys={walkKeys} />}
        {!isShown && error === null && <p className="live-view-note is-loading">{loading}</p>}
        {error !== null && (
          <p role="alert" className="live-view-note">
            WebGL could not start: {error}
          </p>
        )}
      </div>
      {isFullscreen && (
        <CinemaLayer {...options} view={view} canvasRef={setCinemaCanvas} onExit={leaveFullscreen} />
      )}
    </div>
  );
}

function Toolbar({ view, hint, tourLabel, tourTitle, controls, onFullscreen }: ToolbarProps) {
  const { controller, isShown, error, focusLabel, isWalking } = view;
  // Buttons for a scene that never started would do nothing.
  if (error !== null) return null;
  return (
    <div className="live-view-toolbar">
      <p className="live-view-readout">
        <span>{isWalking ? WALK_HINT : hint}</span>
        {controller && (
          <span>
            {" · "}
            <FpsReadout controller={controller} />
          </span>
        )}
      </p>
      {focusLabel !== null && (
        <GlassButton isSmall variant="active" icon={ArrowLeft} onClick={() => controller?.resetView()}>
          Back <span className="live-view-following">· following {focusLabel} · Esc</span>
        </GlassButton>
      )}
      <div className="tavrek-actions">
        {controls}
        <ModeButtons view={view} tourLabel={tourLabel} tourTitle={tourTitle} />
        <ShellButton
          icon={Maximize2}
          title="Fill the window with the scene (Esc to exit)"
          disabled={!isShown}
          onClick={onFullscreen}
        >
          Fullscreen
        </ShellButton>
      </div>
    </div>
  );
}
