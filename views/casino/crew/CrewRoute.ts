import type { CrewNavGraph } from "../plan/CrewNavGraph";
import type { NavNode } from "../plan/floorGraph";
import { floorDistance, yawToward } from "../plan/floorPoint";

const SAME_SPOT_METRES = 0.05;

/** Where a worker is on the floor graph, and the waypoints still ahead. */
export class CrewRoute {
  x: number;
  z: number;
  /** The yaw to turn to: the way ahead, or what the last waypoint faces. */
  facing: number;
  /** The waypoint underfoot. Null on the way. */
  at: string | null;
  /** Where it is going, or has got to. */
  goal: NavNode;
  #path: readonly NavNode[] = [];
  #next = 0;
  readonly #nav: CrewNavGraph;

  constructor(nav: CrewNavGraph, start: string) {
    this.#nav = nav;
    this.goal = nav.get(start);
    const { x, z, face } = this.goal;
    this.x = x;
    this.z = z;
    this.facing = face ?? 0;
    this.at = start;
  }

  /** In a straight line. */
  get distanceToGoal(): number {
    return floorDistance(this, this.goal);
  }

  plan(to: string): void {
    const from = this.at ?? this.#nav.nearest(this.x, this.z)?.id ?? to;
    this.goal = this.#nav.get(to);
    this.#path = this.#nav.path(from, to);
    const firstAhead = this.#path.findIndex((node) => floorDistance(this, node) >= SAME_SPOT_METRES);
    this.#next = firstAhead < 0 ? this.#path.length - 1 : firstAhead;
    this.at = null;
  }

  /** Returns whether there is still some way to go. */
  advance(metres: number): boolean {
    let budget = metres;
    for (let node = this.#path[this.#next]; node; node = this.#path[this.#next]) {
      const distance = floorDistance(this, node);
      if (distance > 1e-4) this.facing = yawToward(this, node);
      if (distance > budget) {
        this.x += ((node.x - this.x) * budget) / distance;
        this.z += ((node.z - this.z) * budget) / distance;
        return true;
      }
      budget -= distance;
      this.#stepOnto(node);
    }
    return false;
  }

  #stepOnto(node: NavNode): void {
    this.x = node.x;
    this.z = node.z;
    this.#next += 1;
    if (this.#next < this.#path.length) return;
    this.at = node.id;
    this.facing = node.face ?? this.facing;
  }
}
