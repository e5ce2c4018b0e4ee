import { Group, type Object3D, type Raycaster, type Vector3 } from "three";
import { resourcesOf } from "../../kit/stage/resourcesOf";

/** Where the seat's camera goes. */
export interface SeatPose {
  eye: Vector3;
  look: Vector3;
  fov: number;
}

export interface SeatLabel {
  at: Vector3;
  text: string;
  sub?: string;
  color: string;
  /** A small tag, or a large line that fades. */
  kind: "tag" | "big";
  /** Seconds, like `life`; both only for a large line. */
  age?: number;
  life?: number;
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
  private readonly spots = new Map<Object3D, SeatSpot>();

  abstract view(): SeatPose;

  abstract update(dt: number, time: number): void;

  labels(): readonly SeatLabel[] {
    return [];
  }

  pick(ray: Raycaster): SeatPick | null {
    const live = [...this.spots.values()].filter((spot) => spot.isLive()).map((spot) => spot.mesh);
    const [nearest] = ray.intersectObjects(live);
    for (let object = nearest?.object ?? null; object; object = object.parent) {
      const spot = this.spots.get(object);
      if (spot) return { id: spot.id, tip: spot.tip() };
    }
    return null;
  }

  hover(id: string | null): void {
    this.hovered = id;
  }

  dispose(): void {
    this.group.removeFromParent();
    for (const resource of resourcesOf(this.group)) resource.dispose();
    this.group.clear();
  }

  protected addSpot(spot: SeatSpot, parent: Object3D = this.group): void {
    parent.add(spot.mesh);
    this.spots.set(spot.mesh, spot);
  }
}
