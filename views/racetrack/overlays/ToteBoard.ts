/*
 * Paints the session's figures and the highest-priced racers on a canvas that serves as the
 * texture of a board in the scene. `ingest` only keeps the latest account; `update` reads it
 * together with the race twice a second, and repaints when the resulting `ToteState` differs from
 * the one last painted. The background is painted once and laid under the lettering each time. All
 * text goes through `write`, which keeps its canvas settings to itself.
 */
import { type BufferGeometry, Mesh, MeshBasicMaterial, PlaneGeometry } from "three";
import { mergeGeometries } from "three/addons/utils/BufferGeometryUtils.js";
import { accountEquity } from "#model/engine/accountEquity";
import { missingMark } from "#ui/kit/formatters";
import { FONT_DISPLAY, FONT_MONO, fontSpec } from "../../kit/hud/fonts";
import { countText, signedUsd } from "../../kit/hud/hudFormatters";
import type { ViewSnapshot } from "../../kit/liveView";
import { sessionPnl } from "../../kit/session/sessionFigures";
import { createCanvas, textureOf } from "../../kit/stage/paintedTexture";
import { TOTE_SIZE, TOTE_SPOT } from "../course/courseGeometry";
import type { Race } from "../rules/Race";
import type { RaceTally } from "../rules/RaceQueues";
import { fractionalOdds } from "./fractionalOdds";

type Context = CanvasRenderingContext2D;
type Field = Pick<Race, "racers" | "tally">;

/**
 * Everything the board shows has to be in here: a figure read from elsewhere while painting could
 * change without causing a repaint.
 */
interface ToteState extends RaceTally {
  pnl: number | null;
  bank: number | null;
  onTrack: number;
  rows: { name: string; price: number | null; color: string }[];
}

interface Lettering {
  font: string;
  color: string;
  align?: CanvasTextAlign;
  glow?: { color: string; blur: number };
}

const WIDTH = 1024;
/**
 * Keeps the proportions of the board, so that the lettering isn't stretched in the scene.
 */
const HEIGHT = Math.round((WIDTH * TOTE_SIZE.height) / TOTE_SIZE.width);
const DIVIDER_X = 0.42 * WIDTH;
/**
 * From 36 to about 402, which makes the column some 366 pixels wide.
 */
const FIGURES = { left: 36, right: DIVIDER_X - 28 };
const FIELD = { left: DIVIDER_X + 34, right: WIDTH - 36 };
/**
 * The sixth row has its baseline at 104 + 42 * 5 = 314.
 */
const MAX_ROWS = 6;
const REFRESH_S = 0.5;

const mono = (weight: number, px: number) => fontSpec(weight, px, FONT_MONO);
const letterings = {
  heading: { font: mono(600, 22), color: "rgba(253,230,138,0.8)" },
  bankroll: { font: mono(500, 22), color: "rgba(226,232,240,0.75)" },
  wins: { font: mono(700, 30), color: "#86EFAC" },
  losses: { font: mono(700, 30), color: "#FCA5A5" },
  winUsd: { font: mono(600, 24), color: "rgba(134,239,172,0.85)", align: "right" },
  lossUsd: { font: mono(600, 24), color: "rgba(252,165,165,0.85)", align: "right" },
  paper: { font: mono(500, 20), color: "rgba(253,230,138,0.8)", align: "right" },
  note: { font: mono(500, 22), color: "rgba(226,232,240,0.45)" },
  name: { font: mono(600, 26), color: "#F8FAFC" },
  price: { font: mono(600, 26), color: "rgba(226,232,240,0.7)", align: "right" },
  odds: { font: mono(700, 28), color: "#FDE68A", align: "right", glow: { color: "#FBBF24", blur: 10 } },
} satisfies Record<string, Lettering>;

/** The board in the infield: the session's figures on the left, the favourites on the track on the right. */
export class ToteBoard {
  /**
   * The order of these fields matters: the texture is made from the context, and the mesh from the
   * texture.
   */
  readonly #context = createCanvas(WIDTH, HEIGHT);
  readonly #background = paintBackground();
  readonly #texture = textureOf(this.#context);
  readonly mesh = new Mesh(buildBothFaces(), new MeshBasicMaterial({ map: this.#texture }));
  #account: ViewSnapshot["account"] = null;
  /**
   * At 0, so the first `update` paints without waiting.
   */
  #untilRefresh = 0;
  #paintedKey = "";

  constructor() {
    this.mesh.position.set(TOTE_SPOT.x, TOTE_SIZE.lift + TOTE_SIZE.height / 2, TOTE_SPOT.z);
  }

  ingest({ account }: ViewSnapshot): void {
    this.#account = account;
  }

  /** Paints, and so uploads, only what differs from the last time. */
  update(dt: number, field: Field): void {
    this.#untilRefresh -= dt;
    if (this.#untilRefresh > 0) return;
    // Set before the comparison, so that an unchanged board also waits half a second until it is
    // read again.
    this.#untilRefresh = REFRESH_S;
    const state = readState(field, this.#account);
    // Compares by value, since `readState` builds a new object each time.
    const key = JSON.stringify(state);
    if (key === this.#paintedKey) return;
    this.#paintedKey = key;
    // Opaque and as large as the canvas, so it wipes out the old lettering without a separate
    // clear.
    this.#context.drawImage(this.#background, 0, 0);
    paintFigures(this.#context, state);
    paintField(this.#context, state);
    this.#texture.needsUpdate = true;
  }
}

/** The tour comes round to the back. */
function buildBothFaces(): BufferGeometry {
  const front = new PlaneGeometry(TOTE_SIZE.width, TOTE_SIZE.height);
  // The back is a copy turned by half a circle, on which the text reads the right way round
  // instead of mirrored. It is turned first, about the board's own middle, and then moved back by
  // the depth.
  return mergeGeometries([front, front.clone().rotateY(Math.PI).translate(0, 0, -TOTE_SIZE.depth)]);
}

function readState({ racers, tally }: Field, account: ViewSnapshot["account"]): ToteState {
  // A new array, which may be sorted below without disturbing the race's own list. Racers without
  // a price sort as 0, behind those with one.
  const onTrack = racers.filter(({ isOnTrack }) => isOnTrack);
  const rows = onTrack
    .sort((a, b) => (b.price ?? 0) - (a.price ?? 0))
    .slice(0, MAX_ROWS)
    .map(({ caption, price, pose }) => ({ name: caption, price, color: pose.cap }));
  // `onTrack` counts all racers on the track, also those for whom the rows have no room.
  return { ...tally, pnl: sessionPnl(account), bank: accountEquity(account), onTrack: onTrack.length, rows };
}

function paintBackground(): HTMLCanvasElement {
  const context = createCanvas(WIDTH, HEIGHT);
  const shade = context.createLinearGradient(0, 0, 0, HEIGHT);
  shade.addColorStop(0, "#0A0D16");
  shade.addColorStop(1, "#05070C");
  context.fillStyle = shade;
  context.fillRect(0, 0, WIDTH, HEIGHT);

  context.fillStyle = "rgba(253,230,138,0.05)";
  // A grid of faint lamps, 114 to a row. Painting it once spares each refresh these many small
  // arcs.
  for (let y = 6; y < HEIGHT; y += 9) {
    for (let x = 6; x < WIDTH; x += 9) {
      context.beginPath();
      context.arc(x, y, 1.6, 0, 2 * Math.PI);
      context.fill();
    }
  }
  context.lineWidth = 3;
  context.strokeStyle = "rgba(253,230,138,0.35)";
  context.strokeRect(6, 6, WIDTH - 12, HEIGHT - 12);
  context.fillStyle = "rgba(253,230,138,0.14)";
  context.fillRect(DIVIDER_X, 22, 3, HEIGHT - 44);
  return context.canvas;
}

function paintFigures(context: Context, state: ToteState): void {
  const { pnl, bank, wins, losses, winPnl, lossPnl, isPaper } = state;
  const { left, right } = FIGURES;
  // Grey while the result is unknown. A result of exactly 0 counts as a gain and is green.
  const color = pnl === null ? "#94A3B8" : pnl >= 0 ? "#4ADE80" : "#F87171";
  const figure = { font: fontSpec(700, 74, FONT_DISPLAY), color, glow: { color, blur: 18 } };
  write(context, "SESSION  P&L", left, 58, letterings.heading);
  write(context, signedUsd(pnl, true), left, 136, figure);
  // Without a known bankroll the dollar sign is left out too.
  write(context, `BANKROLL  ${bank === null ? "" : "$"}${countText(bank)}`, left, 178, letterings.bankroll);
  write(context, `WON   ${wins}`, left, 250, letterings.wins);
  write(context, `LOST  ${losses}`, left, 300, letterings.losses);
  write(context, signedUsd(winPnl, true), right, 250, letterings.winUsd);
  write(context, signedUsd(lossPnl, true), right, 300, letterings.lossUsd);
  if (isPaper) write(context, "won and lost on paper", right, 342, letterings.paper);
}

function paintField(context: Context, { onTrack, rows }: ToteState): void {
  const { left, right } = FIELD;
  write(context, `ON TRACK  ${onTrack}`, left, 58, letterings.heading);
  write(context, "PRICE   ODDS", right, 58, { ...letterings.heading, align: "right" });
  // Depends on the rows, so the note also shows between races, whenever no racer is on the track.
  if (rows.length === 0) {
    write(context, "No runners yet: the field", left, 132, letterings.note);
    write(context, "fills as the bot trades.", left, 164, letterings.note);
  }
  for (const [index, { name, price, color }] of rows.entries()) {
    const y = 104 + 42 * index;
    context.fillStyle = color;
    // The swatch in the cap's color runs from 20 above the baseline to 4 below it, beside the
    // name, and ties the row to a horse on the track.
    context.fillRect(left, y - 20, 10, 24);
    write(context, name.toUpperCase(), left + 24, y, letterings.name);
    // Tested against null, so a price of 0 is still printed as a price. The prices end 112 pixels
    // before the odds, which keeps the two right-aligned columns apart.
    write(context, price === null ? missingMark : `${Math.round(price)}¢`, right - 112, y, letterings.price);
    write(context, price === null ? missingMark : fractionalOdds(price), right, y, letterings.odds);
  }
}

/** A text too long for a column, such as a P&L in the thousands, is narrowed to fit. */
function write(context: Context, text: string, x: number, y: number, lettering: Lettering): void {
  const { font, color, align = "left", glow } = lettering;
  // Saved and restored around each text, so that a glow or an alignment doesn't carry over to the
  // next one.
  context.save();
  context.font = font;
  context.fillStyle = color;
  context.textAlign = align;
  context.shadowColor = glow?.color ?? "transparent";
  context.shadowBlur = glow?.blur ?? 0;
  // The last argument is the greatest width, at which the canvas condenses the text. The width of
  // the left column, about 366 pixels, is the limit on both sides of the board.
  context.fillText(text, x, y, FIGURES.right - FIGURES.left);
  context.restore();
}
