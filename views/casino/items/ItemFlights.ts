/*
 * Flies objects from one point to another and takes them out of the scene on arrival. A launch
 * adds the object to the shared parent, and each update then advances every flight by the time
 * passed, so it must be called once per frame. The points are in the parent's space.
 */
import { type Object3D, Vector3, type Vector3Like } from "three";

export interface FlightPlan {
  from: Vector3Like;
  to: Vector3Like;
  seconds: number;
  /** The height of the apex above the straight line. */
  arc: number;
  /** Turns about itself instead of facing the way. */
  spin?: boolean;
  /** Called once the item has left the scene. */
  onArrive?: () => void;
}

interface ItemFlight extends FlightPlan {
  item: Object3D;
  flownSec: number;
  /**
   * Read from the x axis alone, and applied to all three, so items should be scaled evenly.
   */
  launchScale: number;
}

const SPIN_RATE = 6;
/** The share of the flight after which the item shrinks away. */
const SHRINK_FROM = 0.85;

/**
 * Scratch vector, overwritten for each flight that faces its way.
 */
const ahead = new Vector3();

/** Moves props along an eased arc. */
export class ItemFlights {
  readonly #flights: ItemFlight[] = [];
  readonly #parent: Object3D;

  constructor(parent: Object3D) {
    this.#parent = parent;
  }

  get count(): number {
    return this.#flights.length;
  }

  launch(item: Object3D, plan: FlightPlan): void {
    // Copies, so that the caller may go on changing its vectors.
    const [from, to] = [new Vector3().copy(plan.from), new Vector3().copy(plan.to)];
    item.position.copy(from);
    this.#parent.add(item);
    this.#flights.push({ ...plan, from, to, item, flownSec: 0, launchScale: item.scale.x });
  }

  update(dt: number): void {
    // Backwards, so that removing a flight does not skip its neighbour.
    for (let index = this.#flights.length - 1; index >= 0; index--) {
      const flight = this.#flights[index];
      if (!flight) continue;
      fly(flight, dt);
      if (flight.flownSec < flight.seconds) continue;
      this.#flights.splice(index, 1);
      flight.item.removeFromParent();
      // Called after the removal, so it may launch again; the new flight first moves at the next
      // update.
      flight.onArrive?.();
    }
  }

  /** Nothing arrives. */
  clear(): void {
    for (const { item } of this.#flights.splice(0)) item.removeFromParent();
  }
}

function fly(flight: ItemFlight, dt: number): void {
  const { item } = flight;
  flight.flownSec += dt;
  const progress = Math.min(1, flight.flownSec / flight.seconds);
  // Slow at both ends: a progress of 0.25 gives 0.125, and 0.75 gives 0.875.
  const eased = progress < 0.5 ? 2 * progress ** 2 : 1 - (2 - 2 * progress) ** 2 / 2;
  pointOnArc(flight, eased, item.position);
  if (flight.spin) item.rotation.y += SPIN_RATE * dt;
  else if (pointOnArc(flight, Math.min(1, eased + 0.02), ahead).distanceTo(item.position) > 1e-4)
    item.lookAt(ahead);
  const shrunk = Math.max(0, progress - SHRINK_FROM) / (1 - SHRINK_FROM);
  // At a progress of 0.925 the item has half its size. The floor of 0.05 keeps the scale from
  // reaching zero.
  item.scale.setScalar(flight.launchScale * Math.max(0.05, 1 - shrunk));
}

function pointOnArc({ from, to, arc }: FlightPlan, eased: number, out: Vector3): Vector3 {
  out.lerpVectors(from, to, eased);
  out.y += Math.sin(eased * Math.PI) * arc;
  return out;
}
