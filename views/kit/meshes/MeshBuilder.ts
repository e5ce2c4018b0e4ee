import {
  BoxGeometry,
  type BufferGeometry,
  CircleGeometry,
  CylinderGeometry,
  Group,
  InstancedMesh,
  type Material,
  type Matrix4,
  type Mesh,
  type Object3D,
  PlaneGeometry,
  SphereGeometry,
  TorusGeometry,
} from "three";
import type { Segment } from "../walk/walkSpace";
import { mergeStaticMeshes } from "./mergeMeshes";
import { meshAt } from "./meshAt";

export type Position = readonly [x: number, y: number, z: number];
export type Size = readonly [width: number, height: number, depth: number];

/** What sets the shapes of one room apart from another's. */
export interface MeshStyle<Materials> {
  mats: Materials;
  castsShadow: (material: Material) => boolean;
  /** Of a cylinder, a disc or a ring. */
  sidesFor: (radius: number) => number;
  /** Of a ball: around it, and from its top to its foot. */
  ballSidesFor: (radius: number) => [around: number, down: number];
}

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

export interface FloorRect {
  x0: number;
  x1: number;
  z0: number;
  z1: number;
}

const SHORTEST_WALL = 0.01;

/** Adds shapes to one group, in that group's own coordinates: first the material, then the shape, then its place. */
export class MeshBuilder<Materials = unknown> {
  readonly group: Group;
  readonly mats: Materials;
  readonly #style: MeshStyle<Materials>;
  readonly #movingParts: Set<Object3D>;

  constructor(style: MeshStyle<Materials>, group = new Group(), movingParts = new Set<Object3D>()) {
    this.group = group;
    this.mats = style.mats;
    this.#style = style;
    this.#movingParts = movingParts;
  }

  /** A builder for one piece of furniture, whose front is its own +z. */
  at({ x, z }: { x: number; z: number }, yaw = 0, y = 0): MeshBuilder<Materials> {
    const group = new Group();
    group.position.set(x, y, z);
    group.rotation.y = yaw;
    this.group.add(group);
    return new MeshBuilder(this.#style, group, this.#movingParts);
  }

  /** A builder at the same place, turned. */
  turned(yaw: number, y = 0): MeshBuilder<Materials> {
    return this.at({ x: 0, z: 0 }, yaw, y);
  }

  /** A builder centred on a segment, with its own x running along it. */
  along([x0, z0, x1, z1]: Segment): MeshBuilder<Materials> {
    return this.at({ x: (x0 + x1) / 2, z: (z0 + z1) / 2 }, Math.atan2(z0 - z1, x1 - x0));
  }

  /** A builder for a part that will move or hide, and so is merged only within itself. */
  moving([x, y, z]: Position = [0, 0, 0]): MeshBuilder<Materials> {
    const part = this.at({ x, z }, 0, y);
    this.#movingParts.add(part.group);
    return part;
  }

  /** A builder for the same group, whose shapes cast no shadow. */
  shadowless(): MeshBuilder<Materials> {
    return new MeshBuilder({ ...this.#style, castsShadow: () => false }, this.group, this.#movingParts);
  }

  /** Joins what stands still into one mesh for each accepted material, and drops the groups that this empties. */
  merge(accept?: (material: Material) => boolean): void {
    const moving = [...this.#movingParts];
    for (const root of [...moving, this.group]) mergeStaticMeshes(root, moving, accept);
    this.#dropEmptyGroups(this.group);
  }

  mesh<Shape extends BufferGeometry, Surface extends Material>(
    material: Surface,
    geometry: Shape,
    position: Position = [0, 0, 0],
  ): Mesh<Shape, Surface> {
    const mesh = meshAt(geometry, material, ...position);
    mesh.castShadow = this.#style.castsShadow(material);
    mesh.receiveShadow = true;
    this.group.add(mesh);
    return mesh;
  }

  /** Centred on the position. */
  box(material: Material, size: Size, position: Position = [0, 0, 0]): Mesh {
    return this.mesh(material, new BoxGeometry(...size), position);
  }

  /** Standing on the position. */
  boxAt(material: Material, size: Size, [x, base, z]: Position = [0, 0, 0]): Mesh {
    return this.box(material, size, [x, base + size[1] / 2, z]);
  }

  /** A box over a rectangle of the floor, between two heights. */
  block(material: Material, { x0, x1, z0, z1 }: FloorRect, y0: number, y1: number): Mesh {
    return this.box(material, [x1 - x0, y1 - y0, z1 - z0], [(x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2]);
  }

  wall(material: Material, segment: Segment, { height, thickness = 0.18, base = 0 }: WallShape): void {
    const length = segmentLength(segment);
    if (length >= SHORTEST_WALL)
      this.along(segment).boxAt(material, [length, height, thickness], [0, base, 0]);
  }

  /** Standing on the position. */
  cylinder(
    material: Material,
    { r, h, foot = r, sides = this.#style.sidesFor(r) }: CylinderShape,
    [x, base, z]: Position = [0, 0, 0],
  ): Mesh {
    return this.mesh(material, new CylinderGeometry(r, foot, h, sides), [x, base + h / 2, z]);
  }

  ball(material: Material, radius: number, position: Position = [0, 0, 0]): Mesh {
    return this.mesh(material, new SphereGeometry(radius, ...this.#style.ballSidesFor(radius)), position);
  }

  /** Lying flat. A part of one starts at +x and runs toward +z. */
  ring(material: Material, radius: number, tube: number, position: Position, arc = 2 * Math.PI): Mesh {
    return this.mesh(
      material,
      new TorusGeometry(radius, tube, 6, this.#style.sidesFor(radius), arc).rotateX(Math.PI / 2),
      position,
    );
  }

  /** Facing up. */
  disc(material: Material, radius: number, position: Position, sides = this.#style.sidesFor(radius)): Mesh {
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
