import {
  AdditiveBlending,
  BoxGeometry,
  type BufferGeometry,
  CircleGeometry,
  Color,
  CylinderGeometry,
  DoubleSide,
  Group,
  InstancedMesh,
  type Material,
  type Matrix4,
  type Mesh,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  MeshStandardMaterial,
  type Object3D,
  PlaneGeometry,
  SphereGeometry,
  type Texture,
  TorusGeometry,
} from "three";
import { mergeStaticMeshes } from "../../kit/mergeMeshes";
import type { Segment } from "../../kit/walk/walkSpace";
import { HALL_PALETTE } from "../build/hallPalette";
import { meshAt } from "../build/meshTools";
import type { FloorPoint } from "../plan/floorPoint";
import { MaterialCache } from "./MaterialCache";

export type Position = readonly [x: number, y: number, z: number];
export type Size = readonly [width: number, height: number, depth: number];

interface CylinderShape {
  r: number;
  h: number;
  /** The radius at its foot, where that differs. */
  foot?: number;
  sides?: number;
}

interface WallShape {
  height: number;
  thickness?: number;
  base?: number;
}

const SHORTEST_WALL = 0.01;
const SEE_THROUGH = { transparent: true, depthWrite: false, side: DoubleSide, forceSinglePass: true };

/** Adds shapes to one group, in that group's own coordinates. What glows or is clear casts no shadow. */
export class HallBuilder {
  readonly group: Group;
  readonly mats: MaterialCache;
  readonly #castsShadows: boolean;
  readonly #movingParts: Set<Object3D>;

  constructor(
    group: Group,
    { castsShadows = true, mats = new MaterialCache(), movingParts = new Set<Object3D>() } = {},
  ) {
    this.group = group;
    this.mats = mats;
    this.#castsShadows = castsShadows;
    this.#movingParts = movingParts;
  }

  get brass(): Material {
    return this.mats.brass();
  }

  material(name: Exclude<keyof typeof HALL_PALETTE, "brass">): Material {
    return this.mats.get(HALL_PALETTE[name]);
  }

  /** A builder for one piece of furniture, whose front is its own +z. */
  at({ x, z }: FloorPoint, yaw = 0, y = 0): HallBuilder {
    const group = new Group();
    group.position.set(x, y, z);
    group.rotation.y = yaw;
    this.group.add(group);
    const [castsShadows, movingParts] = [this.#castsShadows, this.#movingParts];
    return new HallBuilder(group, { castsShadows, mats: this.mats, movingParts });
  }

  /** A builder at the same place, turned. */
  turned(yaw: number, y = 0): HallBuilder {
    return this.at({ x: 0, z: 0 }, yaw, y);
  }

  /** A builder centred on a segment, with its own x running along it. */
  along([x0, z0, x1, z1]: Segment): HallBuilder {
    return this.at({ x: (x0 + x1) / 2, z: (z0 + z1) / 2 }, Math.atan2(z0 - z1, x1 - x0));
  }

  /** A builder for a part that will move or hide, and so is merged only within itself. */
  moving([x, y, z]: Position): HallBuilder {
    const part = this.at({ x, z }, 0, y);
    this.#movingParts.add(part.group);
    return part;
  }

  /** Joins what stands still into one mesh for each material, and drops the groups that this empties. */
  merge(): void {
    const moving = [...this.#movingParts];
    for (const root of [...moving, this.group]) mergeStaticMeshes(root, moving);
    this.#dropEmptyGroups(this.group);
  }

  mesh<Shape extends BufferGeometry, Surface extends Material>(
    material: Surface,
    geometry: Shape,
    position: Position = [0, 0, 0],
  ): Mesh<Shape, Surface> {
    const mesh = meshAt(geometry, material, ...position);
    mesh.castShadow = this.#castsShadows && isSolid(material);
    mesh.receiveShadow = true;
    this.group.add(mesh);
    return mesh;
  }

  /** Centred on the position. */
  box(material: Material, size: Size, position: Position): Mesh {
    return this.mesh(material, new BoxGeometry(...size), position);
  }

  /** Standing on the position. */
  boxAt(material: Material, size: Size, [x, base, z]: Position = [0, 0, 0]): Mesh {
    return this.box(material, size, [x, base + size[1] / 2, z]);
  }

  wall(material: Material, segment: Segment, { height, thickness = 0.18, base = 0 }: WallShape): void {
    const length = segmentLength(segment);
    if (length >= SHORTEST_WALL)
      this.along(segment).boxAt(material, [length, height, thickness], [0, base, 0]);
  }

  /** Standing on the position. */
  cylinder(
    material: Material,
    { r, h, foot = r, sides = sidesFor(r) }: CylinderShape,
    [x, base, z]: Position = [0, 0, 0],
  ): Mesh {
    return this.mesh(material, new CylinderGeometry(r, foot, h, sides), [x, base + h / 2, z]);
  }

  ball(material: Material, radius: number, position: Position): Mesh {
    return this.mesh(material, new SphereGeometry(radius, 10, 7), position);
  }

  /** Lying flat. A part of one starts at +x and runs toward +z. */
  ring(material: Material, radius: number, tube: number, position: Position, arc = 2 * Math.PI): Mesh {
    return this.mesh(
      material,
      new TorusGeometry(radius, tube, 6, sidesFor(radius), arc).rotateX(Math.PI / 2),
      position,
    );
  }

  /** Facing up. */
  disc(material: Material, radius: number, position: Position, sides = sidesFor(radius)): Mesh {
    return this.mesh(material, new CircleGeometry(radius, sides).rotateX(-Math.PI / 2), position);
  }

  /** Facing +z. */
  panel(material: Material, width: number, height: number, position: Position): Mesh {
    return this.mesh(material, new PlaneGeometry(width, height), position);
  }

  /** Facing up, with the top of its picture toward −z. */
  sheet(material: Material, width: number, depth: number, position: Position): Mesh {
    return this.mesh(material, new PlaneGeometry(width, depth).rotateX(-Math.PI / 2), position);
  }

  /** One draw for many. Give it a material of its own: one that plain meshes use too would switch shaders each frame. */
  instances(material: Material, geometry: BufferGeometry, places: readonly Matrix4[]): InstancedMesh {
    const set = new InstancedMesh(geometry, material, places.length);
    for (const [instance, place] of places.entries()) set.setMatrixAt(instance, place);
    set.frustumCulled = false;
    this.group.add(set);
    return set;
  }

  #dropEmptyGroups(parent: Object3D): void {
    for (const child of parent.children.filter((object) => object instanceof Group)) {
      this.#dropEmptyGroups(child);
      if (child.children.length === 0 && !this.#movingParts.has(child)) child.removeFromParent();
    }
  }
}

export function segmentLength([x0, z0, x1, z1]: Segment): number {
  return Math.hypot(x1 - x0, z1 - z0);
}

/** The offsets of `count` things spread over a length about its middle, both ends taken. */
export function spread(count: number, length: number): number[] {
  return Array.from({ length: count }, (_, place) => length * (place / (count - 1) - 0.5));
}

/** A picture that needs no light. */
export function unlit(map: Texture): MeshBasicMaterial {
  return new MeshBasicMaterial({ map });
}

/** Light that adds to what lies behind it. */
export function lightMaterial(look: MeshBasicMaterialParameters): MeshBasicMaterial {
  return new MeshBasicMaterial({ ...SEE_THROUGH, blending: AdditiveBlending, ...look });
}

/** Unlit and dimmed: a pale pane in the sun would lie over a dark room like milk. */
export function glassMaterial(color: string, opacity: number): MeshBasicMaterial {
  return new MeshBasicMaterial({ color: new Color(color).multiplyScalar(0.22), opacity, ...SEE_THROUGH });
}

function isSolid(material: Material): boolean {
  return (
    material instanceof MeshStandardMaterial && !material.transparent && material.emissiveIntensity === 0
  );
}

function sidesFor(radius: number): number {
  if (radius < 0.05) return 6;
  return radius < 0.3 ? 14 : 32;
}
