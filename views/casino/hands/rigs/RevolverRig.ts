/*
 * Builds the revolver and moves it through recoil, reload and muzzle flash. A shot enters through
 * fired, which starts a short timer and varies the look of the flash; fadeFlash runs the timer
 * down and alone decides whether the flash is visible. animate reads that visibility for the
 * light, so the two stay in step only if fadeFlash runs first in a frame. The barrel points along
 * +z, and the muzzle, flash and resting aim share one bore height.
 */
import {
  AdditiveBlending,
  BoxGeometry,
  Color,
  DoubleSide,
  Group,
  Mesh,
  MeshBasicMaterial,
  Object3D,
  PlaneGeometry,
  type PointLight,
  TorusGeometry,
} from "three";
import { cylinderZ, meshAt, placed } from "../../../kit/meshes/meshAt";
import { randomBetween } from "../../../kit/random";
import { paintedTexture } from "../../../kit/stage/paintedTexture";
import { itemMaterial } from "../../materials/clubMaterial";
import type { HotbarState } from "../HotbarState";
import { REVOLVER_ROUNDS } from "../hotbarItems";
import { type ItemRig, itemPose } from "./ItemRig";

/**
 * Height of the bore above the item's origin. The resting aim allows for it: the origin's line
 * climbs from −0.15 to −0.044 at six metres, which brings the bore to about 0, the middle of the
 * view.
 */
const BORE_Y = 0.044;
const CHAMBER_TURN = (2 * Math.PI) / REVOLVER_ROUNDS;
const FLASH_S = 0.06;
const GLOW_COLOR = new Color("#ffc06a");

export class RevolverRig implements ItemRig {
  readonly obj = new Group();
  readonly axis = "z";
  /** The bore points at the crosshair, six metres ahead. */
  readonly rest = itemPose([0.13, -0.15, -0.4], [-0.13, 0.15 - BORE_Y, -5.6], [-0.12, 0.22, -0.97]);
  /**
   * Raising the revolver changes nothing. Both names hold the same object, so a change to one pose
   * changes the other.
   */
  readonly up = this.rest;
  readonly grip = { right: 0.016, down: 0.012, back: 0.034, roll: 1.45 };
  /**
   * An empty marker at the barrel's front end, used to find where the light belongs in the world.
   */
  readonly muzzle = placed(new Object3D(), 0, BORE_Y, 0.15);
  readonly #cylinder = placed(buildCylinder(), 0, 0.034, 0.03);
  readonly #flash = placed(buildFlash(), 0, BORE_Y, 0.152);
  #flashLeftS = 0;
  /** In chambers. */
  #spinShown = 0;

  constructor() {
    this.obj.add(...buildFrame(), this.#cylinder, this.#flash, this.muzzle);
  }

  fired(): void {
    this.#flashLeftS = FLASH_S;
    // A random turn and size keep shots in a row from looking alike.
    this.#flash.rotation.z = randomBetween(0, Math.PI);
    this.#flash.scale.setScalar(randomBetween(0.85, 1.25));
  }

  /** Also while the revolver is put away. */
  fadeFlash(dt: number): void {
    this.#flashLeftS = Math.max(0, this.#flashLeftS - dt);
    // A new group starts out visible, so this is also what hides the flash before the first shot.
    this.#flash.visible = this.#flashLeftS > 0;
  }

  animate({ recoil, reloadK, spin }: HotbarState, glow: PointLight, _time: number, dt: number): void {
    const { obj } = this;
    // Squaring makes the kick die off quickly: half the recoil leaves a quarter of the movement.
    const kick = recoil ** 2;
    // Rises from 0 to 1 in the middle of a reload and returns to 0, so the gun ends where it
    // began.
    const tipped = Math.sin(reloadK * Math.PI);
    // These are offsets to the pose already set for this frame. Without a fresh pose each time
    // they would add up.
    obj.position.x -= 0.02 * tipped;
    obj.position.y += 0.012 * kick - 0.035 * tipped;
    obj.position.z += 0.035 * kick;
    // A negative turn about x lifts the muzzle, since the barrel lies along +z.
    obj.rotateX(-0.5 * kick + 0.25 * tipped).rotateZ(1.1 * tipped);

    // Closes a share of the gap on each frame, 0.3 of it at 60 frames a second. The cap of 1 stops
    // a long frame from overshooting. A whole reload adds 12 chambers, which is two full turns.
    this.#spinShown += (spin + 2 * REVOLVER_ROUNDS * reloadK - this.#spinShown) * Math.min(1, 18 * dt);
    this.#cylinder.rotation.z = this.#spinShown * CHAMBER_TURN;
    this.muzzle.getWorldPosition(glow.position);
    glow.color.copy(GLOW_COLOR);
    glow.intensity = this.#flash.visible ? 0.08 : 0;
  }
}

function buildFrame(): Mesh[] {
  const steel = itemMaterial("#565e6b", { metal: 0.55, rough: 0.38 });
  const grip = new BoxGeometry(0.022, 0.072, 0.03).rotateX(0.3);
  const guard = new TorusGeometry(0.013, 0.0022, 4, 8).rotateY(Math.PI / 2);
  return [
    meshAt(grip, itemMaterial("#7c4a1e", { rough: 0.55 }), 0, -0.012, -0.018),
    meshAt(new BoxGeometry(0.018, 0.038, 0.07), steel, 0, 0.031, 0.02),
    meshAt(cylinderZ(0.0075, 0.0075, 0.1, 8), steel, 0, BORE_Y, 0.1),
    meshAt(new BoxGeometry(0.011, 0.005, 0.062), steel, 0, 0.055, 0.026),
    meshAt(new BoxGeometry(0.006, 0.02, 0.008).rotateX(-0.6), steel, 0, 0.056, -0.017),
    meshAt(guard, steel, 0, 0.002, 0.028),
    meshAt(new BoxGeometry(0.003, 0.009, 0.012), steel, 0, 0.055, 0.142),
  ];
}

function buildCylinder(): Group {
  const drum = new Mesh(
    cylinderZ(0.019, 0.019, 0.038, 6),
    itemMaterial("#7d8694", { metal: 0.6, rough: 0.32 }),
  );
  const brass = itemMaterial("#d9a940", { metal: 0.5, rough: 0.35 });
  const cartridge = cylinderZ(0.0036, 0.0036, 0.04);
  const cartridges = Array.from({ length: REVOLVER_ROUNDS }, (_, chamber) => {
    // Chamber 0 is at the top, and the next follows 60° on, at about (0.0108, 0.0063).
    const angle = chamber * CHAMBER_TURN;
    return meshAt(cartridge, brass, 0.0125 * Math.sin(angle), 0.0125 * Math.cos(angle), 0);
  });
  return new Group().add(drum, ...cartridges);
}

function buildFlash(): Group {
  const material = new MeshBasicMaterial({
    map: paintedTexture(64, 64, paintStar),
    color: new Color("#ffd27a").multiplyScalar(4),
    blending: AdditiveBlending,
    transparent: true,
    depthWrite: false,
    side: DoubleSide,
    forceSinglePass: true,
  });
  // Makes a new plane on each call, because scale and rotate change the geometry itself.
  const square = () => new PlaneGeometry(0.11, 0.11);
  // Three crossed planes, so the flash has some body from any side. One faces along the bore; the
  // other two stretch 0.11 × 2.2 = 0.242 along it.
  const blades = [
    square(),
    square()
      .scale(2.2, 0.8, 1)
      .rotateY(Math.PI / 2),
    square()
      .scale(0.8, 2.2, 1)
      .rotateX(Math.PI / 2),
  ];
  return new Group().add(...blades.map((blade) => new Mesh(blade, material)));
}

function paintStar(context: CanvasRenderingContext2D): void {
  const fire = context.createRadialGradient(32, 32, 0, 32, 32, 32);
  fire.addColorStop(0, "#ffffff");
  fire.addColorStop(0.35, "rgba(255, 190, 80, 0.85)");
  fire.addColorStop(1, "rgba(255, 120, 20, 0)");
  context.fillStyle = fire;
  // Twelve corners 30° apart, by turns 32 and about 9 pixels from the centre, make a star with six
  // points. The first lineTo on an empty path only sets the start, and fill closes the outline.
  for (let point = 0; point < 12; point++) {
    const radius = 64 / (point % 2 === 0 ? 2 : 7);
    const angle = (point * Math.PI) / 6;
    context.lineTo(32 + radius * Math.cos(angle), 32 + radius * Math.sin(angle));
  }
  context.fill();
}
