/*
 * Builds one agent's desk, with its monitors, chair, character and litter, as a single three.js
 * group, and keeps it in step with the live `AgentDesk` record. A new station stands at the origin
 * with full piles, so it needs `moveTo` for its place and aiming points, and then an `update` per
 * frame. `update` takes sleep and light from the desk's mode, fades the flash that `pulse` starts,
 * and compares revisions to decide whether monitors and piles are stale. `dispose` spares what the
 * kits list as shared, because other stations still draw with it.
 */
import {
  AdditiveBlending,
  type BufferGeometry,
  Group,
  InstancedMesh,
  type Material,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  MeshStandardMaterial,
  Vector3,
} from "three";
import { cycled } from "../../kit/cycled";
import { damp } from "../../kit/math";
import { matrixOf } from "../../kit/meshes/VertexColorBatch";
import type { SmokeParticles } from "../../kit/particles/SmokeParticles";
import { type Disposable, resourcesOf } from "../../kit/stage/resourcesOf";
import { CHAIR_OFFSET, DESK_HEIGHT } from "../layout";
import { CanvasMonitor } from "../monitors/CanvasMonitor";
import { DESK_MONITORS, deskPainter } from "../monitors/deskMonitors";
import { type AgentDesk, totalOf } from "../rules/agentDesk";
import type { DeskBook } from "../rules/DeskBook";
import type { DeskPlace } from "../rules/deskPlaces";
import { buildDeskCharacter, type DeskCharacterKit, deskFurColor } from "./buildDeskCharacter";
import { DeskCharacter } from "./DeskCharacter";
import { ASHTRAY, type DeskFurnitureKit } from "./DeskFurnitureKit";

/** What all stations share. */
export interface StationSupplies {
  furniture: DeskFurnitureKit;
  characters: DeskCharacterKit;
  smoke: SmokeParticles;
  book: Pick<DeskBook, "board">;
}

const FOCUS = new Vector3(0, 1.18, -0.15);
const OVER_MONITORS = new Vector3(0, 1.8, -0.19);
/** The fewest seconds between two repaints of a monitor, by the camera's distance. Beyond the last, none can be read. */
const REPAINT_GAPS = [
  { within: 4, gap: 0.15 },
  { within: 9, gap: 0.6 },
];
const UNREADABLE_GAP_S = 2.5;
/**
 * A full flash of 1 has faded after 1 / 1.4, or about 0.71 seconds.
 */
const FLASH_DECAY_PER_S = 1.4;
/**
 * `flash` comes on top of the mode's own glow: a full flash at a desk that is on gives 1.6 + 1.8 =
 * 3.4.
 */
const STRIP_GLOW = { off: 0.9, on: 1.6, flash: 1.8 };
const POOL_OPACITY = { off: 0.14, on: 0.26, flash: 0.18 };
/**
 * `idle` and `busy` are the chair's widest turn in radians; `rate` is how fast one eases into the
 * other.
 */
const SWAY = { idle: 0.12, busy: 0.03, rate: 4 };
const CALLS_PER_CAN = 20;
const BUTTS = 8;
/** Its multiples never repeat, and spread evenly between 0 and 1. */
const GOLDEN_SECTION = 0.618;

/**
 * Listed in order of appearance, since a pile draws its first `count` places: three in a row, a
 * fourth at z -0.2, and last the one lying on its side.
 */
const EMPTY_CANS = [
  ...[0, 1, 2, 3].map((index) => standingCan(-1.28 + 0.1 * (index % 3), -0.3 + 0.1 * Math.floor(index / 3))),
  matrixOf({ at: [-1.1, DESK_HEIGHT + 0.042, 0.1], turn: [0, 0.5, Math.PI / 2] }),
];

/** One agent's desk. Its lights flash at a call; cans pile up with the calls, and butts with the refusals. */
export class DeskStation implements DeskPlace {
  readonly group = new Group();
  readonly desk: AgentDesk;
  /** The seat's color when the station was built. */
  readonly color: string;
  readonly character: DeskCharacter;
  /** What the cameras aim at, in the world: just in front of the calls screen. */
  readonly focus = new Vector3();
  /** In the world, just above the top monitor. */
  readonly top = new Vector3();
  readonly emptyCans: InstancedMesh[];
  readonly butts: InstancedMesh;

  readonly #supplies: StationSupplies;
  readonly #swivel = new Group();
  readonly #monitors: CanvasMonitor[];
  readonly #stripMat: MeshStandardMaterial;
  readonly #poolMat: MeshBasicMaterial;
  readonly #phase: number;
  /**
   * The revision last shown. -1 differs from any count that starts at zero, so the first `update`
   * sets the piles, which are full when built.
   */
  #rev = -1;
  #flash = 0;
  #swayAngle = SWAY.idle;

  /** `number` counts from 1. */
  constructor(supplies: StationSupplies, desk: AgentDesk, number: number) {
    const { furniture, characters, book } = supplies;
    const { geo, mat } = furniture;
    const { color } = desk.who;
    this.#supplies = supplies;
    this.desk = desk;
    this.color = color;
    // Radians. Stations 1 and 2 start at 1.7 and 3.4, so that neighbouring chairs don't swing in
    // step.
    this.#phase = 1.7 * number;
    this.#stripMat = new MeshStandardMaterial({ color: "#000000", emissive: color });
    this.#poolMat = new MeshBasicMaterial({
      color,
      map: furniture.poolTexture,
      blending: AdditiveBlending,
      transparent: true,
      depthWrite: false,
    });
    // Station 1 gets a stagger of 0.618, station 2 of 0.236 and station 3 of 0.854. Monitors of
    // one desk share theirs.
    this.#monitors = Object.values(DESK_MONITORS).map(
      (model) =>
        new CanvasMonitor(geo.screen, model, deskPainter(model, desk, book), (number * GOLDEN_SECTION) % 1),
    );
    // Body and top differ in material and so are two meshes over the same places; their counts
    // must stay equal.
    this.emptyCans = [pile(geo.can, mat.can, EMPTY_CANS), pile(geo.canTop, mat.canTop, EMPTY_CANS)];
    this.butts = pile(geo.butt, mat.butt, buttsInAshtray(number));

    // The coaster carries the place on the desk, which leaves the can's own transform at identity
    // when the character receives it.
    const can = new Group().add(new Mesh(geo.can, mat.can), new Mesh(geo.canTop, mat.canTop));
    const coaster = new Group().add(can);
    coaster.applyMatrix4(standingCan(-0.72, 0.22));
    const figure = buildDeskCharacter(
      characters,
      color,
      deskFurColor(desk.id),
      cycled(characters.embers, number - 1),
    );
    // The figure is built facing +z, but the monitors are on the -z side of the chair.
    figure.group.rotation.y = Math.PI;
    this.character = new DeskCharacter(figure, number, can);

    // The pivot is the chair's centre; turning about the desk's would swing the chair sideways.
    this.#swivel.position.z = CHAIR_OFFSET;
    this.#swivel.add(
      new Mesh(geo.chair, mat.furniture),
      new Mesh(geo.chairStripes, new MeshStandardMaterial({ color, roughness: 0.7 })),
      figure.group,
    );
    this.group.add(
      new Mesh(geo.desk, mat.furniture),
      new Mesh(geo.stands, mat.polished),
      new Mesh(geo.keys, mat.keys),
      new Mesh(geo.lightStrips, this.#stripMat),
      new Mesh(geo.lightPool, this.#poolMat),
      ...this.#monitors.map(({ mesh }) => mesh),
      ...this.emptyCans,
      this.butts,
      coaster,
      this.#swivel,
    );
  }

  get x(): number {
    return this.group.position.x;
  }

  get z(): number {
    return this.group.position.z;
  }

  /**
   * `focus` and `top` are rewritten in place, so whoever holds them sees the move. They are world
   * positions only as long as the parent group is not moved or turned.
   */
  moveTo({ x, z }: DeskPlace): void {
    this.group.position.set(x, 0, z);
    this.focus.addVectors(this.group.position, FOCUS);
    this.top.addVectors(this.group.position, OVER_MONITORS);
  }

  /**
   * Sets rather than adds, so a burst of calls restarts the flash without exceeding its peak.
   */
  pulse(): void {
    this.#flash = 1;
  }

  /** `time` is the scene's, in seconds; `now` is in milliseconds since the epoch; `eye` is where the camera is. */
  update(dt: number, time: number, now: number, eye: Vector3): void {
    const { actor } = this.character;
    const power = this.desk.mode === "off" ? "off" : "on";
    actor.asleep = power === "off";
    // A full swing takes 2π / 0.21, about 30 seconds. `#sway` advances its easing at each call, so
    // it must run once per frame.
    this.#swivel.rotation.y = Math.sin(0.21 * time + this.#phase) * this.#sway(dt);
    this.character.update(dt, this.#supplies.smoke);

    this.#flash = Math.max(0, this.#flash - FLASH_DECAY_PER_S * dt);
    this.#stripMat.emissiveIntensity = STRIP_GLOW[power] + STRIP_GLOW.flash * this.#flash;
    this.#poolMat.opacity = POOL_OPACITY[power] + POOL_OPACITY.flash * this.#flash;

    // Comes before the monitors' update, so that a change can be painted in this same frame if the
    // gap has passed.
    if (this.#rev !== this.desk.rev) this.#showChange();
    const gap = repaintGap(eye.distanceTo(this.focus));
    for (const monitor of this.#monitors) monitor.update(time, now, gap);
  }

  /** Leaves the scene, and releases what no other station uses. */
  dispose(): void {
    const { furniture, characters } = this.#supplies;
    const shared = new Set<Disposable>([...furniture.shared, ...characters.shared]);
    this.group.removeFromParent();
    // The instanced meshes are added by hand because they own instance buffers, apart from their
    // geometry and material.
    for (const resource of [...resourcesOf(this.group), ...this.emptyCans, this.butts]) {
      if (!shared.has(resource)) resource.dispose();
    }
  }

  /** Eased, or the chair would jerk at every call. */
  #sway(dt: number): number {
    this.#swayAngle = damp(this.#swayAngle, this.character.actor.busy ? SWAY.busy : SWAY.idle, SWAY.rate, dt);
    return this.#swayAngle;
  }

  #showChange(): void {
    const { desk } = this;
    this.#rev = desk.rev;
    for (const monitor of this.#monitors) monitor.invalidate();
    // Refused calls count too: 17 answered and 3 refused make one can. 132 calls would make 6, but
    // only 5 places exist.
    for (const cans of this.emptyCans)
      cans.count = Math.min(EMPTY_CANS.length, Math.floor(totalOf(desk) / CALLS_PER_CAN));
    this.butts.count = Math.min(BUTTS, desk.refused);
  }
}

function repaintGap(distance: number): number {
  // The first match wins, so the list must run from near to far. A distance of exactly 4 gives
  // 0.6, and 9 or more gives 2.5.
  for (const { within, gap } of REPAINT_GAPS) if (distance < within) return gap;
  return UNREADABLE_GAP_S;
}

/** Its `count` says how many of the places are taken. */
function pile(geometry: BufferGeometry, material: Material, places: readonly Matrix4[]): InstancedMesh {
  const mesh = new InstancedMesh(geometry, material, places.length);
  for (const [index, place] of places.entries()) mesh.setMatrixAt(index, place);
  // Done while `count` still covers all places. A sphere taken from a smaller pile would let later
  // items be culled while in view.
  mesh.computeBoundingSphere();
  return mesh;
}

function standingCan(x: number, z: number): Matrix4 {
  // The turn follows from x, so cans side by side don't look alike.
  return matrixOf({ at: [x, DESK_HEIGHT + 0.075, z], turn: [0, 3 * x, 0] });
}

/**
 * Spreads the butts in a ring, 45 degrees apart. The station's number, taken as radians, turns the
 * ring, so ashtrays differ.
 */
function buttsInAshtray(firstAngle: number): Matrix4[] {
  const lying = matrixOf({ at: [0, 0, 0.04], turn: [Math.PI / 2 - 0.3, 0, 0] });
  // Read from the right: a butt is tilted and moved 0.04 off centre, then turned about the
  // ashtray's middle and set down there. `makeRotationY` resets the whole matrix and so must come
  // before `setPosition`.
  return Array.from({ length: BUTTS }, (_, index) =>
    new Matrix4()
      .makeRotationY(firstAngle + (index / BUTTS) * 2 * Math.PI)
      .setPosition(ASHTRAY.x, DESK_HEIGHT + 0.03, ASHTRAY.z)
      .multiply(lying),
  );
}
