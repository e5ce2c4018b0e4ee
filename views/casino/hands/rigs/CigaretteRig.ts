import { Color, Group, type PointLight } from "three";
import { cylinderZ, meshAt } from "../../../kit/meshes/meshAt";
import { itemMaterial } from "../../materials/clubMaterial";
import { AT_LIPS, type HotbarState } from "../HotbarState";
import { cigaretteLeft } from "../hotbarItems";
import { type ItemRig, itemPose } from "./ItemRig";

const RADIUS = 0.0055;
const GLOW_COLOR = new Color("#ff8a3c");
const PAPER = { start: 0.007, length: 0.075 };

export class CigaretteRig implements ItemRig {
  readonly obj = new Group();
  readonly axis = "z";
  readonly rest = itemPose([0.2, -0.2, -0.44], [-0.3, 0.55, -0.78], [-0.35, 0.35, -0.87]);
  readonly up = itemPose([0.035, -0.135, -0.25], [0.15, 0.45, -0.88], [-0.3, 0.8, -0.5]);
  readonly grip = { right: 0, down: 0.008, back: 0.036, roll: 0.3 };
  readonly ember = meshAt(cylinderZ(RADIUS, 0.8 * RADIUS, 0.005), itemMaterial("#3a1408", { e: "#ff5a1f" }));
  readonly #ash = meshAt(cylinderZ(RADIUS, RADIUS, 0.004), itemMaterial("#8f8a84"));
  readonly #paper = meshAt(
    cylinderZ(RADIUS, RADIUS, 1).translate(0, 0, 0.5),
    itemMaterial("#f6f2e8"),
    0,
    0,
    PAPER.start,
  );

  constructor() {
    const filter = meshAt(
      cylinderZ(RADIUS, RADIUS, 0.022),
      itemMaterial("#d98a3a"),
      0,
      0,
      PAPER.start - 0.011,
    );
    this.obj.add(filter, this.#paper, this.#ash, this.ember);
  }

  animate({ cig, using, raise }: HotbarState, glow: PointLight, time: number): void {
    const length = PAPER.length * Math.max(0.05, cigaretteLeft(cig));
    const isDragging = using && raise > AT_LIPS.cig;
    this.#paper.scale.z = length;
    this.#ash.position.z = PAPER.start + length + 0.002;
    this.ember.position.z = PAPER.start + length + 0.0065;
    this.ember.material.emissiveIntensity = (isDragging ? 4.7 : 1.3) + 0.2 * Math.sin(11 * time);
    this.ember.getWorldPosition(glow.position);
    glow.color.copy(GLOW_COLOR);
    glow.intensity = isDragging ? 0.0085 : 0.0025;
  }
}
