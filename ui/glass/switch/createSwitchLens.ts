/*
 * Holds the animated values behind a switch's thumb, together with the calls that move them.
 * Shape, thumb offset and stretch are base values; the derived ones are worked out from these, so
 * one change of the stretch alters both lens sizes. Expanding and collapsing tween the whole shape
 * between two fixed sets of numbers, while the offset moves apart from them and can be stopped
 * alone.
 */
import { animatedValue, derivedValue } from "../motion/animatedValue";
import { cubicBezier } from "../motion/cubicBezier";
import {
  easeOvershoot,
  type Tween,
  type TweenOptions,
  tweenAnimatedValue,
} from "../motion/tweenAnimatedValue";
import { HELD_GROWTH, type SwitchGeometry, THUMB_INSET_PX } from "./measureSwitch";

export type SwitchLens = ReturnType<typeof createSwitchLens>;

const EXPAND: TweenOptions = { duration: 0.26, ease: easeOvershoot };
const COLLAPSE: TweenOptions = { duration: 0.46, ease: cubicBezier(0.36, 0, 0.18, 1) };
const SETTLE: TweenOptions = { duration: 0.52, ease: easeOvershoot };

/** The thumb of a switch: a white pill at rest, a clear lens over the track while it is held. */
export function createSwitchLens(geometry: SwitchGeometry, isChecked: boolean, tintBlur: number) {
  const { thumbWidth, thumbHeight, travel, margin, width } = geometry;
  const rest = {
    halfWidth: thumbWidth / 2,
    halfHeight: thumbHeight / 2,
    radius: thumbHeight / 2,
    tintOpacity: 1,
    tintBlur,
    trackScaleX: 0.85,
    trackScaleY: 0.525,
    shadowOpacity: 0,
  };
  const held: typeof rest = {
    halfWidth: rest.halfWidth * HELD_GROWTH,
    halfHeight: rest.halfHeight * HELD_GROWTH,
    radius: rest.radius * HELD_GROWTH,
    tintOpacity: 0,
    tintBlur: 0,
    trackScaleX: 0.95,
    trackScaleY: 0.975,
    shadowOpacity: 1,
  };

  // Values and tweens both follow the keys of `rest`, so a property added there is animated too;
  // its type makes `held` supply the same keys.
  const names = Object.keys(rest) as (keyof typeof rest)[];
  const values = Object.fromEntries(names.map((name) => [name, animatedValue(rest[name])])) as {
    [Name in keyof typeof rest]: ReturnType<typeof animatedValue>;
  };
  const thumbX = animatedValue(isChecked ? travel : 0);
  // At 0.175 the lens has 0.965 of its half width and 1.07 of its half height.
  const stretch = animatedValue(0);
  // `centreX` is a fraction of this width. With width 60, thumb 36, travel 18 and margin 17 the
  // canvas is 94, and the centre runs from 38 / 94 to 56 / 94.
  const canvasWidth = width + 2 * margin;
  let settling: Tween | undefined;
  const moveAll = (shape: typeof rest, tween: TweenOptions) => {
    for (const name of names) tweenAnimatedValue(values[name], shape[name], tween);
  };

  return {
    ...values,
    thumbX,
    stretch,
    centreX: derivedValue(
      [thumbX],
      () => (margin + THUMB_INSET_PX + thumbWidth / 2 + thumbX.get()) / canvasWidth,
    ),
    lensHalfWidth: derivedValue(
      [values.halfWidth, stretch],
      () => values.halfWidth.get() * (1 - 0.2 * stretch.get()),
    ),
    lensHalfHeight: derivedValue(
      [values.halfHeight, stretch],
      () => values.halfHeight.get() * (1 + 0.4 * stretch.get()),
    ),
    restShadowOpacity: derivedValue([values.shadowOpacity], () => 1 - values.shadowOpacity.get()),
    edgeBias: derivedValue([values.tintOpacity], () => 0.5 * values.tintOpacity.get()),
    expand: () => moveAll(held, EXPAND),
    collapse: () => moveAll(rest, COLLAPSE),
    settleAt: (x: number) => {
      settling = tweenAnimatedValue(thumbX, x, SETTLE);
    },
    // Does nothing before the first settling, and leaves the tweens of the shape running.
    stopThumb: () => settling?.stop(),
  };
}
