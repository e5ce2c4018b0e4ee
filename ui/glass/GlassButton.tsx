/*
 * Wraps a button in a glass panel and squashes the panel while the button is pressed. The pointer
 * handlers move a floor between 0 and 0.22 and kick the spring, which shares that floor and two
 * animated values with the squash. A listener writes each change of the stretch straight to the
 * panel's transform, so the motion needs no React state. Live glass takes the `live` prop and the
 * surrounding context together.
 */
import { LoaderCircle, type LucideIcon } from "lucide-react";
import { type PointerEvent, type RefObject, use, useEffect, useMemo, useRef, useState } from "react";
import { buttonTints, type GlassButtonVariant } from "./buttonTints";
import { GlassPanel } from "./GlassPanel";
import { joinClasses } from "./joinClasses";
import { LiveGlassContext } from "./LiveGlassContext";
import { animatedValue } from "./motion/animatedValue";
import { useStretchSpring } from "./motion/useStretchSpring";
import { PlainButton, type PlainButtonProps } from "./PlainButton";
import "./GlassButton.css";

export interface GlassButtonProps extends PlainButtonProps {
  variant?: GlassButtonVariant;
  isSmall?: boolean;
  /** Fills the available width. */
  isWide?: boolean;
  icon?: LucideIcon;
  /** Spins the icon, or shows a spinner when there is none. */
  isBusy?: boolean;
  /** False keeps the surface frosted while others are live. */
  live?: boolean;
  /** Applies to the glass wrapper; all other props go to the button inside. */
  wrapClassName?: string;
}

interface PressSquash {
  press(): void;
  release(): void;
}

const PRESSED_STRETCH = 0.22;

/** The standard button. For one without a background, use `IconButton` or `QuietButton`. */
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
  const isLiveAllowed = use(LiveGlassContext);

  // A button disabled while pressed may never get its pointerup.
  useEffect(() => {
    // Also runs on mount, where the floor is already 0 and `hold` returns before it kicks.
    if (disabled) squash.release();
  }, [disabled, squash]);

  const press = (event: PointerEvent<HTMLButtonElement>) => {
    // Only the squash depends on `disabled`; the caller's handler is called either way.
    if (!disabled) squash.press();
    onPointerDown?.(event);
  };
  const release = (event: PointerEvent<HTMLButtonElement>) => {
    squash.release();
    onPointerUp?.(event);
  };
  // A pointer that slides off may be let go elsewhere, so leaving ends the squash too. Sliding
  // back with the button still down doesn't press again.
  const leave = (event: PointerEvent<HTMLButtonElement>) => {
    squash.release();
    onPointerLeave?.(event);
  };
  // A given icon wins over the spinner, and an idle button without one renders no icon element.
  const Icon = icon ?? (isBusy ? LoaderCircle : null);
  return (
    <GlassPanel
      ref={surface}
      preset="button"
      live={live && isLiveAllowed}
      className={joinClasses(
        "glass-button",
        buttonTints[variant],
        isSmall && "tavrek-btn-sm",
        isWide && "tavrek-btn-wide",
        disabled && "is-disabled",
        wrapClassName,
      )}
    >
      <PlainButton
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
      </PlainButton>
    </GlassPanel>
  );
}

/** Squashes a surface while it is pressed. */
function usePressSquash(surface: RefObject<HTMLElement | null>): PressSquash {
  const [travel] = useState(() => animatedValue(0));
  const [stretch] = useState(() => animatedValue(0));
  const floor = useRef(0);
  // Does nothing until something else is put into the ref, so `hold` can call it without a check.
  const kick = useRef(() => {});
  useStretchSpring(travel, stretch, floor, kick);

  useEffect(
    () =>
      stretch.on("change", (amount) => {
        if (!surface.current) return;
        // At rest the inline transform is removed, which lets a stylesheet's own apply. At the
        // full 0.22 it is `scale(0.978, 0.956)`: the height gives twice as much as the width.
        surface.current.style.transform =
          amount === 0 ? "" : `scale(${1 - 0.1 * amount}, ${1 - 0.2 * amount})`;
      }),
    [stretch, surface],
  );

  // Must stay the same object between renders, because the effect in `GlassButton` depends on it.
  // It reads refs only, so it has nothing to go stale.
  return useMemo(() => {
    const hold = (amount: number) => {
      // A pointerup followed by a pointerleave releases twice; the second call stops here and
      // doesn't kick the spring again.
      if (floor.current === amount) return;
      floor.current = amount;
      kick.current();
    };
    return { press: () => hold(PRESSED_STRETCH), release: () => hold(0) };
  }, []);
}
