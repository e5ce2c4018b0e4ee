/*
 * Sets up a tilted canvas screen on a post, and at the cashier also a bell that can be rung.
 * `screenSeatPlacement` turns a play spot into both the screen's place and the camera's pose; the
 * constructor moves the group there, so that the frame, post and bell are laid out from the
 * screen's centre. A pick tries the bell first and then the screen's own content. A click on the
 * bell sets a ring value that `update` lets decay into glow and wobble.
 */
import {
  BoxGeometry,
  CylinderGeometry,
  Group,
  Mesh,
  type Raycaster,
  SphereGeometry,
  type Vector3Like,
} from "three";
import { meshAt, placed } from "../../kit/meshes/meshAt";
import { REFILL_BELOW } from "../games/casinoSave";
import { clubMaterial } from "../materials/clubMaterial";
import { BRASS_FINISH, HALL_PALETTE } from "../materials/hallPalette";
import { FACING, yawToward } from "../plan/floorPoint";
import { HALL_ANCHORS } from "../plan/furniture";
import { isAtRoundBar, type PlaySpot } from "../plan/playSpots";
import { CanvasScreen, type ScreenContent } from "./parts/CanvasScreen";
import { type SeatPick, type SeatPose, SeatView } from "./SeatView";

/**
 * Being a pose as well, it is handed out whole by `view`. Its `eye` and `look` are in the hall's
 * frame, not the group's.
 */
interface Placement extends SeatPose {
  /** The screen's centre. */
  at: Vector3Like;
  yaw: number;
  stand: keyof typeof STANDS;
}

const SCREEN = { widthPx: 1024, heightPx: 470, width: 0.66 };
/**
 * In radians. The group is turned by the negative angle, which leans the top of the screen away
 * from the player.
 */
const TILT = 0.3;
const STANDS = {
  tent: { margin: 0.04, depth: 0.012, color: HALL_PALETTE.brass, finish: BRASS_FINISH },
  desk: { margin: 0.05, depth: 0.05, color: "#15121c", finish: { rough: 1 } },
};
const POST_LENGTH = 0.25;
/**
 * Distances from the screen's centre; `below` and `behind` are subtracted when the bell is placed.
 * At a decay of 2 per second, a full ring dies out in half a second.
 */
const BELL = { aside: 0.52, below: 0.176, behind: 0.15, radius: 0.05, decayPerS: 2 };

/** The terminal at the cashier's cage or on a bar. */
export class ScreenSeat extends SeatView {
  readonly #placement: Placement;
  readonly #screen: CanvasScreen;
  readonly #bell: ReturnType<typeof makeBell> | null;
  /** 1 when the bell is struck, falling to 0. */
  #ring = 0;

  constructor(content: ScreenContent, spot: PlaySpot) {
    super();
    this.#placement = screenSeatPlacement(spot);
    this.#screen = new CanvasScreen(SCREEN, content);
    const { at, yaw, stand } = this.#placement;
    placed(this.group, at.x, at.y, at.z).rotation.y = yaw;

    // The frame's size needs the height that the screen works out, so the screen is made first.
    const { margin, depth, color, finish } = STANDS[stand];
    const material = clubMaterial(color, finish);
    const frame = new BoxGeometry(SCREEN.width + margin, this.#screen.height + margin, depth);
    this.group.add(
      new Group().rotateX(-TILT).add(this.#screen.mesh, meshAt(frame, material, 0, 0, -depth / 2 - 0.002)),
    );
    // Outside the tilted group, so the post stays upright. Its centre is half its length down,
    // which puts its top level with the screen's centre.
    this.group.add(
      meshAt(new BoxGeometry(0.12, POST_LENGTH, 0.04), material, 0, -POST_LENGTH / 2, -depth - 0.05),
    );

    this.#bell = spot.kind === "cashier" ? makeBell() : null;
    // Ends the constructor for bar screens; whatever must happen at both kinds of place belongs
    // above this line.
    if (!this.#bell) return;
    const tip = () => `Ring for a refill (under ${REFILL_BELOW} chips)`;
    this.addSpot({
      mesh: placed(this.#bell, BELL.aside, -BELL.below, -BELL.behind),
      id: "refill",
      tip,
      // The bell can be rung at any chip count; the limit appears here only in the tip.
      isLive: () => true,
    });
  }

  view(): SeatPose {
    return this.#placement;
  }

  override pick(ray: Raycaster): SeatPick | null {
    return super.pick(ray) ?? this.#screen.pick(ray);
  }

  /**
   * Starts the animation whether or not chips are given out.
   */
  override clicked(id: string): void {
    if (id === "refill") this.#ring = 1;
  }

  update(dt: number, time: number): void {
    this.#screen.update(dt, time);
    if (!this.#bell) return;
    // From 1, a frame of 0.1 s leaves 0.8. The floor at 0 keeps a long frame from making the glow
    // negative.
    this.#ring = Math.max(0, this.#ring - BELL.decayPerS * dt);
    this.#bell.material.emissiveIntensity = 1.5 * this.#ring + (this.hovered === "refill" ? 0.5 : 0);
    this.#bell.rotation.z = 0.15 * this.#ring * Math.sin(40 * time);
  }
}

function screenSeatPlacement(spot: PlaySpot): Placement {
  const { x, z } = spot;
  if (spot.kind === "cashier") {
    // Only x follows the spot here. The depths are fixed, with the eye 0.77 in front of the
    // screen.
    const [eye, look] = [
      { x: x + 0.06, y: 1.47, z: -5.55 },
      { x: x + 0.06, y: 1.25, z: -6.35 },
    ];
    return { at: { x, y: 1.24, z: -6.32 }, yaw: FACING.front, eye, look, fov: 44, stand: "desk" };
  }
  if (isAtRoundBar(spot)) {
    const { bar } = HALL_ANCHORS;
    const yaw = yawToward(bar, spot);
    // A point at this distance from the bar's centre, on the side of the player's spot. Sine for x
    // and cosine for z match a turn about y that starts from +z, so screen, eye and look lie on
    // one line seen from above.
    const out = (radius: number, y: number) => ({
      x: bar.x + Math.sin(yaw) * radius,
      y,
      z: bar.z + Math.cos(yaw) * radius,
    });
    // At the counter's outer edge, or the bartender's snout comes through it.
    return { at: out(1.3, 1.24), yaw, eye: out(2.03, 1.46), look: out(1.3, 1.36), fov: 52, stand: "tent" };
  }
  // Any other spot is at a straight counter: x is fixed and the screen slides along z with the
  // spot, its eye 0.68 to the left.
  const at = { x: 9.5, y: 1.3, z };
  // The look passes above the screen's middle, so that the bartender's face is in the picture.
  const look = { ...at, y: 1.41 };
  return { at, yaw: FACING.left, eye: { x: 8.82, y: 1.48, z }, look, fov: 52, stand: "tent" };
}

function makeBell() {
  // Shared by the dome and its knob, so both light up when `update` changes the dome's material;
  // the base has a material of its own.
  const gold = clubMaterial("#F2C66D", { metal: 0.7, rough: 0.25, e: "#FBBF24", ei: 0 });
  gold.flatShading = false;
  const dome = new Mesh(new SphereGeometry(BELL.radius, 20, 10, 0, 2 * Math.PI, 0, Math.PI / 2), gold);
  dome.add(
    meshAt(new CylinderGeometry(0.008, 0.005, 0.016, 8), gold, 0, BELL.radius + 0.006, 0),
    meshAt(new CylinderGeometry(0.056, 0.06, 0.014, 20), clubMaterial(STANDS.desk.color), 0, -0.007, 0),
  );
  return dome;
}
