/**
 * Works out from plain boxes, in window pixels, where a card goes beside its target. All four
 * sides are computed first; then the first one with room wins, in the order that the caller gives,
 * and the window's middle is left for when none has room. Nothing is read from the page, so the
 * caller has to measure.
 */
export type PopoverSide = "right" | "left" | "bottom" | "top";

export interface PopoverPlace {
  side: PopoverSide | "center";
  top: number;
  left: number;
}

export interface Box {
  top: number;
  left: number;
  width: number;
  height: number;
}

type Size = Pick<Box, "width" | "height">;

const GAP_PX = 14;
const WINDOW_MARGIN_PX = 12;
/** Below the title bar. */
const MIN_TOP_PX = 44;

const defaultSides: PopoverSide[] = ["right", "left", "bottom", "top"];

/** Puts a card on the first side of the target that has room for it, or in the window's middle. */
export function placeTourPopover(
  target: Box,
  card: Size,
  window: Size,
  sides: readonly PopoverSide[] = defaultSides,
): PopoverPlace {
  // In a window too small for the card the upper limit would fall below the lower one. With a
  // height of 150 and a card of 200 it would be -62, so the outer `Math.max` makes it 44.
  const maxTop = Math.max(MIN_TOP_PX, window.height - card.height - WINDOW_MARGIN_PX);
  const maxLeft = Math.max(WINDOW_MARGIN_PX, window.width - card.width - WINDOW_MARGIN_PX);
  const keepTop = (top: number) => Math.min(maxTop, Math.max(MIN_TOP_PX, top));
  const keepLeft = (left: number) => Math.min(maxLeft, Math.max(WINDOW_MARGIN_PX, left));

  const top = keepTop(target.top + (target.height - card.height) / 2);
  const left = keepLeft(target.left + (target.width - card.width) / 2);
  const right = target.left + target.width + GAP_PX;
  const leftOf = target.left - GAP_PX - card.width;
  const below = target.top + target.height + GAP_PX;
  const above = target.top - GAP_PX - card.height;
  // `fits` tests the axis on which the card leaves the target; `keepTop` or `keepLeft` has already
  // dealt with the other one.
  const places = {
    right: { top, left: right, fits: right + card.width <= window.width - WINDOW_MARGIN_PX },
    left: { top, left: leftOf, fits: leftOf >= WINDOW_MARGIN_PX },
    bottom: {
      top: Math.max(MIN_TOP_PX, below),
      left,
      fits: below + card.height <= window.height - WINDOW_MARGIN_PX,
    },
    top: { top: above, left, fits: above >= MIN_TOP_PX },
  };

  const side = sides.find((name) => places[name].fits);
  if (side) return { side, top: places[side].top, left: places[side].left };
  return {
    side: "center",
    top: keepTop((window.height - card.height) / 2),
    left: keepLeft((window.width - card.width) / 2),
  };
}
