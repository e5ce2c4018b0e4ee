/*
 * Decides who is in the club, where they are and what they wear, then makes a character of each.
 * The builders return plain options, and createCast constructs the characters once the whole list
 * is ready. Places come from the club layout and clothes from the shared role styles, with single
 * fields overridden. Patrons are varied by their index alone, so the same layout gives the same
 * crowd. The staff also bring a persona, which patrons go without.
 */
import { Mesh, TorusGeometry } from "three";
import type { CrewKit } from "../../../kit/crew/CrewKit";
import { type CrewStyle, FUR_COLORS, ROLE_STYLES } from "../../../kit/crew/crewStyles";
import { addParts, type RigParts } from "../../../kit/crew/figureParts";
import { cycled } from "../../../kit/cycled";
import {
  CLUB_BAR,
  CLUB_BOUNCER,
  CLUB_DJ,
  CLUB_DJ_RISER,
  CLUB_RINGSIDE_CHAIRS,
  CLUB_SOFAS,
  CLUB_TABLES,
} from "../../plan/clubLayout";
import { CLUB_PERSONAS } from "../../talk/clubPersonas";
import { BAR_FLOOR_HEIGHT } from "../room/bar";
import { NEON } from "../room/clubMaterials";
import { ClubCharacter, type ClubCharacterOptions } from "./ClubCharacter";

const GOLD = "#F2C66D";
/**
 * Eight suits against three kinds of neckwear: the same pair comes round again only after 24
 * patrons.
 */
const PATRON_SUITS = ["#1e293b", "#3b1d2e", "#1f2d24", "#2b2118", "#27224a", "#33303a", "#3f1518", "#12303a"];
const PATRON_NECKWEAR = [
  { neck: "tie", neckColor: GOLD },
  { neck: "bowtie", neckColor: "#F472B6" },
  { neck: "bowtie", neckColor: "#7DD3FC" },
] as const;
const BARTENDERS = [
  { name: "Dot", bowtie: "#b3123a", fur: "#c9b8a6" },
  { name: "Moe", bowtie: "#22d3ee", fur: "#7a7068" },
];
/** Left free, so that the stage is seen from the door. */
const FREE_RINGSIDE_CHAIR = 3;

const suited = (suit: string) => ({ suit, sleeve: suit });

/** The patrons, then the bartenders, the bouncer and the DJ. */
export function createCast(kit: CrewKit): ClubCharacter[] {
  return [...patrons(kit), ...bartenders(), bouncer(), dj(kit)].map(
    (options) => new ClubCharacter(kit, options),
  );
}

function patrons(kit: CrewKit): ClubCharacterOptions[] {
  // The order counts, because it settles which seats stay empty and who gets which look.
  const seats = [
    ...CLUB_RINGSIDE_CHAIRS.filter((_, index) => index !== FREE_RINGSIDE_CHAIR),
    ...CLUB_TABLES.flatMap(({ chairs }) => chairs),
    ...CLUB_SOFAS.flatMap(({ seats }) => seats),
  ];
  // Leaves every fifth seat empty, at 4, 9, 14 and so on, counted after the free ringside chair is
  // gone.
  const taken = seats.filter((_, index) => index % 5 !== 4);
  // The index now counts taken seats, so names run on without gaps: the guest in seat 5 is
  // patron4. In the look, later spreads win over the role style.
  return taken.map((at, index) => ({
    role: "patron",
    name: `patron${index}`,
    at,
    fur: cycled(FUR_COLORS, index),
    emberMat: cycled(kit.embers, index),
    look: {
      ...ROLE_STYLES.trader,
      ...suited(cycled(PATRON_SUITS, index)),
      ...cycled(PATRON_NECKWEAR, index),
      hatColor: index % 2 === 1 ? "#17141a" : "#3a2a1c",
      band: GOLD,
      eyes: index % 4 === 3 ? "glasses" : "none",
    },
  }));
}

function bartenders(): ClubCharacterOptions[] {
  return CLUB_BAR.bartenders.map((at, index) => {
    const { name, bowtie, fur } = cycled(BARTENDERS, index);
    const look = { ...ROLE_STYLES.smith, ...suited("#f4f1ea"), hatColor: "#1c1917", neckColor: bowtie };
    return {
      role: "bartender",
      name,
      at,
      y: BAR_FLOOR_HEIGHT,
      fur,
      look,
      persona: CLUB_PERSONAS.bartender,
    };
  });
}

function bouncer(): ClubCharacterOptions {
  const persona = CLUB_PERSONAS.bouncer;
  return {
    role: "bouncer",
    name: "Knuckles",
    at: CLUB_BOUNCER,
    fur: "#5c524a",
    look: ROLE_STYLES.risk,
    persona,
  };
}

function dj(kit: CrewKit): ClubCharacterOptions {
  const look: CrewStyle = {
    ...ROLE_STYLES.trader,
    ...suited("#111114"),
    hat: "none",
    eyes: "shades",
    neckColor: NEON.pink,
  };
  return {
    role: "dj",
    name: "Gramps",
    at: CLUB_DJ,
    y: CLUB_DJ_RISER.h,
    fur: "#b0a89c",
    look,
    persona: CLUB_PERSONAS.dj,
    // A callback, because the headphones need the head joint, which is not at hand while the
    // options are being put together.
    extra: (parts) => addHeadphones(kit, parts),
  };
}

function addHeadphones(kit: CrewKit, { head }: RigParts): void {
  // An arc of π is half a ring, running from one side over the top to the other; the cups sit near
  // its ends, at x 0.27.
  head.add(new Mesh(new TorusGeometry(0.285, 0.022, 5, 12, Math.PI), kit.mat("#111114")).translateZ(0.05));
  addParts(kit, head, [
    { shape: "hand", color: NEON.pink, at: [0.27, -0.02, 0.05], scale: [0.8, 1.5, 1.4], isPaired: true },
  ]);
}
