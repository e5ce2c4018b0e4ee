import {
  BoxGeometry,
  type BufferGeometry,
  Color,
  CylinderGeometry,
  Group,
  type Material,
  type Mesh,
  MeshBasicMaterial,
  PlaneGeometry,
  type Texture,
  TorusGeometry,
  type Vector3Tuple,
} from "three";
import { meshAt, placed } from "../../build/meshTools";
import type { FloorPoint } from "../../plan/floorPoint";

interface FloorRect {
  x0: number;
  x1: number;
  z0: number;
  z1: number;
}

/** Above 1, so that signs bloom. */
const SIGN_BRIGHTNESS = 1.6;

/** Adds simple shapes to a group, each placed by its centre. */
export class RoomBuilder {
  readonly group: Group;

  constructor(group = new Group()) {
    this.group = group;
  }

  /** A builder for one piece of furniture, in whose frame it stands at the origin and faces +z. */
  at({ x, z, yaw = 0 }: FloorPoint & { yaw?: number }, y = 0): RoomBuilder {
    const child = placed(new Group(), x, y, z);
    child.rotation.y = yaw;
    this.group.add(child);
    return new RoomBuilder(child);
  }

  mesh(material: Material, geometry: BufferGeometry, at: Vector3Tuple): Mesh {
    const mesh = meshAt(geometry, material, ...at);
    mesh.receiveShadow = true;
    this.group.add(mesh);
    return mesh;
  }

  box(material: Material, size: Vector3Tuple, at: Vector3Tuple): Mesh {
    return this.mesh(material, new BoxGeometry(...size), at);
  }

  /** A box over a rectangle of the floor, between two heights. */
  block(material: Material, { x0, x1, z0, z1 }: FloorRect, y0: number, y1: number): Mesh {
    return this.box(material, [x1 - x0, y1 - y0, z1 - z0], [(x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2]);
  }

  /** An upright cylinder on the origin, between two heights. Two radii are its lower and its upper one. */
  column(material: Material, radius: number | [number, number], y0: number, y1: number, segments = 12): Mesh {
    const [lower, upper] = typeof radius === "number" ? [radius, radius] : radius;
    return this.mesh(material, new CylinderGeometry(upper, lower, y1 - y0, segments), [0, (y0 + y1) / 2, 0]);
  }

  /** Lies flat, round the origin. */
  ring(material: Material, radius: number, tube: number, y: number, segments = 48): Mesh {
    return this.mesh(material, new TorusGeometry(radius, tube, 6, segments).rotateX(Math.PI / 2), [0, y, 0]);
  }

  /** A glowing sign over the origin, facing +z. */
  sign(map: Texture, width: number, height: number, y: number): Mesh {
    const color = new Color().setScalar(SIGN_BRIGHTNESS);
    const material = new MeshBasicMaterial({
      map,
      color,
      transparent: true,
      depthWrite: false,
      toneMapped: false,
    });
    return this.mesh(material, new PlaneGeometry(width, height), [0, y, 0]);
  }
}

/** The rectangle, larger by the margin on every side. */
export function grown({ x0, x1, z0, z1 }: FloorRect, margin: number): FloorRect {
  return { x0: x0 - margin, x1: x1 + margin, z0: z0 - margin, z1: z1 + margin };
}
