import { clamp } from "#model/values/clamp";
import { damp } from "../../kit/math";
import { CLUB_DOOR, insideClub } from "../plan/clubLayout";
import { type FloorPoint, floorDistance } from "../plan/floorPoint";

/** A door starts to open at `reach`, and is wide open this much nearer. */
const OPENING_SPAN = 0.9;
const EXIT = { reach: 1.7, rate: 6 };
const CLUB = { reach: 1.9, rate: 5, crack: 0.02, ajar: 0.3, soundPauseS: 1.5 };

/** The exit and the club's door open for whoever comes near. */
export class WalkDoors {
  /** From 0 to 1, like `clubOpen`. */
  exitOpen = 0;
  clubOpen = 0;
  clubDoorDist = Number.POSITIVE_INFINITY;
  inTheClub = false;
  onClubDoorOpens?: () => void;
  #soundPause = 0;

  /** Whether any of the club's interior can be seen. */
  get seesClub(): boolean {
    return this.inTheClub || this.clubOpen > CLUB.crack;
  }

  /** Whether someone standing there can be heard, and their bubble seen. */
  sameRoom(point: FloorPoint): boolean {
    return insideClub(point) === this.inTheClub || this.clubOpen > CLUB.ajar;
  }

  /** Nobody is walking. */
  reset(): void {
    this.exitOpen = this.clubOpen = 0;
    this.clubDoorDist = Number.POSITIVE_INFINITY;
    this.inTheClub = false;
  }

  update(walker: FloorPoint & { exitDist: number }, dt: number): void {
    this.exitOpen = damp(this.exitOpen, opening(EXIT.reach, walker.exitDist), EXIT.rate, dt);
    this.inTheClub = insideClub(walker);
    this.clubDoorDist = floorDistance(walker, CLUB_DOOR);
    const goal = opening(CLUB.reach, this.clubDoorDist);
    this.#soundPause -= dt;
    if (goal > CLUB.ajar && this.clubOpen <= CLUB.ajar && this.#soundPause <= 0) {
      this.#soundPause = CLUB.soundPauseS;
      this.onClubDoorOpens?.();
    }
    this.clubOpen = damp(this.clubOpen, goal, CLUB.rate, dt);
  }
}

function opening(reach: number, distance: number): number {
  return clamp((reach - distance) / OPENING_SPAN, 0, 1);
}
