import type { Object3D } from "three";
import { isInDialog, isViewKey } from "../isViewKey";
import { defaultRng, type Rng } from "../random";
import { WalkerBody, type WalkMove } from "./WalkerBody";
import type { WalkSpace } from "./walkSpace";

/** By physical key, so that they lie alike on every keyboard layout. */
export const WALK_KEYS: Readonly<Partial<Record<string, WalkMove>>> = {
  KeyW: "forward",
  ArrowUp: "forward",
  KeyS: "back",
  ArrowDown: "back",
  KeyA: "left",
  KeyD: "right",
  ArrowLeft: "turnLeft",
  ArrowRight: "turnRight",
};

const LOCKED_LOOK_PER_PX = 0.0022;
const DRAG_LOOK_PER_PX = 0.0035;
const FOV_PER_WHEEL_PX = 0.001;

/** How far each effect moves the camera at its strongest, in metres and radians. */
const HEAD_MOTION = { bobUp: 0.035, bobAside: 0.02, landingDip: 0.07, shake: 0.01 };

/**
 * A view's first-person walk: keys, mouse and wheel in, a camera pose out. While walking, give `attach` to
 * `Stage.setInput`, and in each frame call `update`, end the walk if `exited`, else call `apply`.
 */
export class Walker extends WalkerBody {
  /** Gets each key press first. True consumes it. */
  onKey?: (code: string, repeat: boolean) => boolean;
  onKeyUp?: (code: string) => void;
  /** The primary button, while the pointer is locked. Also false whenever every key counts as released. */
  onUse?: (isDown: boolean) => void;
  /** While frozen. */
  onClick?: (clientX: number, clientY: number) => void;
  /** While frozen. */
  onPointer?: (clientX: number, clientY: number) => void;
  /** While frozen; 1 is up. */
  onWheel?: (step: 1 | -1) => void;

  /** The attached element. */
  el: HTMLElement | null = null;
  /** Whether `el` holds the pointer lock. */
  locked = false;
  /** Whether `onUse` still awaits the button's release. */
  useDown = false;
  /** Where a drag began. Dragging serves to look about when the pointer lock is refused. */
  dragLook: { x: number; y: number; yaw: number; pitch: number } | null = null;

  readonly #rng: Rng;

  constructor(space: WalkSpace, rng: Rng = defaultRng) {
    super(space);
    this.#rng = rng;
  }

  /** Listens until the returned function is called. */
  readonly attach = (element: HTMLElement): (() => void) => {
    const listeners = new AbortController();
    const options = { signal: listeners.signal, passive: false };
    this.el = element;
    // On foot, Enter would press the button that started the walk once more.
    if (document.activeElement instanceof HTMLButtonElement) document.activeElement.blur();
    window.addEventListener("keydown", this.#handleKeyDown, { ...options, capture: true });
    window.addEventListener("keyup", this.#handleKeyUp, { ...options, capture: true });
    window.addEventListener("blur", this.#releaseAll, options);
    window.addEventListener("pointerup", this.#releaseButton, options);
    window.addEventListener("pointercancel", this.#releaseButton, options);
    document.addEventListener("pointerlockchange", this.#handleLockChange, options);
    document.addEventListener("focusin", this.#yieldToDialog, options);
    element.addEventListener("pointerdown", this.#handlePointerDown, options);
    element.addEventListener("pointermove", this.#handlePointerMove, options);
    element.addEventListener("wheel", this.#handleWheel, options);
    return () => {
      listeners.abort();
      this.unlock();
      this.locked = false;
      this.el = null;
      this.#releaseAll();
    };
  };

  /** Asks for the pointer lock. A refusal is no failure: the next click asks again. */
  relock(): void {
    const { el } = this;
    if (!el || document.pointerLockElement === el) return;
    el.requestPointerLock().then(
      // The walk may have ended while the browser made up its mind.
      () => this.el !== el && releasePointerLock(el),
      () => {},
    );
  }

  /** Gives the user the cursor back, as for a game at a table. */
  unlock(): void {
    if (this.el) releasePointerLock(this.el);
  }

  /** Sets position and rotation. `fov` is the view's to copy, since it may blend it with another. */
  apply(camera: Object3D): void {
    const { yaw, drunk, clock, moveFrac } = this;
    const aside = Math.cos(this.bob) * HEAD_MOTION.bobAside * moveFrac;
    const up = Math.sin(2 * this.bob) * HEAD_MOTION.bobUp * moveFrac;
    const dip = Math.sin(this.land * Math.PI) * HEAD_MOTION.landingDip;
    camera.position.set(
      this.x + Math.cos(yaw) * aside,
      this.space.eye + this.hop + up - dip,
      this.z - Math.sin(yaw) * aside,
    );
    camera.rotation.set(
      this.pitch + this.kick + drunk * Math.sin(0.7 * clock + 1) * 0.03 + this.#jitter(),
      yaw + drunk * Math.sin(0.55 * clock) * 0.05 + this.#jitter(),
      drunk * (Math.sin(0.8 * clock) * 0.07 + Math.sin(1.9 * clock) * 0.02),
      "YXZ",
    );
    camera.updateMatrixWorld();
  }

  #jitter(): number {
    return (2 * this.#rng() - 1) * this.shake ** 2 * HEAD_MOTION.shake;
  }

  readonly #handleKeyDown = (event: KeyboardEvent) => {
    if (!isViewKey(event)) return;
    const { code, repeat } = event;
    if (event.key === "Shift") this.run = true;
    const move = WALK_KEYS[code];
    // Or a stray G before W, S or D would open another page.
    if (move) event.stopPropagation();
    const isConsumed = this.onKey?.(code, repeat);
    if (isConsumed || move || code === "Space") event.preventDefault();
    if (isConsumed) return;
    if (move) this.keys.add(move);
    else if (code === "Space" && !repeat) this.jump();
  };

  /** Counts also beside Ctrl or in a field: a release that is missed leaves the walker walking for ever. */
  readonly #handleKeyUp = (event: KeyboardEvent) => {
    const { code } = event;
    if (event.key === "Shift") this.run = false;
    this.onKeyUp?.(code);
    const move = WALK_KEYS[code];
    if (move) this.keys.delete(move);
    if ((move || code === "Space") && isViewKey(event)) event.preventDefault();
  };

  readonly #handlePointerDown = ({ button, clientX, clientY }: PointerEvent) => {
    if (button !== 0) return;
    if (this.frozen) {
      this.onClick?.(clientX, clientY);
    } else if (!this.locked) {
      this.dragLook = { x: clientX, y: clientY, yaw: this.yaw, pitch: this.pitch };
      this.relock();
    } else if (this.onUse) {
      this.useDown = true;
      this.onUse(true);
    }
  };

  readonly #handlePointerMove = ({ clientX, clientY, movementX, movementY }: PointerEvent) => {
    if (this.frozen) {
      if (!this.locked) this.onPointer?.(clientX, clientY);
    } else if (this.locked) {
      this.look(this.yaw - movementX * LOCKED_LOOK_PER_PX, this.pitch - movementY * LOCKED_LOOK_PER_PX);
    } else if (this.dragLook) {
      const { x, y, yaw, pitch } = this.dragLook;
      this.look(yaw - (clientX - x) * DRAG_LOOK_PER_PX, pitch - (clientY - y) * DRAG_LOOK_PER_PX);
    }
  };

  readonly #handleWheel = (event: WheelEvent) => {
    event.preventDefault();
    if (!this.frozen || !this.onWheel) this.scaleFov(Math.exp(event.deltaY * FOV_PER_WHEEL_PX));
    else if (event.deltaY !== 0) this.onWheel(event.deltaY < 0 ? 1 : -1);
  };

  readonly #handleLockChange = () => {
    this.locked = document.pointerLockElement === this.el;
    if (this.locked) this.dragLook = null;
  };

  readonly #yieldToDialog = ({ target }: FocusEvent) => {
    if (!isInDialog(target)) return;
    this.unlock();
    this.#releaseAll();
  };

  readonly #releaseButton = () => {
    this.dragLook = null;
    if (!this.useDown) return;
    this.useDown = false;
    this.onUse?.(false);
  };

  readonly #releaseAll = () => {
    this.keys.clear();
    this.run = false;
    this.dragLook = null;
    this.useDown = false;
    this.onUse?.(false);
  };
}

function releasePointerLock(holder: HTMLElement): void {
  if (document.pointerLockElement === holder) document.exitPointerLock();
}
