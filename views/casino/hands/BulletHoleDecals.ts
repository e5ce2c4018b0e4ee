/*
 * Shows bullet holes as small textured squares in one instanced mesh of fixed size. Adding a hole
 * turns and places a square on the surface that was hit, then writes its matrix into the next
 * slot, starting over at the first when the slots run out. The owner puts the mesh in the scene
 * once and afterwards only calls add.
 */
import { InstancedMesh, MeshBasicMaterial, Object3D, PlaneGeometry, Vector3 } from "three";
import { randomBetween } from "../../kit/random";
import { pixelTexture } from "./rigs/ItemRig";

const SIDE = 0.08;
const OFF_SURFACE = 0.004;
const FORWARD = new Vector3(0, 0, 1);
// biome-ignore format: a table
const SPECKS = [[7, 0], [12, 2], [14, 7], [12, 12], [7, 14], [2, 12], [0, 7], [2, 2]] as const;

/** The holes of the latest shots. A new one takes the place of the oldest. */
export class BulletHoleDecals {
  readonly mesh: InstancedMesh;
  readonly #capacity: number;
  #added = 0;

  constructor(capacity = 48) {
    const material = new MeshBasicMaterial({
      map: pixelTexture(16, 16, paintHole),
      transparent: true,
      depthWrite: false,
      polygonOffset: true,
      polygonOffsetFactor: -2,
      polygonOffsetUnits: -2,
    });
    this.#capacity = capacity;
    this.mesh = new InstancedMesh(new PlaneGeometry(SIDE, SIDE), material, capacity);
    // Nothing is drawn until a hole is added. Culling is off because holes are scattered wherever
    // shots land, and bounds worked out for earlier ones would not cover later ones.
    Object.assign(this.mesh, { count: 0, renderOrder: 1, frustumCulled: false });
  }

  /**
   * `normal` must have length 1, both for the rotation and for the distance off the surface.
   */
  add(point: Vector3, normal: Vector3): void {
    const hole = new Object3D();
    hole.position.copy(point).addScaledVector(normal, OFF_SURFACE);
    hole.quaternion.setFromUnitVectors(FORWARD, normal);
    hole.scale.setScalar(randomBetween(0.8, 1.2));
    // Spins the square about the surface's normal, as rotateZ works in local space and follows the
    // alignment. The matrix must be updated by hand, since the object never joins a scene.
    hole.rotateZ(randomBetween(0, 2 * Math.PI)).updateMatrix();
    // With a capacity of 48, the 49th hole goes to slot 48 % 48 = 0, while the count stays at 48.
    this.mesh.setMatrixAt(this.#added++ % this.#capacity, hole.matrix);
    this.mesh.count = Math.min(this.#added, this.#capacity);
    this.mesh.instanceMatrix.needsUpdate = true;
  }
}

function paintHole(context: CanvasRenderingContext2D): void {
  context.fillStyle = "rgba(200, 184, 160, 0.55)";
  for (const [x, y] of SPECKS) context.fillRect(x, y, 2, 2);
  context.fillStyle = "rgba(40, 30, 24, 0.9)";
  context.fillRect(3, 5, 10, 6);
  context.fillRect(5, 3, 6, 10);
  // The core comes last, over the dust specks and the two crossed blocks that make a rough round
  // edge.
  context.fillStyle = "#050304";
  context.fillRect(6, 6, 4, 4);
}
