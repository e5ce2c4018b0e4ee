export interface SwitchSize {
  /** In px, like `height`. */
  width: number;
  height: number;
  /** How far the thumb can be dragged past its ends, as a fraction of the width. */
  rubberOvershoot: number;
  /** Pointer distance per px of that overshoot. */
  rubberDampening: number;
}

/** All in px. */
export interface SwitchGeometry {
  width: number;
  height: number;
  thumbWidth: number;
  thumbHeight: number;
  /** The thumb's travel from end to end. */
  travel: number;
  rubberReach: number;
  rubberDistance: number;
  /** Height of the track as the lens shows it. */
  refractedHeight: number;
  /** How far the lens may reach beyond the switch. */
  margin: number;
}

/** Between the thumb and the edge of its track. */
export const THUMB_INSET_PX = 3;

/** A lens that is held grows by half. */
export const HELD_GROWTH = 1.5;

export function measureSwitch({
  width,
  height,
  rubberOvershoot,
  rubberDampening,
}: SwitchSize): SwitchGeometry {
  const thumbWidth = Math.round(0.6 * width);
  const thumbHeight = height - 2 * THUMB_INSET_PX;
  const rubberReach = width * rubberOvershoot;
  const growth = (HELD_GROWTH - 1) * Math.max(thumbWidth / 2, thumbHeight / 2);
  return {
    width,
    height,
    thumbWidth,
    thumbHeight,
    travel: width - thumbWidth - 2 * THUMB_INSET_PX,
    rubberReach,
    rubberDistance: rubberReach * rubberDampening,
    refractedHeight: Math.round(0.75 * height),
    margin: Math.ceil(growth + rubberReach) + 2,
  };
}
