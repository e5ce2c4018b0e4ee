import { InstancedMesh, Mesh, MeshStandardMaterial, type Object3D, Raycaster, Texture, Vector3 } from "three";
import { expect, test } from "vitest";
import { WHEEL_ORDER } from "../games/roulette/wheel";
import { REEL_STRIP } from "../games/slots/reels";
import { cardsOf } from "../games/testing/fakeCasino";
import { ItemKit } from "../items/ItemKit";
import { cardUv } from "../textures/cardAtlas";
import { stubCanvases } from "../textures/testing/stubCanvases";
import { CasinoHall } from "./CasinoHall";
import { buildHallShell } from "./hallShell";

const DOWN = new Vector3(0, -1, 0);

function openHall() {
  const canvases = stubCanvases();
  const hall = new CasinoHall(new ItemKit(), () => 0);
  let time = 0;
  function run(seconds: number, dt = 0.05): void {
    for (let frame = Math.round(seconds / dt); frame > 0; frame--) {
      time += dt;
      hall.update(dt, time);
    }
    hall.group.updateMatrixWorld();
  }
  const textsOn = (width: number) => canvases.find(({ context }) => context.canvas.width === width)?.texts();
  return { hall, run, canvases, textsOn };
}

function shownMeshes(root: Object3D): Mesh[] {
  const meshes: Mesh[] = [];
  root.traverseVisible((object) => object instanceof Mesh && meshes.push(object));
  return meshes;
}

function firstHit(root: Object3D, from: Vector3, direction: Vector3) {
  root.updateMatrixWorld();
  return new Raycaster(from, direction).intersectObjects(shownMeshes(root), false)[0];
}

function glowingMaterials({ group, night }: CasinoHall): MeshStandardMaterial[] {
  const materials = [group, night].flatMap(shownMeshes).map(({ material }) => material);
  return [...new Set(materials)].filter((material) => material instanceof MeshStandardMaterial);
}

/** Read from the picture under the ball. Null while it runs on the rim. */
function numberUnderBall(hall: CasinoHall): number | null {
  const ball = shownMeshes(hall.group).find(
    ({ geometry }) => Reflect.get(geometry, "parameters")?.radius === 0.035,
  );
  const hit = ball && firstHit(hall.group, ball.getWorldPosition(new Vector3()), DOWN);
  if (!hit?.uv || !Reflect.get((hit.object as Mesh).material, "map")) return null;
  const turns = Math.atan2(0.5 - hit.uv.y, hit.uv.x - 0.5) / (2 * Math.PI);
  return WHEEL_ORDER.at(Math.floor(turns * WHEEL_ORDER.length)) ?? null;
}

/** Where along the strip each reel of a cabinet is, seen on the pay line from the stool. */
function stopsOnPayLine(hall: CasinoHall, machine: number): number[] {
  const frame = hall.slotFrame(machine);
  return [-0.17, 0, 0.17].map((x) => {
    const eye = new Vector3(x, 1.0701, 0.6).applyMatrix4(frame);
    const hit = firstHit(hall.group, eye, new Vector3(0, 0, -1).transformDirection(frame));
    if (!(hit?.object instanceof InstancedMesh) || !hit.uv) throw new Error("Something hides the reel.");
    const offset = hit.object.geometry.getAttribute("aOff").getX(hit.instanceId);
    return Number(((hit.uv.x + offset) * REEL_STRIP.length - 0.5).toFixed(2)) + 0;
  });
}

test.each([
  { number: 0, dt: 1 / 60, wasRacing: false },
  { number: 26, dt: 0.05, wasRacing: true },
  { number: 17, dt: 0.1, wasRacing: true },
])("the ball lands in $number and rides there, at $dt s a frame", ({ number, dt, wasRacing }) => {
  const { hall, run, canvases } = openHall();
  hall.setSpinning(wasRacing);
  run(3, dt);
  hall.spinRoulette(number);
  run(3.3, dt);
  expect(numberUnderBall(hall)).toBeNull();
  run(2.1, dt);
  expect([hall.rouletteBusy, numberUnderBall(hall)]).toEqual([true, number]);
  run(0.2, dt);
  const marquee = canvases.find(({ texts }) => texts().includes("LAST"));
  expect([hall.rouletteBusy, marquee?.texts().at(-1)]).toEqual([false, String(number)]);
  run(7, dt);
  expect(numberUnderBall(hall)).toBe(number);

  hall.setSpinning(true);
  run(0.2, dt);
  expect(numberUnderBall(hall)).toBeNull();
});

test("reels stop from left to right on their stops, and no other cabinet moves", () => {
  const { hall, run } = openHall();
  const stops = [21, 0, 11];
  const stopped = () => stopsOnPayLine(hall, 6).map((stop, reel) => stop === stops[reel]);
  hall.spinSlot(6, stops, 2);
  run(0.9);
  expect(stopped()).toEqual([false, false, false]);
  run(0.2);
  expect(stopped()).toEqual([true, false, false]);
  run(0.45);
  expect(stopped()).toEqual([true, true, false]);
  run(0.45);
  expect(stopsOnPayLine(hall, 6)).toEqual(stops);
  expect(stopsOnPayLine(hall, 7).map(Math.abs)).toEqual([0, 0, 0]);
});

test("a lever and a topper come back to rest, and a machine that doesn't exist is ignored", () => {
  const { hall, run } = openHall();
  const sets = shownMeshes(hall.group).filter((mesh) => mesh instanceof InstancedMesh);
  const places = () => sets.flatMap((set) => [...set.instanceMatrix.array].map((value) => value.toFixed(4)));
  const tints = () => sets.flatMap((set) => [...(set.instanceColor?.array ?? [])]);
  const [placesAtRest, tintsAtRest] = [places(), tints()];
  for (const machine of [3, 14, -1]) {
    hall.pullLever(machine);
    hall.slotWin(machine);
    hall.spinSlot(machine, [1, 2, 3]);
  }
  run(0.2);
  expect(places()).not.toEqual(placesAtRest);
  expect(tints()).not.toEqual(tintsAtRest);
  run(3);
  expect([places(), tints()]).toEqual([placesAtRest, tintsAtRest]);
});

test("a replay runs its cabinet and keeps the display until it is finished", () => {
  const { hall, run, textsOn } = openHall();
  hall.startPractice([1, 3, 2], "REPLAY");
  hall.setPracticeIdle("IDLE", "nothing");
  run(1);
  expect([hall.practiceRunning, textsOn(320)?.at(-1)]).toEqual([true, "REPLAY"]);

  hall.finishPractice(false, "FAILED");
  expect([hall.practiceRunning, textsOn(320)?.at(-1)]).toEqual([false, "FAILED"]);
  const stops = stopsOnPayLine(hall, 13);
  expect(stops).not.toContain(0);
  run(1);
  expect(stopsOnPayLine(hall, 13)).toEqual(stops);

  hall.setPracticeIdle("IDLE", "nothing");
  expect(textsOn(320)?.slice(-2)).toEqual(["nothing", "IDLE"]);
});

test("the tables show exactly the cards given, as far as the pool reaches", () => {
  const { hall } = openHall();
  const furniture = new Set(shownMeshes(hall.group));
  const cards = () => shownMeshes(hall.group).filter((mesh) => !furniture.has(mesh));
  const faceOf = ({ geometry }: Mesh) => [...geometry.getAttribute("uv").array].slice(0, 2);
  const [ace = null, king = null] = cardsOf("A K");

  hall.setBjCards(1, [ace, null], [[king], [ace]]);
  expect(cards().map(({ position }) => position.x)).toEqual(
    [-1.26, -1.14, -1.58, -1.24].map((x) => expect.closeTo(x)),
  );
  expect(cards().map(faceOf)).toEqual(
    [ace, null, king, ace].map(cardUv).map(([left, , , top]) => [expect.closeTo(left), expect.closeTo(top)]),
  );

  hall.setBjCards(0, Array(30).fill(null), []);
  expect(cards()).toHaveLength(24);
  hall.setBjCards(1, [], []);
  expect(cards()).toHaveLength(20);
});

test.each<[string, (hall: CasinoHall) => void, number]>([
  ["a signal", (hall) => hall.oddsPing("#38BDF8"), 1],
  ["a ticket", (hall) => hall.ticketPrint(), 1],
  ["a deal", (hall) => hall.dealSnap(), 2],
  ["an order", (hall) => hall.slideBet(), 4],
  ["a payout", (hall) => hall.payoutBlink(), 1],
  ["an order's arrival", (hall) => hall.tellerHit(), 2],
  ["a verdict", (hall) => hall.finishPractice(true, "PASS"), 1],
  ["the alarm", (hall) => Object.assign(hall, { alarm: 2.6 }), 1],
])("%s brightens its own lights alone, which then die away", (_, trigger, lights) => {
  const [fired, quiet] = [openHall(), openHall()];
  function brighterAfter(seconds: number): number {
    for (const { run } of [fired, quiet]) run(seconds);
    const atRest = glowingMaterials(quiet.hall).map(({ emissiveIntensity }) => emissiveIntensity);
    return glowingMaterials(fired.hall).filter(
      ({ emissiveIntensity }, at) => emissiveIntensity !== atRest[at],
    ).length;
  }
  trigger(fired.hall);
  expect([brighterAfter(0.1), brighterAfter(5)]).toEqual([lights, 0]);
});

test("what stands still is merged into few draws", () => {
  const { hall } = openHall();
  const { group } = buildHallShell(new Texture());
  group.visible = true;
  expect(shownMeshes(hall.group).length).toBeLessThan(140);
  expect(shownMeshes(group).length).toBeLessThan(30);
});

test.each([
  { open: -1, clear: 0 },
  { open: 0.5, clear: 0.35625 },
  { open: 2, clear: 0.7125 },
])("on foot, the exit at $open stands clear to $clear either side", ({ open, clear }) => {
  const { hall } = openHall();
  const shell = buildHallShell(new Texture());
  hall.group.add(shell.group);
  shell.group.visible = true;
  hall.overviewOnly.visible = false;
  shell.setDoor(open);
  const seesNight = (z: number) => {
    const hit = firstHit(hall.group, new Vector3(-13, 1.6, z), new Vector3(-1, 0, 0));
    return hit !== undefined && hit.point.x < -14.1;
  };
  expect([clear + 0.01, -clear - 0.01].map(seesNight)).toEqual([false, false]);
  expect([clear - 0.01, 0.01 - clear].map(seesNight)).toEqual([clear > 0, clear > 0]);
});

test.each([
  { way: "the high-limit room's gate", z: -4.6 },
  { way: "the club's doorway", z: 10.1 },
])("nothing hangs in $way at a walker's height", ({ z }) => {
  const { hall } = openHall();
  const shell = buildHallShell(new Texture());
  shell.group.visible = true;
  hall.group.add(shell.group);
  const blocks = [-0.1, 0.5, 1.1].flatMap((x) =>
    [0.3, 1.55, 1.75].filter(
      (y) => (firstHit(hall.group, new Vector3(x, y, z - 0.5), new Vector3(0, 0, 1))?.distance ?? 9) < 1,
    ),
  );
  expect(blocks).toEqual([]);
});
