/*
 * Builds a table with a hologram, a candle and a bin, and animates the first two. One chart object
 * holds what the hologram shows: the calls that begin, end or idle a replay change it in place,
 * and the painter reads it whenever it paints. A replay runs from start to finish, while the
 * per-frame update advances its progress and flickers the candle. Progress reaching 1 doesn't end
 * a replay; the caller has to call finish.
 */
import { FrontSide, type MeshBasicMaterial, type MeshStandardMaterial } from "three";
import { HALL_ANCHORS } from "../plan/furniture";
import { LivePaintedTexture } from "../textures/LivePaintedTexture";
import { CHIP_COLORS, chipStack } from "./furnishings";
import { type HallBuilder, lightMaterial } from "./hallMaterials";
import { type BacktestChart, drawDisplay } from "./hallScreens";

const REPLAY_SECONDS = 2.4;
const CANDLE = {
  teal: "#5EEAD4",
  pass: "#22C55E",
  fail: "#EF4444",
  rest: 0.5,
  verdict: 3,
  fallPerSecond: 0.6,
};
const CANDLE_SPOT = { x: -6.08, z: 6.38 };
const STACKS = [
  { color: CHIP_COLORS.red, x: 0.35, z: 0.25 },
  { color: CHIP_COLORS.black, x: -0.3, z: 0.35 },
  { color: CHIP_COLORS.blue, x: 0.1, z: -0.4 },
];

/** Replays backtests on a hologram, with a candle for the verdict and a bin for what failed. */
export class PracticeTable {
  /**
   * The painter below holds on to this through the instance, so changes go into its fields.
   */
  readonly #chart: BacktestChart = {
    series: [],
    progress: 1,
    verdict: null,
    isReplaying: false,
    label: "BACKTEST",
    sub: "idle",
  };
  readonly #display = new LivePaintedTexture(320, 200, 30, (context, width, height) =>
    drawDisplay(context, width, height, this.#chart),
  );
  readonly #hologram: MeshBasicMaterial;
  readonly #candle: MeshStandardMaterial;

  constructor(b: HallBuilder) {
    const { practice, discard } = HALL_ANCHORS;
    buildTable(b.at(practice));
    // Two faces back to back, so that it isn't mirrored from behind.
    this.#hologram = lightMaterial({ map: this.#display.tex, opacity: 0.95, side: FrontSide });
    for (const yaw of [0.25 * Math.PI, 1.25 * Math.PI]) {
      b.at(practice, yaw).panel(this.#hologram, 2.2, 1.375, [0, 1.95, 0]);
    }

    // Taken with own because its color and intensity change; a shared material would light up
    // other parts too.
    this.#candle = b.mats.own("#334155", "#64748B", CANDLE.rest);
    const stand = b.at(CANDLE_SPOT);
    stand.cylinder(b.mats.brass, { r: 0.02, h: 0.75 }, [0, 0.775, 0]);
    stand.cylinder(this.#candle, { r: 0.09, h: 0.26 }, [0, 1.49, 0]);
    stand.cylinder(b.mats.brass, { r: 0.05, foot: 0.105, h: 0.04 }, [0, 1.75, 0]);

    const bin = b.at(discard);
    bin.cylinder(b.mats.lacquer, { r: 0.26, foot: 0.21, h: 0.55 });
    bin.ring(b.mats.own("#7f1d1d", "#EF4444", 0.6), 0.26, 0.03, [0, 0.55, 0]);
  }

  get isReplaying(): boolean {
    return this.#chart.isReplaying;
  }

  /** A running replay is left alone. */
  setIdle(label: string, sub: string): void {
    // Results of a running replay would otherwise be wiped from the chart before finish is called.
    if (this.#chart.isReplaying) return;
    this.#change({ series: [], verdict: null, label, sub });
    this.#display.update(0, 0, true);
  }

  start(series: readonly number[], label: string, sub: string): void {
    // Needs no repaint here, since isReplaying makes the next update pass the picture on for
    // painting.
    this.#change({ series, label, sub, progress: 0, verdict: null, isReplaying: true });
    this.#lightCandle(CANDLE.teal, 1);
  }

  finish(verdict: boolean | null, label: string): void {
    this.#change({ verdict, label, progress: 1, isReplaying: false });
    // Null means no verdict: the flame keeps the replay's teal but still flares to full strength.
    if (verdict === null) this.#lightCandle(CANDLE.teal, CANDLE.verdict);
    else this.#lightCandle(verdict ? CANDLE.pass : CANDLE.fail, CANDLE.verdict);
    this.#display.update(0, 0, true);
  }

  update(dt: number, time: number): void {
    const [chart, candle] = [this.#chart, this.#candle];
    if (chart.isReplaying) {
      // After 1.2 seconds progress is 0.5; from 2.4 seconds on it stays at 1 until finish.
      chart.progress = Math.min(1, chart.progress + dt / REPLAY_SECONDS);
      // At rest the picture only changes with the calls above, which repaint it.
      this.#display.update(dt, time);
    }
    const flame = chart.isReplaying ? 1 + 0.6 * Math.sin(14 * time) : CANDLE.rest;
    // The light rises with the flame at once but falls by at most 0.6 a second. After a verdict it
    // takes (3 - 0.5) / 0.6, about 4.2 seconds, to sink from 3 to rest, and it keeps the verdict's
    // color.
    candle.emissiveIntensity = Math.max(flame, candle.emissiveIntensity - CANDLE.fallPerSecond * dt);
    // Shimmers between 0.77 and 0.87, replacing the opacity given at construction.
    this.#hologram.opacity = 0.82 + 0.05 * Math.sin(9 * time);
  }

  #change(fields: Partial<BacktestChart>): void {
    Object.assign(this.#chart, fields);
  }

  #lightCandle(color: string, intensity: number): void {
    this.#candle.emissive.set(color);
    this.#candle.emissiveIntensity = intensity;
  }
}

function buildTable(b: HallBuilder): void {
  b.cylinder(b.mats.brass, { r: 0.4, foot: 0.52, h: 0.1 });
  b.cylinder(b.mats.wood, { r: 0.24, foot: 0.3, h: 0.66 }, [0, 0.06, 0]);
  b.cylinder(b.mats.darkWood, { r: 0.95, h: 0.08 }, [0, 0.71, 0]);
  b.cylinder(b.mats.felt, { r: 0.81, h: 0.02 }, [0, 0.79, 0]);
  b.ring(b.mats.leather, 0.88, 0.06, [0, 0.8, 0]);
  for (const { color, x, z } of STACKS) chipStack(b, color, 4, [x, 0.81, z]);
}
