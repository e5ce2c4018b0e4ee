import {
  type CSSProperties,
  type MouseEvent,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
} from "react";
import { createPortal } from "react-dom";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { joinClasses } from "#ui/glass/joinClasses";
import { LiveGlassContext } from "#ui/glass/LiveGlassContext";
import { discardRepeatedInput } from "../ignoreRepeats";
import { holdsFocus, useFocusInside } from "./useFocusInside";

export interface DialogLayerProps {
  /** Names the dialog for those who can't see it. */
  label?: string;
  maxWidth?: CSSProperties["maxWidth"];
  /** A dialog that holds a small page has more space, and its layer scrolls. */
  isRoomy?: boolean;
  className?: string;
  onBackdropPress?: () => void;
  onEscape?: () => void;
  children?: ReactNode;
}

/** The layer above the whole window on which every dialog lies. */
export function DialogLayer({
  label,
  maxWidth,
  isRoomy,
  className,
  onBackdropPress,
  onEscape,
  children,
}: DialogLayerProps) {
  const layer = useRef<HTMLDivElement>(null);
  useFocusInside(layer);
  useLayoutEffect(() => {
    discardRepeatedInput();
    return discardRepeatedInput;
  }, []);

  useEffect(() => {
    if (!onEscape) return;
    const closeTopmost = (event: KeyboardEvent) => {
      // A held Escape closes one dialog, not the one beneath as well.
      if (event.key !== "Escape" || event.repeat || event.isComposing) return;
      if (!event.defaultPrevented && holdsFocus(layer.current)) onEscape();
    };
    window.addEventListener("keydown", closeTopmost);
    return () => window.removeEventListener("keydown", closeTopmost);
  }, [onEscape]);

  const press = (event: MouseEvent) => {
    if (event.target !== event.currentTarget || !onBackdropPress) return;
    // The press would take away the focus that the closing dialog gives back.
    event.preventDefault();
    if (event.detail <= 1) onBackdropPress();
  };

  return createPortal(
    <div
      ref={layer}
      role="dialog"
      aria-modal="true"
      aria-label={label}
      tabIndex={-1}
      className={joinClasses("tavrek-dialog-layer", isRoomy && "is-scrolling")}
      onMouseDown={press}
    >
      <GlassPanel
        preset="modal"
        className={joinClasses("tavrek-dialog tavrek-floating", isRoomy && "is-roomy", className)}
        style={{ maxWidth }}
      >
        <LiveGlassContext value={true}>{children}</LiveGlassContext>
      </GlassPanel>
    </div>,
    document.body,
  );
}
