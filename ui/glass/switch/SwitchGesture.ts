import type { PointerEvent } from "react";
import { prefersReducedMotion } from "../motion/prefersReducedMotion";
import { rubberBand } from "../motion/rubberBand";
import type { SwitchLens } from "./createSwitchLens";
import type { SwitchGeometry } from "./measureSwitch";

export interface SwitchSettings {
  checked: boolean;
  disabled: boolean;
  lens: SwitchLens;
  geometry: SwitchGeometry;
  onCheckedChange?: (checked: boolean) => void;
  /** While pressed, the thumb follows the pointer and doesn't settle. */
  setPressed: (isPressed: boolean) => void;
  /** Stretches the lens a little for as long as it is held. */
  setStretched: (isStretched: boolean) => void;
}

interface Press {
  pointerId: number;
  /** Where pointer and thumb were when the press, or the drag in it, began. */
  pointerX: number;
  thumbX: number;
  isHeld: boolean;
  isDrag: boolean;
}

const HOLD_AFTER_MS = 170;
const POP_MS = 290;
const DRAG_THRESHOLD_PX = 3;

/** Turns each tap, hold, drag or key press into one change. `settings` come from the last render. */
export class SwitchGesture {
  settings!: SwitchSettings;
  #press: Press | null = null;
  /** A pointer's gesture ends in a click, which must not toggle again. */
  #suppressesClicks = false;
  #holdTimer: ReturnType<typeof setTimeout> | undefined;
  #popTimer: ReturnType<typeof setTimeout> | undefined;

  down = (event: PointerEvent<HTMLElement>): void => {
    const { disabled, lens, setPressed } = this.settings;
    // Only the main button switches anything.
    if (this.#press || disabled || event.button > 0) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    this.#press = {
      pointerId: event.pointerId,
      pointerX: event.clientX,
      thumbX: lens.thumbX.get(),
      isHeld: false,
      isDrag: false,
    };
    this.#suppressesClicks = true;
    setPressed(true);
    this.stopTimers();
    this.#holdTimer = setTimeout(() => {
      this.#hold();
      this.settings.setStretched(true);
    }, HOLD_AFTER_MS);
  };

  move = (event: PointerEvent<HTMLElement>): void => {
    const press = this.#press;
    const { lens, geometry, setStretched } = this.settings;
    if (press?.pointerId !== event.pointerId) return;
    if (!press.isDrag) {
      if (Math.abs(event.clientX - press.pointerX) < DRAG_THRESHOLD_PX) return;
      this.stopTimers();
      if (!press.isHeld) this.#hold();
      setStretched(false);
      // The thumb doesn't jump by the threshold.
      Object.assign(press, { isDrag: true, pointerX: event.clientX, thumbX: lens.thumbX.get() });
    }
    lens.thumbX.set(bendAtEnds(press.thumbX + event.clientX - press.pointerX, geometry));
  };

  up = (event: PointerEvent<HTMLElement>): void => {
    const { lens, geometry, checked } = this.settings;
    const press = this.#endPress(event);
    if (!press) return;
    if (press.isHeld) lens.collapse();
    else this.#pop();
    // As with a button, whoever leaves it before letting go takes the press back.
    if (hasLeft(event)) return;
    const isOn = press.isDrag ? lens.thumbX.get() > geometry.travel / 2 : !checked;
    if (isOn !== checked) this.#commit(isOn);
  };

  cancel = (event: PointerEvent<HTMLElement>): void => {
    if (this.#endPress(event)) this.settings.lens.collapse();
  };

  click = (event: { preventDefault(): void }): void => {
    if (this.#suppressesClicks) event.preventDefault();
  };

  /** A key, or a click beside the thumb. */
  toggle = (isOn: boolean): void => {
    if (this.#suppressesClicks || this.settings.disabled) return;
    this.#pop();
    this.#commit(isOn);
  };

  stopTimers(): void {
    clearTimeout(this.#holdTimer);
    clearTimeout(this.#popTimer);
  }

  #hold(): void {
    if (this.#press) this.#press.isHeld = true;
    this.settings.lens.stopThumb();
    this.settings.lens.expand();
  }

  #pop(): void {
    const { lens } = this.settings;
    this.stopTimers();
    if (prefersReducedMotion()) return;
    lens.expand();
    this.#popTimer = setTimeout(lens.collapse, POP_MS);
  }

  #commit(isOn: boolean): void {
    if (!this.settings.disabled) this.settings.onCheckedChange?.(isOn);
  }

  #endPress(event: PointerEvent<HTMLElement>): Press | null {
    const press = this.#press;
    if (press?.pointerId !== event.pointerId) return null;
    this.#press = null;
    this.stopTimers();
    this.settings.setStretched(false);
    this.settings.setPressed(false);
    requestAnimationFrame(() => {
      this.#suppressesClicks = this.#press !== null;
    });
    return press;
  }
}

/** A finger may slip a little. */
function hasLeft({ currentTarget, clientY }: PointerEvent<HTMLElement>): boolean {
  const { top, bottom, height } = currentTarget.getBoundingClientRect();
  return clientY < top - height || clientY > bottom + height;
}

/** Past its ends the thumb follows with growing resistance. */
function bendAtEnds(x: number, { travel, rubberReach, rubberDistance }: SwitchGeometry): number {
  if (x < 0) return -rubberBand(-x, rubberReach, rubberDistance);
  if (x > travel) return travel + rubberBand(x - travel, rubberReach, rubberDistance);
  return x;
}
