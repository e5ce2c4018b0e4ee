/*
 * Lays out and moves the chips, cards, ring and marker of one seat. The constructor reserves two
 * runs of slots in the shared ChipField, one for the stacks and one for the bet, and later calls
 * only rewrite those slots. setStacks() takes effect at once, while setBet() sets a goal towards
 * which update() slides the bet in each frame. Nothing here flushes the field: TableChips does so
 * once, after it has updated its spots.
 */
import {
  type BufferGeometry,
  CircleGeometry,
  type Group,
  type Material,
  type Mesh,
  MeshStandardMaterial,
  RingGeometry,
  Vector2,
  type Vector3Like,
} from "three";
import { clamp } from "#model/values/clamp";
import { cycled } from "../../kit/cycled";
import { lerp, smoothstep } from "../../kit/math";
import { approach } from "../room/approach";
import {
  betPoint,
  chairYaw,
  FELT_RX,
  FELT_RZ,
  type FloorPoint,
  pointAtSeat,
  stackPoint,
  TABLE_HEIGHT,
} from "../room/layout";
import type { PokerBuilder } from "../room/roomMaterials";
import { DEFAULT_STACK, MAX_STACK, MIN_STACK } from "../seats/chipCounts";
import type { ChipField } from "./ChipField";
import { CHIP_THICKNESS } from "./ChipKit";

/**
 * TableChips hands the same object to each spot, so the field and both marker materials are shared
 * between seats.
 */
export interface SeatSpotParts {
  field: ChipField;
  /** Markers stand in the room; all else lies on the table top, and shakes with it. */
  room: PokerBuilder;
  tableTop: PokerBuilder;
  markers: Record<"yes" | "no", Material>;
}

export const STACKS_PER_SEAT = 3;
export const CHIPS_PER_STACK = 16;
export const BET_CHIPS_MAX = 10;
export const STACK_COLORS = ["black", "purple", "red", "blue", "green", "gold"] as const;
/** The middle of a chip that lies on the felt. */
export const LOWEST_CHIP_Y = TABLE_HEIGHT + 0.008 + CHIP_THICKNESS / 2;

const BET_LOOKS = {
  yes: { chips: "green", glow: "#22FF77" },
  no: { chips: "red", glow: "#FF3030" },
} as const;

/** What lies before one seat: three stacks, two hole cards, and the bet with its ring and its marker. */
export class SeatSpot {
  readonly holeCards: Group;
  readonly marker: Mesh<BufferGeometry, Material>;
  /**
   * Each spot has its own, because setBet() changes its glow for this seat alone. The markers'
   * materials are shared, so there the mesh swaps one for the other instead.
   */
  readonly ring = new MeshStandardMaterial({ color: "#2a1d12", roughness: 0.4 });

  readonly #parts: SeatSpotParts;
  readonly #stack: FloorPoint;
  readonly #bet: FloorPoint;
  /** Along the felt's edge, towards the front; its y is the room's z. */
  readonly #along: Vector2;
  readonly #firstStackSlot: number;
  readonly #firstBetSlot: number;
  /**
   * As last laid. Starting empty, it differs from any height, so the first call of #layStacks()
   * writes every slot.
   */
  #stackHeights: number[] = [];
  #betChips = 5;
  #isBetOut = false;
  /** From 0 in the stack to 1 in the ring. */
  #betProgress = 0;

  constructor(seat: number, parts: SeatSpotParts) {
    const { field, room, tableTop, markers } = parts;
    this.#parts = parts;
    this.#stack = stackPoint(seat);
    this.#bet = betPoint(seat);
    const { x: cos, z: sin } = pointAtSeat(seat, 1, 1);
    // The tangent of the ellipse (RX cos, RZ sin) is (-RX sin, RZ cos). A length of -1 flips it
    // where the cosine is negative, so its z part is positive on both sides of the table. A cosine
    // of 0 would give no direction at all, and put the stacks on one spot.
    this.#along = new Vector2(-FELT_RX * sin, FELT_RZ * cos).setLength(Math.sign(cos));

    // TableChips sizes the field by the same sum, 3 * 16 + 10 = 58 slots a seat. Whoever reserves
    // more here must raise it there.
    this.#firstStackSlot = field.alloc(STACKS_PER_SEAT * CHIPS_PER_STACK);
    this.#firstBetSlot = field.alloc(BET_CHIPS_MAX);
    for (let chip = 0; chip < STACKS_PER_SEAT * CHIPS_PER_STACK; chip++) {
      const stack = Math.floor(chip / CHIPS_PER_STACK);
      // Steps of two keep neighbors apart: seat 0 gets black, red and green, seat 1 purple, blue
      // and gold.
      field.color(this.#firstStackSlot + chip, cycled(STACK_COLORS, seat + 2 * stack));
    }
    this.#layStacks([8, 6, 4]);

    const { x, z } = this.#bet;
    const ring = new RingGeometry(0.15, 0.19, 32).rotateX(-Math.PI / 2);
    tableTop.shadowless().mesh(this.ring, ring, [x, TABLE_HEIGHT + 0.009, z]);
    this.marker = room.shadowless().mesh(markers.no, new CircleGeometry(0.11, 24), [x, 0, z]);
    this.marker.visible = false;

    const holeCards = tableTop.moving();
    this.holeCards = holeCards.group;
    for (const [card, skew] of [-0.06, 0.12].entries()) {
      const spot = this.#besideStack(0.42 + 0.07 * card);
      // A card is 0.006 thick and the second lies 0.007 higher, so the two overlap without
      // touching.
      const y = TABLE_HEIGHT + 0.013 + 0.007 * card;
      holeCards.box(room.mats.cardBack, [0.25, 0.006, 0.35], [spot.x, y, spot.z]).rotation.y =
        chairYaw(seat) + skew;
    }
  }

  setStacks(chips: number | null, isSeated: boolean): void {
    // An unknown count shows as the default stack, an empty seat as no chips at all.
    const total = isSeated ? clamp(Math.round(chips ?? DEFAULT_STACK), MIN_STACK, MAX_STACK) : 0;
    // A total of 18 gives 9, 6 and 3. Rounding up can overshoot: a total of 1 gives 1, 1 and -1,
    // which the clamp below turns into 0. From 36 on, the first stack would outgrow its 16 slots,
    // and is cut there.
    const [first, second] = [Math.ceil(0.45 * total), Math.ceil(0.33 * total)];
    this.#layStacks(
      [first, second, total - first - second].map((height) => clamp(height, 0, CHIPS_PER_STACK)),
    );
    this.holeCards.visible = isSeated;
    if (!isSeated) this.setBet(null);
  }

  /** A bet that lies on the felt keeps its size. */
  setBetSize(chips: number): void {
    if (!this.#isBetOut) this.#betChips = clamp(Math.round(chips), 2, BET_CHIPS_MAX);
  }

  /**
   * Null takes the bet back. It leaves the colors and the marker's material alone, so the chips
   * keep their color while update() slides them home.
   */
  setBet(side: boolean | null): void {
    this.#isBetOut = side !== null;
    this.ring.emissiveIntensity = side === null ? 0 : 2.2;
    if (side === null) return;
    const { field, markers } = this.#parts;
    const name = side ? "yes" : "no";
    for (let chip = 0; chip < BET_CHIPS_MAX; chip++)
      field.color(this.#firstBetSlot + chip, BET_LOOKS[name].chips);
    this.ring.emissive.set(BET_LOOKS[name].glow);
    this.marker.material = markers[name];
  }

  update(dt: number, camera: Vector3Like, hasMarkers: boolean): void {
    const before = this.#betProgress;
    this.#betProgress = approach(before, Number(this.#isBetOut), 7 * dt);
    // Slots are rewritten only while the bet moves. One that lies still costs nothing.
    if (this.#betProgress !== before) this.#layBet();

    const { marker } = this;
    // The marker waits until the chips are well on their way, and goes as soon as the bet is
    // withdrawn, before they are back.
    marker.visible = hasMarkers && this.#isBetOut && this.#betProgress > 0.6;
    if (!marker.visible) return;
    // Its radius is 0.11, so its lower edge hovers 0.023 above the top chip, whatever the size of
    // the bet.
    marker.position.y = LOWEST_CHIP_Y + this.#betChips * CHIP_THICKNESS + 0.12;
    // The disc faces +z when unturned. Only its yaw follows the camera, so it stays upright.
    marker.rotation.y = Math.atan2(camera.x - this.#bet.x, camera.z - this.#bet.z);
  }

  #layStacks(heights: number[]): void {
    const { field } = this.#parts;
    for (const [stack, height] of heights.entries()) {
      if (height === this.#stackHeights[stack]) continue;
      // The stacks stand at -0.295, -0.08 and 0.135 along the edge. The step of 0.215 is a little
      // more than a chip's width of 0.2, and the hole cards begin beyond the last one.
      const { x, z } = this.#besideStack((stack - 1) * 0.215 - 0.08);
      for (let chip = 0; chip < CHIPS_PER_STACK; chip++) {
        const slot = this.#firstStackSlot + stack * CHIPS_PER_STACK + chip;
        if (chip < height) field.put(slot, x, LOWEST_CHIP_Y + chip * CHIP_THICKNESS, z, 0.7 * chip);
        else field.hide(slot);
      }
    }
    this.#stackHeights = heights;
  }

  #layBet(): void {
    const { field } = this.#parts;
    const eased = smoothstep(this.#betProgress);
    const x = lerp(this.#stack.x, this.#bet.x, eased);
    const z = lerp(this.#stack.z, this.#bet.z, eased);
    // At the very start of the way the bet has no chips, so none stick in the seat's stacks while
    // no bet is out.
    const shown = this.#betProgress > 0.01 ? this.#betChips : 0;
    for (let chip = 0; chip < BET_CHIPS_MAX; chip++) {
      const slot = this.#firstBetSlot + chip;
      const y = LOWEST_CHIP_Y + chip * CHIP_THICKNESS;
      if (chip < shown) field.put(slot, x + (chip % 2) * 0.004, y, z, 0.9 * chip);
      else field.hide(slot);
    }
  }

  #besideStack(distance: number): FloorPoint {
    return { x: this.#stack.x + this.#along.x * distance, z: this.#stack.z + this.#along.y * distance };
  }
}
