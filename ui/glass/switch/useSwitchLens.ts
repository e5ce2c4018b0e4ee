/*
 * Ties a switch's properties to its lens, its gesture object and the stretch spring. Sizes become
 * a geometry, and the geometry a lens; the gesture lives as long as the component and gets the
 * current lens and callbacks after each render. Effects then move the thumb to the checked side
 * and expand or collapse the lens on request.
 */
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useStretchSpring } from "../motion/useStretchSpring";
import { createSwitchLens, type SwitchLens } from "./createSwitchLens";
import { measureSwitch, type SwitchGeometry, type SwitchSize } from "./measureSwitch";
import { SwitchGesture } from "./SwitchGesture";

interface SwitchDescription extends SwitchSize {
  checked: boolean;
  disabled: boolean;
  onCheckedChange?: (checked: boolean) => void;
  tintBlur: number;
  forceExpanded: boolean;
}

const HELD_STRETCH = 0.175;

/** The thumb of a switch with its gestures: it lies where `checked` says unless it is held. */
export function useSwitchLens(description: SwitchDescription): {
  lens: SwitchLens;
  geometry: SwitchGeometry;
  gesture: SwitchGesture;
} {
  const { checked, disabled, onCheckedChange, tintBlur, forceExpanded } = description;
  const { width, height, rubberOvershoot, rubberDampening } = description;
  const geometry = useMemo(
    () => measureSwitch({ width, height, rubberOvershoot, rubberDampening }),
    [width, height, rubberOvershoot, rubberDampening],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: `checked` only says where a new lens starts.
  const lens = useMemo(() => createSwitchLens(geometry, checked, tintBlur), [geometry, tintBlur]);
  const [gesture] = useState(() => new SwitchGesture());
  const [isPressed, setPressed] = useState(false);

  const floor = useRef(0);
  const kick = useRef(() => {});
  useStretchSpring(lens.thumbX, lens.stretch, floor, kick);
  // Letting go just lowers the floor; the kick is for the start of a hold.
  const setStretched = (isStretched: boolean) => {
    floor.current = isStretched ? HELD_STRETCH : 0;
    if (isStretched) kick.current();
  };

  // Without a dependency list this runs after every render, so the lasting gesture object doesn't
  // act on an old `checked`, callback or lens.
  useLayoutEffect(() => {
    gesture.settings = { checked, disabled, onCheckedChange, lens, geometry, setPressed, setStretched };
  });
  useEffect(() => () => gesture.stopTimers(), [gesture]);
  // Waits while the thumb is pressed. The end of a press runs it again, so the thumb goes back to
  // `checked` even if the caller didn't take the change.
  useEffect(() => {
    if (!isPressed) lens.settleAt(checked ? geometry.travel : 0);
  }, [lens, geometry, checked, isPressed]);

  const wasExpanded = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of the property moves the lens.
  useEffect(() => {
    // The ref starts at false, so a switch that mounts unexpanded doesn't run a needless collapse.
    if (forceExpanded === wasExpanded.current) return;
    wasExpanded.current = forceExpanded;
    if (forceExpanded) lens.expand();
    else lens.collapse();
    setStretched(forceExpanded);
  }, [forceExpanded]);

  return { lens, geometry, gesture };
}
