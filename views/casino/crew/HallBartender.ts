/*
 * Moves a bartender round the inside of a round bar by one angle about the bar's centre. Each
 * update either eases that angle toward a guest or lets it creep on, then derives position and
 * facing from it before the base class takes its turn. A customer set from outside goes before the
 * point last passed to hold, and with neither he strolls.
 */
import type { CrewKit } from "../../kit/crew/CrewKit";
import { ROLE_STYLES } from "../../kit/crew/crewStyles";
import { wrapAngle } from "../../kit/math";
import { ClubCharacter } from "../club/people/ClubCharacter";
import type { FloorPoint } from "../plan/floorPoint";
import { HALL_ANCHORS } from "../plan/furniture";
import { HALL_BARTENDER } from "../talk/clubPersonas";

const { bar } = HALL_ANCHORS;
const LAP_RADIUS = 0.68;
/** He stands on a step, or his snout would lie in the counter. */
const FLOOR_HEIGHT = 0.4;
/** Radians a second. */
const LAP_SPEED = 0.12;
const ATTEND_RATE = 4;
const [JACKET, TRIM] = ["#f4f1ea", "#FBBF24"];

/** Lou, who goes slowly round inside the round bar until somebody wants him. */
export class HallBartender extends ClubCharacter {
  /** Where the user is ordering. */
  customer: FloorPoint | null = null;
  #listener: FloorPoint | null = null;
  #angle = 0;

  constructor(kit: CrewKit) {
    super(kit, {
      role: "bartender",
      name: "Lou",
      look: {
        ...ROLE_STYLES.smith,
        suit: JACKET,
        sleeve: JACKET,
        neck: "bowtie",
        neckColor: TRIM,
        hatColor: "#1c1917",
        band: TRIM,
      },
      fur: "#9b8b7a",
      at: { x: bar.x + LAP_RADIUS, z: bar.z, yaw: Math.PI / 2 },
      y: FLOOR_HEIGHT,
      persona: HALL_BARTENDER,
    });
  }

  override hold(point: FloorPoint | null): void {
    super.hold(point);
    this.#listener = point;
  }

  override update(dt: number, time: number): void {
    const guest = this.customer ?? this.#listener;
    if (guest) {
      const toGuest = Math.atan2(guest.z - bar.z, guest.x - bar.x);
      // The wrapped difference sends him the shorter way round. Capping the share at 1 keeps a
      // long frame from overshooting: a dt of 0.05 covers a fifth of the gap, and 0.25 or more
      // covers it all.
      this.#angle += wrapAngle(toGuest - this.#angle) * Math.min(1, ATTEND_RATE * dt);
    } else {
      this.#angle += LAP_SPEED * dt;
    }
    this.group.position.x = bar.x + LAP_RADIUS * Math.cos(this.#angle);
    this.group.position.z = bar.z + LAP_RADIUS * Math.sin(this.#angle);
    // Faces him outward across the counter. Angle 0 gives a quarter turn, the yaw he is built
    // with.
    this.baseYaw = Math.PI / 2 - this.#angle;
    super.update(dt, time);
  }
}
