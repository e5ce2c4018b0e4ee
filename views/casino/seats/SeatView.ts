import { Group, InstancedMesh, type Object3D, type Raycaster, type Vector3Like } from "three";
import { resourcesOf } from "../../kit/stage/resourcesOf";
import type { GameMessage } from "../games/session";
import type { FloatLabel } from "../hud/overlayPainters";

/** Where the seat's camera goes. */
export interface SeatPose {
  eye: Vector3Like;
  look: Vector3Like;
  fov: number;
}

export interface SeatLabel extends Omit<FloatLabel, "x" | "y"> {
  at: Vector3Like;
}

export interface SeatPick {
  /** For the session's `click`. */
  id: string;
  tip?: string;
}

export interface SeatSpot {
  mesh: Object3D;
  id: string;
  tip: () => string;
  isLive: () => boolean;
}

/** The close-up of a game. It reads its session every frame and never changes it. */
export abstract class SeatView {
  /** All that is in it is the seat's own, and is released with it. */
  readonly group = new Group();
  protected hovered: string | null = null;
  readonly #spots = new Map<Object3D, SeatSpot>();

  abstract view(): SeatPose;

  abstract update(dt: number, time: number): void;

  labels(): readonly SeatLabel[] {
    return [];
  }

  pick(ray: Raycaster): SeatPick | null {
    const live = [...this.#spots.values()].filter((spot) => spot.isLive()).map((spot) => spot.mesh);
    const [nearest] = ray.intersectObjects(live);
    for (let object = nearest?.object ?? null; object; object = object.parent) {
      const spot = this.#spots.get(object);
      if (spot) return { id: spot.id, tip: spot.tip() };
    }
    return null;
  }

  /** Told of a click before the session is. */
  clicked?(id: string): void;

  hover(id: string | null): void {
    this.hovered = id;
  }

  dispose(): void {
    this.group.removeFromParent();
    for (const resource of resourcesOf(this.group)) resource.dispose();
    this.group.traverse((object) => object instanceof InstancedMesh && object.dispose());
    this.group.clear();
  }

  protected addSpot(spot: SeatSpot, parent: Object3D = this.group): void {
    parent.add(spot.mesh);
    this.#spots.set(spot.mesh, spot);
  }
}

export function messageLabel({ text, color, age }: GameMessage, at: Vector3Like, life?: number): SeatLabel {
  return { at, text, color, kind: "big", age, life };
}
