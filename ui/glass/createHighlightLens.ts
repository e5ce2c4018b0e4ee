/*
 * Places one element over the items of a list through inline styles. `jumpTo` puts it there at
 * once and `glideTo` tweens it, both stopping earlier motion first, and every change of a listened
 * value rewrites the transform. Start with `jumpTo`: it gives the element its size and shows it,
 * while `glideTo` does neither at its start.
 */
import { type AnimatedValue, animatedValue } from "./motion/animatedValue";
import { type Tween, tweenAnimatedValue } from "./motion/tweenAnimatedValue";

export type HighlightAxis = "x" | "y";

/** Where an item lies in its list, in px. */
export interface ItemBox {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface HighlightLens {
  /** Position along the axis; its speed stretches the lens. */
  travel: AnimatedValue;
  stretch: AnimatedValue;
  isShown(): boolean;
  hide(): void;
  jumpTo(box: ItemBox): void;
  glideTo(box: ItemBox): void;
  stop(): void;
}

const GLIDE_SEC = 0.5;

/** Moves a lens over the items of a list. While it glides only its transform changes, not its size. */
export function createHighlightLens(
  getElement: () => HTMLElement | null,
  axis: HighlightAxis,
): HighlightLens {
  const x = animatedValue(0);
  const y = animatedValue(0);
  const width = animatedValue(0);
  const height = animatedValue(0);
  const stretch = animatedValue(0);
  const travel = animatedValue(0);
  // The size last written to the element, not the one it appears to have. At 0 nothing was fitted
  // yet, and `applyTransform` waits rather than divide by it.
  let size = { width: 0, height: 0 };
  let isShown = false;
  let tweens: Tween[] = [];

  // `travel` is left out because it doesn't enter the transform; it is there for whoever drives
  // `stretch`.
  for (const value of [x, y, width, height, stretch]) value.on("change", applyTransform);

  return { travel, stretch, isShown: () => isShown, hide, jumpTo, glideTo, stop };

  function hide() {
    stop();
    isShown = false;
    setOpacity(0);
  }

  function jumpTo(box: ItemBox) {
    stop();
    fitTo(box);
    for (const [value, target] of listTargets(box)) value.set(target);
    // Covers a jump in which no value changes and so no listener runs.
    applyTransform();
    isShown = true;
    setOpacity(1);
  }

  function glideTo(box: ItemBox) {
    stop();
    let left = listTargets(box).length;
    const onComplete = () => {
      // The five tweens share this callback, and only the last to finish fits the element to its
      // new size.
      if (--left > 0) return;
      setGliding(false);
      fitTo(box);
    };
    setGliding(true);
    tweens = listTargets(box).map(([value, target]) =>
      tweenAnimatedValue(value, target, { duration: GLIDE_SEC, onComplete }),
    );
  }

  function stop() {
    for (const tween of tweens) tween.stop();
    tweens = [];
    setGliding(false);
  }

  function listTargets(box: ItemBox): [AnimatedValue, number][] {
    return [
      [x, box.x],
      [y, box.y],
      [width, box.width],
      [height, box.height],
      [travel, box[axis]],
    ];
  }

  function fitTo(box: ItemBox) {
    const element = getElement();
    if (!element || (size.width === box.width && size.height === box.height)) return;
    size = { width: box.width, height: box.height };
    element.style.width = `${box.width}px`;
    element.style.height = `${box.height}px`;
    applyTransform();
  }

  function applyTransform() {
    const element = getElement();
    if (!element || size.width === 0 || size.height === 0) return;
    // The element scales about its centre, so half the difference in size is taken off the
    // position. Fitted at 100 px and now 60 wide at x = 20, it is moved to 20 - 20 = 0 and scaled
    // by 0.6, which covers 20 to 80.
    const left = x.get() + (width.get() - size.width) / 2;
    const top = y.get() + (height.get() - size.height) / 2;
    // A stretch of 0.5 makes the lens 1.15 times as long along its axis and 0.89 times as thick
    // across it.
    const along = 1 + 0.3 * stretch.get();
    const across = 1 - 0.22 * stretch.get();
    const scaleX = (width.get() / size.width) * (axis === "x" ? along : across);
    const scaleY = (height.get() / size.height) * (axis === "y" ? along : across);
    element.style.transform = `translate(${left}px, ${top}px) scale(${scaleX}, ${scaleY})`;
  }

  /** The stylesheet enables refraction only while the lens glides. */
  function setGliding(isGliding: boolean) {
    getElement()?.toggleAttribute("data-gliding", isGliding);
  }

  function setOpacity(opacity: number) {
    const element = getElement();
    if (element) element.style.opacity = String(opacity);
  }
}
