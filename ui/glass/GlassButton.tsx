import { LoaderCircle, type LucideIcon } from "lucide-react";
import { type ComponentProps, type PointerEvent, use, useEffect, useRef } from "react";
import "./GlassButton.css";
import { buttonTints, type GlassButtonVariant } from "./buttonTints";
import { GlassGround } from "./GlassGround";
import { GlassPanel } from "./GlassPanel";
import { joinClasses } from "./joinClasses";
import { usePressSquash } from "./usePressSquash";

export interface GlassButtonProps extends ComponentProps<"button"> {
  variant?: GlassButtonVariant;
  isSmall?: boolean;
  /** Takes all the width there is. */
  isWide?: boolean;
  icon?: LucideIcon;
  /** What it does is under way: its icon turns, or one that it has only for this. */
  isBusy?: boolean;
  /** False keeps the surface frosted while others are live. */
  live?: boolean;
  /** For the glass surface; everything else goes to the button in it. */
  wrapClassName?: string;
}

/** Every button that has a surface. One without is an `IconButton` or a `QuietButton`. */
export function GlassButton({
  variant = "default",
  isSmall,
  isWide,
  icon,
  isBusy,
  live = true,
  wrapClassName,
  disabled = false,
  onPointerDown,
  onPointerUp,
  onPointerLeave,
  children,
  ...attributes
}: GlassButtonProps) {
  const surface = useRef<HTMLDivElement>(null);
  const squash = usePressSquash(surface);
  const hasGround = use(GlassGround);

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
  const Icon = icon ?? (isBusy ? LoaderCircle : null);
  return (
    <GlassPanel
      ref={surface}
      preset="button"
      live={live && hasGround}
      className={joinClasses(
        "glass-button",
        buttonTints[variant],
        isSmall && "tavrek-btn-sm",
        isWide && "tavrek-btn-wide",
        disabled && "is-disabled",
        wrapClassName,
      )}
    >
      <button
        type="button"
        aria-busy={isBusy || undefined}
        {...attributes}
        disabled={disabled}
        onPointerDown={press}
        onPointerUp={release}
        onPointerLeave={leave}
      >
        {Icon && (
          <Icon
            className={joinClasses("tavrek-icon", isSmall && "tavrek-icon-sm", isBusy && "is-busy")}
            aria-hidden
          />
        )}
        {children}
      </button>
    </GlassPanel>
  );
}
