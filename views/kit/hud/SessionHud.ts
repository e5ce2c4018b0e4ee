/*
 * Keeps what the HUD must remember from frame to frame and hands it to the painters as one plain
 * state. Snapshots replace the figures and may raise the P&L's pulse, while log lines and paydays
 * start at age 0. The view must call `update` with the seconds passed, since nothing here reads a
 * clock: ageing, fading and the banner's end all hang on it. `draw` and `boxes` build their state
 * in the same way, so they agree as long as they get the same output and overrides.
 */
import type { ViewSnapshot } from "../liveView";
import { type PaydayEvent, paydayText } from "../session/MilestoneTracker";
import { hubStats } from "../session/sessionFigures";
import { drawSessionHud, sessionHudBoxes } from "./drawSessionHud";
import type { ScreenBox } from "./screenBox";
import type { FeedLine, HudBanner, SessionHudState } from "./sessionHudState";
import type { Tone } from "./tones";

export interface SessionHudOptions extends Pick<SessionHudState, "brandColors" | "brandSub"> {
  /** Stands before a payday's line in the feed. */
  paydayEmoji: string;
  /** How much of the P&L's pulse fades in a second. */
  pulseDecay?: number;
}

interface Output {
  context: CanvasRenderingContext2D;
  width: number;
  height: number;
  uiScale: number;
}

const FEED_LENGTH = 6;
/**
 * Longer than the 3.2 s after which `drawHudBanner` paints nothing, so the banner has faded out
 * before it is dropped.
 */
const BANNER_S = 3.4;
const FALLBACK_BANKROLL_USD = 1000;
/** A change by this share of the bankroll gives the full pulse. */
const FULL_PULSE_SHARE = 0.01;

/** What every view shows over its scene: the session's figures, a feed of recent lines, and the payday banner. */
export class SessionHud {
  stats = hubStats(null, null);
  readonly feed: FeedLine[] = [];
  banner: HudBanner | null = null;
  pnlPulse = 0;
  readonly #options: SessionHudOptions;
  #engine: Pick<ViewSnapshot, "isPractice" | "engineStatus"> = { isPractice: false, engineStatus: "running" };

  constructor(options: SessionHudOptions) {
    this.#options = options;
  }

  ingest({ account, scannerStats, isPractice, engineStatus }: ViewSnapshot): void {
    const before = this.stats.pnl;
    this.stats = hubStats(account, scannerStats);
    this.#engine = { isPractice, engineStatus };
    // Without a figure on both sides there is no change to measure, and a pulse that is still
    // fading goes on.
    if (before === null || this.stats.pnl === null) return;
    // `||` also replaces a bankroll of 0, which would otherwise make the divisor 0. With 1000 the
    // full change is 10 dollars, so a move of 4 gives a pulse of 0.4.
    const fullChange = FULL_PULSE_SHARE * (account?.startBankrollUsd || FALLBACK_BANKROLL_USD);
    // The larger value wins, so a small change can't cut short the pulse of a bigger one.
    this.pnlPulse = Math.max(this.pnlPulse, Math.min(1, Math.abs(this.stats.pnl - before) / fullChange));
  }

  log(text: string, tone: Tone): void {
    this.feed.push({ text, tone, age: 0 });
    if (this.feed.length > FEED_LENGTH) this.feed.shift();
  }

  payday(event: PaydayEvent): void {
    const text = paydayText(event);
    // A second payday replaces the banner on screen and starts again at 0; the feed keeps a line
    // for both.
    this.banner = { text: "PAYDAY!", sub: text, t: 0 };
    this.log(`${this.#options.paydayEmoji} PAYDAY ${text}`, "gold");
  }

  update(dt: number): void {
    for (const line of this.feed) line.age += dt;
    // Fades in a straight line: at 2.5 a second a full pulse is gone after 0.4 s.
    this.pnlPulse = Math.max(0, this.pnlPulse - (this.#options.pulseDecay ?? 2.5) * dt);
    if (!this.banner) return;
    this.banner.t += dt;
    if (this.banner.t > BANNER_S) this.banner = null;
  }

  draw(output: Output, overrides?: Partial<SessionHudState>): void {
    drawSessionHud(output.context, this.#stateFor(output, overrides));
  }

  /** What `draw` will cover with lettering. */
  boxes(output: Output, overrides?: Partial<SessionHudState>): ScreenBox[] {
    return sessionHudBoxes(output.context, this.#stateFor(output, overrides));
  }

  #stateFor({ width, height, uiScale }: Output, overrides?: Partial<SessionHudState>): SessionHudState {
    // Later entries win, so `overrides` must stay last: a view can replace even the figures, the
    // feed or the banner for one picture without changing what is kept here.
    return {
      ...this.stats,
      W: width,
      H: height,
      u: uiScale,
      portrait: false,
      pnlPulse: this.pnlPulse,
      showBrand: true,
      brandColors: this.#options.brandColors,
      brandSub: this.#options.brandSub,
      poly: null,
      feed: this.feed,
      banner: this.banner,
      ...this.#engine,
      ...overrides,
    };
  }
}
