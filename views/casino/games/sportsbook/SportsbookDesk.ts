/*
 * Lets a player pick a market, a side and a stake, and buys a ticket that goes into the save.
 * Commands move the selection or change the bet, and placing checks the market, the offer and the
 * chips in that order. The board can be replaced between frames, so the desk keeps the rows it
 * last saw and `update` carries the selection over to the new ones. Settled tickets in the save
 * also mark their market as closed.
 */
import type { ContractSide } from "#model/engine/terminalMarkets";
import { clamp } from "#model/values/clamp";
import { formatChips } from "../../hud/chipTexts";
import { BaseSession, type KeyBindings, stepKeys } from "../BaseSession";
import { spendChips } from "../casinoSave";
import { type CasinoContext, gameMessage, MESSAGE_COLORS, notEnoughChips } from "../session";
import { stepBet } from "../stakes";
import {
  hoursLeft,
  SPORTSBOOK_PAGE_ROWS,
  type SportsbookBoard,
  type SportsbookRow,
  sideCents,
} from "./board";
import { isOpenTicket, makeSportsbookTicket, type SportsbookTicket, ticketPayout } from "./tickets";

const KEYS: KeyBindings = {
  Comma: "previous",
  Period: "next",
  PageUp: "up",
  PageDown: "down",
  Digit1: "sideA",
  Digit2: "sideB",
  Enter: "place",
  Space: "place",
  ...stepKeys("less", "more"),
};

const ROW_MOVES: Readonly<Record<string, number>> = {
  previous: -1,
  next: 1,
  up: -SPORTSBOOK_PAGE_ROWS,
  down: SPORTSBOOK_PAGE_ROWS,
};

/** The list moves as a row is chosen, so a double click would end on the row that slid under the pointer. */
const DOUBLE_CLICK_MS = 400;

export class SportsbookDesk extends BaseSession {
  /** Index of the selected row: at first the first that can be bet on. */
  sel: number;
  side: ContractSide = "yes";
  stake = 25;
  /** The board's, as of the last frame. */
  #rows: readonly SportsbookRow[];
  #rowClickedAt = 0;

  constructor(context: CasinoContext) {
    super(context, KEYS);
    this.#rows = this.board.rows;
    // When every market has closed, or none is listed, `findIndex` gives -1 and the first row is
    // used.
    this.sel = Math.max(
      0,
      this.#rows.findIndex((row) => !this.#hasClosed(row)),
    );
  }

  get board(): SportsbookBoard {
    return this.context.board();
  }

  get row(): SportsbookRow | undefined {
    return this.#rows[this.sel];
  }

  get tickets(): readonly SportsbookTicket[] {
    return this.context.save.tickets;
  }

  /** The result of the selected market may be known by now. */
  get isClosed(): boolean {
    return this.row !== undefined && this.#hasClosed(this.row);
  }

  hint(): string {
    return "Click a market, a side, the stake and Place · wheel scrolls · 1/2 side · − + stake · Enter · Esc or move to leave";
  }

  wheel(step: number): void {
    // A turn upwards is +1 and moves towards the start of the list, hence the minus.
    this.#select(this.sel - step);
  }

  override update(dt: number): void {
    super.update(dt);
    // Comes first, so that the side is checked against the new board's row.
    this.#followMarket();
    if (this.row && sideCents(this.row, this.side) === null) this.side = this.side === "yes" ? "no" : "yes";
  }

  protected perform(command: string, argument: string): void {
    const move = ROW_MOVES[command];
    // No move is 0, so a falsy value means that the command isn't a move.
    if (move) this.#select(this.sel + move);
    else if (command === "row") this.#clickRow(Number(argument));
    else if (command === "sideA") this.side = "yes";
    else if (command === "sideB") this.side = "no";
    else if (command === "less") this.stake = stepBet(this.stake, -1, this.chips);
    else if (command === "more") this.stake = stepBet(this.stake, 1, this.chips);
    else if (command === "place" && this.row) this.#place(this.row);
  }

  #hasClosed(row: SportsbookRow): boolean {
    const isSettled = this.tickets.some(
      (ticket) => ticket.conditionId === row.conditionId && !isOpenTicket(ticket),
    );
    // A market without a known end counts as having an hour left, and so as open.
    return isSettled || (hoursLeft(row, this.board.at) ?? 1) <= 0;
  }

  #clickRow(index: number): void {
    const now = Date.now();
    // The time is renewed by ignored clicks too, so a run of clicks less than 400 ms apart selects
    // only once.
    if (now - this.#rowClickedAt >= DOUBLE_CLICK_MS) this.#select(index);
    this.#rowClickedAt = now;
  }

  #select(index: number): void {
    // The inner maximum keeps the index at 0 on an empty board, where the last index would be -1.
    this.sel = clamp(index, 0, Math.max(0, this.#rows.length - 1));
  }

  /** A new board lists the selected market elsewhere, and the next ticket must still be for that one. */
  #followMarket(): void {
    const { rows } = this.board;
    if (rows === this.#rows) return;
    // Has to run before `#rows` is replaced, because `row` reads the old list. If the market is
    // gone, the selection keeps its position, clamped to the new length.
    const place = rows.findIndex(({ conditionId }) => conditionId === this.row?.conditionId);
    this.#rows = rows;
    this.#select(place < 0 ? this.sel : place);
  }

  #place(row: SportsbookRow): void {
    if (this.isClosed) {
      this.msg = gameMessage("This market has closed", MESSAGE_COLORS.refusal);
      return;
    }
    // Made before any chips are taken, so a side without an offer costs nothing.
    const ticket = makeSportsbookTicket(row, this.side, this.stake, Date.now(), this.context.rng);
    if (!ticket) {
      this.msg = gameMessage("Nobody offers that side right now", MESSAGE_COLORS.refusal);
    } else if (!spendChips(this.context, ticket.stake)) {
      this.msg = notEnoughChips();
    } else {
      // Added only once the stake is paid, and stored after both changes, so the stored save holds
      // the charge together with its ticket.
      this.context.save.tickets.push(ticket);
      this.context.persist();
      const payout = formatChips(ticketPayout(ticket.stake, ticket.priceCents));
      const text = `Ticket: ${ticket.label} @ ${ticket.priceCents}¢ · returns ${payout} if it wins`;
      this.msg = gameMessage(text, MESSAGE_COLORS.ticket);
    }
  }
}
