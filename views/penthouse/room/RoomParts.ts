import {
  type Material,
  Mesh,
  MeshBasicMaterial,
  MeshStandardMaterial,
  PlaneGeometry,
  type Vector3Tuple,
} from "three";
import { VertexColorBatch } from "../../kit/meshes/VertexColorBatch";

/** The turn of a wall's face or a sign, by the side of the room that it is on. */
const FACING_INWARD = {
  front: [0, 0, 0],
  back: [0, Math.PI, 0],
  left: [0, Math.PI / 2, 0],
  right: [0, -Math.PI / 2, 0],
  floor: [-Math.PI / 2, 0, 0],
  ceiling: [Math.PI / 2, 0, 0],
} satisfies Record<string, Vector3Tuple>;

interface Panel {
  size: readonly [width: number, height: number];
  at: Vector3Tuple;
  side: keyof typeof FACING_INWARD;
}

/** Collects the room. Whatever has one plain color goes into a batch, which is one draw for each finish. */
export class RoomParts {
  readonly matte = new VertexColorBatch();
  readonly glossy = new VertexColorBatch();
  /** Unlit. A color above 1 blooms. */
  readonly glowing = new VertexColorBatch();
  readonly #meshes: Mesh[] = [];

  add(mesh: Mesh): void {
    this.#meshes.push(mesh);
  }

  /** A flat surface with a material of its own. */
  panel(material: Material, { size, at, side }: Panel): void {
    const mesh = new Mesh(new PlaneGeometry(...size), material);
    mesh.position.set(...at);
    mesh.rotation.fromArray(FACING_INWARD[side] as Vector3Tuple);
    this.add(mesh);
  }

  build(): Mesh[] {
    return [
      ...this.#meshes,
      new Mesh(this.matte.build(), new MeshStandardMaterial({ vertexColors: true, roughness: 0.85 })),
      new Mesh(
        this.glossy.build(),
        new MeshStandardMaterial({ vertexColors: true, roughness: 0.3, metalness: 0.3 }),
      ),
      new Mesh(this.glowing.build(), new MeshBasicMaterial({ vertexColors: true })),
    ];
  }
}
