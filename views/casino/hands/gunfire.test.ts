/*
 * Checks how people on the casino floor react to a revolver that is aimed or fired, and which
 * surface stops a bullet. All but the last case build a small mock floor with floorWith, send a
 * horizontal ray from alongX into GunReactions, and read the outcome from the spook mocks and the
 * list of speakers. The last case needs no floor: it lines up boxes along x and asks shotHit which
 * one is struck.
 */
import {
  AdditiveBlending,
  BoxGeometry,
  Group,
  InstancedMesh,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  Ray,
  Vector3,
} from "three";
import { describe, expect, it, vi } from "vitest";
import { newRigParts } from "../../kit/crew/figureParts";
import type { Say } from "../FloorBubbles";
import { CASINO_WALK_SPACE } from "../plan/casinoWalkSpace";
import { CLUB_STAGE } from "../plan/clubLayout";
import { segmentCrossesWalls } from "../plan/sightLines";
import { PIT_BOSS_SHOT_AT_LINE } from "../talk/reactionLines";
import { GunReactions } from "./GunReactions";
import { shotHit } from "./shotHit";

const alongX = (x: number, z: number) => new Ray(new Vector3(x, 1.2, z), new Vector3(1, 0, 0));
const person = (name: string, x: number, z: number) => ({
  name,
  x,
  z,
  role: name,
  spook: vi.fn(),
  headWorld: vi.fn(),
});

/**
 * By default the boss stands 100 m away, past the end of the 40 m shots, so he stays out of a case
 * that doesn't move him.
 */
function floorWith(crew: ReturnType<typeof person>[], bossX = 100) {
  const crowd = {
    crew,
    pitBoss: { group: { position: new Vector3(bossX, 0.1, 0) }, spook: vi.fn() },
    hall: { pelkoHop: 0 },
    club: { rats: [person("bouncer", 0, 11)], spook: vi.fn() },
  };
  // The clock is a plain object, so a case can move time by hand.
  const [clock, sound, say] = [{ time: 0 }, { recordScratch: vi.fn() }, vi.fn<Say>()];
  const reactions = new GunReactions({
    crowd,
    clock,
    sound,
    say,
    doors: { seesClub: false },
    // A fixed draw makes every run come out the same.
    rng: () => 0.5,
  });
  const speakers = () => say.mock.calls.map(([who]) => (who === "captain" ? who : who.name));
  return { crowd, clock, sound, say, reactions, speakers };
}

describe("a drawn revolver", () => {
  it.each([
    ["6 m ahead", -3, 3, 0, false, 1],
    ["8 m ahead", -4, 4, 0, false, 0],
    ["behind a partition", -7, -2, -9, true, 0],
  ])("on someone %s", (_, from, to, z, isWalled, holdUps) => {
    // Checks the set-up first: the walled pair stand only 5 m apart, so without a wall between
    // them their zero would prove nothing.
    expect(segmentCrossesWalls(from, z, to, z, CASINO_WALK_SPACE.walls)).toBe(isWalled);
    const member = person("Ada", to, z);
    floorWith([member]).reactions.aim(alongX(from, z));
    expect(member.spook).toHaveBeenCalledTimes(holdUps);
  });

  it("holds up only the nearest, who pleads now and then", () => {
    // The farther one comes first in the list, so taking the first match instead of the nearest
    // would fail here.
    const [far, near] = [person("far", 2, 0), person("near", 1, 0.3)];
    const { reactions, clock, speakers } = floorWith([far, near]);
    // Forty aims, a quarter of a second apart, bring just two pleas.
    for (; clock.time < 10; clock.time += 0.25) reactions.aim(alongX(-2, 0));
    expect(speakers()).toEqual(["near", "near"]);
    expect(far.spook).not.toHaveBeenCalled();
  });
});

describe("a shot", () => {
  it("frightens those near by and whom it just missed, however far", () => {
    // The shot starts at the origin: one stands 20 m off but 0.2 m beside the line, one 3 m off,
    // and one 12 m off.
    const [missed, near, far] = [person("missed", 20, 0.2), person("near", 0, 3), person("far", 0, -12)];
    const { reactions, speakers, crowd } = floorWith([missed, near, far]);
    reactions.shot(alongX(0, 0), 40);
    expect(speakers()).toEqual(["missed", "near"]);
    expect(missed.spook.mock.calls[0]?.slice(1)).toEqual([expect.closeTo(4.5), true]);
    for (const calm of [far, crowd.club, crowd.pitBoss]) expect(calm.spook).not.toHaveBeenCalled();
  });

  it("passes nobody behind the wall that stops it", () => {
    const { reactions, speakers } = floorWith([person("Ada", 20, 0)]);
    // The bullet stops after 19 m, one metre short of Ada.
    reactions.shot(alongX(0, 0), 19);
    expect(speakers()).toEqual([]);
  });

  it("has the pit boss complain now and then, and always when it was meant for him", () => {
    const { reactions, say, speakers } = floorWith([person("behind", 14, 0)], 12);
    // Two shots pass 2 m beside the boss and bring one complaint between them; the third runs
    // straight at him and brings his special line at once.
    for (const z of [2, 2, 0]) reactions.shot(alongX(0, z), 40);
    expect(speakers()).toEqual(["captain", "captain"]);
    expect(say.mock.lastCall?.[1]).toBe(PIT_BOSS_SHOT_AT_LINE);
  });

  it("in the club stops the music and is hardly heard in the hall", () => {
    const { reactions, speakers, crowd, sound } = floorWith([person("Ada", CLUB_STAGE.x, 9)], 0);
    reactions.shot(alongX(CLUB_STAGE.x, 14.5), 40);
    expect(crowd.club.spook).toHaveBeenCalledWith(3.2);
    expect(sound.recordScratch).toHaveBeenCalledOnce();
    expect(speakers()).toEqual(["bouncer"]);
  });

  it("flies through light, glass, people and what is hidden, to the first solid face", () => {
    const box = (x: number, look?: MeshBasicMaterialParameters) =>
      new Mesh(new BoxGeometry(1, 4, 1), new MeshBasicMaterial(look)).translateX(x);
    // A quarter turn makes the struck face −z in the box's own space, so a normal of −x comes out
    // only if the instance's matrix is applied. The near face lies at 12 − 0.5 = 11.5.
    const turned = new InstancedMesh(new BoxGeometry(1, 4, 1), new MeshBasicMaterial(), 1);
    turned.setMatrixAt(0, new Matrix4().makeRotationY(Math.PI / 2).setPosition(12, 0, 0));
    const hall = new Group().add(
      box(2, { blending: AdditiveBlending }),
      box(4, { transparent: true, opacity: 0.2 }),
      box(6, { depthWrite: false }),
      newRigParts().group.add(box(8)),
      Object.assign(new Group().add(box(10)), { visible: false }),
      box(14),
      turned,
    );
    // Raycasting reads world matrices, and no renderer runs here to update them.
    hall.updateMatrixWorld();
    expect(shotHit(hall, alongX(0, 0))).toMatchObject({
      distance: expect.closeTo(11.5),
      normal: { x: expect.closeTo(-1) },
    });
  });
});
