import { DoubleSide, MeshBasicMaterial, type Vector3Like } from "three";
import { cycled } from "../../kit/cycled";
import type { Rng } from "../../kit/random";
import { makePaintedTexture } from "../../kit/stage/paintedTexture";
import { markerPainter } from "../paintings/pictures";
import { SEAT_ANGLES, TABLE_HEIGHT } from "../room/layout";
import type { PokerBuilder } from "../room/roomMaterials";
import { ChipField } from "./ChipField";
import { CHIP_PALETTE, CHIP_THICKNESS, type ChipColor, ChipKit } from "./ChipKit";
import { ChipRain } from "./ChipRain";
import {
  BET_CHIPS_MAX,
  CHIPS_PER_STACK,
  LOWEST_CHIP_Y,
  SeatSpot,
  STACK_COLORS,
  STACKS_PER_SEAT,
} from "./SeatSpot";

/** Where sparks fly from when the pot is paid. */
export const POT_TOP = { x: 0, y: TABLE_HEIGHT + 0.25, z: -0.3 } as const;

/** Chips in each layer of the pot: four on an inner ring, the rest round them. */
const POT_RING = 12;
const POT_INNER_RING = 4;
const POT_LAYERS = 14;
const POT_CHIPS = POT_RING * POT_LAYERS;
const POT_Z = -0.34;
const FIRST_POT_CHIPS = 30;

const RACK_COLORS = Object.keys(CHIP_PALETTE) as ChipColor[];
const RACK_ROW_CHIPS = 10;
const SEAT_CHIPS = STACKS_PER_SEAT * CHIPS_PER_STACK + BET_CHIPS_MAX;
const TABLE_CHIPS = RACK_COLORS.length * RACK_ROW_CHIPS + SEAT_ANGLES.length * SEAT_CHIPS + POT_CHIPS;

/** Every chip of the room. Those on the table are one draw, the rain is another. */
export class TableChips {
  readonly field: ChipField;
  readonly rain: ChipRain;
  /** In seat order. */
  readonly spots: readonly SeatSpot[];
  /** Whether bets carry their YES or NO marker. */
  lammers = true;

  readonly #markers = { yes: lammerMat("YES", "#15803D"), no: lammerMat("NO", "#B91C1C") };
  readonly #firstPotSlot: number;
  #potShown = 0;
  #potGoal = FIRST_POT_CHIPS;

  constructor(room: PokerBuilder, tableTop: PokerBuilder, random: Rng) {
    const kit = new ChipKit();
    const field = new ChipField(kit, TABLE_CHIPS);
    this.field = field;
    this.rain = new ChipRain(kit, random);
    tableTop.group.add(field.mesh);
    room.group.add(this.rain.mesh);

    fillRack(field);
    const parts = { field, room, tableTop, markers: this.#markers };
    this.spots = SEAT_ANGLES.map((_, seat) => new SeatSpot(seat, parts));
    this.#firstPotSlot = field.alloc(POT_CHIPS);
    for (let chip = 0; chip < POT_CHIPS; chip++)
      field.color(this.#firstPotSlot + chip, cycled(STACK_COLORS, chip));
    field.flush();
  }

  /** Nothing ever takes from the pot. */
  addPot(chips: number): void {
    this.#potGoal = Math.min(POT_CHIPS, this.#potGoal + chips);
  }

  update(dt: number, camera: Vector3Like): void {
    for (const spot of this.spots) spot.update(dt, camera, this.lammers);
    for (let due = Math.ceil((this.#potGoal - this.#potShown) / 10); due > 0; due--) this.#growPot();
    this.field.flush();
    this.rain.update(dt);
  }

  /** A marker that no bet wears at the end isn't found in the scene. */
  dispose(): void {
    for (const marker of Object.values(this.#markers)) {
      marker.map?.dispose();
      marker.dispose();
    }
  }

  #growPot(): void {
    const chip = this.#potShown++;
    const place = chip % POT_RING;
    const isInner = place < POT_INNER_RING;
    const angle = isInner ? (place * Math.PI) / 2 + 0.4 : ((place - POT_INNER_RING) * Math.PI) / 4;
    const radius = isInner ? 0.16 : 0.36;
    const x = 1.25 * radius * Math.cos(angle);
    const y = LOWEST_CHIP_Y + Math.floor(chip / POT_RING) * CHIP_THICKNESS;
    const z = POT_Z + radius * Math.sin(angle) * (isInner ? 1 : 0.72);
    this.field.put(this.#firstPotSlot + chip, x, y, z, 0.5 * chip);
  }
}

/** The dealer's chips stand on edge, a row for each color. */
function fillRack(field: ChipField): void {
  for (const [row, color] of RACK_COLORS.entries()) {
    const first = field.alloc(RACK_ROW_CHIPS);
    for (let chip = 0; chip < RACK_ROW_CHIPS; chip++) {
      const z = -1.24 + chip * (CHIP_THICKNESS + 0.002);
      field.put(first + chip, -0.37 + 0.105 * row, TABLE_HEIGHT + 0.13, z, 0, true);
      field.color(first + chip, color);
    }
  }
}

function lammerMat(text: string, color: string): MeshBasicMaterial {
  const map = makePaintedTexture(128, 128, markerPainter(text, color));
  return new MeshBasicMaterial({
    map,
    color: "#d8d8d8",
    transparent: true,
    alphaTest: 0.5,
    side: DoubleSide,
    forceSinglePass: true,
  });
}
