import { type ComponentProps, type PointerEvent, useEffect, useRef } from "react";
import "./GlassButton.css";
import { buttonTints, type GlassButtonVariant } from "./buttonTints";
import { GlassPanel } from "./GlassPanel";
import { joinClasses } from "./joinClasses";
import { usePressSquash } from "./usePressSquash";

export interface GlassButtonProps extends ComponentProps<"button"> {
  variant?: GlassButtonVariant;
  /** False keeps the surface frosted while others are live. */
  live?: boolean;
  /** For the glass surface; `className` goes to the button in it, also `tavrek-btn-sm` and `tavrek-btn-wide`. */
  wrapClassName?: string;
}

export function GlassButton({
  variant = "default",
  live = true,
  wrapClassName,
  disabled = false,
  onPointerDown,
  onPointerUp,
  onPointerLeave,
  ...attributes
}: GlassButtonProps) {
  const surface = useRef<HTMLDivElement>(null);
  const squash = usePressSquash(surface);

  // A button that is switched off under the pointer may never hear of its release.
  useEffect(() => {
    if (disabled) squash.release();
  }, [disabled, squash]);

  const press = (event: PointerEvent<HTMLButtonElement>) => {
    if (!disabled) squash.press();
    onPointerDown?.(event);
  };
  const release = (event: PointerEvent<HTMLButtonElement>) => {
    squash.release();
    onPointerUp?.(event);
  };
  const leave = (event: PointerEvent<HTMLButtonElement>) => {
    squash.release();
    onPointerLeave?.(event);
  };
  return (
    <GlassPanel
      ref={surface}
      preset="button"
      live={live}
      className={joinClasses("glass-button", buttonTints[variant], disabled && "is-disabled", wrapClassName)}
    >
      <button
        type="button"
        {...attributes}
        disabled={disabled}
        onPointerDown={press}
        onPointerUp={release}
        onPointerLeave={leave}
      />
    </GlassPanel>
  );
}
