/*
 * Draws the arm and the held item with a camera and lights of their own, and converts points on
 * the item into hall coordinates for effects. Each update shows at most one rig, blends it between
 * its rest and raised poses by the hotbar's raise, adds sway, step and buzz offsets, and then
 * hangs the arm on the result. The conversions use whatever pose and aspect were set last.
 */
import {
  type Camera,
  DirectionalLight,
  HemisphereLight,
  Matrix4,
  PerspectiveCamera,
  PointLight,
  type Quaternion,
  Scene,
  type Texture,
  Vector2,
  Vector3,
} from "three";
import { clamp } from "#model/values/clamp";
import { smoothstep, wrapAngle } from "../../kit/math";
import { resourcesOf } from "../../kit/stage/resourcesOf";
import type { HotbarState } from "./HotbarState";
import type { HotbarItemId } from "./hotbarItems";
import { createBeerRig, createVodkaRig } from "./rigs/bottleRigs";
import { buildArm } from "./rigs/buildArm";
import { CigaretteRig } from "./rigs/CigaretteRig";
import { CocktailRig } from "./rigs/CocktailRig";
import type { ItemRig } from "./rigs/ItemRig";
import { RevolverRig } from "./rigs/RevolverRig";

/** How the walker moves. */
export interface HeldItemLook {
  /** From 0 to 1. */
  moveFrac: number;
  /** The phase of the step. */
  bob: number;
  yaw: number;
  pitch: number;
}

const UP = new Vector3(0, 1, 0);
const ORIGIN = new Vector3();
const MOUTH = new Vector3(0, -0.1, -0.3);
const SWAY = { perRadian: 0.35, maxX: 0.05, maxY: 0.04, decay: 9, share: 0.4 };

const direction = new Vector3();
const basis = new Matrix4();

/** The player's paw and what it holds, in a scene of its own, so that it never cuts into the hall. */
export class HeldItemView {
  readonly scene = new Scene();
  readonly camera = new PerspectiveCamera(62, 16 / 9, 0.01, 5);

  readonly #glow = new PointLight("#ffffff", 0);
  readonly #arm = buildArm();
  readonly #cigarette = new CigaretteRig();
  readonly #revolver = new RevolverRig();
  readonly #rigs = new Map<HotbarItemId, ItemRig>([
    ["cig", this.#cigarette],
    ["beer", createBeerRig()],
    ["vodka", createVodkaRig()],
    ["gun", this.#revolver],
    ["cocktail", new CocktailRig()],
  ]);
  /** How far the item lags behind a turn of the head. */
  readonly #sway = new Vector2();
  /**
   * Null while the item is away, so that the first frame back measures no turn and the item does
   * not jerk.
   */
  #lastLook: { yaw: number; pitch: number } | null = null;

  constructor(environment: Texture | null) {
    const { scene } = this;
    const key = new DirectionalLight("#ffd6a8", 1.5);
    key.position.set(-0.6, 1, 0.5);
    scene.environment = environment;
    scene.environmentIntensity = 0.3;
    scene.add(new HemisphereLight("#ffe1b8", "#3a1420", 1), key, this.#glow, this.#arm);
    for (const { obj } of this.#rigs.values()) scene.add(obj);
  }

  setAspect(aspect: number): void {
    if (aspect === this.camera.aspect) return;
    this.camera.aspect = aspect;
    this.camera.updateProjectionMatrix();
  }

  /** Without a `look` the item is put away. */
  update(dt: number, time: number, hotbar: HotbarState, look: HeldItemLook | null): void {
    const isEmptyGlass = hotbar.shown === "cocktail" && !hotbar.cocktail;
    // The map has no rig for the bare hand, so the lookup gives undefined there and the arm is
    // hidden too.
    const rig = look && !isEmptyGlass ? this.#rigs.get(hotbar.shown) : undefined;
    for (const other of this.#rigs.values()) other.obj.visible = other === rig;
    this.#arm.visible = rig !== undefined;
    this.#revolver.fadeFlash(dt);
    // Cleared each frame because a rig's animate is handed this light; a glow set for one item
    // must not outlast it.
    this.#glow.intensity = 0;
    if (!rig || !look) {
      this.#lastLook = null;
      return;
    }

    const raised = smoothstep(hotbar.raise);
    this.#followLook(look, dt);
    this.#place(rig, raised, hotbar, look, time);
    direction.lerpVectors(rig.rest.dir, rig.up.dir, raised).normalize();
    if (rig.axis === "z") lookAlong(direction, rig.obj.quaternion);
    else rig.obj.quaternion.setFromUnitVectors(UP, direction);
    rig.animate?.(hotbar, this.#glow, time, dt);

    this.#arm.position.copy(rig.obj.position);
    lookAlong(direction.lerpVectors(rig.rest.reach, rig.up.reach, raised), this.#arm.quaternion);
    const { right, down, back, roll } = rig.grip;
    // These shifts run along the arm's own axes, so they must follow the turn above; the roll
    // comes last so that it does not swing the offset round.
    this.#arm.translateX(-right).translateY(-down).translateZ(-back).rotateZ(roll);
  }

  fired(): void {
    this.#revolver.fired();
  }

  emberInHall(hallCamera: Camera, out: Vector3): Vector3 {
    return this.#toHall(this.#cigarette.ember.getWorldPosition(out), hallCamera);
  }

  muzzleInHall(hallCamera: Camera, out: Vector3): Vector3 {
    return this.#toHall(this.#revolver.muzzle.getWorldPosition(out), hallCamera);
  }

  mouthInHall(hallCamera: Camera, out: Vector3): Vector3 {
    return this.#toHall(out.copy(MOUTH), hallCamera);
  }

  dispose(): void {
    for (const resource of resourcesOf(this.scene)) resource.dispose();
  }

  /** Moves the point to where the hall's camera sees it at the same spot and distance, whatever its field of view. */
  #toHall(point: Vector3, hallCamera: Camera): Vector3 {
    // The view camera sits unmoved at its scene's origin, so the point's length is its distance
    // from the eye. Projecting with one camera and unprojecting with the other keeps the spot on
    // screen but not the distance, which is therefore restored: the mouth ends up about 0.316 from
    // the hall camera. The hall camera's position is taken as its world position.
    const distance = point.length();
    const { position } = hallCamera;
    return point.project(this.camera).unproject(hallCamera).sub(position).setLength(distance).add(position);
  }

  #followLook({ yaw, pitch }: HeldItemLook, dt: number): void {
    this.#lastLook ??= { yaw, pitch };
    const [sway, last] = [this.#sway, this.#lastLook];
    // A turn of 0.1 radians adds 0.035; one 60 Hz frame of decay leaves about 0.030, and the 0.4
    // share shifts the item by 0.012.
    sway.x = clamp(sway.x + SWAY.perRadian * wrapAngle(yaw - last.yaw), -SWAY.maxX, SWAY.maxX);
    sway.y = clamp(sway.y - SWAY.perRadian * (pitch - last.pitch), -SWAY.maxY, SWAY.maxY);
    sway.multiplyScalar(Math.exp(-SWAY.decay * dt));
    last.yaw = yaw;
    last.pitch = pitch;
  }

  #place(rig: ItemRig, raised: number, { lower, buzz }: HotbarState, look: HeldItemLook, time: number): void {
    const { bob, moveFrac } = look;
    // Rewritten from the two poses each time, so the offsets added below do not pile up from frame
    // to frame.
    const position = rig.obj.position.lerpVectors(rig.rest.at, rig.up.at, raised);
    position.x += Math.cos(bob) * 0.008 * moveFrac * (1 - raised) + SWAY.share * this.#sway.x;
    position.y += -Math.abs(Math.sin(bob)) * 0.01 * moveFrac + SWAY.share * this.#sway.y;
    position.x += Math.sin(1.1 * time) * 0.012 * buzz;
    // Lowering is squared to start gently: at 0.5 the item has dropped 0.075, at 1 the full 0.3.
    position.y += Math.sin(1.7 * time + 1) * 0.008 * buzz - 0.3 * lower ** 2;
    position.z += 0.04 * lower ** 2;
  }
}

/** Turns z onto the direction and keeps x level. */
function lookAlong(forward: Vector3, out: Quaternion): void {
  out.setFromRotationMatrix(basis.lookAt(forward, ORIGIN, UP));
}
