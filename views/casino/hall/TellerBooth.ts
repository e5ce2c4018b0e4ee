/*
 * Builds a hovering booth out of many small parts in one group, then animates it through one
 * height and three glow strengths. The constructor places the parts around the group's own origin,
 * keeps the three materials whose light will change, and merges at the end. Each call of update
 * fades the flash first, because the window and the darker bulb row both take their light from
 * what is left of it.
 */
import {
  ExtrudeGeometry,
  Group,
  Matrix4,
  type MeshStandardMaterial,
  Shape,
  ShapeGeometry,
  SphereGeometry,
} from "three";
import { MeshBuilder, spread } from "../../kit/meshes/MeshBuilder";
import { placed } from "../../kit/meshes/meshAt";
import type { ItemKit } from "../items/ItemKit";
import { OVERVIEW_FAR_POINT } from "../plan/rooms";
import { Flash } from "./Flash";
import { goldLight, signFace } from "./furnishings";
import { type HallBuilder, makeHallStyle } from "./hallMaterials";

const NAME = { text: "POLYMARKET", color: "#93C5FD", width: 3.5, height: 0.66 };
const BULBS = { perRow: 17, rowLength: 3.7, bright: 2.6, dim: 0.4, changesPerSecond: 4 };
const ARCH_CENTRE_Y = 0.25;

/** The exchange: a booth that hovers in the night behind the hall. */
export class TellerBooth {
  readonly group = placed(new Group(), OVERVIEW_FAR_POINT.x, OVERVIEW_FAR_POINT.y, OVERVIEW_FAR_POINT.z);
  readonly flash = new Flash(2.5);
  readonly #window: MeshStandardMaterial;
  readonly #upperBulbs: MeshStandardMaterial;
  readonly #lowerBulbs: MeshStandardMaterial;

  constructor(kit: Pick<ItemKit, "glow">) {
    const b = new MeshBuilder(makeHallStyle(), this.group).shadowless();
    this.group.rotation.y = Math.PI / 4;
    b.box(b.mats.lacquer, [3.4, 2.4, 0.5], [0, 0, 0]);
    b.box(b.mats.darkWood, [3.8, 0.3, 0.9], [0, -1.35, 0]);
    b.box(goldLight(b, 1.4), [4, 0.06, 1], [0, -1.52, 0]);

    this.#window = b.mats.own("#0b1e5b", "#3B82F6", 1.6);
    // The brass is 0.1 wide at the sill (-1.05 to -0.95) and 0.15 elsewhere (1 to 0.85). The
    // window repeats the hole's outline, so the two must change together.
    const frame = arch(1, -1.05);
    frame.holes.push(arch(0.85, -0.95));
    b.mesh(this.#window, new ShapeGeometry(arch(0.85, -0.95)), [0, -0.05, 0.26]);
    b.mesh(b.mats.brass, new ExtrudeGeometry(frame, { depth: 0.07, bevelEnabled: false }), [0, -0.05, 0.25]);
    for (const x of spread(5, 1.12)) b.cylinder(b.mats.brass, { r: 0.025, h: 1.9 }, [x, -1, 0.29]);
    b.box(b.mats.brass, [2.1, 0.1, 0.4], [0, -0.98, 0.42]);

    b.box(b.mats.lacquer, [3.8, 0.86, 0.3], [0, 1.65, 0.06]);
    b.panel(signFace(NAME), NAME.width, NAME.height, [0, 1.65, 0.22]);
    this.#upperBulbs = bulbRow(b, 2.1);
    this.#lowerBulbs = bulbRow(b, 1.2);
    this.group.add(placed(kit.glow("#3B82F6", 5, 0.16), 0, 0.4, -0.6));
    b.merge();
  }

  update(dt: number, time: number): void {
    const flash = this.flash.fade(dt);
    const dim = BULBS.dim + 2 * flash;
    // The rows swap every quarter of a second: at time 0.1 the upper one is lit, at 0.3 the lower.
    const isUpperLit = Math.floor(BULBS.changesPerSecond * time) % 2 === 0;
    // Counted from the fixed height, not from the last frame's, so the bob can't drift.
    this.group.position.y = OVERVIEW_FAR_POINT.y + 0.12 * Math.sin(0.8 * time);
    this.#window.emissiveIntensity = 1.5 + 4 * flash;
    this.#upperBulbs.emissiveIntensity = isUpperLit ? BULBS.bright : dim;
    this.#lowerBulbs.emissiveIntensity = isUpperLit ? dim : BULBS.bright;
  }
}

function arch(halfWidth: number, bottom: number): Shape {
  // The arc joins itself to the lower right corner, which makes the right side; the outline's
  // closing edge makes the left.
  return new Shape()
    .moveTo(-halfWidth, bottom)
    .lineTo(halfWidth, bottom)
    .absarc(0, ARCH_CENTRE_Y, halfWidth, 0, Math.PI);
}

/** Returns the row's light. */
function bulbRow(b: HallBuilder, y: number): MeshStandardMaterial {
  const light = b.mats.own("#fff1c2", "#FFC56E", BULBS.dim);
  const places = spread(BULBS.perRow, BULBS.rowLength).map((x) => new Matrix4().makeTranslation(x, y, 0.22));
  b.instances(light, new SphereGeometry(0.045, 8, 6), places);
  return light;
}
