import { AdditiveBlending, DoubleSide, Group, Mesh, MeshBasicMaterial, RingGeometry } from "three";
import { cachedColor } from "../../kit/stage/cachedColor";
import type { Point } from "../course/courseGeometry";

export interface Ring {
  color: string;
  /** Where an outward ring ends and an inward one starts. */
  radius: number;
  /** In seconds. */
  duration: number;
  inward?: boolean;
}

interface RingSlot {
  /** Hidden while the slot is idle. */
  mesh: Mesh<RingGeometry, MeshBasicMaterial>;
  ring: Ring | null;
  age: number;
}

/** Additive, unlit and seen from both sides. */
export function ringMaterial(color = "#FFFFFF"): MeshBasicMaterial {
  return new MeshBasicMaterial({
    color,
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
    side: DoubleSide,
    forceSinglePass: true,
  });
}

/** A pool of flat rings that spread or close on the ground. */
export class GroundRings {
  readonly group = new Group();
  readonly #slots: RingSlot[];

  constructor(capacity = 10) {
    const geometry = new RingGeometry(0.92, 1, 96).rotateX(-Math.PI / 2);
    this.#slots = Array.from({ length: capacity }, () => {
      const mesh = new Mesh(geometry, ringMaterial());
      mesh.visible = false;
      this.group.add(mesh);
      return { mesh, ring: null, age: 0 };
    });
  }

  /** When every ring is busy, the first starts anew. */
  fire(at: Point, ring: Ring): void {
    const slot = this.#slots.find(({ mesh }) => !mesh.visible) ?? this.#slots[0];
    if (!slot) return;
    slot.ring = ring;
    slot.age = 0;
    slot.mesh.position.copy(at);
    slot.mesh.material.color.copy(cachedColor(ring.color));
    advance(slot, 0);
  }

  update(dt: number): void {
    for (const slot of this.#slots) if (slot.mesh.visible) advance(slot, dt);
  }
}

function advance(slot: RingSlot, dt: number): void {
  const { mesh, ring } = slot;
  if (!ring) return;
  slot.age += dt;
  const left = Math.max(0, 1 - slot.age / ring.duration);
  const closing = left ** 3;
  mesh.scale.setScalar(ring.radius * (ring.inward ? closing : 1 - closing) + 0.05);
  mesh.material.opacity = 1.4 * left;
  mesh.visible = left > 0;
}
