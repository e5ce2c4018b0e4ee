import type { ViewSnapshot } from "../liveView";
import type { HubStats } from "../session/sessionFigures";
import type { Tone } from "./tones";

export interface FeedLine {
  text: string;
  tone: Tone;
  /** Seconds. */
  age: number;
}

export interface HudBanner {
  text: string;
  sub: string;
  /** Its age in seconds. */
  t: number;
}

export interface SessionHudState
  extends Omit<HubStats, "open">,
    Pick<ViewSnapshot, "isPractice" | "engineStatus"> {
  W: number;
  H: number;
  /** Every size is multiplied by it. */
  u: number;
  portrait: boolean;
  /** From 0 to 1: how much the P&L has just changed. */
  pnlPulse: number;
  showBrand: boolean;
  brandColors?: readonly [string, string, string];
  brandSub?: string;
  /** The centre of the exchange's badge. */
  poly: { x: number; y: number } | null;
  /** Oldest first. */
  feed: readonly FeedLine[];
  /** The feed's lines are narrowed so that they end before this x. */
  feedRight?: number;
  banner: HudBanner | null;
  /** As a share of the height, for a view that celebrates where the banner would stand. */
  bannerY?: number;
  /** The view has called `drawTopShade` itself, so that its own labels lie over the shade. */
  isShaded?: boolean;
}

/** Between the HUD and the edges of the picture, in units of `u`. */
export const HUD_MARGIN = 18;

export const hudColors = {
  win: "#4ADE80",
  loss: "#F87171",
  missing: "#94A3B8",
  gold: "#FBBF24",
  label: "rgba(226, 232, 240, 0.78)",
  pane: "rgba(6, 8, 18, 0.72)",
  rim: "rgba(255, 255, 255, 0.12)",
};
