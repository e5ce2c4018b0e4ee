/*
 * Shows one frame of a horizontal sprite strip and walks by shifting the background through the
 * Web Animations API. Every length is a multiple of `size`, so the strip scales with the element.
 */
import { type CSSProperties, useEffect, useRef } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import { prefersReducedMotion } from "#ui/glass/motion/prefersReducedMotion";
import { mascotSpriteUrl } from "./mascotSpriteUrl";
import { MASCOT_FRAMES, MASCOT_WALK_MS } from "./mascotWalk";
import "./play.css";

export interface MascotSpriteProps {
  /** In px. */
  size?: number;
  /** The variant in the sidebar's corner. */
  pet?: boolean;
  className?: string;
  /**
   * Applied last, so it can override the size and background set here.
   */
  style?: CSSProperties;
  title?: string;
}

/** Pelko, walking. */
export function MascotSprite({ size = 48, pet = false, className, style, title }: MascotSpriteProps) {
  const sprite = useRef<HTMLSpanElement>(null);

  // No stylesheet rule: its length depends on the size. The ambient throttle steps it by the class.
  useEffect(() => {
    // The mascot then stands still on its first frame.
    if (prefersReducedMotion()) return;
    // At size 48, each step moves the strip by 48 px, exactly one frame, without sliding in
    // between. Where `animate` doesn't exist, the call is skipped.
    const walk = sprite.current?.animate?.(
      { backgroundPositionX: ["0px", `${-MASCOT_FRAMES * size}px`], easing: `steps(${MASCOT_FRAMES})` },
      { duration: MASCOT_WALK_MS, iterations: Number.POSITIVE_INFINITY },
    );
    // A new size starts another animation, so the old one has to end first; otherwise both would
    // run on the same element.
    return () => walk?.cancel();
  }, [size]);

  return (
    <span
      ref={sprite}
      role="img"
      aria-label={title ?? "Tavrek mascot"}
      title={title}
      className={joinClasses("tavrek-sprite", pet && "tavrek-pet", className)}
      style={{
        width: size,
        height: size,
        backgroundImage: `url("${mascotSpriteUrl}")`,
        backgroundSize: `${MASCOT_FRAMES * size}px ${size}px`,
        ...style,
      }}
    />
  );
}
