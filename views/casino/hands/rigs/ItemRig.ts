import { type CanvasTexture, type Group, type PointLight, Vector3, type Vector3Tuple } from "three";
import { paintedTexture, pixelated } from "../../../kit/stage/paintedTexture";
import type { HotbarState } from "../HotbarState";

/** In the view camera's space: x right, y up, −z ahead. */
export interface ItemPose {
  at: Vector3;
  /** Where the item's axis points. */
  dir: Vector3;
  /** Where the paw points; the sleeve runs the opposite way. */
  reach: Vector3;
}

/** How the paw closes on an item. */
interface Grip {
  /** From the item's origin to the palm, in metres as the player sees them. */
  right: number;
  down: number;
  back: number;
  /** From palm down towards thumb up. */
  roll: number;
}

/** A thing that the paw can hold. */
export interface ItemRig {
  readonly obj: Group;
  /** The item's own long axis. */
  readonly axis: "y" | "z";
  readonly rest: ItemPose;
  /** At the mouth. */
  readonly up: ItemPose;
  readonly grip: Grip;
  /** Called once `obj` is posed, with `glow` switched off. */
  animate?(hotbar: HotbarState, glow: PointLight, time: number, dt: number): void;
}

export function itemPose(at: Vector3Tuple, dir: Vector3Tuple, reach: Vector3Tuple): ItemPose {
  return {
    at: new Vector3(...at),
    dir: new Vector3(...dir).normalize(),
    reach: new Vector3(...reach).normalize(),
  };
}

/** Keeps its pixels sharp, as walk mode's look wants. */
export function pixelTexture(...picture: Parameters<typeof paintedTexture>): CanvasTexture {
  return pixelated(paintedTexture(...picture), 1);
}
