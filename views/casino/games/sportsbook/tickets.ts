import type { Maybe } from "#model/engine/maybe";
import type { ContractSide, MarketDetail } from "#model/engine/terminalMarkets";
import { defaultRng } from "../../../kit/random";
import { type SportsbookRow, sideCents, sideLabel } from "./board";

export const TICKET_STATUSES = ["open", "won", "lost", "void"] as const;

type TicketStatus = (typeof TICKET_STATUSES)[number];

/** Side, price and stake are fixed when it is bought. */
export interface SportsbookTicket {
  id: string;
  conditionId: string;
  title: string;
  side: ContractSide;
  /** The name of that side's outcome. */
  label: string;
  priceCents: number;
  stake: number;
  /** Milliseconds since the epoch. */
  placedAt: number;
  status: TicketStatus;
  /** The chips that came back, the stake included. */
  paid: number;
}

export type MarketResult = Pick<MarketDetail, "conditionId" | "resolvedOutcome" | "status">;

export function makeSportsbookTicket(
  row: SportsbookRow,
  side: ContractSide,
  stake: number,
  now: number,
  rng = defaultRng,
): SportsbookTicket | null {
  const priceCents = sideCents(row, side);
  if (priceCents === null || !(stake > 0)) return null;
  return {
    id: now.toString(36) + rng().toString(36).slice(2, 6),
    conditionId: row.conditionId,
    title: row.title,
    side,
    label: sideLabel(row, side),
    priceCents,
    stake: Math.floor(stake),
    placedAt: now,
    status: "open",
    paid: 0,
  };
}

/** The same ticket when there is nothing to settle, else a settled copy. */
export function settleSportsbookTicket(
  ticket: SportsbookTicket,
  market: Maybe<MarketResult>,
): SportsbookTicket {
  if (!isOpenTicket(ticket) || !market) return ticket;
  const { resolvedOutcome, status } = market;
  if (resolvedOutcome === ticket.side) {
    return { ...ticket, status: "won", paid: ticketPayout(ticket.stake, ticket.priceCents) };
  }
  if (resolvedOutcome === "yes" || resolvedOutcome === "no") return { ...ticket, status: "lost", paid: 0 };
  if (status === "void" || status === "cancelled") return { ...ticket, status: "void", paid: ticket.stake };
  return ticket;
}

export function isOpenTicket(ticket: SportsbookTicket): boolean {
  return ticket.status === "open";
}

export function countOpenTickets(tickets: readonly SportsbookTicket[]): number {
  let count = 0;
  for (const ticket of tickets) if (isOpenTicket(ticket)) count++;
  return count;
}

/** The whole return of a winning ticket, the stake included. */
export function ticketPayout(stake: number, priceCents: number): number {
  return worthAt(stake, priceCents, 100);
}

/** Null when its market has left the board, or its side has no price. */
export function ticketValueNow(
  ticket: SportsbookTicket,
  rows: readonly SportsbookRow[],
): { now: number; value: number } | null {
  const row = rows.find(({ conditionId }) => conditionId === ticket.conditionId);
  const now = row ? sideCents(row, ticket.side) : null;
  return now === null ? null : { now, value: worthAt(ticket.stake, ticket.priceCents, now) };
}

/** Without the allowance, 33 chips at 1.1¢ would return 2,999 instead of 3,000. */
function worthAt(stake: number, boughtCents: number, nowCents: number): number {
  return Math.floor((stake * nowCents) / boughtCents + 1e-9);
}
