import type { PerspectiveCamera } from "three";
import { CameraModes } from "../../kit/camera/CameraModes";
import { CUT, Orbit, type OrbitShot } from "../../kit/camera/Orbit";
import type { LiveViewCallbacks } from "../../kit/liveView";
import type { DeskBounds } from "../rules/deskPlaces";
import { DeskTour } from "./DeskTour";
import { OfficeWalk, type SeenStations } from "./OfficeWalk";
import { CAMERA_BOX, deskShot, overviewShot, SKYLINE_SHOT, trailerDeskShot, wallShot } from "./shots";

/** For so long after a call the tour cuts to its desk. */
const HOT_S = 0.5;

/** Chooses each frame's shot: a trailer's, a followed desk's, the tour's, or the overview. Or the user walks. */
export class PenthouseCamera {
  readonly orbit = new Orbit({
    start: { tx: 0, ty: 1, tz: -3, yaw: 0.3, pitch: 0.42, dist: 16, fov: 42 },
    near: 0.05,
    far: 1500,
    pitch: [-0.15, 1.25],
    userPitch: [-0.5, 0.7],
    userZoom: [0.35, 1.6],
    bounds: CAMERA_BOX,
  });
  /** Follows a desk by its id, which outlives a station that is built anew. */
  readonly modes: CameraModes<string>;
  readonly walk: OfficeWalk;
  readonly #stations: SeenStations;
  readonly #tour = new DeskTour(() => this.#stations.list.map(({ desk }) => desk.id));
  /** The desk that called last. */
  readonly #hot = { id: null as string | null, age: Number.POSITIVE_INFINITY };
  #followedName: string | undefined;
  #overview: { shot: OrbitShot; bounds: DeskBounds; aspect: number } | null = null;

  /** `onSwitch` is called when `active` has become the other camera. */
  constructor(view: LiveViewCallbacks, stations: SeenStations, onSwitch: () => void) {
    this.#stations = stations;
    this.walk = new OfficeWalk(stations);
    this.modes = new CameraModes({
      view,
      orbit: this.orbit,
      nameOf: (id) => `${stations.get(id)?.desk.who.name}'s desk`,
      onFollow: (id) => {
        this.#followedName = stations.get(id)?.desk.who.name;
      },
      onTour: () => this.#tour.begin(),
      onWalk: () => {
        this.walk.reset();
        onSwitch();
      },
    });
  }

  get active(): PerspectiveCamera {
    return this.modes.isWalking ? this.walk.camera : this.orbit.camera;
  }

  /** The desk that fills the picture. */
  get closeUpId(): string | null {
    const { isWalking, isTouring, followed } = this.modes;
    if (isWalking) return this.walk.closeUpId;
    const { stop } = this.#tour;
    return followed ?? (isTouring && stop.kind === "desk" ? stop.id : null);
  }

  click(id: string | null): void {
    if (id !== null) this.orbit.resetOffsets();
    this.modes.click(id);
  }

  noteCall(id: string): void {
    this.#hot.id = id;
    this.#hot.age = 0;
  }

  /** After the stations have changed. */
  followLayout(): void {
    const { followed } = this.modes;
    this.walk.followLayout();
    if (followed !== null && !this.#stations.get(followed)) this.modes.follow(null);
  }

  /** After any change of the desks: the shell shows the name of the one that is followed. */
  followName(): void {
    const { followed } = this.modes;
    if (this.#stations.get(followed)?.desk.who.name !== this.#followedName) this.modes.follow(followed);
  }

  update(dt: number, aspect: number): void {
    const { modes, walk } = this;
    modes.update(dt);
    if (modes.isTouring && !modes.isCinema) this.#advanceTour(dt);
    this.#hot.age += dt;
    this.orbit.move(this.#chooseShot(aspect), dt, aspect);
    if (!modes.isWalking) return;
    walk.update(dt, aspect);
    if (walk.walker.exited) modes.setWalk(false);
  }

  #advanceTour(dt: number): void {
    const caller = this.#hot.age < HOT_S && this.#stations.get(this.#hot.id);
    if (caller) this.#tour.cutTo(caller.desk.id);
    this.#tour.update(dt);
  }

  #chooseShot(aspect: number): OrbitShot {
    const { modes } = this;
    const stations = this.#stations;
    const overview = this.#overviewFor(stations.bounds, aspect);
    if (modes.isCinema) {
      const subject = stations.get(this.#hot.id) ?? stations.list[0];
      return {
        ...modes.cinemaPose(overview, subject ? trailerDeskShot(subject.focus) : overview, aspect),
        rate: CUT,
      };
    }
    const station = !modes.isWalking && stations.get(this.closeUpId);
    if (station) return deskShot(station.focus);
    const kind = modes.isTouring && this.#tour.stop.kind;
    if (kind === "wall") return wallShot(aspect);
    return kind === "skyline" ? SKYLINE_SHOT : overview;
  }

  #overviewFor(bounds: DeskBounds, aspect: number): OrbitShot {
    if (this.#overview?.bounds !== bounds || this.#overview.aspect !== aspect) {
      this.#overview = { shot: overviewShot(bounds, aspect), bounds, aspect };
    }
    return this.#overview.shot;
  }
}
