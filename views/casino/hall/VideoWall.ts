/*
 * Paints one live board across several monitors and lights single rows for a moment. The painters
 * are closures that read the tickets, the board and the blips when they run, so new data reaches
 * them without their being rebuilt. Blips age in update before the monitors do, and each market
 * painter turns them into light for its own range of rows.
 */
import { pushCapped } from "../../kit/pushCapped";
import type { Rng } from "../../kit/random";
import { LOADING_BOARD, type SportsbookBoard } from "../games/sportsbook/board";
import type { SportsbookTicket } from "../games/sportsbook/tickets";
import { drawMarketBoard, drawMarketHeader, drawYourBets } from "../hud/boardPainters";
import { MARKET_ROWS_PER_MONITOR } from "../plan/measures";
import { LivePaintedTexture, type LivePainter } from "../textures/LivePaintedTexture";

const MONITOR = { widthPx: 768, heightPx: 432, hz: 1 };
const MARKET_MONITORS = 7;
const TICKETS_SHOWN = 6;
const MAX_BLIPS = 8;
const BLIP_SECONDS = 3;

/** What the sportsbook's eight monitors show: the user's tickets on the first, the markets on the others. */
export class VideoWall {
  tickets: readonly SportsbookTicket[] = [];
  readonly monitors: readonly LivePaintedTexture[];
  #board = LOADING_BOARD;
  #blips: { row: number; age: number }[] = [];
  readonly #litRows = new Map<number, number>();

  constructor() {
    const painters: LivePainter[] = [
      (context, width, height) =>
        drawYourBets(context, width, height, this.tickets, this.#board.rows, TICKETS_SHOWN),
      ...Array.from({ length: MARKET_MONITORS }, (_, page) =>
        this.#marketPainter(page * MARKET_ROWS_PER_MONITOR),
      ),
    ];
    this.monitors = painters.map(
      (paint) => new LivePaintedTexture(MONITOR.widthPx, MONITOR.heightPx, MONITOR.hz, paint),
    );
  }

  setBoard(board: SportsbookBoard): void {
    // Compared by identity, so a board that was changed in place would count as the old one; pass
    // a new object.
    if (board === this.#board) return;
    this.#board = board;
    for (const monitor of this.monitors) monitor.update(0, 0, true);
  }

  /** Lights one of the rows that are on the wall. */
  blip(random: Rng): void {
    const row = Math.floor(
      random() * Math.min(this.#board.rows.length, MARKET_MONITORS * MARKET_ROWS_PER_MONITOR),
    );
    // A row that blips again starts over at full light and takes up one place in the list, not
    // two.
    this.#blips = this.#blips.filter((blip) => blip.row !== row);
    pushCapped(this.#blips, { row, age: 0 }, MAX_BLIPS);
  }

  update(dt: number, time: number): void {
    for (const blip of this.#blips) blip.age += dt;
    for (const monitor of this.monitors) monitor.update(dt, time);
  }

  #marketPainter(from: number): LivePainter {
    const count = MARKET_ROWS_PER_MONITOR;
    let unlitBoard: SportsbookBoard | null = null;
    return (context, width, height) => {
      const { rows, at, note } = this.#board;
      const title =
        rows.length > from ? `MARKETS ${from + 1}–${Math.min(rows.length, from + count)}` : "SPORTSBOOK";
      const lit = this.#lightRows(from, from + count);
      // This monitor already shows these rows unlit, so only the header is painted over them.
      if (lit.size === 0 && this.#board === unlitBoard) {
        drawMarketHeader(context, width, height, { title, at });
        return;
      }
      drawMarketBoard(context, width, height, { title, rows, from, count, at, note, lit });
      // A lit paint leaves null here, so the next unlit one redraws the rows and wipes the
      // highlight.
      unlitBoard = lit.size === 0 ? this.#board : null;
    };
  }

  /** The map is refilled with each call. */
  #lightRows(from: number, to: number): ReadonlyMap<number, number> {
    this.#litRows.clear();
    for (const { row, age } of this.#blips) {
      // The light falls from 1 at age 0 to 0.5 at 1.5 seconds. Blips of 3 seconds or more stay
      // listed but light nothing.
      if (row >= from && row < to && age < BLIP_SECONDS) this.#litRows.set(row, 1 - age / BLIP_SECONDS);
    }
    return this.#litRows;
  }
}
