/*
 * Builds the sportsbook seat: a post carrying screens that face the bettor, placed either at the
 * kiosk or at a betting window. The constructor places the group first, because the camera pose is
 * then converted from group space to world space. It turns each content from `sportsbookScreens`
 * into a `CanvasScreen`. After that, `update` eases in the shade and lets the screens repaint,
 * while `pick` passes a ray to them.
 */
import { AlwaysDepth, BoxGeometry, MeshBasicMaterial, PlaneGeometry, type Raycaster, Vector3 } from "three";
import { damp } from "../../kit/math";
import { meshAt, placed } from "../../kit/meshes/meshAt";
import type { SportsbookDesk } from "../games/sportsbook/SportsbookDesk";
import { clubMaterial } from "../materials/clubMaterial";
import { FACING } from "../plan/floorPoint";
import { SPORTSBOOK_SCREEN } from "../plan/measures";
import type { PlaySpot } from "../plan/playSpots";
import { CanvasScreen } from "./parts/CanvasScreen";
import { type SeatPick, type SeatPose, SeatView } from "./SeatView";
import { sportsbookScreens } from "./screens/sportsbookScreens";

const HOLDER_Y = 1.3;
const KIOSK = { id: "sbW", x: -9.3, z: -7.82 };
const WINDOW = { x: -12.68, postLength: 0.3 };
const TILT = 0.08;
const FRAME_MARGIN = 0.03;
/** Behind the kiosk, above the armchairs: or the video wall's small print would mix with that of the HUD. */
const SHADE = { width: 8, height: 3, y: 1.07, z: -0.55, opacity: 0.8, rate: 4 };

/** Three screens on one holder; +z of the group is toward the bettor. */
export class SportsbookSeat extends SeatView {
  readonly #pose: SeatPose;
  readonly #screens: CanvasScreen[];
  /**
   * Starts fully transparent and is faded in by `update`; only the kiosk puts it on a mesh.
   */
  readonly #shade = new MeshBasicMaterial({ color: "#05030a", transparent: true, opacity: 0 });

  constructor(desk: SportsbookDesk, spot: PlaySpot) {
    super();
    const { group } = this;
    const isKiosk = spot.id === KIOSK.id;
    if (isKiosk) placed(group, KIOSK.x, HOLDER_Y, KIOSK.z);
    else placed(group, WINDOW.x, HOLDER_Y, spot.z).rotateY(FACING.right);
    // Computed once from the group's position and turn, so moving the group later would leave the
    // camera behind.
    this.#pose = {
      eye: group.localToWorld(new Vector3(0, 0.18, 1.5)),
      look: group.localToWorld(new Vector3(0, -0.03, 0.05)),
      fov: 45,
    };

    const casing = clubMaterial("#15121c", { rough: 0.4, metal: 0.4 });
    const postLength = isKiosk ? HOLDER_Y : WINDOW.postLength;
    // The top of the post is at the group's origin. At the kiosk its length equals `HOLDER_Y`, so
    // it reaches down to height 0.
    group.add(meshAt(new BoxGeometry(0.07, postLength, 0.04), casing, 0, -postLength / 2, -0.04));
    if (isKiosk) {
      group.add(
        meshAt(new BoxGeometry(0.5, 0.05, 0.42), casing, 0, 0.025 - HOLDER_Y, -0.04),
        meshAt(new PlaneGeometry(SHADE.width, SHADE.height), this.#shade, 0, SHADE.y, SHADE.z),
      );
    }

    const { width, height, gap, sideTurn } = SPORTSBOOK_SCREEN;
    const frame = new BoxGeometry(width + FRAME_MARGIN, height + FRAME_MARGIN, 0.02);
    // The crew walk between the bettor and the screens, so these are drawn over whoever is in the way.
    const frameCasing = Object.assign(casing.clone(), { depthFunc: AlwaysDepth });
    this.#screens = sportsbookScreens(desk).map((content, index) => {
      const screen = new CanvasScreen({ ...SPORTSBOOK_SCREEN, background: "#080512" }, content);
      // The middle screen, index 1, gets turn 0 and x 0; its neighbours get opposite turns, and
      // the z offset below brings them toward the bettor.
      const turn = (index - 1) * sideTurn;
      const x = (index - 1) * (width + gap) * Math.cos(turn);
      placed(screen.mesh, x, 0, (width / 2) * Math.abs(Math.sin(turn))).rotation.set(-TILT, -turn, 0, "YXZ");
      screen.mesh.material.depthFunc = AlwaysDepth;
      // With depth ignored, draw order alone decides what is on top: the frames at 1, then the
      // screens at 2.
      screen.mesh.renderOrder = 2;
      const back = Object.assign(meshAt(frame, frameCasing, 0, 0, -0.012), { renderOrder: 1 });
      group.add(screen.mesh.add(back));
      return screen;
    });
  }

  view(): SeatPose {
    return this.#pose;
  }

  override pick(ray: Raycaster): SeatPick | null {
    // The first screen with a hit wins, and `??` skips the ray test for those after it.
    return this.#screens.reduce<SeatPick | null>((found, screen) => found ?? screen.pick(ray), null);
  }

  update(dt: number, time: number): void {
    this.#shade.opacity = damp(this.#shade.opacity, SHADE.opacity, SHADE.rate, dt);
    for (const screen of this.#screens) screen.update(dt, time);
  }
}
