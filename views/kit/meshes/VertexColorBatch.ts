import {
  BoxGeometry,
  BufferAttribute,
  BufferGeometry,
  Color,
  type ColorRepresentation,
  CylinderGeometry,
  Euler,
  Matrix4,
  Quaternion,
  Vector3,
  type Vector3Tuple,
} from "three";
import { mergeGeometries } from "three/addons/utils/BufferGeometryUtils.js";

export interface Placement {
  at?: Vector3Tuple;
  /** Euler angles, in x, y, z order. */
  turn?: Vector3Tuple;
  scale?: Vector3Tuple;
}

export interface Rod {
  from: Vector3Tuple;
  to: Vector3Tuple;
  radius: number;
  /** At `to`, where the rod tapers. */
  endRadius?: number;
  sides?: number;
  /** Flattens a rod that runs across z. */
  depthScale?: number;
}

const UP = new Vector3(0, 1, 0);
const UNIT_BOX = new BoxGeometry().toNonIndexed();

/** Collects shapes of one color each and merges them into a geometry for a single draw. */
export class VertexColorBatch {
  readonly #parts: BufferGeometry[] = [];
  #frame = new Matrix4();

  add(color: ColorRepresentation, geometry: BufferGeometry, placement: Placement = {}): void {
    this.addM(color, geometry, matrixOf(placement));
  }

  /** Leaves the given geometry as it is. */
  addM(color: ColorRepresentation, geometry: BufferGeometry, matrix: Matrix4): void {
    const source = geometry.index ? geometry.toNonIndexed() : geometry;
    const part = new BufferGeometry()
      .setAttribute("position", source.getAttribute("position").clone())
      .setAttribute("normal", source.getAttribute("normal").clone())
      .applyMatrix4(this.#frame.clone().multiply(matrix));
    const paint = new Color(color);
    const colors = new Float32Array(part.getAttribute("position").count * 3);
    for (let offset = 0; offset < colors.length; offset += 3) paint.toArray(colors, offset);
    this.#parts.push(part.setAttribute("color", new BufferAttribute(colors, 3)));
  }

  /** `at` is its centre. */
  box(color: ColorRepresentation, size: Vector3Tuple, at: Vector3Tuple, turn?: Vector3Tuple): void {
    this.add(color, UNIT_BOX, { at, turn, scale: size });
  }

  rod(
    color: ColorRepresentation,
    { from, to, radius, endRadius = radius, sides = 6, depthScale = 1 }: Rod,
  ): void {
    const start = new Vector3(...from);
    const axis = new Vector3(...to).sub(start);
    const length = axis.length();
    const shape = new CylinderGeometry(endRadius, radius, length, sides).translate(0, length / 2, 0);
    const turn = new Quaternion().setFromUnitVectors(UP, axis.normalize());
    this.addM(color, shape, new Matrix4().compose(start, turn, new Vector3(1, 1, depthScale)));
  }

  /** What `addParts` adds is placed relative to the frame. */
  within(frame: Matrix4, addParts: () => void): void {
    const outer = this.#frame;
    this.#frame = outer.clone().multiply(frame);
    addParts();
    this.#frame = outer;
  }

  /** Empties the batch. */
  build(): BufferGeometry | undefined {
    const parts = this.#parts.splice(0);
    return parts.length > 0 ? mergeGeometries(parts) : undefined;
  }
}

export function matrixOf({ at = [0, 0, 0], turn = [0, 0, 0], scale = [1, 1, 1] }: Placement): Matrix4 {
  const rotation = new Quaternion().setFromEuler(new Euler(...turn));
  return new Matrix4().compose(new Vector3(...at), rotation, new Vector3(...scale));
}
