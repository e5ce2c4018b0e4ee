/*
 * Walks a visitor along the line x = 0.5 between the hall and the club, and checks what
 * `WalkDoors` reports and when it sounds.
 */
import { expect, it, vi } from "vitest";
import { WalkDoors } from "./WalkDoors";

const [IN_HALL, IN_CLUB] = [
  { x: 0.5, z: 6 },
  { x: 0.5, z: 14 },
];

function standAt(doors: WalkDoors, z: number, seconds: number): void {
  // Twenty steps of 0.05 s make a second. An `exitDist` of 20 keeps the exit shut.
  for (let frame = 0; frame < seconds * 20; frame++) doors.update({ x: 0.5, z, exitDist: 20 }, 0.05);
}

it("shows the club, and lets both rooms hear each other, only while its door is open", () => {
  const doors = new WalkDoors();
  const senses = (z: number) => {
    standAt(doors, z, 1);
    return [doors.seesClub, doors.sameRoom(IN_HALL), doors.sameRoom(IN_CLUB)];
  };
  expect(senses(IN_HALL.z)).toEqual([false, true, false]);
  expect(senses(9.5)).toEqual([true, true, true]);
  expect(senses(IN_CLUB.z)).toEqual([true, false, true]);
  doors.reset();
  expect([doors.seesClub, doors.sameRoom(IN_HALL), doors.sameRoom(IN_CLUB)]).toEqual([false, true, false]);
});

it("sounds the club's door once as it opens, and not again for someone who dithers before it", () => {
  const doors = new WalkDoors();
  const sound = vi.fn();
  doors.onClubDoorOpens = sound;
  standAt(doors, 9.5, 0.3);
  standAt(doors, 6, 0.5);
  // About 0.7 s of the 1.5 s pause remain on this return, so the door reopens silently. The pause
  // then runs out while the door is already open, which makes no sound either.
  standAt(doors, 9.5, 3);
  expect(sound).toHaveBeenCalledTimes(1);
  standAt(doors, 6, 0.5);
  standAt(doors, 9.5, 0.3);
  expect(sound).toHaveBeenCalledTimes(2);
});
