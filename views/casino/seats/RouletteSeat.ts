/*
 * Shows the roulette table close up: the camera moves between layout and wheel, and the pointer
 * finds chips, plaques and felt cells. Bets are placed by pointing at the felt itself, where
 * `pick` turns the hit point into a cell key and an id starting with `bet:`, and `#updateFelt`
 * reads the key back out of the hovered id. After a spin the outcome's `age` drives the timing of
 * the view, labels, marker and chip sweep against one table of seconds. `#moveChips` swaps open
 * bets for settled stacks when an outcome appears, then sweeps them once.
 */
import { Mesh, MeshBasicMaterial, Plane, PlaneGeometry, type Raycaster, TorusGeometry, Vector3 } from "three";
import { damp } from "../../kit/math";
import { placed } from "../../kit/meshes/meshAt";
import { betLabel, parseBetKey, rouletteOdds } from "../games/roulette/bets";
import type { RouletteGame, RouletteOutcome } from "../games/roulette/RouletteGame";
import { rouletteColor } from "../games/roulette/wheel";
import { MESSAGE_COLORS } from "../games/session";
import { CHIP_VALUES } from "../games/stakes";
import { formatChips, signedChips } from "../hud/chipTexts";
import { HUD_COLORS } from "../hud/hudColors";
import { clubMaterial } from "../materials/clubMaterial";
import { HALL_ANCHORS } from "../plan/furniture";
import { CHIP_BUTTON, FELT_HEIGHT } from "../plan/measures";
import { makeChipButton } from "./parts/buttons";
import { type ChipStack, ChipStacks } from "./parts/ChipStacks";
import { ringMarker } from "./parts/ringMarker";
import { TablePlaque } from "./parts/TablePlaque";
import { type RouletteCell, rouletteCellAt, rouletteCells } from "./rouletteCells";
import { messageLabel, type SeatLabel, type SeatPick, type SeatPose, SeatView } from "./SeatView";

const { layout, wheel } = HALL_ANCHORS;

const LAYOUT_POSE: SeatPose = {
  eye: { x: 3.45, y: 1.72, z: 1 },
  look: { x: 3.45, y: FELT_HEIGHT, z: -0.42 },
  fov: 57,
};
const WHEEL_POSE: SeatPose = { eye: { x: 2.55, y: 1.6, z: 0.65 }, look: { ...wheel, y: 0.78 }, fov: 48 };

/**
 * Chips start at x 2.35 and step by 0.13, so the third stands at 2.61. The plaques share the row
 * further right, from 3.565, and more chip values would grow toward them.
 */
const RAIL = { y: 0.86, z: layout.z + 0.59, firstChipX: 2.35, chipPitch: 0.13, plaqueDepth: 0.07 };
/**
 * The gaps are about 0.1: "clear" ends at 3.735, "undo" spans 3.835 to 4.005, and "spin" begins at
 * 4.11.
 */
const PLAQUES = [
  { id: "spin", color: "#38bdf8", x: 4.22, width: 0.22, tip: "Spin the wheel (Space)" },
  { id: "undo", color: "#f59e0b", x: 3.92, width: 0.17, tip: "Take back your last chip (U)" },
  { id: "clear", color: "#ef4444", x: 3.65, width: 0.17, tip: "Take all your bets back (C)" },
];

/** Seconds after the spin is paid. */
const OUTCOME_S = { onWheel: 1.8, message: 2, sweep: 2.2, label: 6, marker: 8 };
const PAY_STACK_ASIDE = 0.07;
/**
 * Won chips keep their x and come forward to one line, while lost ones from all over the layout
 * gather at a single point.
 */
const SWEPT = { wonZ: layout.z + 1.1, lost: { x: 2.2, z: layout.z } };
/** Round the number, which it would hide. */
const MARKER_RADIUS = 0.072;
/**
 * Borrowed for their hues alone: a red number is shown in the loss colour even when the player has
 * won on it.
 */
const NUMBER_COLORS = { red: MESSAGE_COLORS.loss, green: MESSAGE_COLORS.win, black: MESSAGE_COLORS.push };

/**
 * A three.js plane holds the points where normal · point + constant is 0, hence the minus sign for
 * a plane at y = FELT_HEIGHT.
 */
const FELT = new Plane(new Vector3(0, 1, 0), -FELT_HEIGHT);
/**
 * Scratch space that `pick` overwrites, shared by all seats of this kind; read it at once and
 * don't keep a reference.
 */
const feltPoint = new Vector3();

/**
 * The group is left at the origin, so the positions here are the hall's own and go to labels and
 * camera unchanged.
 */
export class RouletteSeat extends SeatView {
  readonly #game: RouletteGame;
  readonly #stacks = new ChipStacks(420);
  readonly #chipButtons = CHIP_VALUES.map((value, place) => ({
    value,
    id: `chip:${value}`,
    mesh: placed(makeChipButton(value), RAIL.firstChipX + place * RAIL.chipPitch, RAIL.y, RAIL.z),
  }));
  readonly #plaques = new Map<string, TablePlaque>();
  /**
   * Its x is only a start; `#updateRail` moves it to the chip whose value is the current stake.
   */
  readonly #choiceRing = placed(
    ringMarker(CHIP_BUTTON.radius * 1.2, HUD_COLORS.gold),
    0,
    RAIL.y + 0.008,
    RAIL.z,
  );
  /**
   * A plane of 1 by 1, laid flat in the geometry itself, so that scaling x and z gives a cell's
   * width and depth directly.
   */
  readonly #cellGlow = new Mesh(
    new PlaneGeometry().rotateX(-Math.PI / 2),
    new MeshBasicMaterial({ color: HUD_COLORS.gold, transparent: true, depthWrite: false }),
  );
  readonly #marker = new Mesh(
    new TorusGeometry(MARKER_RADIUS, 0.007, 6, 32).rotateX(Math.PI / 2),
    clubMaterial("#8a6a2c", { rough: 0.4, e: "#FBBF24", ei: 0.9 }),
  );
  /** What the stacks show. */
  #stacked: RouletteOutcome | RouletteGame["bets"] | null = null;
  /**
   * Lets the sweep start once per outcome; cleared whenever the stacks are set anew.
   */
  #isSwept = false;

  constructor(game: RouletteGame) {
    super();
    this.#game = game;
    this.group.add(this.#stacks.mesh, this.#choiceRing, this.#cellGlow, this.#marker);
    for (const { value, id, mesh } of this.#chipButtons) {
      this.addSpot({ mesh, id, tip: () => `Bet with ${value} chips`, isLive: () => !game.spinning });
    }
    for (const { id, color, x, width, tip } of PLAQUES) {
      const plaque = new TablePlaque(id.toUpperCase(), color, width, RAIL.plaqueDepth).place(
        x,
        RAIL.y,
        RAIL.z,
      );
      this.#plaques.set(id, plaque);
      this.addSpot({ mesh: plaque.mesh, id, tip: () => tip, isLive: () => this.#hasOpenBets });
    }
  }

  /**
   * The camera stays on the wheel for 1.8 s after the result, so the number can be read before the
   * view returns to the bets.
   */
  view(): SeatPose {
    const { spinning, outcome } = this.#game;
    return spinning || (outcome && outcome.age < OUTCOME_S.onWheel) ? WHEEL_POSE : LAYOUT_POSE;
  }

  /**
   * Meshes come first, so a chip button or plaque in front of the felt wins over the cell behind
   * it. While the wheel spins, no cell can be picked.
   */
  override pick(ray: Raycaster): SeatPick | null {
    const { spinning, stake, bets } = this.#game;
    const spot = super.pick(ray);
    // `intersectPlane` also writes the point into `feltPoint`, and gives null when the ray misses
    // the plane.
    if (spot || spinning || !ray.ray.intersectPlane(FELT, feltPoint)) return spot;
    const key = rouletteCellAt(feltPoint)?.key ?? "";
    const bet = parseBetKey(key);
    if (!bet) return null;
    const lying = bets.get(key)?.stake;
    const there = lying ? ` (${formatChips(lying)} there)` : "";
    // The key follows the four characters of `bet:`, which `#updateFelt` cuts off again: `bet:n17`
    // gives back `n17`.
    return {
      id: `bet:${key}`,
      tip: `${betLabel(key)} · pays ${rouletteOdds(bet)}:1 · put ${stake} on it${there}`,
    };
  }

  update(dt: number, time: number): void {
    for (const [id, plaque] of this.#plaques) plaque.set(this.#hasOpenBets, this.hovered === id, dt, time);
    this.#updateRail(dt, time);
    this.#updateFelt(time);
    this.#moveChips();
    this.#stacks.update(dt);
  }

  override labels(): SeatLabel[] {
    const { staked, outcome, msg } = this.#game;
    const labels: SeatLabel[] = [];
    if (staked > 0) {
      const at = { x: 3.2, y: RAIL.y - 0.04, z: RAIL.z + 0.05 };
      labels.push({
        at,
        kind: "tag",
        text: formatChips(staked),
        sub: "ON THE TABLE",
        color: HUD_COLORS.gold,
      });
    }
    if (outcome && outcome.age < OUTCOME_S.label) labels.push(outcomeLabel(outcome));
    if (msg) labels.push(messageLabel(msg, { ...layout, y: 1 }, outcome ? OUTCOME_S.message : undefined));
    return labels;
  }

  /**
   * All three plaques depend on it, both for their light and for being clickable, so the two can't
   * disagree.
   */
  get #hasOpenBets(): boolean {
    return !this.#game.spinning && this.#game.bets.size > 0;
  }

  #updateRail(dt: number, time: number): void {
    for (const { value, id, mesh } of this.#chipButtons) {
      const isChosen = value === this.#game.stake;
      const isHovered = this.hovered === id;
      // The lifts add up: a chip that is both chosen and hovered rises 0.045. Its glow below takes
      // the stronger of the two instead, 0.35.
      const lift = (isChosen ? 0.03 : 0) + (isHovered ? 0.015 : 0);
      mesh.position.y = damp(mesh.position.y, RAIL.y + lift, 14, dt);
      mesh.material.emissiveIntensity = Math.max(isChosen ? 0.15 : 0, isHovered ? 0.35 : 0);
      if (isChosen) this.#choiceRing.position.x = mesh.position.x;
    }
    this.#choiceRing.material.opacity = 0.6 + 0.3 * Math.sin(5 * time);
  }

  #updateFelt(time: number): void {
    const { outcome } = this.#game;
    const hovered = this.hovered?.startsWith("bet:") ? cellOf(this.hovered.slice(4)) : null;
    this.#cellGlow.visible = hovered !== null;
    if (hovered) {
      this.#cellGlow.position.set(hovered.x, FELT_HEIGHT + 0.001, hovered.z);
      this.#cellGlow.scale.set(hovered.width, 1, hovered.depth);
      // Swings between 0.12 and 0.24, faint enough for the cell's print to show through.
      this.#cellGlow.material.opacity = 0.18 + 0.06 * Math.sin(8 * time);
    }
    this.#marker.visible = outcome !== null && outcome.age < OUTCOME_S.marker;
    if (outcome) {
      const { x, z } = cellOf(`n${outcome.number}`);
      this.#marker.position.set(x, FELT_HEIGHT + 0.007, z);
    }
  }

  /**
   * Compares by identity, so a new bet shows only if the game hands out a new `bets` map; a change
   * inside the same map would go unnoticed.
   */
  #moveChips(): void {
    const { outcome, bets } = this.#game;
    if ((outcome ?? bets) !== this.#stacked) {
      this.#stacked = outcome ?? bets;
      this.#isSwept = false;
      this.#stacks.set(
        outcome
          ? settledStacks(outcome)
          : Array.from(bets, ([key, { stake }]) => ({ ...cellOf(key), amount: stake })),
      );
    }
    // Waits until 2.2 s, after the camera has left the wheel at 1.8 s, so that the player sees the
    // chips go.
    if (!outcome || outcome.age < OUTCOME_S.sweep || this.#isSwept) return;
    this.#isSwept = true;
    // Recomputed from the same outcome, so the keys match the stacks set above.
    for (const { key, x, isLost } of settledStacks(outcome)) {
      if (isLost) this.#stacks.slide(key, SWEPT.lost.x, SWEPT.lost.z);
      else this.#stacks.slide(key, x, SWEPT.wonZ);
    }
  }
}

/**
 * The cast hides a missing cell, so callers must pass a key that is in the table; otherwise
 * reading its x or z throws.
 */
function cellOf(key: string): RouletteCell {
  return rouletteCells.get(key) as RouletteCell;
}

/** Under keys of their own: they may still be gliding away when the same bet is placed again. */
function settledStacks({ bets }: RouletteOutcome): (ChipStack & { isLost: boolean })[] {
  // `back` includes the stake. A stake of 10 with 360 back gives a stack of 10 and a pay stack of
  // 350; with 0 back there is just the lost stake.
  return bets.flatMap(({ id, stake, back }) => {
    const { x, z } = cellOf(id);
    return [
      { key: `settled:${id}`, x, z, amount: stake, isLost: back === 0 },
      ...(back > 0
        ? [{ key: `pay:${id}`, x: x + PAY_STACK_ASIDE, z, amount: back - stake, isLost: false }]
        : []),
    ];
  });
}

/** Over the wheel while the camera is there, then over the winning number. */
function outcomeLabel({ number, age, net }: RouletteOutcome): SeatLabel {
  const color = rouletteColor(number);
  const { x, z } = cellOf(`n${number}`);
  // In its second place the label starts a new life: at an age of 3 s it passes on 1.2 s of 4.2.
  // On the wheel, a life of 9 s far outlasts the 1.8 s it stands there.
  const where =
    age < OUTCOME_S.onWheel
      ? { at: { ...wheel, y: 1.12 }, age, life: 9 }
      : {
          at: { x, y: FELT_HEIGHT + 0.3, z },
          age: age - OUTCOME_S.onWheel,
          life: OUTCOME_S.label - OUTCOME_S.onWheel,
        };
  return {
    ...where,
    kind: "big",
    text: `${number} ${color.toUpperCase()}`,
    sub: netText(net),
    color: NUMBER_COLORS[color],
  };
}

function netText(net: number): string {
  if (net === 0) return "even";
  return net > 0 ? `you win ${formatChips(net)}` : signedChips(net);
}
