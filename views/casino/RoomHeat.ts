import type { Room } from "../kit/beats/roomBeat";
import { ROOMS } from "./plan/rooms";

const MAX_HEAT = 1.5;
/** Anything less makes a sign glow, but doesn't draw the camera. */
const NOTABLE_HEAT = 0.8;
const COOLING_PER_S = 0.6;

/** How busy each room has just been. */
export class RoomHeat {
  /** Where the tour and a trailer go next. */
  lastHot: Room = "desk";
  readonly hot = Object.fromEntries(ROOMS.map(({ id }) => [id, 0])) as Record<Room, number>;

  readonly heat = (room: Room, amount = 1): void => {
    this.hot[room] = Math.min(MAX_HEAT, this.hot[room] + amount);
    if (amount >= NOTABLE_HEAT) this.lastHot = room;
  };

  update(dt: number): void {
    for (const { id } of ROOMS) this.hot[id] = Math.max(0, this.hot[id] - COOLING_PER_S * dt);
  }
}
