/*
 * Builds the whole club on a stubbed document and checks its cast, the reach of its door, its
 * applause and what still moves after merging. Nothing is rendered: the tests call `update` with a
 * step and a time themselves, then read its return value or the scene graph. Each test builds its
 * own club, because applause depends on what earlier updates left behind.
 */
import { Box3, InstancedMesh, type Object3D } from "three";
import { expect, onTestFinished, test, vi } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { CrewKit } from "../../kit/crew/CrewKit";
import { CLUB_DOOR } from "../plan/clubLayout";
import { CLUB_PERSONAS } from "../talk/clubPersonas";
import { CLUB_PATRON_BARKS } from "../talk/reactionLines";
import { ClubRoom } from "./ClubRoom";

const STEP_SEC = 0.05;

function buildClub(): ClubRoom {
  vi.stubGlobal("document", { createElement: () => ({ getContext: () => recordCanvas().context }) });
  onTestFinished(() => void vi.unstubAllGlobals());
  return new ClubRoom(new CrewKit());
}

/**
 * Plays the club frame by frame and returns the times at which `update` reported applause. From 48
 * to 100 that is 1040 frames, the first at 48.05. The calls to `update` happen inside the filter,
 * so they must run once per frame and in order.
 */
function applauseBetween(club: ClubRoom, from: number, to: number): number[] {
  const times = Array.from(
    { length: Math.round((to - from) / STEP_SEC) },
    (_, frame) => from + (frame + 1) * STEP_SEC,
  );
  return times.filter((time) => club.update(STEP_SEC, time));
}

function drawnParts(root: Object3D): Object3D[] {
  return root.getObjectsByProperty("isMesh", true);
}

test("seats nineteen smoking patrons beside a staff who can be talked to", () => {
  const club = buildClub();
  const staff = club.rats.filter(({ persona }) => persona);
  expect(staff.map(({ name }) => name)).toEqual(["Dot", "Moe", "Knuckles", "Gramps"]);
  expect(club.rats.filter(({ ember }) => ember).map(({ role }) => role)).toEqual(Array(19).fill("patron"));
  expect([17.4, 30].map((z) => club.bartenderAt(z)?.name)).toEqual(["Dot", "Moe"]);
  expect(club.rats.map((rat) => club.barkLines(rat)).slice(18, 21)).toEqual([
    CLUB_PATRON_BARKS,
    CLUB_PERSONAS.bartender.barks,
    CLUB_PERSONAS.bartender.barks,
  ]);
});

test("both leaves swing into the club, and no further than wide open", () => {
  const club = buildClub();
  // The interior would otherwise count toward the box, which is to measure the door alone.
  club.inside.removeFromParent();
  const depths = [-1, 1, 2].map((open) => {
    club.setDoor(open);
    // The precise mode measures the vertices themselves; boxes drawn around turned leaves would
    // come out too deep.
    const { min, max } = new Box3().setFromObject(club.group, true);
    return [min.z, max.z].map((z) => (z - CLUB_DOOR.z).toFixed(2));
  });
  expect(depths).toEqual([
    ["-0.16", "0.16"],
    ["-0.16", "0.85"],
    ["-0.16", "0.85"],
  ]);
});

test("the audience applauds a spin or a hook, and nothing else that the pole dancers do", () => {
  // The third dancer's hook and spin, then the first one's spin.
  expect(applauseBetween(buildClub(), 0, 11)).toEqual(
    [2.4, 6.6, 10.2].map((time) => expect.closeTo(time, 0)),
  );
});

test("the audience applauds the end of the crew's routine, unless the door opens just then", () => {
  const club = buildClub();
  // The fright outlasts the 52 s played here, which keeps the pole dancers' feats out of the
  // result. The first update has no earlier move to compare with, so a routine that ends right at
  // 48 s goes unapplauded.
  club.spook(100);
  expect(applauseBetween(club, 48, 100)).toEqual([expect.closeTo(96, 0)]);
});

test("merges the furniture, and leaves the beams, platters and bulbs alive", () => {
  const club = buildClub();
  const parts = drawnParts(club.inside);
  expect(parts.length).toBeLessThan(320);
  expect(parts.flatMap((part) => (part instanceof InstancedMesh ? part.count : []))).toEqual([61, 60, 162]);

  const poses = () => {
    club.inside.updateMatrixWorld();
    return parts.map(({ matrixWorld }) => matrixWorld.elements.join());
  };
  // Heads and platters take their pose from the time alone, so this call with no time passing sets
  // the baseline for the next one.
  club.update(0, 1);
  const before = poses();
  club.update(0, 2);
  const moved = poses().filter((pose, index) => pose !== before[index]);
  // Six heads of three parts and two platters of two; without time passing, nobody has moved.
  expect(moved).toHaveLength(22);
});
