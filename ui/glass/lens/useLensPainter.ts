import { type RefObject, useEffect, useId, useLayoutEffect, useState } from "react";
import { isAnimatedValue } from "../motion/animatedValue";
import { pickMapOptics } from "../optics/lensShape";
import { LensPainter } from "./LensPainter";
import { LENS_VALUES, type LensSettings, type Moving } from "./lensSettings";

/**
 * Paints a lens after each render that changed it, and by itself while its values move. `isLive` paints every
 * frame.
 */
export function useLensPainter(
  root: RefObject<HTMLElement | null>,
  filter: RefObject<SVGFilterElement | null>,
  settings: LensSettings,
  isLive: boolean,
): void {
  const surfaceId = useId();
  const [painter] = useState(
    () =>
      new LensPainter(
        surfaceId,
        () => root.current,
        () => filter.current,
      ),
  );
  const { values, optics, surface, surfaceRadius } = settings;
  const moving = LENS_VALUES.map((name) => values[name]);
  const lookKey = JSON.stringify([moving.map(describeStill), optics, surface, surfaceRadius]);
  const shape = [
    values.lensW ?? surface.width,
    values.lensH ?? surface.height,
    values.borderRadius ?? surfaceRadius,
    values.depth,
  ];
  const mapKey = JSON.stringify([
    shape.map(describeStill),
    optics.mapSize,
    pickMapOptics(optics),
    surface.width > 0,
  ]);

  useLayoutEffect(() => {
    painter.settings = settings;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the record is new each time, its values are not.
  useLayoutEffect(() => painter.follow(values), [painter, ...moving]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key holds what the look depends on.
  useLayoutEffect(() => painter.repaint(), [painter, lookKey]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key holds what the map depends on.
  useLayoutEffect(() => painter.buildMap(), [painter, mapKey]);
  useEffect(() => () => painter.dispose(), [painter]);

  useEffect(() => {
    if (!isLive) return;
    let frame = requestAnimationFrame(function paint() {
      painter.repaint();
      frame = requestAnimationFrame(paint);
    });
    return () => cancelAnimationFrame(frame);
  }, [painter, isLive]);
}

/** Animated values are subscribed to, so they stay out of the key. */
function describeStill(value: Moving | undefined): number | string | undefined {
  return isAnimatedValue(value) ? "moves" : value;
}
