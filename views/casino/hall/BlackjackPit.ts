/*
 * Builds the blackjack corner of the hall and animates its lights. The constructor places the
 * tables with their stools, then the deal card, the dealer's station and two felt-topped trays,
 * and keeps the materials that change later. Firing dealFlash from outside lights the deal card
 * and the shuffle light through update, which has to run each frame for the flash to fade. Table
 * parts are laid out from the middle of the dealer's straight edge, with the players toward +z.
 */
import { CylinderGeometry, type Material, type MeshStandardMaterial, Shape, ShapeGeometry } from "three";
import { clubMaterial } from "../materials/clubMaterial";
import { HALL_PALETTE } from "../materials/hallPalette";
import { BLACKJACK_SEAT_ANGLES, BLACKJACK_TABLES, blackjackSeatPoint, HALL_ANCHORS } from "../plan/furniture";
import { ROOM_BY_ID } from "../plan/rooms";
import { blackjackFeltTexture } from "../textures/tableTextures";
import { FeltCards } from "./FeltCards";
import { Flash } from "./Flash";
import { bankerLamp, CHIP_COLORS, cardEdges, chipTray, feltTop, limitSign, stool } from "./furnishings";
import type { HallBuilder } from "./hallMaterials";

const AMBER = ROOM_BY_ID.forge.accent;
const STOOL_COLOR = "#14532d";
const CARD_BACK = "#7f1d1d";
/**
 * Sets both the cut of the felt and the scale of its texture, so the print keeps fitting the table
 * when it changes.
 */
const FELT_RADIUS = 0.85;
/** Beside the first table's chip tray, clear of the rules on the felt. */
const DEAL_CARD = { x: -4.98, z: -0.75, yaw: 0.3 };
const CARD_BOXES = [
  { x: 0.2, height: 0.08, color: CHIP_COLORS.red },
  { x: 0.33, height: 0.11, color: CHIP_COLORS.blue },
  { x: 0.46, height: 0.14, color: CHIP_COLORS.red },
];

export class BlackjackPit {
  readonly dealFlash = new Flash(4);
  readonly cards: FeltCards;
  /** One for each table. */
  readonly limitSigns: MeshStandardMaterial[] = [];
  readonly #dealCard: MeshStandardMaterial;
  readonly #shuffleLight: MeshStandardMaterial;

  constructor(b: HallBuilder) {
    const felt = feltMaterial();
    for (const table of BLACKJACK_TABLES) {
      // Made inside the loop, so each table gets its own sign face, stored in the order of the
      // tables.
      const limitFace = b.mats.own("#1a0f05", AMBER, 1.2);
      this.limitSigns.push(limitFace);
      buildTable(b.at(table), table.r, felt, limitFace);
      for (const degrees of BLACKJACK_SEAT_ANGLES)
        stool(b.at(blackjackSeatPoint(table, degrees)), STOOL_COLOR);
    }

    this.#dealCard = b.mats.own(HALL_PALETTE.card, "#FDE68A", 0);
    const deck = b.at(DEAL_CARD, DEAL_CARD.yaw);
    deck.box(this.#dealCard, [0.16, 0.012, 0.23], [0, 0.792, 0]);
    cardEdges(deck, [0.16, 0.012, 0.23], [0, 0.786, 0]);
    deck.box(b.mats.get(CARD_BACK), [0.136, 0.002, 0.206], [0, 0.798, 0]);
    // The layers are stacked by fractions of a millimetre so that they don't flicker. The card's
    // top is at 0.798, the back's at 0.799 and this diamond's at 0.7995.
    deck.box(b.mats.brass, [0.05, 0.002, 0.05], [0, 0.7985, 0]).rotation.y = Math.PI / 4;

    this.#shuffleLight = b.mats.own("#3b2408", AMBER, 1.4);
    buildDealerStation(b.at(HALL_ANCHORS.shoe), this.#shuffleLight);
    for (const spot of [HALL_ANCHORS.inbox, HALL_ANCHORS.shelf]) {
      const tray = b.at(spot);
      tray.boxAt(b.mats.wood, [0.69, 0.74, 0.49]);
      feltTop(tray, 0.75, 0.55, 0.76);
    }
    this.cards = new FeltCards(b);
  }

  update(dt: number, time: number): void {
    // Fades once a frame, and both lights share the result. A second call would make the flash die
    // twice as fast.
    const flash = this.dealFlash.fade(dt);
    this.#dealCard.emissiveIntensity = 2.5 * flash;
    // Breathes between 0.85 and 1.35 about every 2.9 seconds, with the flash added on top.
    this.#shuffleLight.emissiveIntensity = 1.1 + 0.25 * Math.sin(2.2 * time) + 1.5 * flash;
  }
}

/** For a shape whose texture coordinates are metres from the middle of the dealer's edge. */
function feltMaterial(): Material {
  const map = blackjackFeltTexture();
  // The felt is 1.7 wide, so x from -0.85 to 0.85 maps to 0 to 1. The offset puts the dealer's
  // edge at the top of the picture and the far rim at its middle, which leaves the lower half
  // unused.
  map.repeat.setScalar(1 / (2 * FELT_RADIUS));
  map.offset.set(0.5, 1);
  return clubMaterial("#FFFFFF", { map, rough: 0.95 });
}

function buildTable(b: HallBuilder, radius: number, felt: Material, limitFace: Material): void {
  // The arc runs through negative y. Turning the shape by -90 degrees about x lays it face up and
  // carries that half to +z, over the wooden half cylinders.
  const halfDisc = new Shape().absarc(0, 0, FELT_RADIUS, Math.PI, 2 * Math.PI);
  b.mesh(b.mats.wood, halfCylinder(0.8, 0.75, 0.7), [0, 0.35, 0]);
  // Closes the flat side of the pedestal, which the half cylinder leaves open. The board two lines
  // below does the same for the table top.
  b.boxAt(b.mats.wood, [1.6, 0.7, 0.04]);
  b.mesh(b.mats.darkWood, halfCylinder(radius, radius, 0.08), [0, 0.74, 0]);
  b.box(b.mats.darkWood, [2 * radius + 0.04, 0.1, 0.06], [0, 0.75, -0.01]);
  // The table top ends at 0.78, so the felt lies just clear of it.
  b.mesh(felt, new ShapeGeometry(halfDisc, 16).rotateX(-Math.PI / 2), [0, 0.785, 0]);
  b.ring(b.mats.leather, 0.91, 0.05, [0, 0.8, 0], Math.PI);
  // Rounds off the two open ends of the half ring of leather.
  for (const x of [-0.91, 0.91]) b.ball(b.mats.leather, 0.05, [x, 0.8, 0]);

  chipTray(b, [0, 0.79, 0.14]);
  buildShoe(b.at({ x: 0.55, z: 0.12 }, 0, 0.78));
  limitSign(b, limitFace, [-0.62, 0.92, 0.05]);
}

/** Open at the top and toward the player, where its cards show. */
function buildShoe(b: HallBuilder): void {
  b.boxAt(b.mats.get("#1e3a8a"), [0.16, 0.12, 0.26]);
  b.boxAt(b.mats.brass, [0.164, 0.008, 0.264], [0, 0.108, 0]);
  const cards = b.mats.get(HALL_PALETTE.card);
  b.boxAt(cards, [0.12, 0.014, 0.2], [0, 0.114, 0]);
  // Centred on the front face of the shell at z 0.13, so half its thickness shows.
  b.boxAt(cards, [0.12, 0.08, 0.012], [0, 0.016, 0.13]);
  cardEdges(b, [0.12, 0.08, 0.012], [0, 0.016, 0.13]);
}

/** The half toward +z. */
function halfCylinder(top: number, foot: number, height: number): CylinderGeometry {
  // Three.js measures the angle from +z, so starting at -90 degrees and sweeping 180 covers the
  // side with positive z. The round ends are capped, but the cut face is not.
  return new CylinderGeometry(top, foot, height, 20, 1, false, -Math.PI / 2, Math.PI);
}

function buildDealerStation(b: HallBuilder, shuffleLight: Material): void {
  // The cabinet's 0.9 plus the brass slab's 0.04; all that stands on the station starts from here.
  const top = 0.94;
  b.boxAt(b.mats.wood, [1.1, 0.9, 0.7]);
  b.box(b.mats.brass, [1.14, 0.04, 0.74], [0, top - 0.02, 0]);
  b.boxAt(b.mats.lacquer, [0.42, 0.28, 0.36], [-0.2, top, 0]);
  // Reaches 0.01 beyond the front of the lacquer box, whose face is at z 0.18.
  b.box(shuffleLight, [0.38, 0.04, 0.04], [-0.2, top + 0.27, 0.17]);
  for (const { x, height, color } of CARD_BOXES)
    b.boxAt(b.mats.get(color), [0.1, height, 0.16], [x, top, -0.1]);
  bankerLamp(b.at({ x: 0.42, z: 0.2 }, 0, top));
}
