export type CrewRole = "researcher" | "smith" | "quant" | "trader" | "keeper" | "risk" | "engineer" | "agent";

export type EyeStyle = "none" | "glasses" | "shades";

/** The look and habits of a figure. One that differs from its role spreads the role's row and overrides fields. */
export interface CrewStyle {
  /** The jacket's body. */
  suit: string;
  sleeve: string;
  /** The trousers. */
  trim: string;
  /** What it does at its home spot. */
  homeAnim: "type" | "idle" | "look" | "wrench";
  /** Walking, in metres a second. */
  speed: number;
  hat: "fedora" | "eyeshade" | "none";
  hatColor: string;
  /** The hat band; `neckColor` when left out. */
  band?: string;
  eyes: EyeStyle;
  neck: "tie" | "bowtie";
  neckColor: string;
  /** Held in the right hand. */
  tool: "slip" | "cards" | "tablet" | "rake" | "none";
}

export const FUR_COLORS = [
  "#8a8178",
  "#6f665e",
  "#a39a8f",
  "#5c524a",
  "#9b8b7a",
  "#7a7068",
  "#b0a89c",
  "#64594f",
] as const;

/** Inner ears, hands and tail. */
export const SKIN_COLOR = "#d99aa3";

const HOUSE_DRESS = { trim: "#1d1a22", hat: "fedora", hatColor: "#17141a", eyes: "none" } as const;

const jacket = (color: string) => ({ ...HOUSE_DRESS, suit: color, sleeve: color });

export const ROLE_STYLES: Readonly<Record<CrewRole, Readonly<CrewStyle>>> = {
  researcher: {
    ...jacket("#4c1d95"),
    neck: "tie",
    neckColor: "#C084FC",
    tool: "slip",
    homeAnim: "type",
    speed: 1.7,
  },
  smith: {
    ...jacket("#1c1917"),
    hatColor: "#3a2a1c",
    neck: "bowtie",
    neckColor: "#F59E0B",
    tool: "cards",
    homeAnim: "idle",
    speed: 1.6,
  },
  quant: {
    ...jacket("#115e59"),
    eyes: "glasses",
    neck: "bowtie",
    neckColor: "#2DD4BF",
    tool: "tablet",
    homeAnim: "look",
    speed: 2,
  },
  trader: {
    ...jacket("#831843"),
    neck: "bowtie",
    neckColor: "#F472B6",
    tool: "none",
    homeAnim: "type",
    speed: 1.8,
  },
  keeper: {
    ...jacket("#14532d"),
    hat: "eyeshade",
    hatColor: "#14532d",
    neck: "tie",
    neckColor: "#4ADE80",
    tool: "none",
    homeAnim: "idle",
    speed: 2.1,
  },
  risk: {
    ...jacket("#0f0f12"),
    trim: "#0b0b0e",
    hatColor: "#0b0b0d",
    eyes: "shades",
    neck: "tie",
    neckColor: "#DC2626",
    tool: "none",
    homeAnim: "type",
    speed: 1.9,
  },
  engineer: {
    ...jacket("#1e3a5f"),
    hatColor: "#2a2f3a",
    neck: "bowtie",
    neckColor: "#38BDF8",
    tool: "rake",
    homeAnim: "wrench",
    speed: 1.6,
  },
  agent: {
    ...jacket("#94A3B8"),
    trim: "#1E293B",
    hatColor: "#E8DFC9",
    neck: "tie",
    neckColor: "#94A3B8",
    tool: "tablet",
    homeAnim: "look",
    speed: 2.6,
  },
};

let crewCount = 0;

/** Numbers the page's crew workers from 0. A worker's fur, cigarette and lane follow from its number. */
export function nextCrewId(): number {
  return crewCount++;
}
