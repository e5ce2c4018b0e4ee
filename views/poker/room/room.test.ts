/*
 * Runs the room, the wall boards and a seated figure without a browser or a renderer, and checks
 * what they would show. A stubbed document hands out recording canvases, so painted text can be
 * read back, while chips are read from the matrices of their instanced meshes. The tests start a
 * motion, let play step through simulated seconds, and then compare the state at rest. Most
 * expected numbers are therefore counts of chips, texture versions or final positions.
 */
import { type InstancedMesh, Matrix4, Vector3 } from "three";
import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";
import { recordCanvas } from "#ui/kit/canvas/testing/recordCanvas";
import { seededRandom } from "../../kit/random";
import { TableMember } from "../figures/TableMember";
import { WallBoards } from "../paintings/WallBoards";
import { betPoint, CARD_SPOT, type FloorPoint, RAIL_RX, RAIL_RZ, seatPosition, stackPoint } from "./layout";
import { PokerRoom } from "./PokerRoom";

const STEP_S = 0.05;
/**
 * Holds the canvases in the order in which their contexts were asked for; the history test relies
 * on that order when it looks up the last but one.
 */
const canvases: ReturnType<typeof recordCanvas>[] = [];

beforeAll(() => {
  const getContext = () => {
    const canvas = recordCanvas();
    // Six units per character make the fitting of text depend on its length alone.
    canvas.context.measureText = (text) => ({ width: 6 * text.length }) as TextMetrics;
    canvases.push(canvas);
    return canvas.context;
  };
  vi.stubGlobal("document", {
    createElement: () => ({ getContext }),
    createElementNS: () => new EventTarget(),
  });
});
afterAll(() => void vi.unstubAllGlobals());

/**
 * Simulated time starts at 0 again with each call, while the subject keeps its state. A length of
 * STEP_S gives exactly one update.
 */
function play(subject: { update(dt: number, time: number, camera: Vector3): void }, seconds: number): void {
  for (let time = 0; time < seconds; time += STEP_S) subject.update(STEP_S, time, new Vector3(0, 8, 13));
}

function shownChips(mesh: InstancedMesh): Vector3[] {
  return Array.from({ length: mesh.count }, (_, slot) =>
    new Matrix4().fromArray(mesh.instanceMatrix.array, slot * 16),
  )
    .filter((matrix) => matrix.determinant() !== 0)
    .map((matrix) => new Vector3().setFromMatrixPosition(matrix));
}

describe("the room", () => {
  function startRoom() {
    const room = new PokerRoom(seededRandom(1));
    // Measures across the floor and ignores height, so all chips of a stack count.
    const countNear = ({ x, z }: FloorPoint, radius: number) =>
      shownChips(room.chips.field.mesh).filter((chip) => Math.hypot(chip.x - x, chip.z - z) < radius).length;
    return { room, spot: room.chips.spots[0], countNear };
  }

  test("stacks follow their count within limits, and an empty chair has neither chips nor cards", () => {
    const { spot, countNear } = startRoom();
    const stacked = (chips: number | null, isSeated = true) => {
      spot?.setStacks(chips, isSeated);
      return countNear(stackPoint(0), 0.3);
    };
    // A hundred is cut to 42, two still shows 3 chips, an unknown count shows 18, and an empty
    // chair shows none even with 30.
    expect([stacked(100), stacked(2), stacked(null), stacked(30, false)]).toEqual([42, 3, 18, 0]);
    expect(spot?.holeCards.visible).toBe(false);
  });

  test("a bet slides out with its marker, keeps its size while it lies there, and is taken back", () => {
    const { room, spot, countNear } = startRoom();
    const bet = (side: boolean | null) => {
      room.setBet(0, side);
      play(room, 1.5);
      // The radius of 2 cm admits just those chips that have arrived, so this also checks that the
      // slide ends within 1.5 seconds.
      return [countNear(betPoint(0), 0.02), spot?.marker.visible];
    };
    expect(bet(true)).toEqual([5, true]);
    // Set while a bet lies there, the new size has no effect, and the next bet still has 5 chips.
    // Set again below with nothing on the table, it gives 10.
    spot?.setBetSize(12);
    expect(bet(null)).toEqual([0, false]);
    expect(countNear(stackPoint(0), 0.3)).toBe(18);
    expect(bet(false)).toEqual([5, true]);
    bet(null);
    spot?.setBetSize(12);
    room.chips.lammers = false;
    expect(bet(true)).toEqual([10, false]);
  });

  test("the pot fills up to its brim, and a table at rest uploads nothing", () => {
    const { room, countNear } = startRoom();
    const { instanceMatrix } = room.chips.field.mesh;
    play(room, 2);
    expect(countNear({ x: 0, z: -0.34 }, 0.5)).toBe(30);
    room.chips.addPot(200);
    play(room, 3);
    // Copies the number, which three.js raises whenever an upload is asked for. Adding to a full
    // pot must leave it as it is.
    const { version } = instanceMatrix;
    room.chips.addPot(5);
    play(room, 1);
    expect([countNear({ x: 0, z: -0.34 }, 0.5), instanceMatrix.version]).toEqual([168, version]);
  });

  test("raining chips come to rest on the table or the floor, never in mid-air, and are cleared away", () => {
    const { room } = startRoom();
    room.chips.rain.start();
    play(room, 4);
    // Dividing by the rail's half-axes turns the oval into a unit circle, so a length below 1
    // means over the table. A chip caught in mid-air would add a third entry to the set.
    const heights = shownChips(room.chips.rain.mesh).map(
      ({ x, y, z }) => `${Math.hypot(x / RAIL_RX, z / RAIL_RZ) < 1 ? "table" : "floor"} ${y.toFixed(2)}`,
    );
    expect(new Set(heights)).toEqual(new Set(["table 0.97", "floor 0.02"]));
    play(room, 2.1);
    expect(room.chips.rain.mesh.count).toBe(0);
  });

  test("the card lands face up on its spot, and goes back into the shoe", () => {
    const { room } = startRoom();
    const { group } = room.card;
    room.card.setCard(true, true);
    // Long enough for approach to snap: at 0.05 s a step the slide arrives after 25 steps and the
    // flip after 22, so the rotation is exactly 0.
    play(room, 2);
    expect([group.visible, group.rotation.z]).toEqual([true, 0]);
    expect(group.position.distanceTo(CARD_SPOT)).toBeCloseTo(0);
    room.card.setCard(false, true);
    play(room, 2);
    expect([group.visible, group.rotation.z]).toEqual([false, Math.PI]);
  });
});

test("the history shows its last eight lines, and a burst of them costs one painting", () => {
  const boards = new WallBoards();
  const texts = () => canvases.at(-2)?.texts() ?? [];
  expect(texts().at(-1)).toBe("waiting for the first hand…");
  boards.feed("#1 Lakers win");
  boards.update(STEP_S);
  const { version } = boards.history.texture;
  for (let line = 0; line < 10; line++) {
    boards.feed(`${line}`.repeat(36 + line));
    // The ten lines arrive within 0.2 seconds, so they have to share the one repaint that the
    // version check below allows.
    boards.update(0.02);
  }
  play(boards, 1);
  expect(boards.history.texture.version).toBe(version + 1);
  expect(texts().slice(-9, -7)).toEqual(["table talk · live", "2".repeat(38)]);
  expect(texts().slice(-2)).toEqual(["8".repeat(44), `${"9".repeat(43)}…`]);
});

describe("a figure", () => {
  const makeGreed = () => new TableMember("greed", seatPosition(2), seededRandom(1));

  test("doesn't restart the pose that it holds", () => {
    const greed = makeGreed();
    greed.set("vote");
    greed.update(0.5, 0);
    greed.set("vote");
    expect(greed.poseT).toBe(0.5);
  });

  test("stays on the table through a change of pose, takes its bubble along, and sits down again", () => {
    const greed = makeGreed();
    // Cloned, since the group's own position changes during the climb.
    const seat = greed.group.position.clone();
    greed.climbTable(5.5);
    play(greed, 0.6);
    greed.set("talk");
    play(greed, STEP_S);
    expect(Math.hypot(greed.bubbleAnchor.x, greed.bubbleAnchor.z)).toBeLessThan(0.5);
    expect(greed.group.position.y).toBeGreaterThan(0.4);
    // Brings the total to 5.65 seconds, just past the 5.5 asked for, and the figure must be back
    // at precisely its old place.
    play(greed, 5);
    expect(greed.group.position).toEqual(seat);
  });
});
