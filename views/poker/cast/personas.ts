/*
 * Defines the six voting personas and the dealer by joining a name, a color, a bubble style, the
 * spoken lines and a voting rule. `ruleVotes` asks each member's rule about one hand. Missing
 * figures do not weigh alike: GREED and RISK accept a hand without a price, while thresholds
 * tested with `atLeast` fail on null. Seated forecasters have no persona, and borrow a restyled
 * bubble instead.
 */
import { FONT_DISPLAY, FONT_MONO, FONT_PIXEL } from "../../kit/hud/fonts";
import { type HandFeatures, nearPositionCap } from "./handFeatures";
import { PERSONA_LINES, type PersonaLines } from "./personaLines";
import { type MemberId, mapMembers, type SpeakerId } from "./tableMembers";

export type BubbleShape = "burst" | "shaky" | "terminal" | "bouncy" | "flat" | "sign" | "pixel";

export interface BubbleStyle {
  shape: BubbleShape;
  bg: string;
  fg: string;
  edge: string;
  /** With "{px}" in the place of the size. */
  font: string;
  /**
   * The size to put in place of "{px}", kept apart from the font so that the text can be scaled.
   */
  px: number;
  /** Set in capitals. */
  upper: boolean;
}

export interface Persona extends PersonaLines {
  name: string;
  color: string;
  style: BubbleStyle;
  /** True to take the trade. */
  votes(hand: HandFeatures): boolean;
}

/**
 * Keyed by members alone, so the dealer's constant yes is never counted.
 */
export type Votes = Record<MemberId, boolean>;

/**
 * "{px}" has no dollar sign, so it stays in the text as a placeholder. `lettering("800", 18)`
 * gives a font starting with "800 {px}px" and a `px` of 18, and the spread puts both into the
 * style.
 */
const lettering = (weight: string, px: number, family = FONT_DISPLAY) => ({
  font: `${weight} {px}px ${family}`,
  px,
});

const BUBBLE_STYLES: Record<SpeakerId, BubbleStyle> = {
  greed: {
    shape: "burst",
    bg: "#FFD54A",
    fg: "#4A2E00",
    edge: "#B45309",
    ...lettering("800", 18),
    upper: true,
  },
  panic: {
    shape: "shaky",
    bg: "#E6F2FF",
    fg: "#1E3A8A",
    edge: "#60A5FA",
    ...lettering("italic 600", 15),
    upper: false,
  },
  quant: {
    shape: "terminal",
    bg: "#0F2A1F",
    fg: "#B5FFD9",
    edge: "#7FFFC4",
    ...lettering("500", 14, FONT_MONO),
    upper: false,
  },
  fomo: {
    shape: "bouncy",
    bg: "#FF4FA3",
    fg: "#FFFFFF",
    edge: "#FFC2E0",
    ...lettering("700", 16),
    upper: true,
  },
  doubt: {
    shape: "flat",
    bg: "#D4D4D8",
    fg: "#3F3F46",
    edge: "#71717A",
    ...lettering("500", 14),
    upper: false,
  },
  risk: {
    shape: "sign",
    bg: "#FFFFFF",
    fg: "#B91C1C",
    edge: "#E5383B",
    ...lettering("800", 15),
    upper: true,
  },
  dealer: {
    shape: "pixel",
    bg: "#160C2B",
    fg: "#B6FF9E",
    edge: "#7CFC6A",
    ...lettering("400", 11, FONT_PIXEL),
    upper: true,
  },
};

/** Six trading emotions, and their dealer. */
export const POKER_PERSONAS: Record<SpeakerId, Persona> = {
  greed: persona("greed", "GREED", "#F5B800", ({ price }) => price === null || price <= 92),
  panic: persona("panic", "PANIC", "#9CCBFF", ({ price, conf }) => atLeast(price, 85) && atLeast(conf, 80)),
  quant: persona("quant", "THE QUANT", "#7FC8A9", ({ edge }) => atLeast(edge, 10)),
  fomo: persona(
    "fomo",
    "FOMO",
    "#FF4FA3",
    ({ whale, conf, price }) => whale || atLeast(conf, 60) || atLeast(price, 55),
  ),
  doubt: persona("doubt", "DOUBT", "#9A9AA6", ({ edge, conf }) => atLeast(edge, 14) && atLeast(conf, 75)),
  risk: persona("risk", "RISK", "#E5383B", (hand) => !nearPositionCap(hand) && (hand.price ?? 0) <= 80),
  dealer: persona("dealer", "DEALER PELKO", "#7CFC6A", () => true),
};

/**
 * Chips each persona bets on a hand without a ticker; `PokerWorld` reads them by seat.
 */
export const PERSONA_BET_CHIPS: Record<MemberId, number> = {
  greed: 10,
  panic: 2,
  quant: 5,
  fomo: 7,
  doubt: 3,
  risk: 4,
};

/** How each member votes by its own rule. */
export function ruleVotes(hand: HandFeatures): Votes {
  return mapMembers((id) => POKER_PERSONAS[id].votes(hand));
}

/** The bubble of a seated forecaster. */
export function agentBubbleStyle(color: string): BubbleStyle {
  // Shape, font, size and case come from the quant. The colors stand after the spread so that they
  // win over the quant's, and the forecaster's own color marks the edge.
  return { ...BUBBLE_STYLES.quant, bg: "#0B1220", fg: "#F1F5F9", edge: color };
}

function persona(id: SpeakerId, name: string, color: string, votes: Persona["votes"]): Persona {
  // The lines are spread in, so a persona offers `pro`, `con` and the others directly next to
  // `votes`.
  return { name, color, votes, style: BUBBLE_STYLES[id], ...PERSONA_LINES[id] };
}

function atLeast(value: number | null, least: number): boolean {
  // The bound is included: 85 meets 85. The null test matters because JavaScript compares null as
  // 0, which would pass a threshold of 0.
  return value !== null && value >= least;
}
