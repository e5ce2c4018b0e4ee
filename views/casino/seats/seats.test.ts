/*
 * Plays the seats through their keys and checks what the user would see and could click. `sitAt`
 * opens a real seat on a fake casino and returns helpers that press keys, advance game and view in
 * small steps, and read back labels, chips and pickable ids. Canvases are stubbed before each test
 * and record the texts drawn on them, which is how the screens' contents are checked.
 */
import { type InstancedMesh, Mesh, PerspectiveCamera, Raycaster, Vector2, Vector3 } from "three";
import { beforeEach, expect, test, vi } from "vitest";
import { backendDownText } from "#model/texts/backendDownText";
import type { SportsbookBoard } from "../games/sportsbook/board";
import { fakeCasino, makeRow, press } from "../games/testing/fakeCasino";
import { CasinoHall } from "../hall/CasinoHall";
import { ItemKit } from "../items/ItemKit";
import { PLAY_SPOTS, type PlaySpot } from "../plan/playSpots";
import { stubCanvases } from "../textures/testing/stubCanvases";
import { rouletteCells } from "./rouletteCells";
import { openSeat } from "./seatTable";

/**
 * Twenty steps to a second of play.
 */
const FRAME_S = 0.05;

let canvases: ReturnType<typeof stubCanvases>;

beforeEach(() => {
  canvases = stubCanvases();
});

function sitAt(spotId: string, options?: Parameters<typeof fakeCasino>[0], board?: Partial<SportsbookBoard>) {
  const casino = fakeCasino(options);
  // Eleven markets are more than the list shows at once, so paging comes into play. A test can
  // replace the rows through `board`.
  const rows = [..."abcdefghijk"].map((id) => makeRow(id));
  casino.board.mockReturnValue({ rows, at: null, note: null, ...board });
  const host = {
    ...casino,
    slotFrame: (machine: number) => new CasinoHall(new ItemKit()).slotFrame(machine),
    agentStacks: () => [],
    bartenderAt: () => ({ name: "Dot", mix: vi.fn(), serve: vi.fn() }),
  };
  const { game, rig } = openSeat(host, PLAY_SPOTS.find(({ id }) => id === spotId) as PlaySpot);
  let time = 0;

  /** Presses the keys, then lets the time pass. */
  function play(codes: string, seconds = FRAME_S): void {
    press(game, codes);
    // Rounded because the division may not come out whole in floating point: 2 seconds make 40
    // steps. By default a single step follows the keys.
    for (let frame = Math.round(seconds / FRAME_S); frame > 0; frame--) {
      time += FRAME_S;
      game.update(FRAME_S);
      rig.update(FRAME_S, time);
    }
    // Nothing is rendered here, so the world matrices have to be brought up to date by hand before
    // rays are cast at the view.
    rig.group.updateMatrixWorld();
  }

  /** All that the pointer can pick anywhere in the picture. */
  function clickableIds(): string[] {
    const { eye, look, fov } = rig.view();
    const camera = new PerspectiveCamera(fov, 16 / 9);
    camera.position.copy(eye);
    camera.lookAt(new Vector3().copy(look));
    camera.updateMatrixWorld();
    const [ray, ids] = [new Raycaster(), new Set<string>()];
    // Scans the picture with a grid of rays, roughly 95 each way, in screen coordinates from -1 to
    // 1. A target smaller than the step of 0.02 could slip between them.
    for (let x = -0.95; x <= 0.95; x += 0.02) {
      for (let y = -0.95; y <= 0.95; y += 0.02) {
        ray.setFromCamera(new Vector2(x, y), camera);
        const id = rig.pick(ray)?.id;
        if (id) ids.add(id);
      }
    }
    // Sorted, since the order of discovery depends only on the scan.
    return [...ids].sort();
  }

  return {
    rig,
    play,
    clickableIds,
    labels: () => rig.labels().map(({ text, sub }) => (sub ? `${text} (${sub})` : text)),
    // Reads the first instanced mesh found in the view; its count is the number of chips drawn.
    chipsOnFelt: () => (rig.group.getObjectByProperty("isInstancedMesh", true) as InstancedMesh).count,
  };
}

const CHIPS = "chip:5 chip:25 chip:100 chip:500";
const FELT = [...rouletteCells.keys()].map((key) => `bet:${key}`).join(" ");
const SLIP = "down sideA sideB less more place row:0 row:1 row:2 row:3 row:4 row:5 row:6 row:7 row:8";
const MENU = "c:0 c:1 c:2 c:3 c:4 c:5";

// Each row gives the spot, the chips at the start, the keys pressed and the ids expected. Chips
// matter: with 30, a bet of 25 leaves 5, too few to double or split, and with 20 the slip loses
// its "place" button.
test.each([
  ["bj0", 1000, "", `${CHIPS} bet deal`],
  ["bj1", 1000, "Space", "hit stand double split"],
  ["bj1", 30, "Space", "hit stand"],
  ["rl", 1000, "", `${CHIPS} ${FELT}`],
  ["rl", 1000, "KeyR", `${CHIPS} ${FELT} spin undo clear`],
  ["rl", 1000, "KeyR Space", ""],
  ["sl0", 1000, "", "less more spin lever"],
  ["sl6", 7, "", "less more spin"],
  ["sbA", 1000, "", SLIP],
  ["sbW", 20, "", SLIP.replace(" place", "")],
  ["cgB", 1000, "", "refill"],
  ["hb1", 1000, "", `${MENU} order`],
  ["bar0", 20, "", MENU],
])(
  "at %s with %i chips, after “%s”, just what can be done is in sight and takes a click",
  (spot, chips, codes, ids) => {
    // The cards matter to the blackjack rows: the user is dealt a pair of eights, without which no
    // split would be on offer.
    const seat = sitAt(spot, { chips, cards: "8 9 8 7" });
    seat.play(codes, 2);
    // Splitting an empty string gives one empty entry, which the filter removes, so a row can
    // expect nothing to be clickable.
    expect(seat.clickableIds()).toEqual(ids.split(" ").filter(Boolean).sort());
  },
);

test("blackjack's tags follow a split, its chips are paid and swept, and the next bet stays", () => {
  // Dealt in turn, the user gets 8 and 8, the dealer 10 and 7. After the split the 3 makes the
  // first hand 11, the 10 from doubling makes it 21, and the ace makes the second a soft 19. The
  // dealer's 17 loses to both: 50 for the doubled hand and 25 for the other.
  const seat = sitAt("bj0", { cards: "8 T 8 7 3 T A" });
  seat.play("Space", 2);
  seat.play("KeyP", 1);
  expect(seat.labels()).toEqual(["10 (DEALER)", "11 (strategy: double)", "8"]);
  seat.play("KeyX", 1);
  expect(seat.labels()).toEqual(["10 (DEALER)", "21 (DOUBLED)", "soft 19 (strategy: stand)"]);
  seat.play("Space", 1);
  expect(seat.labels()).toEqual(["17 (DEALER)", "WIN (+50)", "WIN (+25)", "25 (BET)", "You win +75"]);
  expect(seat.chipsOnFelt()).toBe(6);
  seat.play("", 3);
  expect(seat.chipsOnFelt()).toBe(1);
});

test("a roulette bet that is placed again while the last one is swept away stays on the felt", () => {
  // Aims at the middle of the second of 37 equal slots, which is number 1, so rounding can't push
  // the draw into a neighbour.
  const seat = sitAt("rl", { draws: [1.5 / 37] });
  seat.play("KeyR KeyB Space", 6);
  expect([seat.labels(), seat.chipsOnFelt()]).toEqual([["1 RED (even)"], 3]);
  // Long enough for the old chips to be on their way out, so the next key places a bet while they
  // are still being swept.
  seat.play("", 2.2);
  seat.play("KeyR", 2);
  expect([seat.labels(), seat.chipsOnFelt()]).toEqual([["25 (ON THE TABLE)"], 1]);
});

test("the slip doesn't pass the practice engine's price off as Polymarket's", () => {
  sitAt("sbW", undefined, { isPractice: true }).play("");
  // The lookahead at the start rejects the name anywhere in the joined text, so every canvas has
  // to be free of it, not just the one with the price.
  expect(canvases.flatMap((canvas) => canvas.texts()).join("|")).toMatch(/^(?!.*Polymarket).*practice price/);
});

test("list and slip give the whole reason why there are no markets", () => {
  const note = backendDownText("the market list");
  sitAt("sbA", undefined, { rows: [], note }).play("");
  // Each canvas's texts are joined with spaces, because a long note may be drawn as several lines.
  // Two matches mean that both the list and the slip carry it whole.
  const written = canvases.map((canvas) => canvas.texts().join(" "));
  expect(written.filter((texts) => texts.includes(note))).toHaveLength(2);
});

test("the slot machine's own buttons don't hide the labelled ones, not even a pressed one", () => {
  const hall = new CasinoHall(new ItemKit());
  const { rig, play } = sitAt("sl2");
  const eye = new Vector3().copy(rig.view().eye);
  // The view joins the hall so that the machine's own parts can get in the way of the rays.
  hall.group.add(rig.group).updateMatrixWorld();
  const buttons = rig.group.children.filter(
    (child) => child instanceof Mesh && child.geometry.type === "CylinderGeometry",
  );
  const seen = buttons.map((button, index) => {
    // The state is set before the step, so each button is tested where that state puts it.
    rig.hover(["less", "more", "spin"][index] ?? null);
    play("");
    // Aims from the user's eye at a point just above the button's centre, along its own axis.
    const ray = new Raycaster(
      eye,
      button
        .localToWorld(new Vector3(0, 0.012, 0))
        .sub(eye)
        .normalize(),
    );
    // Hits come nearest first, so the first must be the button itself. The list already holds
    // every mesh, hence no recursion.
    return ray.intersectObjects(hall.group.getObjectsByProperty("isMesh", true), false)[0]?.object === button;
  });
  expect(seen).toEqual([true, true, true]);
});

test("screens are painted again when what they show has changed, and only then", () => {
  const seat = sitAt("sbW");
  // The record only grows, so an unchanged length later proves that nothing was painted in
  // between.
  const written = () => canvases.flatMap((canvas) => canvas.texts());
  seat.play("Enter", 5);
  expect(written()).toEqual(expect.arrayContaining(["975 chips", "1 open · 25 chips riding"]));
  const before = written().length;
  seat.play("", 5);
  expect(written()).toHaveLength(before);
  // Moves the selection far enough down to show the last page, and raises the stake, so both the
  // list and the slip have to change.
  seat.play("PageDown Equal");
  expect(written()).toEqual(expect.arrayContaining(["MARKETS 3–11 of 11", "returns 125"]));
});
